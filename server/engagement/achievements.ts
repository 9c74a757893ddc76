/*
 * Measures what a learner has done against the thresholds stored in the achievements table, and
 * lets administrators edit that table. Nothing here records that an achievement was earned: each
 * request counts the activities again, joins the counts to the active rows by `type`, and keeps
 * the rows whose threshold is reached. A changed threshold or a deleted activity therefore shows
 * at once in the learner's list and in the statistics.
 */
import { users } from '../accounts/accounts'
import { courseTables, progresses } from '../courses/courses'
import { examTables } from '../exams/records'
import { type Feature, signedInUser } from '../http'
import { reviews } from '../language/reviews'
import { addResource } from '../resource'
import type { Row, Store } from '../store'
import { checkinDays } from './checkins'
import { totalXp } from './experience'

export interface Achievement extends Row {
  name: string
  description: string
  icon: string
  type: string
  requirement_value: number
  xp_reward: number
  coin_reward: number
  is_active: boolean
}

/** The initial achievements. Each kind has one achievement for each of its `steps`. */
const initialKinds = [
  { type: 'xp', name: 'Tích lũy', unit: 'điểm kinh nghiệm', steps: [100, 500, 2000] },
  { type: 'lessons', name: 'Chăm chỉ', unit: 'bài học', steps: [5, 25, 100] },
  { type: 'checkin', name: 'Đều đặn', unit: 'ngày điểm danh', steps: [3, 7, 30] },
  { type: 'exam', name: 'Vượt vũ môn', unit: 'bài kiểm tra', steps: [1, 5, 20] },
  { type: 'vocabulary', name: 'Kho từ', unit: 'từ vựng', steps: [20, 100, 500] },
  { type: 'listening', name: 'Thính tai', unit: 'bài nghe', steps: [3, 15, 50] },
]
/**
 * Matched to `steps` by position, so a kind with a fourth step needs a fourth grade here, or its
 * name would end in "undefined".
 */
const grades = ['Đồng', 'Bạc', 'Vàng']

/**
 * The keys must equal the `type` values of the achievements, because `listWithProgress` looks the
 * counts up by type. Exams count once however often they were passed, so passing exam 7 three
 * times gives 1. A completed lesson that has since been deleted still counts for `lessons` but not
 * for `listening`, which needs the lesson's own row.
 */
function countActivities(store: Store, userId: number): Record<string, number> {
  const isOwn = (row: { user_id: number }) => row.user_id === userId
  const { lessons } = courseTables(store)
  const completed = progresses(store).filter((row) => isOwn(row) && row.completed)
  const passedExams = examTables(store).attempts.filter(
    (row) => isOwn(row) && row.is_passed === true,
  )
  return {
    xp: totalXp(store, userId),
    lessons: completed.length,
    checkin: checkinDays(store, userId).size,
    exam: new Set(passedExams.map((row) => row.exam_id)).size,
    vocabulary: reviews(store, 'vocabulary').filter((row) => isOwn(row) && row.mastered).length,
    listening: completed.filter((row) => lessons.get(row.lesson_id)?.type === 'listening').length,
  }
}

/**
 * Counts the activities once for all rows. An achievement whose type has no count gets 0, so it
 * stays unearned while its requirement is above 0.
 */
function listWithProgress(store: Store, userId: number) {
  const currentValues = countActivities(store, userId)
  return store
    .table<Achievement>('achievements')
    .filter((row) => row.is_active)
    .map((achievement) => ({ ...achievement, current_value: currentValues[achievement.type] ?? 0 }))
}

export const earnedAchievements = (store: Store, userId: number) =>
  listWithProgress(store, userId).filter((row) => row.current_value >= row.requirement_value)

/**
 * Returns undefined for an empty list. The sort is stable and the set keeps the order of first
 * appearance, so of equally frequent items the first one seen wins: [4, 9, 9, 4] gives 4.
 */
const mostFrequent = <T>(items: T[]) => {
  const count = (wanted: T) => items.filter((item) => item === wanted).length
  return [...new Set(items)].toSorted((a, b) => count(b) - count(a))[0]
}

export const achievements: Feature = {
  name: 'achievements',

  seed(store) {
    const table = store.table<Achievement>('achievements')
    for (const { type, name, unit, steps } of initialKinds) {
      // For example, the second check-in step has i = 1: it becomes "Đều đặn Bạc" with requirement
      // 7, 100 points and 10 coins. The first step of a kind pays 50 points and no coins.
      for (const [i, requirement_value] of steps.entries()) {
        table.insert({
          type,
          name: `${name} ${grades[i]}`,
          description: `Đạt ${requirement_value} ${unit}`,
          icon: '',
          requirement_value,
          xp_reward: 50 * (i + 1),
          coin_reward: i * 10,
          is_active: true,
        })
      }
    }
  },

  routes({ learner, admin }, store) {
    learner.get('/achievements/user', (c) =>
      c.json({ data: earnedAchievements(store, signedInUser(c).id) }),
    )
    learner.get('/achievements/progress', (c) => {
      const { id } = signedInUser(c)
      // Both numbers cover active achievements only, so `earned` can't exceed `total`.
      const earned = earnedAchievements(store, id).length
      return c.json({ data: { earned, total: listWithProgress(store, id).length } })
    })

    admin.get('/achievements/statistics/overview', (c) => {
      const table = store.table<Achievement>('achievements')
      // Keeps one list of ids per user: flattened, the lists give the totals, while the lists that
      // aren't empty give the number of users with an achievement.
      const earnedIds = users(store)
        .all()
        .map(({ id }) => earnedAchievements(store, id).map((row) => row.id))
      return c.json({
        total_achievements: table.all().length,
        active_achievements: table.filter((row) => row.is_active).length,
        most_earned_achievement: table.get(mostFrequent(earnedIds.flat()) ?? 0) ?? null,
        total_earned: earnedIds.flat().length,
        users_with_achievements: earnedIds.filter((ids) => ids.length).length,
      })
    })
    addResource(admin, '/achievements', store.table<Achievement>('achievements'), {
      paging: 'pagination',
      perPage: 15,
      search: ['name', 'description'],
      filters: ['type', 'is_active'],
      required: ['name', 'description'],
      numbers: ['requirement_value', 'xp_reward', 'coin_reward'],
      switches: ['is_active'],
    })
  },
}
