import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { ApiFailure } from '@/api/client'
import { withTimeout } from '@/api/request'
import { toArray } from '@/api/responses'
import { readStudyClock } from '@/learner/activity-kit/studyClock'
import { failureMessage } from '@/session/failure'
import { useAction } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { useEverySecond, useCancellableTimers } from '../run'
import {
  removeLeadingPunctuation,
  isMatch,
  calculatePercent,
  getTimeLimit,
  cleanWords,
} from './rules'
import { endMiniGame, fetchTypeInfinityWordsBatch, startTypeInfinityGame } from './service'
import type {
  EndReason,
  TypeInfinityCompletedWord,
  TypeInfinitySettings,
  TypeInfinityStats,
  TypeInfinityWord,
} from './types'
import { type GameSound, useSoundPlayer } from './useSoundPlayer'

export interface TypingGame {
  settings: TypeInfinitySettings
  gameId: number | string
  words: TypeInfinityWord[]
  index: number
  completedWords: TypeInfinityCompletedWord[]
  score: number
  wordCount: number
  combo: number
  typed: string
  /** Playing time in seconds. `timeLeft` is null in an endless game. */
  seconds: number
  timeLeft: number | null
  wordTimeLeft: number
  /** True while more words are loading, and while the game ends. Typing is ignored. */
  isWaiting: boolean
  /** Whether the last request for more words has failed, or got no response in time. */
  hasLoadFailed: boolean
  /** The request for more words, if the game goes on before its response arrives. */
  lateRequest?: ReturnType<typeof requestWords>
}

type Screen =
  | { name: 'settings'; error: string }
  | { name: 'playing' }
  | { name: 'gameOver'; stats: TypeInfinityStats }

/** Resolves to null if the request fails, or gets no response in time. */
const requestWords = (settings: TypeInfinitySettings, timeout?: number) =>
  fetchTypeInfinityWordsBatch(settings, timeout).catch(() => null)

/** The next words are requested when only this many are left. */
const minWordsAhead = 5

const countCorrectWords = ({ completedWords }: TypingGame) =>
  completedWords.filter(({ is_correct }) => is_correct).length

export const calculateAccuracy = (game: TypingGame) =>
  calculatePercent(countCorrectWords(game), game.wordCount)

/** Runs the typing game. The server provides the words and stores the result. */
export function useTypingGame() {
  const [screen, setScreen] = useState<Screen>({ name: 'settings', error: '' })
  const [game, setGame] = useState<TypingGame | null>(null)
  // Keys, timers and responses can change the game before React renders, so a ref holds the latest state.
  const latestGame = useRef<TypingGame | null>(null)
  const wordStartTime = useRef(0)
  const updateGame = (changes: Partial<TypingGame>) => {
    latestGame.current = { ...latestGame.current!, ...changes }
    setGame(latestGame.current)
  }
  const currentWord = () => latestGame.current?.words[latestGame.current.index]
  const timers = useCancellableTimers()
  // Each request starts a new run, so that responses to older requests are ignored.
  const startRun = useLatestRunCheck()
  const playSound = useSoundPlayer()
  const playIfEnabled = (sound: GameSound) =>
    latestGame.current?.settings.sound_enabled && playSound(sound)

  const showWord = (index: number) => {
    const word = latestGame.current!.words[index]
    wordStartTime.current = readStudyClock()
    // Render immediately: otherwise, a key pressed before the next render would add a letter to the previous word.
    flushSync(() =>
      updateGame({
        index,
        typed: '',
        isWaiting: false,
        wordTimeLeft: word ? getTimeLimit(word, latestGame.current!.settings) : 0,
      }),
    )
  }

  const isEnding = useRef(false)
  const finish = async (reason: EndReason, shownReason: TypeInfinityStats['reason'] = reason) => {
    if (isEnding.current) return
    isEnding.current = true
    const isLatestRun = startRun()
    const finishedGame = latestGame.current!
    const stats = {
      total_words: finishedGame.wordCount,
      correct_words: countCorrectWords(finishedGame),
      accuracy_percentage: calculateAccuracy(finishedGame),
      total_score: finishedGame.score,
      duration_seconds: finishedGame.seconds,
      reason: shownReason,
    }
    updateGame({ isWaiting: true })
    // Ignore a failure: the service has logged it, and the result screen doesn't need the response.
    if (finishedGame.gameId) {
      const request = endMiniGame(finishedGame.gameId, reason, finishedGame.completedWords)
      await withTimeout(request).catch(() => {})
    }
    isEnding.current = false
    if (!isLatestRun()) return
    setScreen({ name: 'gameOver', stats })
    playIfEnabled('gameEnd')
  }

  const goToNextWord = async () => {
    const { index, words, settings, hasLoadFailed, lateRequest } = latestGame.current!
    const nextIndex = index + 1
    // After a failed load, play on with the words that are left before trying again.
    if (nextIndex >= words.length - (hasLoadFailed ? 0 : minWordsAhead)) {
      // Wait for the response before showing a word, because the server can also end the game.
      const isLatestRun = startRun()
      updateGame({ typed: '', isWaiting: true })
      // If the late request fails, send a new one, because the network may be back. The learner has already
      // waited for the first one, so the new one gets less time.
      const request = lateRequest
        ? lateRequest.then((late) => late ?? (isLatestRun() ? requestWords(settings, 4000) : null))
        : requestWords(settings)
      // With words left, play on after four seconds. The next call then waits for the same response.
      const canPlayOn = nextIndex < words.length
      const response = await (canPlayOn
        ? withTimeout(request, 4000).catch(() => undefined)
        : request)
      if (!isLatestRun()) return
      const batch = response?.success ? response.data : undefined
      if (batch?.game_ended && batch.reason === 'no_more_words') return finish('no_more_words')
      updateGame({
        words: [...words, ...cleanWords(batch?.words_batch)],
        hasLoadFailed: !response,
        lateRequest: response === undefined ? request : undefined,
      })
    }
    if (nextIndex < latestGame.current!.words.length) return showWord(nextIndex)
    // After a failed load, the result screen must not say that the learner has typed all words.
    return finish('no_more_words', latestGame.current!.hasLoadFailed ? 'connection' : undefined)
  }

  const [start, isStarting] = useAction(async (settings: TypeInfinitySettings) => {
    const isLatestRun = startRun()
    setScreen({ name: 'settings', error: '' })
    try {
      const { success, data, message } = await startTypeInfinityGame(settings)
      if (!success || !data) throw new Error(message || 'Failed to start game')
      if (!isLatestRun()) return
      latestGame.current = {
        settings,
        gameId: data.game_id,
        words: cleanWords(toArray(data.words_batch).slice(data.current_word_index)),
        index: -1, // before the first word
        completedWords: [],
        score: data.score,
        wordCount: data.words_completed,
        combo: 0,
        typed: '',
        seconds: 0,
        timeLeft: settings.game_mode === 'timed' ? settings.time_limit : null,
        wordTimeLeft: 0,
        isWaiting: false,
        hasLoadFailed: false,
      }
      if (latestGame.current.words.length) showWord(0)
      else void goToNextWord()
      setScreen({ name: 'playing' })
      playIfEnabled('gameStart')
    } catch (failure) {
      // The message of an `ApiFailure` is a technical one in English.
      const error =
        failure instanceof ApiFailure ? failureMessage(failure) : (failure as Error).message
      if (isLatestRun()) setScreen({ name: 'settings', error })
    }
  })

  const recordWord = (typed_text: string) => {
    const game = latestGame.current!
    const word = currentWord()!
    const is_correct = isMatch(typed_text, word)
    const points = is_correct ? word.points : 0
    const completed: TypeInfinityCompletedWord = {
      word_id: word.id,
      points,
      time_taken: (readStudyClock() - wordStartTime.current) / 1000,
      is_correct,
      typed_text,
      completed_at: Date.now(),
    }
    const combo = is_correct ? game.combo + 1 : 0
    updateGame({
      completedWords: [...game.completedWords, completed],
      wordCount: game.wordCount + 1,
      score: game.score + points,
      combo,
    })
    playIfEnabled(is_correct ? 'correct' : 'incorrect')
    if (combo && combo % 3 === 0) timers.schedule(150, () => playIfEnabled('combo'))
    if (!is_correct && game.settings.game_mode === 'endless') return void finish('incorrect_word')
    void goToNextWord()
  }

  const word = game?.words[game.index]
  const isPlaying = screen.name === 'playing'
  useEverySecond(isPlaying, () => {
    const { seconds, timeLeft } = latestGame.current!
    if (isEnding.current) return
    updateGame({ seconds: seconds + 1, timeLeft: timeLeft && timeLeft - 1 })
    if (timeLeft === 1) void finish('time_up')
  })
  useEverySecond(
    isPlaying && word !== undefined && !game!.isWaiting,
    () => {
      const { wordTimeLeft, typed, settings } = latestGame.current!
      updateGame({ wordTimeLeft: wordTimeLeft - 1 })
      if (wordTimeLeft > 1) return
      if (settings.game_mode === 'endless' && !isMatch(typed, currentWord()!)) {
        void finish('word_timeout')
      } else recordWord(typed)
    },
    word,
  )

  return {
    screen,
    game,
    word,
    start,
    isStarting,
    enterText(input: string) {
      const game = latestGame.current!
      if (game.isWaiting) return
      const text = removeLeadingPunctuation(input)
      if (text.length > game.typed.length) playIfEnabled('keyPress')
      updateGame({ typed: text })
      const expectedWord = currentWord()
      if (expectedWord && isMatch(text, expectedWord)) recordWord(text)
    },
    submit() {
      const { typed, isWaiting } = latestGame.current!
      if (currentWord() && typed.trim() && !isWaiting) recordWord(typed.trim())
    },
    stop: () => finish('manual'),
    playAgain: () => setScreen({ name: 'settings', error: '' }),
  }
}
