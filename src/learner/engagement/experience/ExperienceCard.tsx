/*
 * Displays a learner's level, total points and progress to the next level from one experience
 * record, without loading anything itself.
 */
import { Star, Trophy } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { UserExperience } from '@/session/gamification'
import { ProgressBar } from '@/ui/ProgressBar'

export function ExperienceCard({ experience }: { experience?: UserExperience | null }) {
  const { t } = useTranslation()
  // The loose comparison catches a missing record as well as a level that is null or undefined.
  // Level 0 would still be shown.
  if (experience?.current_level == null) return null
  // `level_info` can be absent, so it is read with `?.` below, which leaves its numbers blank
  // instead of throwing.
  const { current_level, total_xp, level_info } = experience
  // May be fractional: 66.6 is labelled 67%, while the bar gets the exact value. A missing value
  // counts as 0.
  const percent = experience.progress_to_next_level ?? 0

  return (
    <section className="rounded-2xl bg-white p-5 shadow-sm">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div className="flex items-center gap-3">
          <Trophy aria-hidden className="size-10 shrink-0 text-brand-strong" />
          <div>
            <h2 className="text-xl font-bold">
              {t('experience:card.level')} {current_level}
            </h2>
            <p className="text-sm text-slate-600">
              {t('experience:card.totalXp')}: {total_xp}
            </p>
          </div>
        </div>
        <p className="flex items-center gap-1.5 rounded-full bg-orange-50 px-3 py-1.5 text-sm font-medium text-orange-900">
          <Star aria-hidden className="size-4" />
          <span>
            {level_info?.xp_needed_for_next_level} {t('experience:card.xpToNextLevel')}
          </span>
        </p>
      </div>
      <p className="mt-4 mb-1.5 flex justify-between text-sm">
        <span>
          {level_info?.total_xp} / {level_info?.next_level_xp} XP
        </span>
        <span className="font-semibold">{Math.round(percent)}%</span>
      </p>
      <ProgressBar percent={percent} />
    </section>
  )
}
