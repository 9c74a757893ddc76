import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { fetchTodayCheckinStatus, refreshLevel } from '@/session/gamification'
import { PageHeader } from '@/ui/PageHeader'
import { useAction } from '@/ui/action'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { CheckinWeekCalendar } from './CheckinWeekCalendar'
import { DailyCheckinCard } from './DailyCheckinCard'
import { StreakCard } from './StreakCard'
import { toIsoDate, getMonthsOfWeek } from './days'
import { fetchCheckinCalendar, fetchCheckinStats, performCheckin } from './service'

/** Returns a message, which disappears after five seconds, and the function that shows it. */
function useTemporaryMessage() {
  const [message, showMessage] = useState<{ text: string }>()
  useEffect(() => {
    if (!message) return undefined
    const timer = setTimeout(() => showMessage(undefined), 5000)
    return () => clearTimeout(timer)
  }, [message])
  return [message?.text, showMessage] as const
}

const fetchWeekCheckins = async () => {
  const requests = getMonthsOfWeek(new Date()).map((date) =>
    fetchCheckinCalendar(date.getFullYear(), date.getMonth() + 1),
  )
  return { data: (await Promise.all(requests)).flatMap(({ data }) => data) }
}

export default function CheckinPage() {
  const { t } = useTranslation()
  const [successMessage, showSuccess] = useTemporaryMessage()
  const [checkinErrorKey, showError] = useTemporaryMessage()

  const status = useLoaded(null, () => fetchTodayCheckinStatus())
  const stats = useLoaded(null, fetchCheckinStats)
  const [weekErrorKey, showWeekError] = useTemporaryMessage()
  const week = useLoaded(null, fetchWeekCheckins, () =>
    showWeekError({ text: 'errorLoadingCalendar' }),
  )
  const loadedParts = [status, stats, week]
  // The learner may have checked in on another device, or a new day may have begun.
  useOnAppReturn(() => loadedParts.forEach((part) => part.refreshUnlessLoading()))

  const today = status.data?.data
  const currentWeekErrorKey = week.failure ? weekErrorKey : undefined
  // A retry after a failed request doesn't hide the data that has already loaded.
  const isFirstLoad = loadedParts.some(({ loading, failure }) => loading && !failure)
  const errorKey =
    checkinErrorKey ?? (status.failure || stats.failure ? 'errorLoadingData' : currentWeekErrorKey)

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
      stats.setData((old) => ({ data: { ...old?.data, ...streak } }))
      week.setData((old) => ({ data: [...(old?.data ?? []), toIsoDate(new Date())] }))
      showSuccess({ text: message })
      // Also load the longest streak and the total, which the response doesn't contain.
      stats.refreshSilently()
    } catch {
      showError({ text: 'errorCheckin' })
    }
  })

  return (
    <div className="space-y-5">
      <PageHeader title={t('gamification:checkin.title')} />
      {successMessage && <Notice kind="success">{successMessage}</Notice>}
      {errorKey && <Notice kind="error">{t(`gamification:checkin.${errorKey}`)}</Notice>}
      {isFirstLoad ? (
        <Loading label={t('gamification:checkin.loading')} />
      ) : (
        <>
          {today?.can_checkin && (
            <DailyCheckinCard status={today} onCheckin={checkIn} isLoading={isCheckingIn} />
          )}
          <div className="grid gap-5 lg:grid-cols-2">
            <StreakCard stats={stats.data?.data} />
            <CheckinWeekCalendar entries={week.data?.data ?? []} />
          </div>
        </>
      )}
    </div>
  )
}
