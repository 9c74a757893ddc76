import { useEffect, useRef, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useCards } from '@/learner/activity-kit/cards'
import type { StudiedItem } from '@/offline/lessonProgress'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { useStableCallback } from '@/ui/action'
import type { Card } from './cards'

type Status = StudiedItem['status']

const untilSound = 500
const afterAnswer = 600
const afterGoodScore = 1500
const goodScore = 80

/** The sound of the card in sight. It plays by itself, and counts as on from the moment the card comes in. */
function useCardSound({ text, audio }: Card, index: number) {
  const { isPlaying, stop, ...player } = useItemPlayer({ longestStart: 5000 })
  const play = useStableCallback((volume: number, pause?: number) => {
    void player.play(audio, text, { volume, pause })
  })
  useEffect(() => play(0.7, index ? untilSound : 0), [index, play])
  return { isOn: isPlaying, play, stop }
}

/**
 * The way through the cards. Each is answered once, by the learner or by a good score, and makes way for the
 * next one. The last one stays, and can be answered again.
 */
export function useDeck(cards: Card[], onAnswer: (id: number, status: Status) => void) {
  const [pending, setPending] = useState<'answer' | 'score'>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [answers, setAnswers] = useState<ReadonlyMap<number, Status>>(new Map())
  useEffect(() => () => clearTimeout(timer.current), [])

  const place = useCards({ onLeave: () => recorder.reset() })
  const { index, isMoving } = place
  const card = cards[index]!
  const sound = useCardSound(card, index)

  const moveTo = useStableCallback((to: number) => {
    if (pending === 'answer' || isMoving || !cards[to]) return
    clearTimeout(timer.current)
    setPending(undefined)
    place.moveTo(to)
  })
  const take = (status: Status, by: 'answer' | 'score', pause: number) => {
    setAnswers((old) => new Map(old).set(card.id, status))
    onAnswer(card.id, status)
    setPending(by)
    timer.current = setTimeout(() => {
      setPending(undefined)
      if (cards[index + 1]) place.moveTo(index + 1)
    }, pause)
  }

  const recorder = useSpeechRecorder({
    expectedText: card.text,
    autoComplete: false,
    recordingTimeout: 15_000,
    onScoreUpdate: (score) => {
      console.log('Score received:', score)
      const isLast = index === cards.length - 1
      if (score < goodScore || isLast || sound.isOn || pending || isMoving) return
      take('known', 'score', afterGoodScore)
    },
  })

  return {
    card,
    place,
    /** The last answer to the card in sight. */
    status: answers.get(card.id),
    isAnswering: pending === 'answer',
    /** Nothing is answered by button yet, or any more. */
    isClosed: isMoving || pending !== undefined || sound.isOn,
    sound: {
      isOn: sound.isOn,
      play: () => {
        void recorder.stopRecording()
        sound.play(1)
      },
    },
    recorder,
    answer: (status: Status) => {
      if (pending || isMoving) return
      sound.stop()
      // The score of a take that ends here would count for the same card once more.
      recorder.reset()
      take(status, 'answer', afterAnswer)
    },
    previous: () => moveTo(index - 1),
    next: () => moveTo(index + 1),
    turn: () => {
      if (pending !== 'answer') place.turn()
    },
  }
}
