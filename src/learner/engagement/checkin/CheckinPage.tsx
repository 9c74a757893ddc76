import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { fetchTodayCheckinStatus, refreshLevel } from '@/session/gamification'
import { useAction } from '@/ui/action'
import { today, useNewDay } from '@/ui/newDay'
import { useLoaded, useRetry } from '@/ui/newest'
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

  const { data, setData, loading, reload } = useLoaded(null, async () => {
    const day = today()
    const answers = await Promise.allSettled([
      fetchTodayCheckinStatus(),
      fetchCheckinStats(),
      fetchWeek(),
    ])
    const [status, stats, week] = answers
    const isIncomplete = status.status === 'rejected' || stats.status === 'rejected'
    if (!isIncomplete && week.status === 'rejected') showError({ text: 'errorLoadingCalendar' })
    return {
      day,
      isIncomplete,
      failure: answers.find((answer) => answer.status === 'rejected')?.reason as unknown,
      status: status.status === 'fulfilled' ? status.value.data : undefined,
      stats: stats.status === 'fulfilled' ? stats.value.data : undefined,
      entries: week.status === 'fulfilled' ? week.value.data : [],
    }
  })

  useNewDay(data?.day, reload)
  useRetry(data?.failure, reload)
  const note = error ?? (data?.isIncomplete ? 'errorLoadingData' : undefined)

  const [checkIn, isCheckingIn] = useAction(async () => {
    try {
      const answer = await performCheckin()
      // Another device was first, and its day shows.
      if (!answer.success) return reload()
      refreshLevel()
      const streak = answer.data && { current_streak: answer.data.current_streak }
      setData(
        (old) =>
          old && {
            ...old,
            status: old.status && { ...old.status, checked_in: true, ...streak },
            stats: { ...old.stats, ...streak },
            entries: [...old.entries, dayOf(new Date())],
          },
      )
      showSuccess({ text: answer.message })
      // The longest run and the total may have grown too. Without an answer they stay as they were.
      const newer = await fetchCheckinStats().catch(() => undefined)
      if (newer) {
        setData((old) => old && { ...old, stats: { ...newer.data, ...streak } })
      }
    } catch {
      showError({ text: 'errorCheckin' })
    }
  })

  return (
    <div className="mx-auto max-w-2xl space-y-5">
      <h1 className="text-2xl font-bold">{t('gamification:checkin.title')}</h1>
      {success && <Notice kind="success">{success}</Notice>}
      {note && <Notice kind="error">{t(`gamification:checkin.${note}`)}</Notice>}
      {loading ? (
        <Loading label={t('gamification:checkin.loading')} />
      ) : (
        <>
          {data?.status?.can_checkin && (
            <DailyCheckinCard status={data.status} onCheckin={checkIn} isLoading={isCheckingIn} />
          )}
          <StreakCard stats={data?.stats} />
          <CheckinWeekCalendar entries={data?.entries ?? []} />
        </>
      )}
    </div>
  )
}
