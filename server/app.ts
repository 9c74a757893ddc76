import { Hono } from 'hono'
import { accountFeatures } from './accounts'
import { findUserByToken, setDemoPassword } from './accounts/accounts'
import { backOfficeFeatures } from './back-office'
import { courseFeatures } from './courses'
import { engagementFeatures } from './engagement'
import { examFeatures } from './exams'
import { exerciseFeatures } from './exercises'
import { type Env, type Feature, Refusal, answerFailure, checkAdmin, notFound } from './http'
import { languageFeatures } from './language'
import { media } from './media'
import { minigameFeatures } from './minigames'
import type { Store } from './store'

/** An area's first data may build on that of the areas before it. */
const features: Feature[] = [
  media,
  ...accountFeatures,
  ...languageFeatures,
  ...exerciseFeatures,
  ...courseFeatures,
  ...examFeatures,
  ...minigameFeatures,
  ...engagementFeatures,
  ...backOfficeFeatures,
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
    if (!c.get('user')) throw new Refusal(401, 'Bạn cần đăng nhập')
    if (/^\/api\/admin(\/|$)/.test(c.req.path)) checkAdmin(c)
    await next()
  })
  api.route('/admin', groups.admin)
  api.route('/', groups.learner)
  api.all('*', () => {
    throw notFound()
  })

  app.route('/api', api)
  app.onError(answerFailure)
  return app
}
