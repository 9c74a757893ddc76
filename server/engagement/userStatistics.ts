import { courseTables, courseTree, progresses } from '../courses/courses'
import { addDays, localDay } from '../days'
import { type Feature, signedInUser } from '../http'
import { streakOf } from './checkins'
import { levelsOf } from './reviewing'

const percentageOf = (part: number, all: number) => (all ? (part / all) * 100 : 0)

export const userStatistics: Feature = {
  name: 'user-statistics',
  routes({ learner }, store) {
    learner.get('/user/stats/dashboard', (c) => {
      const user = signedInUser(c)
      const own = progresses(store).filter((row) => row.user_id === user.id)
      const done = new Set(own.filter((row) => row.completed).map((row) => row.lesson_id))
      const course = courseTables(store).courses.get(user.course_active ?? 0)
      const lessons = course
        ? courseTree(store, course).flatMap((unit) => unit.topics.flatMap((topic) => topic.lessons))
        : []
      const words = levelsOf(store, 'vocabulary', user)
      const lines = levelsOf(store, 'sentence', user)
      return c.json({
        learning_progress: {
          completion_percentage: percentageOf(
            lessons.filter(({ id }) => done.has(id)).length,
            lessons.length,
          ),
          completed_lessons: done.size,
          study_streak: streakOf(store, user.id),
          total_study_time: own.reduce((sum, row) => sum + row.study_time, 0),
        },
        vocabulary_stats: {
          mastery_percentage: percentageOf(words.mastered, words.total),
          mastered_vocabularies: words.mastered,
          total_vocabularies: words.total,
          vocabularies_by_level: words.levels,
        },
        sentence_stats: {
          mastery_percentage: percentageOf(lines.mastered, lines.total),
          mastered_sentences: lines.mastered,
          total_sentences: lines.total,
          sentences_by_level: lines.levels,
        },
      })
    })

    learner.get('/user/stats/learning-progress', (c) => {
      const own = progresses(store).filter((row) => row.user_id === signedInUser(c).id)
      const today = localDay()
      const week = Array.from({ length: 7 }, (_, i) => addDays(today, i - 6))
      const labels = week.map((day) => day.slice(5).split('-').reverse().join('/'))
      const on = (day: string, time: string | null) => time !== null && localDay(time) === day
      return c.json({
        study_time_history: {
          labels,
          data: week.map((day) =>
            own
              .filter((row) => on(day, row.last_accessed_at))
              .reduce((sum, row) => sum + row.study_time, 0),
          ),
        },
        lesson_completion_history: {
          labels,
          data: week.map((day) => own.filter((row) => on(day, row.completed_at)).length),
        },
      })
    })
  },
}
