import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useLocation } from 'react-router'
import type { Course } from '@/records/course'
import { EmptyState } from '@/ui/states'
import { CourseCard } from './CourseCard'

/** Returns the text after the "#" of a URL, unchanged if its encoding is invalid. */
function decodeFragment(hash: string) {
  const fragment = hash.slice(1)
  try {
    return decodeURIComponent(fragment)
  } catch {
    return fragment
  }
}

/** Shows courses as cards, and scrolls to the course whose slug is in the URL's fragment. */
export function CourseList({ courses, title }: { courses: Course[]; title?: string }) {
  const { t } = useTranslation()
  const { hash, key: visit } = useLocation()
  const scrolledVisit = useRef<string>(undefined)

  useEffect(() => {
    // Scroll once per visit: loading more courses must not scroll back up.
    const hasScrolled = scrolledVisit.current === visit
    const card = hash && !hasScrolled && document.getElementById(decodeFragment(hash))
    if (!card) return undefined
    const timer = setTimeout(() => {
      scrolledVisit.current = visit
      card.scrollIntoView({ behavior: 'smooth', block: 'start' })
    }, 100)
    return () => clearTimeout(timer)
  }, [courses, hash, visit])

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
