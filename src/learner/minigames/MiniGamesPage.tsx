import {
  Brain,
  Keyboard,
  Link2,
  type LucideIcon,
  MousePointer2,
  Puzzle,
  SpellCheck,
} from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { buttonClass } from '@/ui/Button'
import { PageHeader } from '@/ui/PageHeader'

interface MiniGameCard {
  id: string
  /** `title`, `description`, `difficulty` and `estimatedTime` are plain texts or translation keys. */
  title: string
  description: string
  difficulty: string
  estimatedTime: string
  /** Translation key of a list of texts. */
  skills?: string
  icon: LucideIcon
  color: string
  route: string
}

const games: MiniGameCard[] = [
  {
    id: 'type-infinity',
    title: 'Rodo Rivuvezo',
    description: 'Ultimate typing challenge with endless vocabulary and sentences',
    difficulty: 'Medium',
    estimatedTime: '5-15 minutes',
    icon: Keyboard,
    color: 'bg-indigo-700',
    route: addresses.typeInfinity,
  },
  {
    id: 'memory-card',
    title: 'minigames:games.memoryCard.title',
    description: 'minigames:games.memoryCard.description',
    difficulty: 'minigames:easy',
    estimatedTime: '5-10 phút',
    skills: 'minigames:games.memoryCard.skills',
    icon: Brain,
    color: 'bg-purple-700',
    route: addresses.memoryCard,
  },
  {
    id: 'word-puzzle',
    title: 'minigames:games.wordPuzzle.title',
    description: 'minigames:games.wordPuzzle.description',
    difficulty: 'minigames:medium',
    estimatedTime: '10-15 phút',
    skills: 'minigames:games.wordPuzzle.skills',
    icon: SpellCheck,
    color: 'bg-blue-700',
    route: addresses.wordPuzzle,
  },
  {
    id: 'word-matching',
    title: 'minigames:games.wordMatching.title',
    description: 'minigames:games.wordMatching.description',
    difficulty: 'minigames:medium',
    estimatedTime: '8-12 phút',
    skills: 'minigames:games.wordMatching.skills',
    icon: Link2,
    color: 'bg-green-700',
    route: addresses.wordMatching,
  },
  {
    id: 'word-swipe',
    title: 'minigames:games.wordSwipe.title',
    description: 'minigames:games.wordSwipe.description',
    difficulty: 'minigames:medium',
    estimatedTime: '10-15 phút',
    skills: 'minigames:games.wordSwipe.skills',
    icon: MousePointer2,
    color: 'bg-orange-700',
    route: addresses.wordSwipe,
  },
]

export default function MiniGamesPage() {
  const { t } = useTranslation()
  return (
    <>
      <PageHeader
        icon={<Puzzle aria-hidden className="size-7 text-brand-strong" />}
        title={t('minigames:title')}
        text={<p className="max-sm:hidden">{t('minigames:subtitle')}</p>}
        back={{ to: addresses.utilities, label: t('common:back') }}
      />
      <ul className="my-5 grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
        {games.map((game) => (
          <li key={game.id} className="flex">
            <GameCard game={game} />
          </li>
        ))}
      </ul>
    </>
  )
}

/** Translates a key. A plain text is shown as it is, marked with its language for screen readers. */
function TranslatedText({ keyOrText }: { keyOrText: string }) {
  const { t } = useTranslation()
  if (keyOrText.startsWith('minigames:')) return t(keyOrText)
  return <span lang={keyOrText.endsWith('phút') ? 'vi' : 'en'}>{keyOrText}</span>
}

function GameCard({ game }: { game: MiniGameCard }) {
  const { t } = useTranslation()
  const { icon: Icon } = game
  const skills = game.skills ? t(game.skills, { returnObjects: true }) : []
  return (
    <Link
      to={game.route}
      className="flex grow flex-col rounded-2xl bg-white p-5 shadow-sm transition-shadow hover:shadow-lg"
    >
      <span
        className={`flex size-14 items-center justify-center rounded-2xl text-white ${game.color}`}
      >
        <Icon aria-hidden className="size-8" />
      </span>
      <h2 className="mt-3 text-lg font-semibold">
        <TranslatedText keyOrText={game.title} />
      </h2>
      <p className="line-clamp-2 text-slate-600 sm:line-clamp-none">
        <TranslatedText keyOrText={game.description} />
      </p>
      <p className="mt-3 text-sm">
        {t('minigames:difficulty')}: <TranslatedText keyOrText={game.difficulty} />
      </p>
      <p className="text-sm">
        {t('minigames:estimatedTime')}: <TranslatedText keyOrText={game.estimatedTime} />
      </p>
      <p className="mt-3 mb-4 flex flex-wrap gap-2">
        {skills.map((skill) => (
          <span key={skill} className="rounded-full bg-slate-100 px-2.5 py-1 text-xs font-medium">
            {skill}
          </span>
        ))}
      </p>
      <span className={buttonClass('primary', 'mt-auto w-full')}>{t('minigames:playNow')}</span>
    </Link>
  )
}
