/*
 * Calculates a learner's dashboard and the study history of the last seven days. Nothing is stored
 * here: each request reads the progress rows, the study log and the review levels again. The
 * dashboard combines figures for the active course with totals over all courses, and the history
 * groups log entries by Vietnamese calendar day.
 */
import { courseTables, courseTree, progresses, studyLog } from '../courses/courses'
import { addDays, vietnameseDay } from '../days'
import { type Feature, signedInUser } from '../http'
import { currentStreak } from './checkins'
import { countByLevel } from './reviewing'

/**
 * Returns 0 for an empty total, where the division would give NaN. The result isn't rounded: 3 of
 * 8 gives 37.5.
 */
const percentageOf = (part: number, total: number) => (total ? (part / total) * 100 : 0)

export const userStatistics: Feature = {
  name: 'user-statistics',
  routes({ learner }, store) {
    learner.get('/user/stats/dashboard', (c) => {
      const user = signedInUser(c)
      const ownProgress = progresses(store).filter((row) => row.user_id === user.id)
      // Covers the lessons of all courses. Its size is `completed_lessons`, while the completion
      // percentage counts only those ids that occur in the active course.
      const completedIds = new Set(
        ownProgress.filter((row) => row.completed).map((row) => row.lesson_id),
      )
      // Without an active course `lessons` stays empty and the percentage is 0.
      const course = courseTables(store).courses.get(user.course_active ?? 0)
      const lessons = course
        ? courseTree(store, course).flatMap((unit) => unit.topics.flatMap((topic) => topic.lessons))
        : []
      const words = countByLevel(store, 'vocabulary', user)
      const sentences = countByLevel(store, 'sentence', user)
      return c.json({
        learning_progress: {
          completion_percentage: percentageOf(
            lessons.filter(({ id }) => completedIds.has(id)).length,
            lessons.length,
          ),
          completed_lessons: completedIds.size,
          study_streak: currentStreak(store, user.id),
          total_study_time: studyLog(store)
            .filter((row) => row.user_id === user.id)
            .reduce((sum, row) => sum + row.study_time, 0),
        },
        vocabulary_stats: {
          mastery_percentage: percentageOf(words.mastered, words.total),
          mastered_vocabularies: words.mastered,
          total_vocabularies: words.total,
          vocabularies_by_level: words.levels,
        },
        sentence_stats: {
          mastery_percentage: percentageOf(sentences.mastered, sentences.total),
          mastered_sentences: sentences.mastered,
          total_sentences: sentences.total,
          sentences_by_level: sentences.levels,
        },
      })
    })

    learner.get('/user/stats/learning-progress', (c) => {
      const own = studyLog(store).filter((row) => row.user_id === signedInUser(c).id)
      const today = vietnameseDay()
      // `i - 6` runs from -6 to 0, so the oldest day comes first and today last.
      const week = Array.from({ length: 7 }, (_, i) => addDays(today, i - 6))
      // Drops the year and puts the day before the month: a date ending in 03-05 becomes 05/03.
      const labels = week.map((day) => day.slice(5).split('-').reverse().join('/'))
      // A day without entries keeps an empty array, which adds up to 0. That way both data series
      // stay aligned with the seven labels.
      const entriesByDay = week.map((day) =>
        own.filter((row) => vietnameseDay(row.created_at) === day),
      )
      return c.json({
        study_time_history: {
          labels,
          data: entriesByDay.map((rows) => rows.reduce((sum, row) => sum + row.study_time, 0)),
        },
        lesson_completion_history: {
          labels,
          data: entriesByDay.map((rows) => rows.filter((row) => row.completed).length),
        },
      })
    })
  },
}
