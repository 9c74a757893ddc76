import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { useLocation } from 'react-router'
import type { Course } from '@/records/course'
import { EmptyState } from '@/ui/states'
import { CourseCard } from './CourseCard'

/** Returns the slug of the course that a link leads to: the text after the "#" of the URL. */
export function useLinkedSlug() {
  const fragment = useLocation().hash.slice(1)
  try {
    return decodeURIComponent(fragment)
  } catch {
    return fragment // its encoding is invalid
  }
}

/** The visits whose linked course was scrolled to, by the router's key. */
const scrolledVisits = new Set<string>()

/** Shows courses as cards, and scrolls to the linked course. */
export function CourseList({ courses, title }: { courses: Course[]; title?: string }) {
  const { t } = useTranslation()
  const linkedSlug = useLinkedSlug()
  const { key: visit } = useLocation()

  useEffect(() => {
    // Scroll once per visit: loading more courses must not scroll back up, and "Back" returns to where the learner was.
    const card = linkedSlug && !scrolledVisits.has(visit) && document.getElementById(linkedSlug)
    if (!card) return undefined
    const timer = setTimeout(() => {
      scrolledVisits.add(visit)
      card.scrollIntoView({ behavior: 'smooth', block: 'start' })
    }, 100)
    return () => clearTimeout(timer)
  }, [courses, linkedSlug, visit])

  return (
    <section>
      <h2 className="mb-3 text-xl font-semibold">{title ?? t('courses:courseList.title')}</h2>
      {courses.length === 0 ? (
        <EmptyState
          picture={
            <img
              src="/images/empty-courses.svg"
              alt={t('courses:courseList.noCourses')}
              className="h-40"
              onError={({ currentTarget: picture }) => {
                if (!picture.src.endsWith('/images/logo.png')) picture.src = '/images/logo.png'
              }}
            />
          }
          title={t('courses:courseList.noCourseFound')}
        >
          <p>{t('courses:courseList.tryDifferentKeywords')}</p>
        </EmptyState>
      ) : (
        <div className="grid gap-5 md:grid-cols-2">
          {courses.map((course) => (
            <CourseCard key={course.id} course={course} />
          ))}
        </div>
      )}
    </section>
  )
}
