import type { Feature } from '../http'
import { courseOrders, coursePasswords, courses, lessonContents } from './courses'
import { adminCourses } from './adminCourses'
import { courseLearners } from './courseLearners'
import { lessonChoices } from './lessonChoices'
import { lessonSets } from './lessonSets'
import { structure } from './structure'

export const courseFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  coursePasswords,
  courses,
  courseOrders,
  lessonContents,
  adminCourses,
  courseLearners,
  structure,
  lessonChoices,
  lessonSets,
]
