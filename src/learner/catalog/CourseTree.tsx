import { Check, ChevronDown, ChevronUp } from 'lucide-react'
import type { ReactNode, Ref } from 'react'
import type { LessonType } from '@/records/course'
import { storageUrl } from '@/api/media'
import { lessonLooks } from '@/learner/activity-kit/lessonLooks'
import { PageHeader } from '@/ui/PageHeader'
import { Ring } from '@/ui/Ring'

/** Components for the learner's course page and the public course preview. */

interface CourseFrameProps {
  name: string
  description: string | null | undefined
  /** Content of the card with the course's statistics and buttons. On wide screens, the card is sticky. */
  card: ReactNode
  cardRef?: Ref<HTMLElement>
  /** The course's units. */
  children: ReactNode
}

export const CourseFrame = ({ name, description, card, cardRef, children }: CourseFrameProps) => (
  <>
    <PageHeader title={name} text={description} className="mb-4" />
    <div className="grid items-start gap-6 lg:grid-cols-3">
      <section
        ref={cardRef}
        className="space-y-4 rounded-2xl bg-white p-5 shadow-sm lg:sticky lg:top-22 lg:order-last"
      >
        {card}
      </section>
      <div className="space-y-6 lg:col-span-2">{children}</div>
    </div>
  </>
)

export const UnitHeading = ({ index, name }: { index: number; name: string }) => (
  <h2 className="flex items-center gap-3 text-lg font-semibold wrap-anywhere">
    <span className="inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-brand text-ink">
      {index + 1}
    </span>
    {name}
  </h2>
)

interface TopicProgressRingProps {
  /** From 0 to 100. */
  progress: number
  thumbnail: string | null | undefined
  title?: string
  size?: number
}

export function TopicProgressRing({
  progress,
  thumbnail,
  title = '',
  size = 64,
}: TopicProgressRingProps) {
  const isDone = progress === 100
  return (
    <span className="relative inline-block shrink-0" style={{ width: size, height: size }}>
      <Ring
        percent={progress}
        radius={(size - 8) / 2}
        stroke={4}
        colour={isDone ? '#10B981' : '#F59E0B'}
      />
      <img
        src={thumbnail ? storageUrl(thumbnail) : '/images/logo.png'}
        alt={title}
        loading="lazy"
        className="absolute inset-2 size-[calc(100%-var(--spacing)*4)] rounded-full object-cover"
      />
      {isDone && (
        <span className="absolute top-0 right-0 rounded-full bg-green-700 p-0.5 text-white">
          <Check aria-hidden className="size-3.5" />
        </span>
      )}
    </span>
  )
}

interface TopicFrameProps {
  ring: ReactNode
  name: string
  description: string | null | undefined
  isOpen: boolean
  onToggle: () => void
  children: ReactNode
}

/** A topic that can be expanded to show its lessons. */
export function TopicFrame({
  ring,
  name,
  description,
  isOpen,
  onToggle,
  children,
}: TopicFrameProps) {
  const Chevron = isOpen ? ChevronUp : ChevronDown
  return (
    // The scroll margin keeps the topic from scrolling under the sticky bar.
    <div
      data-topic
      className="scroll-mt-16 rounded-2xl lg:scroll-mt-22 bg-white wrap-anywhere shadow-sm"
    >
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={onToggle}
        className="flex w-full items-center gap-4 rounded-2xl p-3 text-left hover:bg-slate-50"
      >
        {ring}
        <span className="min-w-0 grow">
          <span className="block font-semibold">{name}</span>
          {description && <span className="block text-sm text-slate-600">{description}</span>}
        </span>
        <Chevron aria-hidden className="size-5 shrink-0 text-slate-500" />
      </button>
      {isOpen && <ul className="space-y-1 px-3 pb-3">{children}</ul>}
    </div>
  )
}

const practiceTypes: LessonType[] = ['writing', 'speaking', 'translation', 'quick']

interface LessonIconProps {
  type?: LessonType
  /** Shows practice lessons as a coloured circle without an icon. */
  hidesPracticeIcon?: boolean
}

export function LessonIcon({ type, hidesPracticeIcon = false }: LessonIconProps) {
  const { icon: Icon, tint } = (type && lessonLooks[type]) ?? {}
  const isIconHidden = hidesPracticeIcon && type && practiceTypes.includes(type)
  return (
    <span
      className="inline-flex size-10 shrink-0 items-center justify-center rounded-full"
      style={{ backgroundColor: tint }}
    >
      {Icon && !isIconHidden && <Icon aria-hidden className="size-5 text-slate-800" />}
    </span>
  )
}
