/*
 * Shows the learner's streak figures and the progress to the next milestone, which
 * `getNextMilestone` derives from the current streak.
 */
import { Flame } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { FigureTiles } from '@/ui/FigureTiles'
import { ProgressBar } from '@/ui/ProgressBar'
import { getNextMilestone } from './days'
import type { CheckinStats } from './service'

/**
 * The statistics may be null or incomplete. Each missing figure counts as 0, which gives a
 * milestone of 3 days and an empty bar.
 */
export function StreakCard({ stats }: { stats?: Partial<CheckinStats> | null }) {
  const { t } = useTranslation()
  const text = (key: string, values?: Record<string, number>) =>
    t(`gamification:checkin.streak.${key}`, values)
  const streak = stats?.current_streak ?? 0
  // The milestone is never below the streak, so the bar stays within 0 to 100 percent. A streak of
  // 5 leads to 7 days and about 71 percent, and one of 14 to 14 days and 100 percent.
  const milestone = getNextMilestone(streak)
  return (
    <section className="space-y-4 rounded-2xl bg-white p-5 shadow-sm">
      <div className="flex items-center gap-3">
        <Flame aria-hidden className="size-9 shrink-0 text-orange-600" />
        <div>
          <h2 className="text-lg font-bold">{text('title')}</h2>
          <p className="text-sm text-slate-600">{text('subtitle')}</p>
        </div>
      </div>
      <FigureTiles
        figures={[
          [text('currentStreak'), streak],
          [text('longestStreak'), stats?.longest_streak ?? 0],
          [text('totalCheckins'), stats?.total_checkins ?? 0],
        ]}
      />
      <div>
        <p className="mb-1.5 flex justify-between text-sm">
          <span>{text('nextMilestone', { days: milestone.days })}</span>
          <span className="font-semibold">+{milestone.xp} XP</span>
        </p>
        <ProgressBar percent={(streak / milestone.days) * 100} />
      </div>
    </section>
  )
}
