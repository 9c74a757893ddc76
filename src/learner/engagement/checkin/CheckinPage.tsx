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
import { dayOf, monthsOf } from './days'
import { fetchCheckinCalendar, fetchCheckinStats, performCheckin } from './service'

/** A text above the page, which goes after a while. */
function useNote() {
  const [note, setNote] = useState<{ text: string }>()
  useEffect(() => {
    if (!note) return undefined
    const timer = setTimeout(() => setNote(undefined), 5000)
    return () => clearTimeout(timer)
  }, [note])
  return [note?.text, setNote] as const
}

const fetchWeek = async () => {
  const months = monthsOf(new Date()).map((date) =>
    fetchCheckinCalendar(date.getFullYear(), date.getMonth() + 1),
  )
  return { data: (await Promise.all(months)).flatMap(({ data }) => data) }
}

export default function CheckinPage() {
  const { t } = useTranslation()
  const [success, showSuccess] = useNote()
  const [error, showError] = useNote()

  const status = useLoaded(null, () => fetchTodayCheckinStatus())
  const stats = useLoaded(null, fetchCheckinStats)
  const [noWeek, showNoWeek] = useNote()
  const week = useLoaded(null, fetchWeek, () => showNoWeek({ text: 'errorLoadingCalendar' }))
  const parts = [status, stats, week]
  // Another device may have checked in, or another day begun.
  useOnAppReturn(() => parts.forEach((part) => part.refresh()))

  const today = status.data?.data
  const missing = week.failure ? noWeek : undefined
  // What has failed loads again beside what is on show.
  const isFirstLoad = parts.some(({ loading, failure }) => loading && !failure)
  const note = error ?? (status.failure || stats.failure ? 'errorLoadingData' : missing)

  const [checkIn, isCheckingIn] = useAction(async () => {
    try {
      const { success: isFirst, message, data } = await performCheckin()
      // Another device was first, and its day shows.
      if (!isFirst) return parts.forEach((part) => part.refreshSilently())
      refreshLevel()
      const streak = data && { current_streak: data.current_streak }
      status.setData((old) =>
        old?.data ? { data: { ...old.data, checked_in: true, ...streak } } : old,
      )
      stats.setData((old) => ({ data: { ...old?.data, ...streak } }))
      week.setData((old) => ({ data: [...(old?.data ?? []), dayOf(new Date())] }))
      showSuccess({ text: message })
      // The longest run and the total may have grown too.
      stats.refreshSilently()
    } catch {
      showError({ text: 'errorCheckin' })
    }
  })

  return (
    <div className="max-w-2xl space-y-5">
      <PageHeader title={t('gamification:checkin.title')} />
      {success && <Notice kind="success">{success}</Notice>}
      {note && <Notice kind="error">{t(`gamification:checkin.${note}`)}</Notice>}
      {isFirstLoad ? (
        <Loading label={t('gamification:checkin.loading')} />
      ) : (
        <>
          {today?.can_checkin && (
            <DailyCheckinCard status={today} onCheckin={checkIn} isLoading={isCheckingIn} />
          )}
          <StreakCard stats={stats.data?.data} />
          <CheckinWeekCalendar entries={week.data?.data ?? []} />
        </>
      )}
    </div>
  )
}
