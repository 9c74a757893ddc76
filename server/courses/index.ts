import type { Feature } from '../http'
import { courses } from './courses'
import { adminCourses } from './adminCourses'

export const courseFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  courses,
  adminCourses,
]
