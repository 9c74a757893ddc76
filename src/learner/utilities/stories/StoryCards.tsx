import { BookOpen, Clock, Eye } from 'lucide-react'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import type { Story, StoryLevel } from './service'

const wordsPerMinute = 200

export const estimateReadingTime = (content?: string | null) =>
  content ? `${Math.ceil(content.split(' ').length / wordsPerMinute)} min` : '3 min'

const levelColors: Record<string, string> = {
  A1: 'bg-green-700 text-white',
  A2: 'bg-yellow-300 text-slate-900',
  B1: 'bg-blue-700 text-white',
  B2: 'bg-purple-700 text-white',
  C1: 'bg-red-700 text-white',
  C2: 'bg-orange-700 text-white',
}

export const getLevelLabel = (level: StoryLevel) => level.code || level.name || ''

export const getStoryLevelColor = (level?: StoryLevel | null) =>
  levelColors[level ? getLevelLabel(level).toUpperCase() : ''] ?? 'bg-slate-600 text-white'

const LevelBadge = ({ level }: Pick<Story, 'level'>) =>
  level && (
    <span
      className={`rounded-full px-2.5 py-0.5 text-xs font-semibold ${getStoryLevelColor(level)}`}
    >
      {getLevelLabel(level)}
    </span>
  )

const ReadingTime = ({ story }: { story: Story }) => (
  <span className="inline-flex items-center gap-1">
    <Clock aria-hidden className="size-4" /> {estimateReadingTime(story.content)}
  </span>
)

/** The API has no reader counts, so all stories show the same numbers. */
const placeholderReaderCount = '850'
const placeholderFeaturedReaderCount = '1.2k'

const PlaceholderReaderCount = () => (
  <span className="inline-flex items-center gap-1">
    <Eye aria-hidden className="size-4" /> {placeholderReaderCount}
  </span>
)

const getThumbnail = (story: Story) => story.thumbnail_url || '/images/story-placeholder.svg'
/** Links pass this text to a story's page, so that the page knows that it was opened from the list. */
export const openedFromLibrary = 'from the library'
const getStoryLink = ({ id }: Story) => ({
  to: addressOf('story', { storyId: id }),
  state: openedFromLibrary,
})

/** Doesn't enlarge the picture, because most covers are small and would look blurred. */
const Cover = ({ story, className }: { story: Story; className: string }) => (
  <span
    className={`relative flex items-center justify-center overflow-hidden rounded-xl bg-orange-100 ${className}`}
  >
    <img
      src={getThumbnail(story)}
      alt=""
      loading="lazy"
      className="max-h-3/4 max-w-3/4 rounded-lg"
    />
    <span className="absolute bottom-2 left-2">
      <LevelBadge level={story.level} />
    </span>
  </span>
)

interface DescriptionProps {
  story: Story
  vietnameseFallback: string
  className: string
}

const Description = ({ story, vietnameseFallback, className }: DescriptionProps) => (
  <PhraseLine
    {...translationOrVietnamese(story.description, vietnameseFallback)}
    className={className}
  />
)

export const FeaturedStory = ({ story }: { story: Story }) => (
  <Link
    {...getStoryLink(story)}
    className="relative flex flex-col overflow-hidden rounded-2xl bg-slate-900 text-white sm:flex-row"
  >
    <span className="flex h-40 shrink-0 items-center justify-center sm:h-48 sm:w-72">
      <img src={getThumbnail(story)} alt="" className="max-h-3/4 max-w-3/4 rounded-lg" />
    </span>
    <span className="absolute top-3 right-3 inline-flex items-center gap-1 rounded-full bg-slate-950/70 px-2.5 py-1 text-xs">
      <BookOpen aria-hidden className="size-3.5" /> {placeholderFeaturedReaderCount}
    </span>
    <span className="flex grow flex-col justify-center gap-1 p-4 sm:p-8">
      <span className="flex items-center gap-3 text-sm">
        <LevelBadge level={story.level} />
        <ReadingTime story={story} />
      </span>
      <span lang="en" className="block text-2xl font-bold">
        {story.title}
      </span>
      <Description
        story={story}
        vietnameseFallback="Một câu chuyện thú vị đang chờ bạn khám phá..."
        className="line-clamp-2 text-slate-100"
      />
    </span>
  </Link>
)

export const StoryCover = ({ story }: { story: Story }) => (
  <Link {...getStoryLink(story)} className="block">
    <Cover story={story} className="aspect-[4/3]" />
    <span lang="en" className="mt-2 line-clamp-2 font-semibold">
      {story.title}
    </span>
    <span className="mt-1 flex justify-between text-sm text-slate-600">
      <ReadingTime story={story} />
      <PlaceholderReaderCount />
    </span>
  </Link>
)

/** These cards are in a row that scrolls sideways, and in a grid on wide screens. */
export const LatestStory = ({ story }: { story: Story }) => (
  <Link
    {...getStoryLink(story)}
    className="block w-[min(15rem,85%)] shrink-0 rounded-2xl bg-white p-3 shadow-sm lg:w-auto"
  >
    <Cover story={story} className="aspect-video" />
    <span lang="en" className="mt-2 line-clamp-2 font-semibold">
      {story.title}
    </span>
    <Description
      story={story}
      vietnameseFallback="Một câu chuyện thú vị đang chờ bạn..."
      className="mt-1 line-clamp-2 text-sm text-slate-600"
    />
    <span className="mt-2 hidden justify-between text-sm text-slate-600 lg:flex">
      <ReadingTime story={story} />
      <PlaceholderReaderCount />
    </span>
  </Link>
)
