import type { ReactNode } from 'react'
import { Button } from '@/ui/Button'
import { Figure } from '../parts'
import { type Arcade, levelCount } from './useArcade'

interface ArcadeTexts {
  title: string
  subtitle: string
  level: { title: string; description: string }
  notes: string[]
  lost: string
  won: string
  /** What the hits and the time are called when the game is lost. */
  hits: string
  time: string
}

const Panel = ({ children }: { children: ReactNode }) => (
  // The game's own texts are English in every interface language.
  <div lang="en" className="fixed inset-0 overflow-y-auto bg-slate-900 text-white">
    <div className="flex min-h-full items-center justify-center p-4">
      <section className="w-full max-w-lg space-y-5 rounded-3xl bg-slate-800 p-6 text-center">
        {children}
      </section>
    </div>
  </div>
)

/** What stands in the play area's place before and after an attempt. */
export function ArcadeScreens({ arcade, texts }: { arcade: Arcade; texts: ArcadeTexts }) {
  const { phase, level, game } = arcade
  const seconds = Math.floor(game.time / 1000)
  const timeBonus = Math.max(0, 300 - 5 * seconds)
  const streakBonus = 50 * game.streak
  const backToMenu = (
    <Button look="secondary" onClick={arcade.leave}>
      Back to Menu
    </Button>
  )

  if (phase === 'gameOver') {
    return (
      <Panel>
        <h1 className="text-3xl font-bold">💥 Game Over</h1>
        <p>{texts.lost}</p>
        <div className="flex gap-2 text-slate-900">
          <Figure label="Final Score">{game.score}</Figure>
          <Figure label={texts.hits}>{game.hits}</Figure>
          <Figure label={texts.time}>{seconds}s</Figure>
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
        <p>{texts.won}</p>
        <div className="grid grid-cols-2 gap-2 text-slate-900 sm:grid-cols-4">
          <Figure label="Total Score" className="col-span-full">
            {game.score + timeBonus + streakBonus}
          </Figure>
          <Figure label="Base Score">{game.score}</Figure>
          <Figure label="Time Bonus">+{timeBonus}</Figure>
          <Figure label="Streak Bonus">+{streakBonus}</Figure>
          <Figure label="Completion Time">{seconds}s</Figure>
        </div>
        <p className="flex flex-wrap justify-center gap-3">
          <Button onClick={arcade.next}>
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

/** The line of figures over the play area. */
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
