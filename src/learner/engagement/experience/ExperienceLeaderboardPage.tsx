/*
 * Loads the learner's experience and the ranking independently and shows them side by side. Both
 * requests belong to hooks that run before the early returns, so the ranking doesn't wait for the
 * experience. A failed experience load replaces the whole page, while a failed ranking only adds
 * an error above its rows.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useAuth } from '@/session/AuthProvider'
import { fetchExperience } from '@/session/gamification'
import { useLoaded } from '@/ui/useLoaded'
import { useNow } from '@/ui/useNow'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { LoadFailure } from '@/ui/LoadFailure'
import { Loading } from '@/ui/states'
import { ExperienceCard } from './ExperienceCard'
import { ExperienceLeaderboard } from './ExperienceLeaderboard'
import { type Timeframe, fetchExperienceLeaderboard } from './service'

export default function ExperienceLeaderboardPage() {
  const { t } = useTranslation()
  const { user } = useAuth()
  const [timeframe, setTimeframe] = useState<Timeframe>('daily')
  const experience = useLoaded(null, fetchExperience)
  // A new day loads a new ranking, because yesterday's would look like today's.
  const day = useNow().toDateString()
  const leaderboard = useLoaded({ timeframe, day }, (query) =>
    fetchExperienceLeaderboard(query.timeframe),
  )
  useOnAppReturn(() => {
    experience.refreshUnlessLoading()
    leaderboard.refreshUnlessLoading()
  })

  // Ignores a failure while a load is running, so the error disappears as soon as a new attempt
  // starts.
  const hasFailed = Boolean(leaderboard.failure) && !leaderboard.loading
  // Setting the same timeframe again would change no state and load nothing, so after a failure
  // the same choice reloads explicitly.
  const chooseTimeframe = (chosen: Timeframe) =>
    hasFailed && chosen === timeframe ? leaderboard.reload() : setTimeframe(chosen)

  if (experience.failure) {
    // Reloads the ranking only if it failed as well, so a ranking that has already loaded is kept.
    const retry = () => {
      experience.reload()
      if (leaderboard.failure) leaderboard.reload()
    }
    return (
      <LoadFailure retry={retry} retryLabel={t('common:refresh')} isRetrying={experience.loading}>
        {t('experience:page.errorMessage')}
      </LoadFailure>
    )
  }
  if (experience.loading) return <Loading label={t('experience:page.loading')} />
  return (
    <div className="grid items-start gap-5 lg:grid-cols-3">
      <div className="lg:sticky lg:top-22 lg:order-last">
        <ExperienceCard experience={experience.data?.data} />
      </div>
      <ExperienceLeaderboard
        rows={leaderboard.data?.data}
        isLoading={leaderboard.loading}
        hasFailed={hasFailed}
        currentUserId={user?.id}
        timeframe={timeframe}
        onTimeframe={chooseTimeframe}
      />
    </div>
  )
}
