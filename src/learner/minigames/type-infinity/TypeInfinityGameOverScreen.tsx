import { Award, Crown, Medal, Sprout, Star } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useDelayedAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { ProgressBar } from '@/ui/ProgressBar'
import { GameStat } from '../parts'
import { Heading } from './Heading'
import { typistLevel, wordsPerMinute } from './rules'
import type { TypeInfinityStats } from './types'

const badges = {
  master: { icon: Crown, look: 'bg-purple-100 text-purple-900' },
  expert: { icon: Award, look: 'bg-red-100 text-red-900' },
  advanced: { icon: Medal, look: 'bg-blue-100 text-blue-900' },
  intermediate: { icon: Star, look: 'bg-green-100 text-green-900' },
  beginner: { icon: Sprout, look: 'bg-slate-200 text-slate-900' },
}

const reasons = ['incorrect_word', 'time_up', 'no_more_words', 'manual']

interface TypeInfinityGameOverScreenProps {
  stats: TypeInfinityStats
  onPlayAgain: () => void
  onBack: () => void
}

export function TypeInfinityGameOverScreen({
  stats,
  onPlayAgain,
  onBack,
}: TypeInfinityGameOverScreenProps) {
  const { t } = useTranslation()
  const texts = 'minigames:games.typeInfinity.gameOver'
  const level = typistLevel(stats)
  const { icon: Icon, look } = badges[level]
  const speed = wordsPerMinute(stats)
  const accuracy = stats.accuracy_percentage
  const [areBarsFilled, setBarsFilled] = useState(false)
  useDelayedAction(true, 500, () => setBarsFilled(true))
  const rows = [
    { name: 'accuracy', value: `${accuracy.toFixed(1)}%`, percent: accuracy },
    { name: 'wpm', value: <span lang="en">{speed} WPM</span>, percent: speed },
    { name: 'duration', value: formatClock(stats.duration_seconds) },
  ]
  return (
    <div className="mx-auto w-full max-w-2xl space-y-4 p-3 sm:p-4">
      <Heading
        title={t(`${texts}.title`)}
        shortTitle={t(`${texts}.titleShort`)}
        subtitle={t(`${texts}.subtitle`)}
        onBack={onBack}
      />
      <section className="space-y-3 rounded-2xl bg-white p-5 text-center shadow-sm">
        <h2 className="text-sm text-slate-700">{t(`${texts}.status`)}</h2>
        <p className="text-xl font-bold">
          {t(`${texts}.reasons.${reasons.includes(stats.reason) ? stats.reason : 'default'}`)}
        </p>
        <p
          className={`inline-flex items-center gap-2 rounded-full px-4 py-2 font-semibold ${look}`}
        >
          <Icon aria-hidden className="size-5" />
          {t(`${texts}.performance.typist`, {
            level: t(`${texts}.performance.levels.${level}`),
          })}
        </p>
        <div className="flex flex-wrap gap-2">
          <GameStat label={t(`${texts}.stats.totalScore`)}>
            {stats.total_score.toLocaleString()}
          </GameStat>
          <GameStat label={t(`${texts}.stats.wordsTyped`)}>{stats.total_words}</GameStat>
        </div>
        <Button className="w-full" onClick={onPlayAgain}>
          {t(`${texts}.playAgain`)}
        </Button>
      </section>
      <section className="rounded-2xl bg-white p-5 shadow-sm">
        <h2 className="mb-3 font-semibold">{t(`${texts}.stats.performanceStats`)}</h2>
        <dl className="space-y-4">
          {rows.map(({ name, value, percent }, i) => (
            <div
              key={name}
              className="animate-[appear_0.4s_both]"
              style={{ animationDelay: `${500 + 200 * i}ms` }}
            >
              <div className="mb-1 flex justify-between">
                <dt>{t(`${texts}.stats.${name}`)}</dt>
                <dd className="font-bold">{value}</dd>
              </div>
              {percent !== undefined && (
                <ProgressBar
                  percent={areBarsFilled ? Math.min(100, percent) : 0}
                  className="bg-brand duration-1000"
                />
              )}
            </div>
          ))}
        </dl>
      </section>
    </div>
  )
}
