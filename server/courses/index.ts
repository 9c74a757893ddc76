import type { Feature } from '../http'
import { courses } from './courses'
import { adminCourses } from './adminCourses'
import { courseLearners } from './courseLearners'
import { adminLessons } from './adminLessons'
import { adminTopics } from './adminTopics'

export const courseFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  courses,
  adminCourses,
  courseLearners,
  adminTopics,
  adminLessons,
]
