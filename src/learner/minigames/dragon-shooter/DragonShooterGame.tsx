import { useEffect, useRef } from 'react'
import { playClickSound, playMatchSound } from '@/learner/activity-kit/audio/sounds'
import { ArcadeBar, ArcadeScreens, Lives } from '../arcade/ArcadeScreens'
import { useArcade } from '../arcade/useArcade'
import { useRun } from '../run'
import { levels, powerUps } from './levels'
import { type Area, begin, fireShot, moveTo, step } from './rules'
import { Sky } from './Sky'
import { useHeldKeys } from './useHeldKeys'

const area = (): Area => ({ width: window.innerWidth, height: window.innerHeight })

export default function DragonShooterGame() {
  const arcade = useArcade({
    begin: (level) => begin(level, area()),
    step: (game, passed) => step(game, passed, area()),
  })
  const { phase, level, game, change } = arcade
  const isPlaying = phase === 'playing'
  const run = useRun()
  // A second bullet on its way belongs to its attempt.
  useEffect(() => run.end, [run, phase])

  const { collected } = game
  const heard = useRef(0)
  useEffect(() => {
    if (collected > heard.current) playMatchSound()
    heard.current = collected
  }, [collected])

  const shoot = () => {
    playClickSound()
    change((now) => {
      const power = now.active?.type
      // The second bullet follows the first, wherever the ship is by then.
      const follow = (later: typeof now) => fireShot(later, 1, now.ship)
      if (power === 'doubleShot') run.later(100, () => change(follow))
      return fireShot(now, power === 'doubleDamage' ? 2 : 1)
    })
  }
  useHeldKeys(isPlaying, (held) => change((now) => ({ ...now, held })), shoot)

  if (!isPlaying) {
    const { title, description, enemiesPerLevel } = levels[level - 1]!
    return (
      <ArcadeScreens
        arcade={arcade}
        texts={{
          title: '🐉 Dragon Shooter',
          subtitle: 'Defend the realm from dragons!',
          level: { title, description },
          notes: [
            `🎯 Kill ${enemiesPerLevel} enemies`,
            '⚡ Collect power-ups',
            '🎮 Arrow keys or WASD to move',
            '🔫 Space or click to shoot',
          ],
          lost: 'The dragons have won this time!',
          won: 'The dragons have been defeated!',
          hits: 'Dragons Defeated',
          time: 'Survival Time',
        }}
      />
    )
  }
  const badge = 'mx-auto w-fit rounded-full px-4 py-1 font-bold text-white'
  return (
    <div lang="en" className="fixed inset-0 overflow-hidden bg-indigo-950 select-none">
      <h1 className="sr-only">Dragon Shooter</h1>
      <Sky
        game={game}
        onSteer={(x, y) => change((now) => moveTo(now, { x: x - 25, y: y - 25 }, area()))}
        onShoot={shoot}
      />
      <ArcadeBar>
        <span>Score: {game.score}</span>
        <span>L{level}</span>
        <span>
          {game.hits}/{game.target}
        </span>
        <span>{Math.floor(game.time / 1000)}s</span>
        <Lives count={game.lives} />
      </ArcadeBar>
      <div className="pointer-events-none absolute inset-x-0 top-14 space-y-1 text-center">
        {game.streak > 0 && (
          <p className={`${badge} animate-pulse bg-orange-700`}>🔥 Streak: {game.streak}</p>
        )}
        {game.active && (
          <p className={`${badge} bg-blue-700`}>
            {powerUps[game.active.type].badge}
            <span className="block text-sm">{Math.ceil(game.active.timeLeft)}s</span>
          </p>
        )}
      </div>
      <p className="pointer-events-none absolute inset-x-0 bottom-2 text-center text-sm text-white">
        <span className="max-sm:hidden">Arrow Keys or WASD: Move | Space: Shoot</span>
        <span className="sm:hidden">Move: Touch & Drag | Shoot: Tap</span>
      </p>
    </div>
  )
}
