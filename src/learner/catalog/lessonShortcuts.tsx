import { Headphones, Languages, type LucideIcon, Mic } from 'lucide-react'
import { type RefObject, useCallback, useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { useNavigate } from 'react-router'
import type { Course, Lesson } from '@/records/course'
import { getLessonContentId, getLessonTarget } from '@/records/lessons'
import { isNative } from '@/platform/bridge'
import { useAuth } from '@/session/AuthProvider'
import { buttonClass } from '@/ui/Button'
import { useDeviceType } from '@/ui/useDeviceType'
import { LessonIcon } from './CourseTree'
import { nameOf } from '@/records/names'
import { useScrolledBeyond } from './ScrollToTop'

interface RecentLessonProps {
  recent: Lesson | undefined
  scrollToRecent: () => void
  isSmall?: boolean
}

/** A button that scrolls to the lesson opened last. */
export function RecentLesson({ recent, scrollToRecent, isSmall = false }: RecentLessonProps) {
  const { t } = useTranslation()
  if (!recent) return null
  return (
    <button
      type="button"
      onClick={scrollToRecent}
      className={`flex w-full items-center gap-3 rounded-xl text-left ${
        isSmall ? 'min-w-0 p-1' : 'bg-slate-100 p-3 hover:bg-slate-200'
      }`}
    >
      <LessonIcon type={recent.type} hidesPracticeIcon={isSmall} />
      <span className="min-w-0">
        <span className="block truncate text-xs text-slate-600">
          {t('courses:courseDetail.recentLesson')}
        </span>
        <b className="block truncate font-semibold">{nameOf(recent)}</b>
      </span>
    </button>
  )
}

type PracticeMode = 'writing' | 'speaking' | 'translation'

const modes: { mode: PracticeMode; icon: LucideIcon; label: string }[] = [
  { mode: 'writing', icon: Headphones, label: 'courses:courseDetail.practiceListen' },
  { mode: 'speaking', icon: Mic, label: 'courses:courseDetail.practiceSpeaking' },
  { mode: 'translation', icon: Languages, label: 'courses:courseDetail.practiceTranslation' },
]

/**
 * Shows a button for each type of practice. The button opens the next lesson of this type. The search begins with the
 * lesson that the learner opened last.
 */
export function PracticeButtons({
  course,
  isSmall = false,
}: {
  course: Course
  isSmall?: boolean
}) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { user } = useAuth()
  const lessons = useMemo(() => {
    const topics = course.units?.flatMap((unit) => unit.topics ?? []) ?? []
    return topics.flatMap((topic) => topic.lessons ?? []).sort((a, b) => a.id - b.id)
  }, [course])

  function startPractice(list: Lesson[]) {
    const lastOpenedId = user?.recently_accessed_lesson?.id ?? 0
    const lesson = list.find(({ id }) => id >= lastOpenedId)
    if (!lesson) return
    const contentId = getLessonContentId(lesson)
    if (contentId === undefined) return window.alert(t('courses:courseDetail.lessonNotCreated'))
    const query = { lesson: lesson.id, same_lesson: 'true' }
    void navigate(getLessonTarget(lesson)!.address(contentId, query))
  }

  return (
    <div className={`flex gap-2 ${isSmall ? 'shrink-0' : 'flex-wrap lg:flex-col'}`}>
      {modes.map(({ mode, icon: Icon, label }) => {
        const list = lessons.filter(({ type }) => type === mode)
        return (
          list.length > 0 && (
            <button
              key={mode}
              type="button"
              aria-label={t(label)}
              onClick={() => startPractice(list)}
              className={buttonClass('secondary', isSmall ? 'px-2.5' : 'grow text-sm')}
            >
              <Icon aria-hidden className="size-5 text-brand-strong" />
              {!isSmall && t(label)}
            </button>
          )
        )
      })}
    </div>
  )
}

interface StickyBarProps extends RecentLessonProps {
  course: Course
  cardRef: RefObject<HTMLElement | null>
}

/** In pixels. */
const maxNavigationBarHeight = 80

/** Repeats the shortcuts when the course card is scrolled out of view. */
export function StickyBar({ course, cardRef, ...recentLessonProps }: StickyBarProps) {
  const { isPhone, isTablet } = useDeviceType()
  const hasStatusBarAbove = isNative() && (isPhone || isTablet)
  // In units of `--spacing`, like the height of the navigation bar itself.
  const navigationBarHeight = hasStatusBarAbove ? 20 : 18
  const getCardEnd = useCallback(() => {
    const { offsetTop = 0, offsetHeight = 0 } = cardRef.current ?? {}
    // The navigation bar covers the top of the page, so the card is out of view a little earlier.
    return offsetTop + offsetHeight - maxNavigationBarHeight
  }, [cardRef])
  if (!useScrolledBeyond(getCardEnd)) return null
  return (
    <div
      // The `before:` classes cover the gap between this bar and the navigation bar.
      className="fixed inset-x-0 z-20 border-b border-line bg-white px-bar py-1.5 shadow-sm before:absolute before:inset-x-0 before:-top-3 before:h-3 before:bg-white zoomed:hidden"
      style={{ top: `calc(var(--spacing) * ${navigationBarHeight})` }}
    >
      <div className="mx-auto flex max-w-3xl items-center justify-between gap-2">
        <RecentLesson {...recentLessonProps} isSmall />
        <PracticeButtons course={course} isSmall />
      </div>
    </div>
  )
}
