import { demoAccounts, users } from '../accounts/accounts'
import { courseTables, progresses, studyLog } from '../courses/courses'
import { addDays, vietnameseDay } from '../days'
import type { Feature } from '../http'
import type { Store } from '../store'
import { checkIn } from './checkins'
import { payRewards } from './coins'
import { earnXp, totalXp, xpEarnings } from './experience'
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

/** Adds the missing entries of the study log for the initial progress, and for the progress in an older database. */
export const pastStudy: Feature = {
  name: 'study-log',
  seed(store) {
    const log = studyLog(store)
    const hasEntries = new Set(log.all().map((row) => row.user_id))
    for (const { user_id, study_time, ...progress } of progresses(store).all()) {
      if (hasEntries.has(user_id)) continue
      const { started_at, last_accessed_at, completed_at } = progress
      for (const created_at of new Set([
        started_at,
        completed_at ?? started_at,
        last_accessed_at,
      ])) {
        const isLast = created_at === last_accessed_at
        const completed = created_at === completed_at
        log.insert({ user_id, study_time: isLast ? study_time : 0, completed, created_at })
      }
    }
  },
  routes() {},
}

/**
 * Pays the rewards for achievements that users have earned in the initial data or in an older database. The points get
 * the date of the user's first ones: with today's date, they would lead the rankings of the last days. A total that an
 * administrator has corrected stays.
 */
export const pastRewards: Feature = {
  name: 'achievement-rewards',
  seed(store) {
    const newestFirst = xpEarnings(store)
      .all()
      .toSorted((a, b) => b.created_at.localeCompare(a.created_at))
    const firstTimes = new Map(newestFirst.map((row) => [row.user_id, row.created_at]))
    const corrections = newestFirst.filter((row) => row.reason === 'correction')
    const correctedUsers = new Set(corrections.map((row) => row.user_id))
    for (const [userId, created_at] of firstTimes) {
      const totalBefore = totalXp(store, userId)
      payRewards(store, userId, created_at)
      if (!correctedUsers.has(userId)) continue
      earnXp(store, userId, 'correction', { xp: totalBefore - totalXp(store, userId), created_at })
    }
  },
  routes() {},
}
