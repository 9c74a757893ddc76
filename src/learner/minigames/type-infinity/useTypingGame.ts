import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'
import { useClock, useRun } from '../run'
import { fromFirstLetter, isMatch, percentOf, timeLimitOf, withCleanText } from './rules'
import { endMiniGame, fetchTypeInfinityWordsBatch, startTypeInfinityGame } from './service'
import type {
  EndReason,
  TypeInfinityCompletedWord,
  TypeInfinitySettings,
  TypeInfinityStats,
  TypeInfinityWord,
} from './types'
import { type GameSound, useGameSounds } from './useGameSounds'

export interface TypingGame {
  settings: TypeInfinitySettings
  gameId: number | string
  words: TypeInfinityWord[]
  index: number
  /** The words finished in this game, in their order. */
  recorded: TypeInfinityCompletedWord[]
  score: number
  wordCount: number
  combo: number
  typed: string
  /** Seconds played, left of a timed game, and left for the word. */
  seconds: number
  timeLeft: number | null
  wordTimeLeft: number
  /** New words or the end are on their way: nothing typed counts. */
  isWaiting: boolean
}

type Screen =
  | { name: 'settings'; error: string }
  | { name: 'playing' }
  | { name: 'gameOver'; stats: TypeInfinityStats }

/** More words are asked for when this many are left. */
const reserve = 5

const correctOf = ({ recorded }: TypingGame) =>
  recorded.filter(({ is_correct }) => is_correct).length

export const accuracyOf = (game: TypingGame) => percentOf(correctOf(game), game.wordCount)

/** A game of typing against the server, which hands out the words and keeps the result. */
export function useTypingGame() {
  const [screen, setScreen] = useState<Screen>({ name: 'settings', error: '' })
  const [game, setGame] = useState<TypingGame | null>(null)
  // A key, a second and an answer that come together each see the newest state.
  const now = useRef<TypingGame | null>(null)
  const wordStart = useRef(0)
  const change = (part: Partial<TypingGame>) => {
    now.current = { ...now.current!, ...part }
    setGame(now.current)
  }
  const currentWord = () => now.current?.words[now.current.index]
  const steps = useRun()
  // Late words and a second end of the same game don't count, and nothing counts once the page is left.
  const begin = useLatestRun()
  const playSound = useGameSounds()
  const play = (sound: GameSound) => now.current?.settings.sound_enabled && playSound(sound)

  const show = (index: number) => {
    const word = now.current!.words[index]
    wordStart.current = performance.now()
    // At once, or a key pressed before the next drawing would add to the last word, and count as this one.
    flushSync(() =>
      change({
        index,
        typed: '',
        isWaiting: false,
        wordTimeLeft: word ? timeLimitOf(word, now.current!.settings) : 0,
      }),
    )
  }

  const [start, isStarting] = useAction(async (settings: TypeInfinitySettings) => {
    const counts = begin()
    setScreen({ name: 'settings', error: '' })
    try {
      const { success, data, message } = await startTypeInfinityGame(settings)
      if (!success || !data) throw new Error(message || 'Failed to start game')
      if (!counts()) return
      now.current = {
        settings,
        gameId: data.game_id,
        words: withCleanText(data.words_batch),
        index: 0,
        recorded: [],
        score: data.score,
        wordCount: data.words_completed,
        combo: 0,
        typed: '',
        seconds: 0,
        timeLeft: settings.game_mode === 'timed' ? settings.time_limit : null,
        wordTimeLeft: 0,
        isWaiting: false,
      }
      show(data.current_word_index)
      setScreen({ name: 'playing' })
      play('gameStart')
    } catch (failure) {
      const own = failure instanceof Error && failure.message
      const error = serverMessage(failure) || own || 'Failed to start game'
      if (counts()) setScreen({ name: 'settings', error })
    }
  })

  const isEnding = useRef(false)
  const finish = async (reason: EndReason, shown: TypeInfinityStats['reason'] = reason) => {
    if (isEnding.current) return
    isEnding.current = true
    const counts = begin()
    const ended = now.current!
    const stats = {
      total_words: ended.wordCount,
      correct_words: correctOf(ended),
      accuracy_percentage: accuracyOf(ended),
      total_score: ended.score,
      duration_seconds: ended.seconds,
      reason: shown,
    }
    change({ isWaiting: true })
    // The service has logged a failure, and the figures are the client's own.
    if (ended.gameId) await endMiniGame(ended.gameId, reason, ended.recorded).catch(() => {})
    isEnding.current = false
    if (!counts()) return
    setScreen({ name: 'gameOver', stats })
    play('gameEnd')
  }

  const advance = async () => {
    const next = now.current!.index + 1
    let isCutOff = false
    if (next >= now.current!.words.length - reserve) {
      const counts = begin()
      change({ isWaiting: true })
      const answer = await fetchTypeInfinityWordsBatch(now.current!.settings).catch(() => null)
      if (!counts()) return
      isCutOff = !answer
      const batch = answer?.success ? answer.data : undefined
      if (batch?.game_ended && batch.reason === 'no_more_words') return finish('no_more_words')
      change({ words: [...now.current!.words, ...withCleanText(batch?.words_batch)] })
    }
    if (next < now.current!.words.length) return show(next)
    // Nobody has typed all words when the rest could not be fetched.
    return finish('no_more_words', isCutOff ? 'connection' : undefined)
  }

  const record = (typed_text: string) => {
    const old = now.current!
    const word = currentWord()!
    const is_correct = isMatch(typed_text, word)
    const points = is_correct ? word.points : 0
    const completed: TypeInfinityCompletedWord = {
      word_id: word.id,
      points,
      time_taken: (performance.now() - wordStart.current) / 1000,
      is_correct,
      typed_text,
      completed_at: Date.now(),
    }
    const combo = is_correct ? old.combo + 1 : 0
    change({
      recorded: [...old.recorded, completed],
      wordCount: old.wordCount + 1,
      score: old.score + points,
      combo,
    })
    play(is_correct ? 'correct' : 'incorrect')
    if (combo && combo % 3 === 0) steps.later(150, () => play('combo'))
    if (!is_correct && old.settings.game_mode === 'endless') return void finish('incorrect_word')
    void advance()
  }

  const word = game?.words[game.index]
  const isPlaying = screen.name === 'playing'
  useClock(isPlaying, () => {
    const { seconds, timeLeft } = now.current!
    if (isEnding.current) return
    change({ seconds: seconds + 1, timeLeft: timeLeft && timeLeft - 1 })
    if (timeLeft === 1) void finish('time_up')
  })
  useClock(
    isPlaying && word !== undefined && !game!.isWaiting,
    () => {
      const { wordTimeLeft, typed, settings } = now.current!
      change({ wordTimeLeft: wordTimeLeft - 1 })
      if (wordTimeLeft > 1) return
      if (settings.game_mode === 'endless' && !isMatch(typed, currentWord()!)) {
        void finish('word_timeout')
      } else record(typed)
    },
    word,
  )

  return {
    screen,
    game,
    word,
    start,
    isStarting,
    type(input: string) {
      const old = now.current!
      if (old.isWaiting) return
      const text = fromFirstLetter(input)
      if (text.length > old.typed.length) play('keyPress')
      change({ typed: text })
      const wanted = currentWord()
      if (wanted && isMatch(text, wanted)) record(text)
    },
    submit() {
      const { typed, isWaiting } = now.current!
      if (currentWord() && typed.trim() && !isWaiting) record(typed.trim())
    },
    stop: () => finish('manual'),
    playAgain: () => setScreen({ name: 'settings', error: '' }),
  }
}
