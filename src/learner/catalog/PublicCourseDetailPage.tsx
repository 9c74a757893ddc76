import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useNavigate, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { statusOf } from '@/api/request'
import type { Topic, Unit } from '@/records/course'
import { lessonLooks } from '@/learner/activity-kit/lessonLooks'
import { courseStore } from '@/offline/courseStore'
import { useAuth } from '@/session/AuthProvider'
import { useRedirectAfterLogin } from '@/session/redirect'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { CourseFrame, LessonIcon, TopicFrame, TopicProgressRing, UnitHeading } from './CourseTree'
import { ScrollToTop } from './ScrollToTop'
import { fetchPublicCourseBySlug } from './service'

/** Also accepts a course id, because links from the community feed contain no slug. */
async function fetchCourse(slug: string) {
  try {
    return await fetchPublicCourseBySlug(slug)
  } catch (failure) {
    if (statusOf(failure) !== 404 || !/^\d+$/.test(slug)) throw failure
    return courseStore.fetchCourseById(Number(slug))
  }
}

/** A preview for visitors. Signed-in learners are redirected to the course's card in the catalogue. */
export default function PublicCourseDetailPage() {
  const { t } = useTranslation()
  const { slug = '' } = useParams()
  const navigate = useNavigate()
  const { user, loading: restoring } = useAuth()
  const { saveRedirectUrl } = useRedirectAfterLogin()
  const { data, loading, failure } = useLoaded(slug, fetchCourse)
  const course = data?.data

  const isLearner = !restoring && user !== null
  const ownSlug = course?.slug
  useEffect(() => {
    if (isLearner && ownSlug) void navigate(`${addresses.courses}#${ownSlug}`, { replace: true })
  }, [isLearner, ownSlug, navigate])

  if (loading) return <Loading label={t('courses:publicCourseDetail.loadingMessage')} />
  if (failure && statusOf(failure) !== 404) {
    return (
      <EmptyState title={t('courses:publicCourseDetail.errorTitle')}>
        <p>{t('courses:publicCourseDetail.cannotLoadCourse')}</p>
      </EmptyState>
    )
  }
  if (!course) return <EmptyState title={t('courses:publicCourseDetail.courseNotFound')} />

  return (
    <CourseFrame
      name={course.name}
      description={course.description}
      card={
        <>
          <p>
            <span className="rounded-full bg-slate-100 px-3 py-1 text-sm">
              {course.lessons_count ?? 0} {t('courses:publicCourseDetail.lessonsCount')}
            </span>
          </p>
          <Button
            className="w-full"
            onClick={() => {
              saveRedirectUrl()
              void navigate(addresses.login)
            }}
          >
            {t('courses:publicCourseDetail.startLearning')}
          </Button>
        </>
      }
    >
      {course.units?.map((unit, index) => (
        <PublicUnitSection key={unit.id} unit={unit} index={index} />
      ))}
      <ScrollToTop />
    </CourseFrame>
  )
}

const PublicUnitSection = ({ unit, index }: { unit: Unit; index: number }) => (
  <section className="space-y-3">
    <UnitHeading index={index} name={unit.name} />
    {unit.topics?.map((topic) => (
      <PublicTopicAccordion key={topic.id} topic={topic} />
    ))}
  </section>
)

function PublicTopicAccordion({ topic }: { topic: Topic }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <TopicFrame
      ring={<TopicProgressRing progress={0} thumbnail={topic.thumbnail} />}
      name={topic.name}
      description={topic.description}
      isOpen={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
    >
      {topic.lessons?.map(({ id, name, type }) => (
        <li key={id} className="flex items-center gap-3 p-2">
          <LessonIcon type={type} hidesPracticeIcon />
          <span>
            {name}
            {lessonLooks[type]?.label && (
              <span className="block text-sm text-slate-600">{t(lessonLooks[type].label)}</span>
            )}
          </span>
        </li>
      ))}
    </TopicFrame>
  )
}
