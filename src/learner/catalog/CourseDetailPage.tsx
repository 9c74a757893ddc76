import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useNavigate, useParams } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import type { Course, Lesson } from '@/records/course'
import { refusalCode, statusOf } from '@/api/request'
import { getLessonContentId, isLessonType, getLessonTarget } from '@/records/lessons'
import { useCourseBySlug } from '@/offline/courseHooks'
import { createLessonProgress } from '@/offline/lessonProgress'
import { useAuth } from '@/session/AuthProvider'
import { failureMessage } from '@/session/failure'
import { updateCurrentUser, currentUser } from '@/session/user'
import { Button } from '@/ui/Button'
import { OfflineNotice } from '@/ui/OfflineNotice'
import { EmptyState, Loading } from '@/ui/states'
import { descriptionOf, nameOf } from '@/records/names'
import { CourseFrame } from './CourseTree'
import { noteCourseUse } from './courseUse'
import { PracticeButtons, RecentLesson, StickyBar } from './lessonShortcuts'
import { ScrollToTop } from './ScrollToTop'
import { formatStudyTime } from './studyTime'
import { UnitSection } from './UnitSection'

export default function CourseDetailPage() {
  const { user } = useAuth()
  // The server sends courses in the learner's language, so a new language remounts the page.
  return <LearnerCourse key={user?.native_language} />
}

/** Shows the course in the address, or the active course if the address names none. */
function LearnerCourse() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { user, loading: isRestoringUser } = useAuth()
  const slug = useParams().slug ?? user?.course?.slug ?? ''
  const {
    data: course,
    error,
    refetch,
  } = useCourseBySlug(slug, {
    enabled: !isRestoringUser && slug !== '',
    requireFullData: true,
  })

  const hasNoCourse = !isRestoringUser && !slug
  useEffect(() => {
    if (hasNoCourse) void navigate(addresses.home, { replace: true })
  }, [hasNoCourse, navigate])

  if (error) {
    return (
      <EmptyState title={failureMessage(error, 'courses:courseDetail.loadingError')}>
        {refusalCode(error) === 'unenrolled' ? (
          <Button onClick={() => void navigate(`${addresses.courses}#${slug}`)}>
            {t('courses:courseDetail.enrollCourse')}
          </Button>
        ) : (
          statusOf(error) !== 404 && (
            <Button onClick={refetch}>{t('courses:coursesPage.retry')}</Button>
          )
        )}
      </EmptyState>
    )
  }
  if (!course) return <Loading label={t('courses:courseDetail.loadingLessons')} />
  return (
    <div
      className="contents"
      onClickCapture={({ target }) => (target as Element).closest('a, button') && noteCourseUse()}
    >
      <CourseLessons key={course.id} course={course} />
    </div>
  )
}

/** Returns a lesson with the id of its topic and the index of its unit. */
function findLesson(course: Course, lessonId?: number) {
  for (const [unitIndex, { topics }] of (course.units ?? []).entries()) {
    for (const { id: topicId, lessons } of topics ?? []) {
      const lesson = lessons?.find(({ id }) => id === lessonId)
      if (lesson) return { lesson, topicId, unitIndex }
    }
  }
  return undefined
}

/**
 * Scrolls the lesson to the middle, or its topic to the top if the topic's name would be hidden
 * otherwise. A lesson that is already visible stays where it is.
 */
function scrollToLesson(row: HTMLElement) {
  const topic = row.closest('[data-topic]')!
  const { top, bottom } = row.getBoundingClientRect()
  const distanceFromTopic = bottom - topic.getBoundingClientRect().top
  const [topBarsHeight, navigationHeight] = [144, 80]
  if (top > topBarsHeight && bottom < window.innerHeight - navigationHeight) return
  const hidesTopicName = distanceFromTopic > window.innerHeight / 2 - topBarsHeight
  const hasRoom = distanceFromTopic < window.innerHeight - topBarsHeight - navigationHeight
  if (hidesTopicName && hasRoom) topic.scrollIntoView({ behavior: 'smooth' })
  else row.scrollIntoView({ behavior: 'smooth', block: 'center' })
}

function CourseLessons({ course }: { course: Course }) {
  const { t } = useTranslation()
  const cardRef = useRef<HTMLElement>(null)
  const openLesson = useOpenLesson()
  const [openTopics, setOpenTopics] = useState<Record<number, boolean>>({})
  const { user } = useAuth()

  const lastOpenedId = user?.recently_accessed_lesson?.id
  // `recently_accessed_lesson` may lack the name, so use the lesson from the course.
  const recent = useMemo(() => findLesson(course, lastOpenedId), [course, lastOpenedId])
  const recentId = recent?.lesson.id
  const recentTopicId = recent?.topicId

  const scrollToRecent = useCallback(
    (delay: number) => {
      if (recentTopicId === undefined) return undefined
      setOpenTopics((open) => ({ ...open, [recentTopicId]: true }))
      const timer = setTimeout(() => {
        const row = document.getElementById(`lesson-${recentId}`)
        if (row) scrollToLesson(row)
      }, delay)
      return () => clearTimeout(timer)
    },
    [recentId, recentTopicId],
  )
  useEffect(() => scrollToRecent(500), [scrollToRecent])

  const toggleTopic = useCallback(
    (id: number) => setOpenTopics((open) => ({ ...open, [id]: !open[id] })),
    [],
  )
  const shortcuts = {
    recent: recent?.lesson,
    scrollToRecent: () => void scrollToRecent(300),
    course,
  }

  return (
    <CourseFrame
      name={nameOf(course)}
      description={descriptionOf(course)}
      cardRef={cardRef}
      card={
        <>
          <p className="flex flex-wrap gap-2 text-sm">
            <span className="rounded-full bg-slate-100 px-3 py-1">
              {t('courses:courseDetail.lessonsCount', { count: course.lessons_count ?? 0 })}
            </span>
            <span className="rounded-full bg-slate-100 px-3 py-1">
              {t('courses:courseDetail.studiedLessons', {
                completed: course.progress?.completed_lessons_count ?? 0,
                time: formatStudyTime(t, course.progress?.total_study_time ?? 0),
              })}
            </span>
          </p>
          <RecentLesson {...shortcuts} />
          <PracticeButtons course={course} />
        </>
      }
    >
      <OfflineNotice />
      {shortcuts.recent && <StickyBar {...shortcuts} cardRef={cardRef} />}

      {course.units?.map((unit, index) => (
        <UnitSection
          key={unit.id}
          unit={unit}
          index={index}
          // Scrolling to the recent lesson requires the real heights of the units above the lesson.
          isLayoutDeferred={index > (recent?.unitIndex ?? 0)}
          openTopics={openTopics}
          onToggleTopic={toggleTopic}
          onOpenLesson={openLesson}
          recentId={recentId}
        />
      ))}
      <ScrollToTop />
    </CourseFrame>
  )
}

/** Saves which lesson the learner opened last: on the device at once, and on the server. */
function recordLessonVisit(userId: number, lesson: Lesson) {
  updateCurrentUser(userId, { recently_accessed_lesson: { id: lesson.id } })
  createLessonProgress({ user_id: userId, lesson_id: lesson.id, study_time: 0, completed: 0 })
    .then(({ data: fullLesson }) => {
      // The learner may have opened another lesson during this request.
      const isLastOpened = currentUser()?.recently_accessed_lesson?.id === lesson.id
      if (fullLesson && isLastOpened) {
        updateCurrentUser(userId, { recently_accessed_lesson: fullLesson })
      }
    })
    .catch((failure: unknown) => console.error('Error updating progress:', failure))
}

function useOpenLesson() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { user } = useAuth()
  const userId = user?.id

  return useCallback(
    (lesson: Lesson, topicId: number) => {
      if (userId === undefined) return
      recordLessonVisit(userId, lesson)

      if (!isLessonType(lesson.type))
        return console.error(`Unknown lesson type: ${String(lesson.type)}`)
      const contentId = getLessonContentId(lesson)
      if (lesson.type === 'quick') {
        void navigate(addressOf('quickLearning', { topicId }, { lesson: lesson.id }))
      } else if (contentId === undefined) {
        window.alert(t('courses:courseDetail.lessonNotCreated'))
      } else {
        void navigate(getLessonTarget(lesson)!.address(contentId, { lesson: lesson.id }))
      }
    },
    [userId, navigate, t],
  )
}
