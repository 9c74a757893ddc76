/*
 * Offers today's check-in with its reward, or confirms it once it's done. The card keeps no state:
 * the parent passes the status, runs the request in `onCheckin` and reports its progress through
 * `isLoading`.
 */
import { CalendarCheck, CircleCheck, LoaderCircle } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { CheckinStatus } from '@/session/gamification'
import { Button } from '@/ui/Button'

interface DailyCheckinCardProps {
  status: CheckinStatus
  onCheckin: () => void
  isLoading: boolean
}

export function DailyCheckinCard({ status, onCheckin, isLoading }: DailyCheckinCardProps) {
  const { t } = useTranslation()
  // Comes before the button, because `CheckinPage` sets only `checked_in` after a check-in and
  // leaves `can_checkin` true. The card thus stays on the page and turns into the confirmation.
  if (status.checked_in) {
    return (
      <section className="flex items-center gap-4 rounded-2xl border border-green-300 bg-green-50 p-5 text-green-900">
        <CircleCheck aria-hidden className="size-12 shrink-0 text-green-700" />
        <div>
          <h2 className="text-lg font-bold">
            {t('gamification:checkin.dailyCheckin.successTitle')}
          </h2>
          <p>{t('gamification:checkin.dailyCheckin.successMessage')}</p>
        </div>
      </section>
    )
  }
  // The reward line keeps its height when there's no reward, so the button doesn't move. The
  // button is disabled during the request, which prevents a second check-in by a double click.
  return (
    <section className="rounded-2xl border border-blue-200 bg-blue-50 p-5 text-blue-950">
      <div className="mb-4 flex items-center gap-4">
        <CalendarCheck aria-hidden className="size-12 shrink-0 text-blue-700" />
        <div>
          <h2 className="text-lg font-bold">{t('gamification:checkin.dailyCheckin.todayTitle')}</h2>
          <p className="min-h-6">
            {status.next_reward_xp > 0 &&
              t('gamification:checkin.dailyCheckin.rewardMessage', { xp: status.next_reward_xp })}
          </p>
        </div>
      </div>
      <Button onClick={onCheckin} disabled={isLoading} className="w-full">
        {isLoading ? (
          <>
            <LoaderCircle aria-hidden className="size-5 animate-spin" />
            {t('gamification:checkin.dailyCheckin.buttonProcessing')}
          </>
        ) : (
          t('gamification:checkin.dailyCheckin.buttonCheckin')
        )}
      </Button>
    </section>
  )
}
