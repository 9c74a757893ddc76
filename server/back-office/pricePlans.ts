/*
 * Manages price plans and the subscriptions to them for administrators. The two tables are linked
 * by `price_plan_id`: plan responses count their subscriptions, and subscription responses look up
 * their plan and user. Both subscription lists go through `respondWithSubscriptions`, and single
 * and bulk changes go through `changeSubscription`, so the same rules hold for each pair. Whether
 * a subscription has expired isn't stored but is worked out from `ends_at` when the list is read.
 */
import { users } from '../accounts/accounts'
import { searchByUser } from '../engagement/corrections'
import {
  type Feature,
  type Context,
  Refusal,
  readBody,
  idFromPath,
  invalidFieldsError,
  notFound,
  rowFromPath,
} from '../http'
import { paginateRows } from '../lists'
import { addResource } from '../resource'
import type { Row } from '../store'

/**
 * `duration_days` is null for a plan without an end, which is different from a number of days.
 * `price` is an amount in the plan's own `currency`, so prices of different plans can't simply be
 * added.
 */
interface Plan extends Row {
  name: string
  slug: string
  description: string
  price: number
  currency: string
  duration_days: number | null
  duration_type: string
  features: string[] | null
  limitations: string[] | null
  is_popular: boolean
  is_active: boolean
  sort_order: number
  color: string
  icon: string
}

/**
 * `status` holds what was last stored. An `active` subscription whose `ends_at` has passed keeps
 * this status in the table and is only shown as `expired`.
 */
interface Subscription extends Row {
  user_id: number
  price_plan_id: number
  starts_at: string
  ends_at: string
  status: string
  reason?: string
}

const dayLength = 86_400_000
/**
 * The default start is evaluated at each call, so it is the current time and not the time when the
 * module was loaded.
 */
const timeAfterDays = (days: number, start = Date.now()) =>
  new Date(start + days * dayLength).toISOString()

const initialPlans: [name: string, price: number, days: number | null, features: string[]][] = [
  ['Gói Miễn phí', 0, null, ['Khóa học cơ bản']],
  ['Gói Tháng', 99_000, 30, ['Mọi khóa học', 'Chấm phát âm']],
  ['Gói Năm', 890_000, 365, ['Mọi khóa học', 'Chấm phát âm', 'Học ngoại tuyến']],
]

export const pricePlans: Feature = {
  name: 'price-plans',

  seed(store) {
    for (const [i, [name, price, duration_days, features]] of initialPlans.entries()) {
      store.table<Plan>('price_plans').insert({
        name,
        slug: `goi-${i + 1}`,
        description: '',
        price,
        currency: 'VND',
        duration_days,
        duration_type: 'days',
        features,
        limitations: null,
        is_popular: i === 1,
        is_active: true,
        sort_order: i + 1,
        color: ['#64748b', '#f5a046', '#7c3aed'][i]!,
        icon: 'fas fa-star',
      })
    }
    // Gives up to 20 learners an example subscription, each starting 3 days before the previous
    // one.
    const learners = users(store).filter(({ role }) => role === 'user')
    for (const [i, user] of learners.slice(0, 20).entries()) {
      const start = Date.now() - i * 3 * dayLength
      // Ids 2 and 3 are the monthly and the yearly plan, if the ids of the plans inserted above
      // start at 1. The 30 and 365 days follow the same remainder and must match `initialPlans`.
      // For i = 12 the start is 36 days ago and the plan lasts 30 days, so this active
      // subscription is shown as expired.
      store.table<Subscription>('subscriptions').insert({
        user_id: user.id,
        price_plan_id: 2 + (i % 2),
        starts_at: new Date(start).toISOString(),
        ends_at: timeAfterDays(i % 2 ? 365 : 30, start),
        status: ['active', 'active', 'pending', 'cancelled'][i % 4]!,
      })
    }
  },

  routes({ admin }, store) {
    const plans = store.table<Plan>('price_plans')
    const subscriptions = store.table<Subscription>('subscriptions')
    // Multiplies the current price by the number of subscriptions of any status: 3 subscriptions
    // at 99,000 give 297,000. A changed price therefore also changes the revenue of earlier
    // subscriptions.
    const revenueOf = (plan: Plan) =>
      plan.price * subscriptions.filter((row) => row.price_plan_id === plan.id).length

    const respondWithSubscriptions = (c: Context, rows: Subscription[]) => {
      // Reverses the table order, so the rows stored last come first. `toReversed` returns a copy
      // and leaves the given array as it is.
      const subscriptionsWithUsers = rows.toReversed().map((row) => {
        const user = users(store).get(row.user_id)
        const plan = plans.get(row.price_plan_id)
        // This must happen before `paginateRows` filters by `status`. Otherwise a filter for
        // `expired` would find nothing that is stored as `active`, and a filter for `active` would
        // include subscriptions that have ended.
        const hasEnded = Date.parse(row.ends_at) < Date.now()
        return {
          ...row,
          status: row.status === 'active' && hasEnded ? 'expired' : row.status,
          user: user && { name: user.name, email: user.email },
          price_plan: plan && { name: plan.name, price: plan.price, currency: plan.currency },
        }
      })
      // The search comes after the mapping because the rows in the table contain only a `user_id`,
      // not the name or the email address.
      const matches = searchByUser(c, subscriptionsWithUsers)
      return c.json(paginateRows(c, matches, { filters: ['status'] }))
    }

    admin.get('/price-plans/statistics/overview', (c) =>
      c.json({
        data: {
          total_plans: plans.all().length,
          active_plans: plans.filter((plan) => plan.is_active).length,
          total_subscriptions: subscriptions.all().length,
          // The page shows this total in VND, so it can't contain other currencies.
          total_revenue: plans
            .filter((plan) => plan.currency === 'VND')
            .reduce((sum, plan) => sum + revenueOf(plan), 0),
        },
      }),
    )
    admin.get('/price-plans/:id/subscriptions', (c) => {
      const plan = rowFromPath(c, plans)
      return respondWithSubscriptions(
        c,
        subscriptions.filter((row) => row.price_plan_id === plan.id),
      )
    })
    addResource(admin, '/price-plans', plans, {
      perPage: 15,
      sortBy: 'sort_order',
      search: ['name', 'description'],
      // Without a status all plans match. `active` selects the active plans, and any other value
      // selects the inactive ones.
      where: (plan, { status }) => !status || plan.is_active === (status === 'active'),
      required: ['name'],
      numbers: ['price', 'duration_days', 'sort_order'],
      switches: ['is_active', 'is_popular'],
      // These fields are computed for each response, so they follow every new subscription. A
      // price of 0 makes a plan free, and a null duration makes it unlimited. These are
      // independent of each other.
      toResponse: (plan) => ({
        ...plan,
        is_free: plan.price === 0,
        is_unlimited: plan.duration_days === null,
        subscribers_count: subscriptions.filter((row) => row.price_plan_id === plan.id).length,
        total_revenue: revenueOf(plan),
      }),
      beforeDelete({ id }) {
        // Cancelled and ended subscriptions also prevent the deletion, because their rows still
        // refer to the plan.
        if (subscriptions.find((row) => row.price_plan_id === id)) {
          throw new Refusal(400, 'Không thể xóa gói giá đang có người đăng ký')
        }
      },
    })

    const changeSubscription = (
      id: number,
      action: string,
      { days, reason }: Record<string, unknown>,
    ) => {
      const row = subscriptions.get(id)
      if (!row) throw notFound()
      const reasonText = String(reason ?? '')
      // Cancelling ignores `days` and leaves `ends_at` as it is. Any other action continues below
      // and needs a number of days.
      if (action === 'cancel') {
        return subscriptions.update(id, { status: 'cancelled', reason: reasonText })
      }
      const count = Number(days)
      // The condition is written as a negated range so that NaN, the result of missing or
      // non-numeric days, is refused too: every comparison with NaN is false.
      if (!(count > 0 && count < 100_000))
        throw invalidFieldsError({ days: ['Số ngày phải từ 1 đến 99999'] })
      // An expired subscription would otherwise stay expired.
      const start = Math.max(Date.parse(row.ends_at), Date.now())
      // With 30 days, a subscription that ends in 10 days then ends in 40, and one that ended 5
      // days ago ends in 30. The stored status doesn't change, so a cancelled subscription stays
      // cancelled, while an active one no longer appears as expired.
      subscriptions.update(id, {
        ends_at: timeAfterDays(count, start),
        reason: reasonText,
      })
    }
    admin.get('/subscriptions', (c) => respondWithSubscriptions(c, subscriptions.all()))
    for (const action of ['cancel', 'extend']) {
      admin.post(`/subscriptions/:id/${action}`, async (c) => {
        changeSubscription(idFromPath(c), action, await readBody(c))
        return c.json({ message: 'Đã cập nhật' })
      })
    }
    admin.post('/subscriptions/bulk-update', async (c) => {
      const { subscription_ids, action, data } = await readBody(c)
      const ids = (subscription_ids as number[]).map(Number)
      // Looks for unknown ids before anything is changed. Because all ids share the same `data`,
      // invalid days already fail at the first id, so that error leaves no partial update either.
      if (ids.some((id) => !subscriptions.get(id))) throw notFound()
      for (const id of ids)
        changeSubscription(id, String(action), (data ?? {}) as Record<string, unknown>)
      return c.json({ message: 'Đã cập nhật' })
    })
  },
}
