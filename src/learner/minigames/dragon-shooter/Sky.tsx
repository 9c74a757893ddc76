import type { ReactNode } from 'react'
import { useAimAndShoot } from '../arcade/useAimAndShoot'
import { powerUps } from './levels'
import type { DragonGame } from './rules'

interface SkyProps {
  game: DragonGame
  onSteer: (x: number, y: number) => void
  onShoot: () => void
}

const Flying = ({
  position,
  className = '',
  children,
}: {
  position: { x: number; y: number }
  className?: string
  children?: ReactNode
}) => (
  <span
    className={`pointer-events-none absolute top-0 left-0 flex items-center justify-center will-change-transform ${className}`}
    style={{ transform: `translate3d(${position.x}px, ${position.y}px, 0)` }}
  >
    {children}
  </span>
)

/** Draws the ship, dragons, bullets and power-ups. The ship follows the pointer, and a press shoots. */
export function Sky({ game, onSteer, onShoot }: SkyProps) {
  const aim = useAimAndShoot(onSteer, onShoot)
  const isShielded = game.activePowerUp?.type === 'shield'
  return (
    <div className="absolute inset-0 touch-none" {...aim}>
      {game.bullets.map((bullet) => (
        <Flying
          key={bullet.id}
          position={bullet}
          className="h-5 w-2 rounded-full bg-yellow-300 shadow-[0_0_8px_2px_#fde047]"
        />
      ))}
      {game.enemies.map((enemy) => {
        const isHurt = enemy.health < enemy.maxHealth
        return (
          <Flying
            key={enemy.id}
            position={enemy}
            className={`size-[60px] text-4xl ${isHurt ? 'brightness-60' : ''}`}
          >
            <span
              className="flex size-full items-center justify-center rounded-full"
              style={{ backgroundColor: `${enemy.color}66`, color: enemy.color }}
            >
              {enemy.type}
            </span>
            {isHurt && (
              <span className="absolute -top-2 h-1.5 w-12 rounded bg-slate-500">
                <span
                  className="block h-full rounded bg-green-400"
                  style={{ width: `${(enemy.health / enemy.maxHealth) * 100}%` }}
                />
              </span>
            )}
          </Flying>
        )
      })}
      {game.powerUps.map((powerUp) => (
        <Flying key={powerUp.id} position={powerUp} className="size-10">
          <span
            className="flex size-full animate-pulse items-center justify-center rounded-lg text-2xl"
            style={{ backgroundColor: powerUps[powerUp.type].color }}
          >
            {powerUps[powerUp.type].icon}
          </span>
        </Flying>
      ))}
      <Flying position={game.ship} className="size-[50px] text-4xl">
        <span className={isShielded ? 'animate-pulse' : '-rotate-45'}>
          {isShielded ? '🛡️' : '🚀'}
        </span>
      </Flying>
    </div>
  )
}
