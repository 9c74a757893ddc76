import type { Row } from '../store'

export interface User extends Row {
  name: string
  email: string
  /** The password's hash, or null for an account that signs in with Google. */
  password: string | null
  avatar: string | null
  role: 'user' | 'admin'
  is_active: boolean
  native_language: string | null
  referral_code: string
  course_active: number | null
  created_at: string
}
