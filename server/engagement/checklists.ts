/*
 * Keeps a learner's activity checklists and the daily items that get ticked off. Creation requests
 * and the seed go through `planActivities`, which holds at most one checklist per user and type.
 * Items appear lazily: reading today's list inserts one for each checklist that still runs. An
 * item has no user of its own, so every ownership check and every count reaches the user through
 * its checklist.
 */
import { demoAccounts, users } from '../accounts/accounts'
import { vietnameseDay } from '../days'
import {
  type Feature,
  type Context,
  readBody,
  idFromPath,
  invalidFieldsError,
  notFound,
  readRequiredTexts,
  signedInUser,
} from '../http'
import type { Row, Store, Table } from '../store'

/** A learner's plan for one type of activity. */
interface Checklist extends Row {
  user_id: number
  type: string
  title: string
  /** The last day, as "YYYY-MM-DD". */
  until: string
}

/**
 * One checklist on one day. `date` comes from `vietnameseDay`, while `checked_at` is a UTC
 * timestamp and stays null as long as the item is unchecked.
 */
interface Item extends Row {
  checklist_id: number
  date: string
  is_checked: boolean
  checked_at: string | null
}

const checklists = (store: Store): Table<Checklist> => store.table('checklists')
const items = (store: Store): Table<Item> => store.table('checklist_items')

/**
 * The keys are the types a checklist can have, and their order here is the order in which
 * `planActivities` returns its rows.
 */
const titles: Record<string, string> = {
  vocabulary: 'Học từ vựng',
  sentence: 'Học cụm từ',
  listening: 'Luyện nghe',
  conversation: 'Đối đáp',
  task: 'Thực hành nói',
  review: 'Ôn tập',
  exam: 'Làm bài thi',
  story: 'Nghe truyện',
}

/**
 * Creates a checklist for each known type of activity in `types`. If the user has one already, only changes its last
 * day.
 */
function planActivities(store: Store, user_id: number, types: unknown[], days: number) {
  // Today counts as the first day, hence `days - 1`: with 1 the plan ends today, with 30 it ends
  // 29 days from now.
  const until = vietnameseDay(Date.now() + (days - 1) * 86_400_000)
  // Filtering the known titles, not the input, drops unknown and repeated types: `['task', 'task',
  // 'x']` yields one `task`.
  const activities = Object.entries(titles).filter(([type]) => types.includes(type))
  // Thrown before anything is written, so a request without a known type changes nothing.
  if (!activities.length) throw invalidFieldsError({ types: ['Hãy chọn ít nhất một hoạt động'] })
  return activities.map(([type, title]) => {
    // This lookup prevents a second checklist of the same type. The update passes only `until`, so
    // a title that the learner has changed survives planning again.
    const existing = checklists(store).find((row) => row.user_id === user_id && row.type === type)
    return existing
      ? checklists(store).update(existing.id, { until })!
      : checklists(store).insert({ user_id, type, title, until })
  })
}

const ownChecklists = (store: Store, userId: number) =>
  checklists(store).filter((row) => row.user_id === userId)

const toResponse = (store: Store, item: Item) => {
  // The `!` relies on the checklist still existing. The delete route keeps this true by removing
  // the items along with it.
  const { title, type } = checklists(store).get(item.checklist_id)!
  return { ...item, checklist: { title, type } }
}

/** Returns today's items. The first request of the day creates them. */
function todayItems(store: Store, userId: number) {
  // Read once, so that the filter, the lookup and the insert use the same day even if midnight
  // passes meanwhile.
  const date = vietnameseDay()
  // Days as "YYYY-MM-DD" sort like dates, so comparing strings is enough, and the last day itself
  // still gets an item. A checklist added later in the day gets its item at the next call, while
  // existing items are found and not duplicated.
  return ownChecklists(store, userId)
    .filter((row) => row.until >= date)
    .map(
      ({ id: checklist_id }) =>
        items(store).find((row) => row.checklist_id === checklist_id && row.date === date) ??
        items(store).insert({ checklist_id, date, is_checked: false, checked_at: null }),
    )
}

export const checklistFeature: Feature = {
  name: 'checklists',

  seed(store) {
    const learner = users(store).find((user) => user.email === demoAccounts[0])!
    planActivities(store, learner.id, ['vocabulary', 'listening', 'task'], 30)
  },

  routes({ learner }, store) {
    const table = checklists(store)
    // A missing checklist and one of another user give the same "not found" answer, so a caller
    // can't tell which ids exist.
    const findOwnChecklist = (c: Context) => {
      const row = table.get(idFromPath(c))
      if (row?.user_id !== signedInUser(c).id) throw notFound()
      return row
    }

    learner.get('/checklists', (c) => c.json({ data: ownChecklists(store, signedInUser(c).id) }))
    learner.post('/checklists', async (c) => {
      const { type } = readRequiredTexts(await readBody(c), 'type')
      // One known type gives exactly one row, so `[0]` is set; an unknown type has already thrown.
      return c.json({ data: planActivities(store, signedInUser(c).id, [type], 30)[0] }, 201)
    })
    learner.post('/checklists/bulk/multiple', async (c) => {
      const { types, days } = await readBody(c)
      // Anything but an array becomes an empty list, which ends in the validation error of
      // `planActivities`.
      const planned = Array.isArray(types) ? types : []
      return c.json(
        { data: planActivities(store, signedInUser(c).id, planned, Number(days) || 7) },
        201,
      )
    })
    learner.put('/checklists/:id', async (c) => {
      const { title } = readRequiredTexts(await readBody(c), 'title')
      return c.json({ data: table.update(findOwnChecklist(c).id, { title }) })
    })
    learner.delete('/checklists/:id', (c) => {
      const { id } = findOwnChecklist(c)
      // The items must go too: without their checklist, nothing would link them to a user.
      items(store).removeWhere((row) => row.checklist_id === id)
      table.remove(id)
      return c.json({ message: 'Đã xóa' })
    })

    learner.get('/checklist-items/today', (c) =>
      c.json({
        data: todayItems(store, signedInUser(c).id).map((item) => toResponse(store, item)),
      }),
    )
    learner.post('/checklist-items/:id/toggle', (c) => {
      const item = items(store).get(idFromPath(c))
      // Stays undefined if the item or its checklist is missing, so the comparison below fails and
      // the answer is "not found".
      const owner = item && table.get(item.checklist_id)?.user_id
      if (!item || owner !== signedInUser(c).id) throw notFound()
      const is_checked = !item.is_checked
      // Unchecking clears the time, so it is set exactly while the item is checked.
      const checked_at = is_checked ? new Date().toISOString() : null
      return c.json({
        data: toResponse(store, items(store).update(item.id, { is_checked, checked_at })!),
      })
    })

    learner.post('/checklist-dashboard/create-default', (c) => {
      // Leaves out `exam` and `story`. Calling this again moves the last day of existing
      // checklists and adds no duplicates.
      const types = ['vocabulary', 'sentence', 'listening', 'conversation', 'task', 'review']
      return c.json({ data: planActivities(store, signedInUser(c).id, types, 30) }, 201)
    })
    learner.get('/checklist-dashboard/overview', (c) => {
      const ownIds = new Set(ownChecklists(store, signedInUser(c).id).map((row) => row.id))
      // Counts only items that were created, not all planned days: three checklists whose list was
      // opened on two days give 6 items, however long they run.
      const all = items(store).filter((row) => ownIds.has(row.checklist_id))
      const completed_items = all.filter((row) => row.is_checked).length
      return c.json({
        data: { total_checklists: ownIds.size, total_items: all.length, completed_items },
      })
    })
  },
}
