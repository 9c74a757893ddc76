import { useEffect, useRef } from 'react'
import { playClickSound, playMatchSound } from '@/learner/activity-kit/audio/sounds'
import { ArcadeBar, ArcadeScreens, Lives } from '../arcade/ArcadeScreens'
import { useArcadeGame } from '../arcade/useArcade'
import { useCancellableTimers } from '../run'
import { levels, powerUps } from './levels'
import { type Area, createGame, fireShot, moveShip, advanceFrame, shipSize, shoot } from './rules'
import { Sky } from './Sky'
import { useHeldKeys } from './useHeldKeys'

const getWindowSize = (): Area => ({ width: window.innerWidth, height: window.innerHeight })

export default function DragonShooterGame() {
  const arcade = useArcadeGame({
    createGame: (level) => createGame(level, getWindowSize()),
    advanceFrame: (game, frameDuration) => advanceFrame(game, frameDuration, getWindowSize()),
  })
  const { phase, level, game, updateGame } = arcade
  const isPlaying = phase === 'playing'
  const timers = useCancellableTimers()
  // Cancel a scheduled second bullet when the level ends.
  useEffect(() => timers.cancelAll, [timers, phase])

  const { collectedPowerUpCount } = game
  const playedCount = useRef(0)
  useEffect(() => {
    if (collectedPowerUpCount > playedCount.current) playMatchSound()
    playedCount.current = collectedPowerUpCount
  }, [collectedPowerUpCount])

  const handleShot = () => {
    playClickSound()
    updateGame((currentGame) => {
      // The second bullet starts where the first one did, even if the ship has moved since.
      const addSecondBullet = (laterGame: typeof currentGame) =>
        fireShot(laterGame, 1, currentGame.ship)
      const hasDoubleShot = currentGame.activePowerUp?.type === 'doubleShot'
      if (hasDoubleShot) timers.schedule(100, () => updateGame(addSecondBullet))
      return shoot(currentGame)
    })
  }
  useHeldKeys(
    isPlaying,
    (heldDirections) => updateGame((currentGame) => ({ ...currentGame, heldDirections })),
    handleShot,
  )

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
          lostMessage: 'The dragons have won this time!',
          wonMessage: 'The dragons have been defeated!',
          hitsLabel: 'Dragons Defeated',
          timeLabel: 'Survival Time',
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
        onSteer={(x, y) =>
          updateGame((currentGame) =>
            moveShip(
              currentGame,
              { x: x - shipSize[0] / 2, y: y - shipSize[1] / 2 },
              getWindowSize(),
            ),
          )
        }
        onShoot={handleShot}
      />
      <ArcadeBar>
        <span>Score: {game.score}</span>
        <span>L{level}</span>
        <span>
          {game.hits}/{game.hitsToWin}
        </span>
        <span>{Math.floor(game.time / 1000)}s</span>
        <Lives count={game.lives} />
      </ArcadeBar>
      <div className="pointer-events-none absolute inset-x-0 top-14 space-y-1 text-center">
        {game.streak > 0 && (
          <p className={`${badge} animate-pulse bg-orange-700`}>🔥 Streak: {game.streak}</p>
        )}
        {game.activePowerUp && (
          <p className={`${badge} bg-blue-700`}>
            {powerUps[game.activePowerUp.type].badge}
            <span className="block text-sm">{Math.ceil(game.activePowerUp.timeLeft)}s</span>
          </p>
        )}
      </div>
      <p className="pointer-events-none absolute inset-x-0 bottom-2 text-center text-sm text-white">
        <span className="max-sm:hidden sideways:hidden">
          Arrow Keys or WASD: Move | Space: Shoot
        </span>
        <span className="sm:hidden sideways:inline">Move: Touch & Drag | Shoot: Tap</span>
      </p>
    </div>
  )
}
