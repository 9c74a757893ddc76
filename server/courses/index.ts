import type { Feature } from '../http'
import { courses } from './courses'
import { adminCourses } from './adminCourses'
import { adminLessons } from './adminLessons'
import { adminTopics } from './adminTopics'

export const courseFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  courses,
  adminCourses,
  adminTopics,
  adminLessons,
]
