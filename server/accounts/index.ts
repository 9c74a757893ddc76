import type { Feature } from '../http'
import { accounts, clearTokens } from './accounts'
import { adminUsers } from './adminUsers'
import { google } from './google'
import { learnerProfile } from './learnerProfile'
import { profile } from './profile'
import { push } from './push'

export const accountFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  clearTokens,
  accounts,
  adminUsers,
  google,
  learnerProfile,
  profile,
  push,
]
