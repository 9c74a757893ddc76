import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatClock } from '@/ui/formatClock'
import { ProgressBar } from '@/ui/ProgressBar'
import { type TypingGame, calculateAccuracy } from './useTypingGame'

interface BoxProps {
  label: string
  className: string
  children: ReactNode
}

const Box = ({ label, className, children }: BoxProps) => (
  <div
    className={`flex flex-col-reverse justify-center rounded-xl bg-slate-800 px-2 py-1 text-center ${className}`}
  >
    <dt className="text-xs leading-tight text-slate-300">{label}</dt>
    <dd className="font-bold tabular-nums lg:text-2xl">{children}</dd>
  </div>
)

/** Shows the score, the playing time and the statistics. On phones, the statistics have a row of their own. */
export function StatsPanel({ game }: { game: TypingGame }) {
  const { t } = useTranslation()
  const texts = 'minigames:games.typeInfinity.game.stats'
  const [minutes, seconds] = formatClock(game.seconds, 2).split(':')
  const statistics = {
    words: game.wordCount,
    accuracy: `${calculateAccuracy(game).toFixed(1)}%`,
    combo: `x${game.combo}`,
    ...(game.timeLeft !== null && { timeLeft: formatClock(game.timeLeft, 2) }),
  }
  return (
    <>
      <dl className="flex min-w-0 grow gap-2">
        <Box label={t(`${texts}.score`)} className="grow lg:px-3">
          {game.score.toLocaleString()}
          <div className="my-1.5 max-lg:hidden">
            <ProgressBar percent={Math.min(100, game.score / 10)} track="bg-slate-600" />
          </div>
        </Box>
        <Box label={t(`${texts}.min`)} className="w-16 lg:w-24">
          {minutes}
        </Box>
        <Box label={t(`${texts}.sec`)} className="w-16 lg:w-24">
          {seconds}
        </Box>
      </dl>
      <section className="basis-full rounded-xl lg:grow lg:basis-0 lg:bg-slate-800 lg:p-3">
        <h2 className="mb-1 flex items-center justify-between font-semibold max-lg:sr-only">
          {t(`${texts}.title`)}
          <span className="rounded-full bg-green-800 px-2 text-xs">{t(`${texts}.live`)}</span>
        </h2>
        <dl className="flex gap-2">
          {Object.entries(statistics).map(([name, value]) => (
            <Box key={name} label={t(`${texts}.${name}`)} className="grow basis-0">
              {value}
            </Box>
          ))}
        </dl>
      </section>
    </>
  )
}
