import type { ReactNode } from 'react'
import { Button } from '@/ui/Button'
import { GameStat } from '../parts'
import { type Arcade, levelCount } from './useArcade'

interface ArcadeTexts {
  title: string
  subtitle: string
  level: { title: string; description: string }
  notes: string[]
  lostMessage: string
  wonMessage: string
  hitsLabel: string
  timeLabel: string
}

const Panel = ({ children }: { children: ReactNode }) => (
  // These games have English texts in every interface language.
  <div lang="en" className="fixed inset-0 overflow-y-auto bg-slate-900 text-white">
    <div className="flex min-h-full items-center justify-center p-4 low:py-2">
      <section className="w-full max-w-lg space-y-5 rounded-3xl bg-slate-800 p-6 text-center low:space-y-3 low:py-4">
        {children}
      </section>
    </div>
  </div>
)

/** Shows the menu before a level, and the result after the level. */
export function ArcadeScreens({ arcade, texts }: { arcade: Arcade; texts: ArcadeTexts }) {
  const { phase, level, game } = arcade
  const seconds = Math.floor(game.time / 1000)
  const timeBonus = Math.max(0, 300 - 5 * seconds)
  const streakBonus = 50 * game.streak
  const backToMenu = (
    <Button look="secondary" onClick={arcade.goToFirstLevel}>
      Back to Menu
    </Button>
  )

  if (phase === 'gameOver') {
    return (
      <Panel>
        <h1 className="text-3xl font-bold">💥 Game Over</h1>
        <p>{texts.lostMessage}</p>
        <div className="flex gap-2 text-slate-900">
          <GameStat label="Final Score">{game.score}</GameStat>
          <GameStat label={texts.hitsLabel}>{game.hits}</GameStat>
          <GameStat label={texts.timeLabel}>{seconds}s</GameStat>
        </div>
        <p className="flex flex-wrap justify-center gap-3">
          <Button onClick={arcade.start}>Try Again</Button>
          {backToMenu}
        </p>
      </Panel>
    )
  }
  if (phase === 'completed') {
    return (
      <Panel>
        <h1 className="text-3xl font-bold">🎉 Level Complete!</h1>
        <p>{texts.wonMessage}</p>
        <div className="grid grid-cols-2 gap-2 text-slate-900 sm:grid-cols-4">
          <GameStat label="Total Score" className="col-span-full">
            {game.score + timeBonus + streakBonus}
          </GameStat>
          <GameStat label="Base Score">{game.score}</GameStat>
          <GameStat label="Time Bonus">+{timeBonus}</GameStat>
          <GameStat label="Streak Bonus">+{streakBonus}</GameStat>
          <GameStat label="Completion Time">{seconds}s</GameStat>
        </div>
        <p className="flex flex-wrap justify-center gap-3">
          <Button onClick={arcade.goToNextLevel}>
            {level === levelCount ? 'Play Again' : 'Next Level'}
          </Button>
          {backToMenu}
        </p>
      </Panel>
    )
  }
  return (
    <Panel>
      <h1 className="text-3xl font-bold">{texts.title}</h1>
      <p>{texts.subtitle}</p>
      <div className="rounded-2xl bg-slate-700 p-4">
        <p className="text-sm">Level {level}</p>
        <h2 className="text-xl font-semibold">{texts.level.title}</h2>
        <p>{texts.level.description}</p>
      </div>
      <ul className="grid gap-2 text-sm sm:grid-cols-2">
        {texts.notes.map((note) => (
          <li key={note}>{note}</li>
        ))}
      </ul>
      <Button className="w-full" onClick={arcade.start}>
        Start Game
      </Button>
    </Panel>
  )
}

/** Shows score, time and lives at the top of the play area. */
export const ArcadeBar = ({ children }: { children: ReactNode }) => (
  <div className="absolute inset-x-0 top-0 z-10 flex flex-wrap items-center justify-between gap-x-4 gap-y-1 bg-slate-900/80 px-4 py-2 font-semibold text-white">
    {children}
  </div>
)

export const Lives = ({ count }: { count: number }) => (
  <span role="img" aria-label={`Lives: ${count}`}>
    {'❤️'.repeat(Math.max(0, count))}
  </span>
)
