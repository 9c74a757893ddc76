import { demoAccounts, users } from '../accounts/accounts'
import { courseTables, progresses } from '../courses/courses'
import { addDays, vietnameseDay } from '../days'
import type { Feature } from '../http'
import type { Store } from '../store'
import { checkIn } from './checkins'
import { earnXp } from './experience'
import { follow } from './social'

const dayLength = 86_400_000
const demoUsers = (store: Store) =>
  demoAccounts.map((email) => users(store).find((user) => user.email === email)!)

/** Adds past activity for the demo learner. */
export const demoLearner: Feature = {
  name: 'engagement',
  seed(store) {
    const [learner, admin] = demoUsers(store)
    for (const [i, xp] of [87, 25, 45, 15].entries()) {
      const created_at = new Date(Date.now() - (i + 1) * dayLength).toISOString()
      earnXp(store, learner!.id, 'practice', { xp, created_at })
    }
    for (const daysAgo of [3, 2, 1]) {
      checkIn(store, learner!.id, addDays(vietnameseDay(), -daysAgo))
    }
    follow(store, admin!.id, learner!.id)
  },
  routes() {},
}

/** Adds past activity for the other learners. Each has completed lessons regularly since the registration. */
export const community: Feature = {
  name: 'community',
  seed(store) {
    const [learner] = demoUsers(store)
    const others = users(store).filter(({ email }) => !demoAccounts.includes(email))
    const lessonCount = courseTables(store).lessons.all().length
    const studied = new Set(
      progresses(store)
        .all()
        .map((row) => row.user_id),
    )
    for (const { id, created_at: joined } of others) {
      if (studied.has(id)) continue
      const timePerLesson = (4 + (id % 8)) * dayLength
      let time = Date.parse(joined)
      for (let lesson_id = 1; time < Date.now() && lesson_id <= lessonCount; lesson_id += 1) {
        const completedAt = new Date(time).toISOString()
        progresses(store).insert({
          user_id: id,
          lesson_id,
          completed: true,
          study_time: 180 + (id % 9) * 60,
          started_at: completedAt,
          last_accessed_at: completedAt,
          completed_at: completedAt,
        })
        earnXp(store, id, 'lesson_completion', { of: lesson_id, created_at: completedAt })
        time += timePerLesson
      }
    }

    // Twelve of them check in on most days and follow each other.
    const regulars = others.filter((user) => user.is_active).slice(0, 12)
    for (const [i, { id }] of regulars.entries()) {
      for (let daysAgo = 24; daysAgo > 0; daysAgo -= 1) {
        if (daysAgo % (i + 3) !== i + 2) checkIn(store, id, addDays(vietnameseDay(), -daysAgo))
      }
      for (const step of [1, 2, 5]) follow(store, id, regulars[(i + step) % regulars.length]!.id)
      if (i % 3 === 0) follow(store, learner!.id, id)
      if (i % 2 === 0) follow(store, id, learner!.id)
    }
  },
  routes() {},
}
