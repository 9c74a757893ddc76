import { useRef, useState } from 'react'
import { playClickSound } from '@/learner/activity-kit/audio/sounds'
import { Button } from '@/ui/Button'
import { ArcadeBar, ArcadeScreens, Lives } from '../arcade/ArcadeScreens'
import { useAimAndShoot } from '../arcade/useAimAndShoot'
import { useArcadeGame } from '../arcade/useArcade'
import { useCancellableTimers } from '../run'
import { type Area, createGame, hintCount, shoot, advanceFrame } from './rules'
import { levels } from './words'

export default function WordShooterGame() {
  const playArea = useRef<HTMLDivElement>(null)
  const getArea = (): Area => {
    const { clientWidth = 0, clientHeight = 0 } = playArea.current ?? {}
    return { width: clientWidth || window.innerWidth, height: clientHeight || window.innerHeight }
  }
  const arcade = useArcadeGame({
    createGame,
    advanceFrame: (game, frameDuration) => advanceFrame(game, frameDuration, getArea()),
  })
  const { phase, level, game, updateGame } = arcade
  const [pointer, setPointer] = useState({ x: 0, y: 0 })
  const aim = useAimAndShoot(
    (x, y) => setPointer({ x, y }),
    (x, y) => updateGame((currentGame) => shoot(currentGame, x, y)),
  )
  const [isHintOpen, setHintOpen] = useState(false)
  const hintTimers = useCancellableTimers()
  const closeHint = () => {
    hintTimers.cancelAll()
    setHintOpen(false)
  }

  if (phase !== 'playing') {
    const { title, description, speed } = levels[level - 1]!
    return (
      <ArcadeScreens
        arcade={{
          ...arcade,
          start() {
            closeHint()
            arcade.start()
          },
        }}
        texts={{
          title: '🎯 Word Shooter',
          subtitle: 'Shoot the words with wrong meanings!',
          level: { title, description },
          notes: [
            '🎯 Target incorrect words',
            '❤️ Keep correct words safe',
            `⚡ Speed: ${speed}x`,
            `💡 ${hintCount} hints available`,
          ],
          lostMessage: 'Better luck next time!',
          wonMessage: 'Excellent shooting!',
          hitsLabel: 'Words Shot',
          timeLabel: 'Time Played',
        }}
      />
    )
  }

  const openHint = () => {
    playClickSound()
    updateGame((currentGame) => ({ ...currentGame, hintsUsed: currentGame.hintsUsed + 1 }))
    hintTimers.cancelAll()
    setHintOpen(true)
    hintTimers.schedule(3000, () => setHintOpen(false))
  }
  return (
    <div lang="en" className="fixed inset-0 overflow-hidden bg-sky-950 select-none">
      <h1 className="sr-only">Word Shooter</h1>
      <div ref={playArea} className="absolute inset-0 touch-none sm:cursor-none" {...aim}>
        {game.items.map(({ id, x, y, word, meaning, isCorrect }) => (
          <div
            key={id}
            className={`pointer-events-none absolute top-0 left-0 flex min-h-[50px] w-40 flex-col items-center justify-center rounded-xl px-2 text-center text-white will-change-transform sm:min-h-[60px] sm:w-50 ${
              isCorrect ? 'bg-green-800' : 'bg-red-700'
            }`}
            style={{ transform: `translate3d(${x}px, ${y}px, 0)` }}
          >
            <b className="leading-tight">{word}</b>
            <span lang="vi" className="text-sm">
              {meaning}
            </span>
          </div>
        ))}
        <span
          aria-hidden
          className="pointer-events-none absolute hidden size-[30px] -translate-1/2 items-center justify-center rounded-full border-2 border-white sm:flex"
          style={{ left: pointer.x, top: pointer.y }}
        >
          <span className="size-1.5 rounded-full bg-red-500" />
        </span>
      </div>

      <ArcadeBar>
        <span>Score: {game.score}</span>
        <span>
          <span className="sm:hidden">L</span>
          <span className="max-sm:hidden">Level: </span>
          {level}
        </span>
        <span>
          <span className="max-sm:hidden">Progress: </span>
          {game.hits}/{game.hitsToWin}
        </span>
        <span>
          <span className="max-sm:hidden">Time: </span>
          {Math.floor(game.time / 1000)}s
        </span>
        <span>
          <span aria-hidden className="max-sm:hidden">
            Lives:{' '}
          </span>
          <Lives count={game.lives} />
        </span>
        {game.hintsUsed < hintCount && (
          <Button onClick={openHint}>
            💡 <span className="max-sm:sr-only">Hint</span> ({hintCount - game.hintsUsed})
          </Button>
        )}
      </ArcadeBar>
      {game.streak > 0 && (
        <p className="absolute top-28 left-1/2 -translate-x-1/2 animate-pulse rounded-full bg-orange-700 px-4 py-1 font-bold text-white sm:top-20">
          🔥 Streak: {game.streak}
        </p>
      )}
      {isHintOpen && (
        <div className="absolute inset-0 z-20 flex items-center justify-center bg-slate-900/70 p-4">
          <section className="space-y-2 rounded-2xl bg-white p-6 text-slate-900">
            <h2 className="text-xl font-bold">💡 Hint</h2>
            <p>
              <b>🎯 Shoot:</b> Words with WRONG meanings
            </p>
            <p>
              <b>✅ Keep:</b> Words with CORRECT meanings
            </p>
            <p>
              <b>❤️ Lives:</b> Lost when correct words fall or are shot
            </p>
            <p>
              <b>🔥 Streak:</b> Bonus points for consecutive correct shots
            </p>
            <Button className="w-full" onClick={closeHint}>
              Got it!
            </Button>
          </section>
        </div>
      )}
    </div>
  )
}
