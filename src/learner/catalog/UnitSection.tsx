import { Check, Zap } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import type { Lesson, Topic, Unit } from '@/records/course'
import { LessonIcon, TopicFrame, TopicProgressRing, UnitHeading } from './CourseTree'
import { descriptionOf, nameOf } from '@/records/names'

interface TreeHandlers {
  onToggleTopic: (id: number) => void
  onOpenLesson: (lesson: Lesson, topicId: number) => void
  /** Id of the lesson opened last, if it belongs to this course. */
  recentId: number | undefined
}

interface UnitSectionProps extends TreeHandlers {
  unit: Unit
  index: number
  /** Skips the unit's layout while the unit is outside the window, which makes long courses faster on slow phones. */
  isLayoutDeferred: boolean
  openTopics: Record<number, boolean>
}

export const UnitSection = ({
  unit,
  index,
  isLayoutDeferred,
  openTopics,
  ...handlers
}: UnitSectionProps) => (
  <section
    className={`-mx-1 space-y-3 px-1 pb-1 ${
      isLayoutDeferred
        ? '[contain-intrinsic-size:auto_60rem] [content-visibility:auto]'
        : '[contain:layout_style]'
    }`}
  >
    <UnitHeading index={index} name={nameOf(unit)} />
    {unit.topics?.map((topic) => (
      <TopicAccordion
        key={topic.id}
        topic={topic}
        isOpen={Boolean(openTopics[topic.id])}
        {...handlers}
      />
    ))}
  </section>
)

const isCompleted = (lesson: Lesson) => Boolean(lesson.lesson_progresses?.[0]?.completed)

function getProgress(topic: Topic) {
  const lessons = topic.lessons ?? []
  return lessons.length && Math.round((lessons.filter(isCompleted).length * 100) / lessons.length)
}

const TopicAccordion = memo(function TopicAccordion({
  topic,
  isOpen,
  onToggleTopic,
  onOpenLesson,
  recentId,
}: TreeHandlers & { topic: Topic; isOpen: boolean }) {
  const { t } = useTranslation()
  const hasQuickLearning = Boolean(topic.vocabularies_count || topic.sentences_count)
  return (
    <TopicFrame
      ring={
        <TopicProgressRing
          progress={getProgress(topic)}
          thumbnail={topic.thumbnail}
          title={topic.title ?? undefined}
        />
      }
      name={nameOf(topic)}
      description={descriptionOf(topic)}
      isOpen={isOpen}
      onToggle={() => onToggleTopic(topic.id)}
    >
      {hasQuickLearning && (
        <li>
          <Link
            to={addressOf('quickLearning', { topicId: topic.id })}
            className="flex items-center gap-3 rounded-xl bg-amber-50 p-2 hover:bg-amber-100"
          >
            <span className="inline-flex size-10 shrink-0 items-center justify-center rounded-full bg-brand text-ink">
              <Zap aria-hidden className="size-5" />
            </span>
            <span>
              <b className="font-semibold">{t('standardPages:interactive.quickLearning')}</b>
              <span className="block text-sm text-slate-700">
                {t('standardPages:interactive.quickLearningDescription')}
              </span>
            </span>
          </Link>
        </li>
      )}
      {topic.lessons?.map((lesson) => (
        <LessonRow
          key={lesson.id}
          lesson={lesson}
          isRecent={lesson.id === recentId}
          onOpen={() => onOpenLesson(lesson, topic.id)}
        />
      ))}
    </TopicFrame>
  )
})

interface LessonRowProps {
  lesson: Lesson
  isRecent: boolean
  onOpen: () => void
}

function LessonRow({ lesson, isRecent, onOpen }: LessonRowProps) {
  const { t } = useTranslation()
  return (
    <li id={`lesson-${lesson.id}`}>
      <button
        type="button"
        onClick={onOpen}
        className={`flex w-full items-center gap-3 rounded-xl p-2 text-left hover:bg-slate-100 ${
          isRecent ? 'ring-2 ring-brand-strong' : ''
        }`}
      >
        <LessonIcon type={lesson.type} />
        <span>
          <span className={isCompleted(lesson) ? '' : 'font-semibold'}>{nameOf(lesson)}</span>
          {isCompleted(lesson) ? (
            <span className="flex items-center gap-1 text-sm text-green-700">
              <Check aria-hidden className="size-4" /> {t('courses:courseDetail.completed')}
            </span>
          ) : (
            <span className="block text-sm text-slate-600">
              {t('courses:courseDetail.notStudied')}
            </span>
          )}
        </span>
      </button>
    </li>
  )
}
