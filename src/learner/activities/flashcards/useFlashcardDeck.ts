import { useEffect, useRef, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useCardState } from '@/learner/activity-kit/cards'
import type { StudiedItem } from '@/offline/lessonProgress'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { useStableCallback } from '@/ui/action'
import type { Card } from './cards'

type Status = StudiedItem['status']

const playDelay = 500
const delayAfterAnswer = 600
const delayAfterGoodScore = 1500
const minGoodScore = 80

/** Plays the recording of each new card. `isPlaying` is also true during the pause before the sound. */
function useCardSound({ text, audio }: Card, index: number) {
  const { isPlaying, stop, ...player } = useItemPlayer({ startTimeout: 5000 })
  const play = useStableCallback((volume: number, pause?: number) => {
    void player.play(audio, text, { volume, pause })
  })
  useEffect(() => play(0.7, index ? playDelay : 0), [index, play])
  return { isPlaying, play, stop }
}

/**
 * Moves through the cards. The learner answers a card with a button or with a good pronunciation score, and the next
 * card follows automatically. The last card stays and can be answered again.
 */
export function useFlashcardDeck(cards: Card[], onAnswer: (id: number, status: Status) => void) {
  const [nextCardReason, setNextCardReason] = useState<'answer' | 'score'>()
  const nextCardTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [answers, setAnswers] = useState<ReadonlyMap<number, Status>>(new Map())
  useEffect(() => () => clearTimeout(nextCardTimer.current), [])

  const cardState = useCardState({ onLeave: () => recorder.reset() })
  const { index, isMoving } = cardState
  const card = cards[index]!
  const sound = useCardSound(card, index)

  const moveTo = useStableCallback((newIndex: number) => {
    if (nextCardReason === 'answer' || isMoving || !cards[newIndex]) return
    clearTimeout(nextCardTimer.current)
    setNextCardReason(undefined)
    cardState.moveTo(newIndex)
  })
  const acceptAnswer = (status: Status, reason: 'answer' | 'score', delay: number) => {
    setAnswers((old) => new Map(old).set(card.id, status))
    onAnswer(card.id, status)
    setNextCardReason(reason)
    nextCardTimer.current = setTimeout(() => {
      setNextCardReason(undefined)
      if (cards[index + 1]) cardState.moveTo(index + 1)
    }, delay)
  }

  const recorder = useSpeechRecorder({
    expectedText: card.text,
    autoComplete: false,
    recordingTimeout: 15_000,
    onScoreUpdate: (score) => {
      console.log('Score received:', score)
      // The learner answers the last card by hand, however good the pronunciation was.
      const isLast = index === cards.length - 1
      if (score < minGoodScore || isLast || sound.isPlaying || nextCardReason || isMoving) return
      acceptAnswer('known', 'score', delayAfterGoodScore)
    },
  })

  return {
    card,
    cardState,
    /** The last answer to the current card. */
    status: answers.get(card.id),
    isAnswering: nextCardReason === 'answer',
    areButtonsDisabled: isMoving || nextCardReason !== undefined || sound.isPlaying,
    sound: {
      isPlaying: sound.isPlaying,
      play: () => sound.play(1),
    },
    recorder,
    answer: (status: Status) => {
      if (nextCardReason || isMoving) return
      sound.stop()
      // Drop a recording in progress: its score would add a second answer for this card.
      recorder.reset()
      acceptAnswer(status, 'answer', delayAfterAnswer)
    },
    previous: () => moveTo(index - 1),
    next: () => moveTo(index + 1),
    turn: () => {
      if (nextCardReason !== 'answer') cardState.turn()
    },
  }
}
