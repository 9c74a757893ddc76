import { courseTables, courseTree, progresses } from '../courses/courses'
import { contentId } from '../courses/lessonContent'
import { dayAfter, localDay } from '../days'
import { type Feature, userOf } from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import type { Store } from '../store'
import { checkinDays, streakOf } from './checkins'

const percentageOf = (part: number, all: number) => (all ? (part / all) * 100 : 0)

const doneBy = (store: Store, userId: number) =>
  progresses(store).filter((row) => row.user_id === userId && row.completed)

/** How many words or sentences a learner has met, in the finished lessons of their topics. */
function metIn(store: Store, userId: number, rows: { topic_id: number | null }[]) {
  const { lessons } = courseTables(store)
  const topics = new Set(
    doneBy(store, userId).map(({ lesson_id }) => contentId(lessons.get(lesson_id)?.topic_id ?? 0)),
  )
  return rows.filter((row) => row.topic_id && topics.has(row.topic_id)).length
}

export const userStatistics: Feature = {
  name: 'user-statistics',
  routes({ learner }, store) {
    learner.get('/user/stats/dashboard', (c) => {
      const user = userOf(c)
      const own = progresses(store).filter((row) => row.user_id === user.id)
      const done = new Set(doneBy(store, user.id).map((row) => row.lesson_id))
      const course = courseTables(store).courses.get(user.course_active ?? 0)
      const lessons = course
        ? courseTree(store, course).flatMap((unit) => unit.topics.flatMap((topic) => topic.lessons))
        : []
      const words = metIn(store, user.id, vocabularies(store).all())
      const lines = metIn(store, user.id, sentences(store).all())
      return c.json({
        learning_progress: {
          completion_percentage: percentageOf(
            lessons.filter(({ id }) => done.has(id)).length,
            lessons.length,
          ),
          completed_lessons: done.size,
          study_streak: streakOf(checkinDays(store, user.id)),
          total_study_time: own.reduce((sum, row) => sum + row.study_time, 0),
        },
        // Nothing rises above the first level before it has been reviewed.
        vocabulary_stats: {
          mastery_percentage: 0,
          mastered_vocabularies: 0,
          total_vocabularies: words,
          vocabularies_by_level: { level_0: words },
        },
        sentence_stats: {
          mastery_percentage: 0,
          mastered_sentences: 0,
          total_sentences: lines,
          sentences_by_level: { level_0: lines },
        },
      })
    })

    learner.get('/user/stats/learning-progress', (c) => {
      const own = progresses(store).filter((row) => row.user_id === userOf(c).id)
      const today = localDay()
      const week = Array.from({ length: 7 }, (_, i) => dayAfter(today, i - 6))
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
