import type { Course, RecentlyAccessedLesson } from './course'

export interface User {
  id: number
  name: string
  email: string
  avatar?: string | null
  role: 'user' | 'admin'
  native_language?: string | null
  referral_code?: string | null
  experience?: { current_level?: number | null } | null
  course_active?: number | null
  course?: Course | null
  recently_accessed_lesson?: RecentlyAccessedLesson | null
}
