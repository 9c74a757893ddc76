import { Hono } from 'hono'
import { achievements } from './achievements'
import { adminCourses } from './adminCourses'
import { adminStatistics } from './adminStatistics'
import { adminUsers } from './adminUsers'
import { accounts, findUserByToken, setDemoPassword } from './accounts'
import { checklistFeature } from './checklists'
import { courses } from './courses'
import { engagement } from './engagement'
import { google } from './google'
import { type Env, type Feature, Refusal, notFound } from './http'
import { issueReports } from './issueReports'
import { learnerProfile } from './learnerProfile'
import { listening } from './listening'
import { machineTranslation } from './machineTranslation'
import { media } from './media'
import { notificationFeature } from './notifications'
import { profile } from './profile'
import { push } from './push'
import { scoring } from './scoring'
import { sentenceBank } from './sentences'
import type { Store } from './store'
import { speakingTasks } from './tasks'
import { vocabulary } from './vocabulary'
import { voices } from './voices'

const features: Feature[] = [
  accounts,
  google,
  media,
  adminUsers,
  adminCourses,
  voices,
  achievements,
  profile,
  push,
  learnerProfile,
  courses,
  engagement,
  checklistFeature,
  notificationFeature,
  vocabulary,
  sentenceBank,
  speakingTasks,
  listening,
  scoring,
  issueReports,
  machineTranslation,
  adminStatistics,
]

/** The API as a pure request handler, for tests in the process as for the server. */
export function createApp(store: Store, demoPassword = 'password') {
  for (const { name, seed } of features) {
    if (seed) store.seedOnce(name, () => seed(store))
  }
  setDemoPassword(store, demoPassword)

  const api = new Hono<Env>()
  const app = new Hono<Env>()
  const groups = {
    open: new Hono<Env>(),
    learner: new Hono<Env>(),
    admin: new Hono<Env>(),
    site: app,
  }
  for (const feature of features) feature.routes(groups, store)

  api.use(async (c, next) => {
    c.set('user', findUserByToken(store, c.req.header('Authorization')))
    await next()
  })
  api.route('/', groups.open)
  api.use(async (c, next) => {
    const user = c.get('user')
    if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
    if (/^\/api\/admin(\/|$)/.test(c.req.path) && user.role !== 'admin') {
      throw new Refusal(403, 'Bạn không có quyền truy cập')
    }
    await next()
  })
  api.route('/admin', groups.admin)
  api.route('/', groups.learner)
  api.all('*', () => {
    throw notFound()
  })

  app.route('/api', api)
  app.onError((error, c) => {
    if (error instanceof Refusal) {
      return c.json({ message: error.message, ...error.more }, error.status)
    }
    console.error(error)
    return c.json({ message: 'Lỗi máy chủ' }, 500)
  })
  return app
}
