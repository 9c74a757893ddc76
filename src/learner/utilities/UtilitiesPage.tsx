/*
 * Shows an overview of the learning utilities as a grid of cards, followed by a compact
 * advertising strip. The page maps over a constant array, and whether an entry has a path decides
 * if its card is a link or a greyed-out box with a badge. Both variants show the same inner
 * content, whose texts are looked up by the id of the card.
 */
import { BookOpen, CircleCheck, Gamepad2, type LucideIcon, Megaphone, Mic } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { AffiliateAdWidget } from './affiliates/AffiliateAdWidget'
import { PageHeader } from '@/ui/PageHeader'

interface UtilityCard {
  /** Also the key of the card's texts in "utilities.json". */
  id: string
  /**
   * The component itself, not an element, so that `CardContent` can set its size.
   */
  icon: LucideIcon
  /** CSS classes for the gradient behind the icon. */
  color: string
  /**
   * Used only for cards with a path. The others are white with a grey border.
   */
  bgColor: string
  /** Without a path, the card shows "coming soon". */
  path?: string
}

/**
 * The order here is the order on the page. Each id must be unique, because it is also the React
 * key, and needs two texts: `stories` reads `utilities:stories.title` and
 * `utilities:stories.description`. The class names are written out in full because Tailwind finds
 * them by scanning the source, so names joined from parts would get no CSS.
 */
const cards: UtilityCard[] = [
  {
    id: 'miniGame',
    icon: Gamepad2,
    color: 'from-orange-500 to-orange-700',
    bgColor: 'bg-orange-100',
    path: addresses.minigames,
  },
  {
    id: 'stories',
    icon: BookOpen,
    color: 'from-indigo-500 to-indigo-700',
    bgColor: 'bg-indigo-50',
    path: addresses.stories,
  },
  {
    id: 'vocabularyBuilder',
    icon: BookOpen,
    color: 'from-purple-500 to-purple-700',
    bgColor: 'bg-purple-50',
  },
  {
    id: 'ipaPronunciation',
    icon: Mic,
    color: 'from-blue-500 to-blue-700',
    bgColor: 'bg-blue-50',
    path: addresses.ipaPronunciation,
  },
  {
    id: 'idiomDictionary',
    icon: BookOpen,
    color: 'from-indigo-500 to-indigo-700',
    bgColor: 'bg-indigo-50',
    path: addresses.idiomDictionary,
  },
  {
    id: 'grammarChecker',
    icon: CircleCheck,
    color: 'from-green-500 to-green-700',
    bgColor: 'bg-green-50',
  },
  {
    id: 'pronunciationTrainer',
    icon: Megaphone,
    color: 'from-orange-500 to-orange-700',
    bgColor: 'bg-orange-50',
  },
]

export default function UtilitiesPage() {
  const { t } = useTranslation()
  // `vocabularyBuilder` has no path, for example, so it becomes a plain `div`, which can be
  // neither clicked nor reached with the Tab key.
  return (
    <>
      <PageHeader title={t('utilities:page.title')} text={t('utilities:page.subtitle')} />
      <ul className="my-4 grid gap-4 md:grid-cols-2 lg:grid-cols-3">
        {cards.map((card) => (
          <li key={card.id} className="flex">
            {card.path ? (
              <Link
                to={card.path}
                className={`group grow rounded-2xl border border-transparent p-6 text-center transition hover:-translate-y-1 hover:border-line hover:shadow-lg ${card.bgColor}`}
              >
                <CardContent card={card} />
              </Link>
            ) : (
              <div className="relative grow cursor-not-allowed rounded-2xl border border-slate-300 bg-white p-6 text-center">
                <span className="absolute top-3 right-3 rounded-full bg-slate-700 px-2.5 py-1 text-xs font-semibold text-white">
                  {t('utilities:comingSoon')}
                </span>
                <div className="opacity-75">
                  <CardContent card={card} />
                </div>
              </div>
            )}
          </li>
        ))}
      </ul>
      <AffiliateAdWidget layout="compact" />
    </>
  )
}

/**
 * The icon grows only inside an element with the class `group`. The link has that class and the
 * "coming soon" box does not. `icon` is renamed to `Icon` because JSX treats a lower-case name as
 * an HTML tag.
 */
function CardContent({ card: { id, icon: Icon, color } }: { card: UtilityCard }) {
  const { t } = useTranslation()
  return (
    <>
      <span
        className={`mx-auto flex size-16 items-center justify-center rounded-full bg-linear-to-br text-white transition-transform group-hover:scale-110 ${color}`}
      >
        <Icon aria-hidden className="size-8" />
      </span>
      <h2 className="mt-4 text-lg font-semibold text-slate-900">{t(`utilities:${id}.title`)}</h2>
      <p className="mt-1 text-sm text-slate-700">{t(`utilities:${id}.description`)}</p>
    </>
  )
}
