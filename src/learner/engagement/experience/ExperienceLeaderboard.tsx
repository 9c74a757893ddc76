/*
 * Shows the ranking for a chosen timeframe and marks the current learner's row. It loads nothing:
 * rows, loading and failure arrive as separate props, because old rows can be on screen while a
 * new ranking loads or after it has failed. Choosing a timeframe is passed up to the page, which
 * answers with new props.
 */
import { Medal } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { storageUrl } from '@/api/media'
import { Avatar } from '@/ui/Avatar'
import { ChoiceBar } from '@/ui/ChoiceBar'
import type { LeaderboardEntry, Timeframe } from './service'
import { Notice } from '@/ui/Notice'
import { PageHeader } from '@/ui/PageHeader'
import { Loading } from '@/ui/states'

/**
 * Colours for ranks 1 to 3, by zero-based index. A fourth entry would give rank 4 a medal, too.
 */
const medals = ['text-yellow-500', 'text-slate-400', 'text-amber-700']

/**
 * The rank is the row's position plus one, so the rows must arrive sorted, and equal points still
 * get different ranks. Index 3 has no medal and shows a plain 4. The label gives the medals' ranks
 * to screen readers.
 */
const Rank = ({ index }: { index: number }) => (
  <span className="flex w-8 shrink-0 justify-center font-semibold text-slate-600">
    {medals[index] ? (
      <Medal role="img" aria-label={String(index + 1)} className={`size-7 ${medals[index]}`} />
    ) : (
      index + 1
    )}
  </span>
)

interface ExperienceLeaderboardProps {
  /** Undefined until the first ranking has loaded. After that, the previous rows stay until the new ones arrive. */
  rows: LeaderboardEntry[] | undefined
  /**
   * While true, existing rows stay but are dimmed. The spinner appears only if there are no rows
   * yet.
   */
  isLoading: boolean
  /**
   * Puts an error above any rows that are still there, and keeps an empty list from being
   * described as having no data.
   */
  hasFailed: boolean
  /**
   * While undefined, no row is marked as the learner's own.
   */
  currentUserId: number | undefined
  timeframe: Timeframe
  /**
   * Can also be called with the timeframe that is already selected, which the page uses as a retry
   * after a failure.
   */
  onTimeframe: (timeframe: Timeframe) => void
}

export function ExperienceLeaderboard({
  rows,
  isLoading,
  hasFailed,
  currentUserId,
  timeframe,
  onTimeframe,
}: ExperienceLeaderboardProps) {
  const { t } = useTranslation()
  const title = t('experience:leaderboard.title')
  return (
    <section className="space-y-4 lg:col-span-2">
      <PageHeader title={title} />
      <ChoiceBar
        label={title}
        value={timeframe}
        onChange={onTimeframe}
        choices={[
          { value: 'daily', label: t('experience:leaderboard.timeframe.daily') },
          { value: 'weekly', label: t('experience:leaderboard.timeframe.weekly') },
          { value: 'monthly', label: t('experience:leaderboard.timeframe.monthly') },
          { value: 'all_time', label: t('experience:leaderboard.timeframe.allTime') },
        ]}
      />
      {hasFailed && <Notice kind="error">{t('experience:leaderboard.loadError')}</Notice>}
      {!rows && isLoading && <Loading />}
      {rows?.length === 0 && !isLoading && !hasFailed && (
        <p className="py-10 text-center text-slate-600">{t('experience:leaderboard.noData')}</p>
      )}
      <ol aria-busy={isLoading} className="space-y-2 transition-opacity aria-busy:opacity-60">
        {rows?.map(({ id, name, avatar, level, total_xp, xp }, index) => (
          <li
            key={id}
            className={`flex flex-wrap items-center justify-end gap-x-3 rounded-xl border p-3 ${id === currentUserId ? 'border-blue-300 bg-blue-50' : 'border-line bg-white'}`}
          >
            <Rank index={index} />
            <Avatar picture={avatar && storageUrl(avatar)} name={name} className="size-10" />
            <div className="min-w-24 grow basis-0">
              <p className="flex flex-wrap items-center gap-x-2 font-medium wrap-anywhere">
                {name}
                {id === currentUserId && (
                  <span className="rounded-full bg-blue-700 px-2 py-0.5 text-xs text-white">
                    {t('experience:leaderboard.you')}
                  </span>
                )}
              </p>
              <p className="text-sm text-slate-600">
                {t('experience:leaderboard.level')} {level} • {total_xp} XP
              </p>
            </div>
            <p className="shrink-0 font-semibold">{xp} XP</p>
          </li>
        ))}
      </ol>
    </section>
  )
}
