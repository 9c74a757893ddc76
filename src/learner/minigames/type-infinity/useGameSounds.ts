import { useCallback, useEffect, useRef } from 'react'

type Curve = [how: 'set' | 'exp' | 'linear', value: number, at: number][]

interface Voice {
  wave: OscillatorType
  frequency: Curve
  /** Without one, the voice sounds at the recipe's own volume. */
  gain?: Curve
}

interface Recipe {
  voices: Voice[]
  gain: Curve
  seconds: number
}

const steps = (...points: [value: number, at: number][]): Curve =>
  points.map(([value, at]) => ['set', value, at])
const fade = (from: number, seconds: number): Curve => [
  ['set', from, 0],
  ['exp', 0.01, seconds],
]

const recipes = {
  keyPress: {
    seconds: 0.04,
    gain: [
      ['set', 0, 0],
      ['linear', 0.08, 0.001],
      ['exp', 0.01, 0.04],
    ],
    voices: [
      {
        wave: 'triangle',
        frequency: [
          ['set', 2000, 0],
          ['exp', 1000, 0.01],
          ['exp', 500, 0.03],
        ],
      },
      {
        wave: 'sine',
        frequency: [
          ['set', 3000, 0],
          ['exp', 1500, 0.005],
        ],
      },
      {
        wave: 'square',
        frequency: steps([8000, 0]),
        gain: [
          ['set', 0, 0],
          ['linear', 0.03, 0.001],
          ['exp', 0.001, 0.01],
        ],
      },
    ],
  },
  correct: {
    seconds: 0.3,
    gain: fade(0.2, 0.3),
    voices: [
      { wave: 'sine', frequency: steps([523.25, 0], [659.25, 0.1]) },
      { wave: 'sine', frequency: steps([659.25, 0], [783.99, 0.1]) },
    ],
  },
  incorrect: {
    seconds: 0.2,
    gain: fade(0.15, 0.2),
    voices: [
      {
        wave: 'sawtooth',
        frequency: [
          ['set', 220, 0],
          ['exp', 110, 0.2],
        ],
      },
    ],
  },
  gameStart: {
    seconds: 0.4,
    gain: fade(0.3, 0.4),
    voices: [{ wave: 'triangle', frequency: steps([440, 0], [880, 0.1], [1108.73, 0.2]) }],
  },
  gameEnd: {
    seconds: 0.8,
    gain: fade(0.25, 0.8),
    voices: [
      { wave: 'sine', frequency: steps([523.25, 0], [493.88, 0.2], [440, 0.4], [392, 0.6]) },
    ],
  },
  combo: {
    seconds: 0.15,
    gain: fade(0.15, 0.15),
    voices: [{ wave: 'square', frequency: steps([1000, 0], [1200, 0.05], [1400, 0.1]) }],
  },
} satisfies Record<string, Recipe>

export type GameSound = keyof typeof recipes

function follow(parameter: AudioParam, curve: Curve, start: number) {
  for (const [how, value, at] of curve) {
    if (how === 'set') parameter.setValueAtTime(value, start + at)
    else if (how === 'exp') parameter.exponentialRampToValueAtTime(value, start + at)
    else parameter.linearRampToValueAtTime(value, start + at)
  }
}

async function play(context: AudioContext, { voices, gain, seconds }: Recipe) {
  if (context.state === 'suspended') await context.resume()
  const start = context.currentTime
  const output = (curve: Curve) => {
    const node = context.createGain()
    follow(node.gain, curve, start)
    node.connect(context.destination)
    return node
  }
  const main = output(gain)
  for (const voice of voices) {
    const oscillator = context.createOscillator()
    oscillator.type = voice.wave
    follow(oscillator.frequency, voice.frequency, start)
    oscillator.connect(voice.gain ? output(voice.gain) : main)
    oscillator.start(start)
    oscillator.stop(start + seconds)
  }
}

/** The sounds of the typing game, made as they are played. They end with the page. */
export function useGameSounds() {
  const context = useRef<AudioContext>(undefined)
  useEffect(() => {
    try {
      context.current = new AudioContext()
    } catch (error) {
      console.warn('Audio initialization failed:', error)
    }
    return () => void context.current?.close()
  }, [])
  return useCallback((sound: GameSound) => {
    const player = context.current
    if (!player || player.state === 'closed') return
    play(player, recipes[sound]).catch((error: unknown) =>
      console.warn('Failed to play sound:', error),
    )
  }, [])
}
