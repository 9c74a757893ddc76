import { Hono } from 'hono'
import { accountFeatures } from './accounts'
import { findUserByToken, setDemoPassword } from './accounts/accounts'
import { backOfficeFeatures } from './back-office'
import { courseFeatures } from './courses'
import { engagementFeatures } from './engagement'
import { payRewards } from './engagement/coins'
import { examFeatures } from './exams'
import { exerciseFeatures } from './exercises'
import { type Env, type Feature, Refusal, respondToError, checkAdmin, notFound } from './http'
import { languageFeatures } from './language'
import { media } from './media'
import { minigameFeatures } from './minigames'
import type { Store } from './store'

/** The order matters: a feature's initial data can refer to the initial data of the features above it. */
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

/** Creates the API as a plain request handler, which tests can call without a network. */
export function createApp(store: Store, demoPassword = 'password') {
  for (const { name, seed } of features) {
    if (seed) store.seedOnce(name, () => seed(store))
  }
  setDemoPassword(store, demoPassword)

  const api = new Hono<Env>()
  const app = new Hono<Env>()
  const routesByAccess = {
    open: new Hono<Env>(),
    learner: new Hono<Env>(),
    admin: new Hono<Env>(),
    site: app, // outside `/api`, without the checks below
  }
  for (const feature of features) feature.routes(routesByAccess, store)

  api.use(async (c, next) => {
    c.set('user', findUserByToken(store, c.req.header('Authorization')))
    await next()
  })
  api.route('/', routesByAccess.open)
  api.use(async (c, next) => {
    const user = c.get('user')
    if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
    await next()
    if (c.req.method !== 'GET') payRewards(store, user.id)
  })
  api.use('/admin/*', async (c, next) => {
    checkAdmin(c)
    await next()
  })
  api.route('/admin', routesByAccess.admin)
  api.route('/', routesByAccess.learner)
  api.all('*', () => {
    throw notFound()
  })

  app.route('/api', api)
  app.onError(respondToError)
  return app
}
