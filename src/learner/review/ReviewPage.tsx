/*
 * Shows how many words and sentences are due for review, in general and among the favorites, with
 * links to the review sessions and lists. `loadCounts` gathers the numbers in consecutive pairs of
 * requests, and `useLoaded` hands them to the page together with the loading and failure state.
 * The page turns each number into a text and a `DueCard`, which is a link only if something is
 * due. Returning to the app refreshes the numbers.
 */
import { ChevronRight, Heart, List, type LucideIcon, MessageCircle, WholeWord } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { readPaging } from '@/api/responses'
import { useTranslation } from '@/i18n'
import {
  fetchFavoriteSentenceReviewList,
  fetchFavoriteVocabularyReviewList,
} from '@/learner/activity-kit/service'
import { buttonClass } from '@/ui/Button'
import { IfLoadFailed } from '@/ui/LoadFailure'
import { PageHeader } from '@/ui/PageHeader'
import { useLoaded } from '@/ui/useLoaded'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { Loading } from '@/ui/states'
import { fetchFavoriteSentences, fetchFavoriteVocabularies } from './favorites/service'
import {
  fetchSentenceProgressStats,
  fetchSentenceReviewList,
  fetchVocabularyProgressStats,
  fetchVocabularyReviewList,
} from './service'

/**
 * Used while there is no loaded data, for example after a failed first load. All cards are then
 * disabled, because their counts are 0. It also supplies the result type of `loadCounts`.
 */
const noCounts = {
  words: 0,
  sentences: 0,
  favoriteWords: 0,
  favoriteSentences: 0,
  hasFavoriteWords: false,
  hasFavoriteSentences: false,
}

/**
 * Never rejects because of a failed request, so the `Promise.all` that waits for it can't fail for
 * that reason.
 */
const isPositive = (count: Promise<number>) =>
  count.then(
    (loadedCount) => loadedCount > 0,
    () => true, // the page must not say that there are no favorites
  )

/** The page doesn't show the statistics, but reports an error if they can't be loaded. */
async function loadUnlessStatsFail<List>(dueList: Promise<List>, stats: Promise<unknown>) {
  // `Promise.all` rejects as soon as either request fails, so failed statistics make `loadCounts`
  // fail even if the list has arrived.
  const [loadedList] = await Promise.all([dueList, stats])
  return loadedList
}

/** Counts the cards that are due. Only two requests run at the same time, so that they don't block a slow network. */
async function loadCounts(): Promise<typeof noCounts> {
  // Both requests start when the arguments are evaluated. The `await` holds back the next pair
  // until this one has finished.
  const dueWords = await loadUnlessStatsFail(
    fetchVocabularyReviewList(),
    fetchVocabularyProgressStats(),
  )
  const dueSentences = await loadUnlessStatsFail(
    fetchSentenceReviewList(),
    fetchSentenceProgressStats(),
  )
  // A due favorite already proves that there are favorites, so the lookup below is made only for a
  // kind with nothing due. That is why these lists must arrive first.
  const [dueFavoriteWords, dueFavoriteSentences] = await Promise.all([
    fetchFavoriteVocabularyReviewList(),
    fetchFavoriteSentenceReviewList(),
  ])
  // These requests only decide which text the page shows, so their failures are ignored.
  const [hasFavoriteWords, hasFavoriteSentences] = await Promise.all([
    dueFavoriteWords.data.length > 0 ||
      // Don't count the rows: the only one is missing if its word was deleted.
      isPositive(fetchFavoriteVocabularies({ per_page: 1 }).then((page) => readPaging(page).total)),
    dueFavoriteSentences.data.length > 0 ||
      isPositive(fetchFavoriteSentences().then(({ length }) => length)),
  ])
  return {
    words: dueWords.data.length,
    sentences: dueSentences.data.length,
    favoriteWords: dueFavoriteWords.data.length,
    favoriteSentences: dueFavoriteSentences.data.length,
    hasFavoriteWords,
    hasFavoriteSentences,
  }
}

const logFailure = (error: unknown) => console.error('Error loading review data:', error)

export default function ReviewPage() {
  const { t } = useTranslation()
  const {
    data: counts = noCounts,
    loading,
    failure,
    reload,
    refreshUnlessLoading,
  } = useLoaded(null, loadCounts, logFailure)
  useOnAppReturn(refreshUnlessLoading) // other cards may be due, for example on the next day
  // Once a failure is known, the page stays visible even while loading, so that the notice with
  // its retry button isn't replaced.
  if (loading && !failure) return <Loading label={t('review:page.loading')} />

  // With 3 due words the key is `review:mainSection.vocabularyDescription`, and with 0 it is
  // `review:mainSection.vocabularyDescriptionEmpty`. After a failure the text is blank, because a
  // count of 0 would wrongly claim that nothing is due.
  const describeCount = (text: string, count: number) =>
    failure ? '' : t(`review:mainSection.${text}Description${count ? '' : 'Empty'}`, { count })
  // Separates "nothing due" from "no favorites". With favorites but none due, "Vocabulary" becomes
  // `vocabulary` and the card shows the same empty text as the general one. Without favorites, the
  // key is `favoriteVocabularyDescriptionEmpty`. If any are due, it is
  // `favoriteVocabularyDescription`.
  const describeFavorites = (kind: 'Vocabulary' | 'Sentence', count: number, hasSome: boolean) =>
    describeCount(hasSome && !count ? kind.toLowerCase() : `favorite${kind}`, count)
  return (
    <div className="space-y-5">
      <PageHeader title={t('review:mainSection.needReviewNow')} />
      <IfLoadFailed of={{ failure, loading, reload }} retryLabel={t('common:refresh')}>
        {t('review:favorites.error')}
      </IfLoadFailed>
      <div className="grid gap-4 sm:grid-cols-2">
        <DueCard
          count={counts.words}
          address={addresses.reviewVocabulary}
          title={t('review:mainSection.vocabularyTitle')}
          text={describeCount('vocabulary', counts.words)}
        >
          <PictureBand
            picture="/images/review-vocabulary.webp"
            icon={WholeWord}
            label={t('review:vocabulary.title')}
          />
        </DueCard>
        <DueCard
          count={counts.sentences}
          address={addresses.reviewSentences}
          title={t('review:mainSection.sentenceTitle')}
          text={describeCount('sentence', counts.sentences)}
        >
          <PictureBand
            picture="/images/review-sentence.webp"
            icon={MessageCircle}
            label={t('review:sentence.title')}
          />
        </DueCard>
      </div>
      <h2 className="pt-2 text-xl font-bold">{t('review:favorites.section')}</h2>
      <div className="grid grid-cols-2 gap-4">
        <DueCard
          count={counts.favoriteWords}
          address={`${addresses.reviewVocabulary}?type=favorites`}
          title={t('review:vocabulary.favoriteTitle')}
          text={describeFavorites('Vocabulary', counts.favoriteWords, counts.hasFavoriteWords)}
        >
          <Heart aria-hidden className="mx-4 mt-4 size-8 text-red-600" />
        </DueCard>
        <DueCard
          count={counts.favoriteSentences}
          address={`${addresses.reviewSentences}?type=favorites`}
          title={t('review:sentence.favoriteTitle')}
          text={describeFavorites(
            'Sentence',
            counts.favoriteSentences,
            counts.hasFavoriteSentences,
          )}
        >
          <Heart aria-hidden className="mx-4 mt-4 size-8 text-red-600" />
        </DueCard>
      </div>
      <MoreLink
        to={addresses.favorites}
        title={t('review:favorites.list')}
        text={t('review:favorites.listSubtitle')}
      >
        <Heart aria-hidden className="size-7 shrink-0 fill-red-600 text-red-600" />
      </MoreLink>
      <MoreLink
        to={addresses.studyLists}
        title={t('studyLists:title')}
        text={t('studyLists:subtitle')}
      >
        <List aria-hidden className="size-7 shrink-0 text-brand-strong" />
      </MoreLink>
    </div>
  )
}

interface MoreLinkProps {
  to: string
  title: string
  text: string
  /** The icon. */
  children: ReactNode
}

/**
 * Unlike `DueCard`, this uses the router's `Link`, so the target opens without a full page load.
 */
const MoreLink = ({ to, title, text, children }: MoreLinkProps) => (
  <Link
    to={to}
    className="flex items-center gap-4 rounded-2xl border border-line bg-white p-4 hover:bg-orange-50"
  >
    {children}
    <span className="grow">
      <span className="block font-semibold">{title}</span>
      <span className="text-sm text-slate-600">{text}</span>
    </span>
    <ChevronRight aria-hidden className="size-6 shrink-0" />
  </Link>
)

/**
 * Returns a fragment, so that the image and the label become direct items of the card's flex
 * column. The image has an empty `alt` because the label beside it carries the meaning.
 */
const PictureBand = (props: { picture: string; icon: LucideIcon; label: string }) => (
  <>
    <img src={props.picture} alt="" className="aspect-[8/3] w-full object-cover" />
    <span className="flex items-center gap-2 border-b border-line px-4 py-1.5 text-sm font-semibold">
      <props.icon aria-hidden className="size-5 text-brand-strong" />
      {props.label}
    </span>
  </>
)

interface DueCardProps {
  /**
   * Zero disables the card. Any other number is shown in the badge.
   */
  count: number
  address: string
  title: string
  /**
   * May be blank after a failed load. Its element is still rendered and grows, which keeps the
   * button at the bottom of the card.
   */
  text: string
  /** Shown above the title. */
  children: ReactNode
}

function DueCard({ count, address, title, text, children }: DueCardProps) {
  const { t } = useTranslation()
  // `relative` makes the card the reference for the badge's absolute position, and
  // `overflow-hidden` cuts the picture at the rounded corners.
  const cardClass = 'relative flex flex-col overflow-hidden rounded-2xl border border-line bg-white'
  // Shared by both variants. The "button" is only a styled `span`, because the whole card is the
  // link and HTML allows no button inside a link.
  const content = (
    <>
      {children}
      <span className="flex grow flex-col gap-1 p-4">
        <span className="text-lg font-semibold">{title}</span>
        <span className="grow text-slate-600">{text}</span>
        <span className={buttonClass(count ? 'primary' : 'secondary', 'mt-3 w-full')}>
          {t('review:actions.reviewNow')}
        </span>
      </span>
    </>
  )
  // A `div` has no address and takes no keyboard focus, so an empty review can't be opened from
  // here. `aria-disabled` alone wouldn't stop a link from working.
  if (!count) {
    return (
      <div aria-disabled className={`${cardClass} cursor-not-allowed opacity-60 grayscale`}>
        {content}
      </div>
    )
  }
  // The badge is hidden from screen readers. The count also goes to the translation of `text`.
  return (
    // Use a plain link instead of `Link`, so that the browser opens the review session with a full page load.
    <a href={address} className={`${cardClass} transition-transform hover:scale-[1.02]`}>
      {content}
      <span
        aria-hidden
        className="absolute top-3 right-3 grid size-9 place-items-center rounded-full bg-red-700 font-bold text-white"
      >
        {count}
      </span>
    </a>
  )
}
