import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { fetchTodayCheckinStatus, refreshLevel } from '@/session/gamification'
import { PageHeader } from '@/ui/PageHeader'
import { useAction } from '@/ui/action'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useLoaded, useLoadedWithReset } from '@/ui/useLoaded'
import { useNow } from '@/ui/useNow'
import { LoadFailure } from '@/ui/LoadFailure'
import { type Message, Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { CheckinWeekCalendar } from './CheckinWeekCalendar'
import { DailyCheckinCard } from './DailyCheckinCard'
import { StreakCard } from './StreakCard'
import { toIsoDate } from './days'
import { fetchCheckinStats, fetchRecentCheckins, performCheckin } from './service'

/** Returns a message, which disappears after five seconds, and the function that shows it. */
function useTemporaryMessage() {
  const [message, showMessage] = useState<Message>()
  useEffect(() => {
    if (!message) return undefined
    const timer = setTimeout(() => showMessage(undefined), 5000)
    return () => clearTimeout(timer)
  }, [message])
  return [message, showMessage] as const
}

export default function CheckinPage() {
  const { t } = useTranslation()
  const text = (key: string) => t(`gamification:checkin.${key}`)
  const [checkinResult, showCheckinResult] = useTemporaryMessage()

  // A new day hides the old status, because yesterday's check-in would look like today's.
  const status = useLoadedWithReset(toIsoDate(useNow()), () => fetchTodayCheckinStatus())
  const stats = useLoaded(null, fetchCheckinStats)
  const week = useLoaded(null, fetchRecentCheckins)
  const loadedParts = [status, stats, week]
  // The learner may have checked in on another device, or a new day may have begun.
  useOnAppReturn(() => loadedParts.forEach((part) => part.refreshUnlessLoading()))

  const today = status.data?.data
  // A retry after a failed request doesn't hide the data that has already loaded. The calendar may appear later, because
  // a long streak needs several requests.
  const isFirstLoad = [status, stats].some(({ loading, failure }) => loading && !failure)
  const failedParts = loadedParts.filter(({ failure }) => failure)

  const [checkIn, isCheckingIn] = useAction(async () => {
    try {
      const { success: isNewCheckin, message, data } = await performCheckin()
      // The learner has already checked in on another device, so load the new state.
      if (!isNewCheckin) return loadedParts.forEach((part) => part.refreshSilently())
      refreshLevel()
      const streak = data && { current_streak: data.current_streak }
      status.setData((old) =>
        old?.data ? { data: { ...old.data, checked_in: true, ...streak } } : old,
      )
      stats.setData((old) => old && { data: { ...old.data, ...streak } })
      week.setData((old) => old && { data: [...old.data, toIsoDate(new Date())] })
      showCheckinResult({ kind: 'success', text: message })
      // Also load the longest streak and the total, which the response doesn't contain.
      stats.refreshSilently()
    } catch {
      showCheckinResult({ kind: 'error', text: text('errorCheckin') })
    }
  })

  return (
    <div className="space-y-5">
      <PageHeader title={text('title')} />
      {checkinResult?.text && <Notice kind={checkinResult.kind}>{checkinResult.text}</Notice>}
      {failedParts[0] && (
        <LoadFailure
          retry={() => failedParts.forEach((part) => part.reload())}
          retryLabel={t('common:refresh')}
          isRetrying={failedParts[0].loading}
        >
          {text(failedParts[0] === week ? 'errorLoadingCalendar' : 'errorLoadingData')}
        </LoadFailure>
      )}
      {isFirstLoad ? (
        <Loading label={text('loading')} />
      ) : (
        <>
          {today?.can_checkin && (
            <DailyCheckinCard status={today} onCheckin={checkIn} isLoading={isCheckingIn} />
          )}
          <div className="grid gap-5 lg:grid-cols-2">
            {/* Without data, the learner would seem to have lost the streak and missed each day. */}
            {stats.data && <StreakCard stats={stats.data.data} />}
            {week.data ? (
              <CheckinWeekCalendar entries={week.data.data} />
            ) : (
              !week.failure && <Loading label={text('loading')} />
            )}
          </div>
        </>
      )}
    </div>
  )
}
