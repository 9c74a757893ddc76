import { useCallback, useEffect, useRef } from 'react'

type Curve = [how: 'set' | 'exp' | 'linear', value: number, at: number][]

interface Voice {
  wave: OscillatorType
  frequency: Curve
  /** Volume of this voice. The default is the volume of the whole sound. */
  gain?: Curve
}

interface SoundSettings {
  voices: Voice[]
  gain: Curve
  seconds: number
}

const createSteps = (...points: [value: number, at: number][]): Curve =>
  points.map(([value, time]) => ['set', value, time])
const createFade = (from: number, seconds: number): Curve => [
  ['set', from, 0],
  ['exp', 0.01, seconds],
]

const soundSettings = {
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
        frequency: createSteps([8000, 0]),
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
    gain: createFade(0.2, 0.3),
    voices: [
      { wave: 'sine', frequency: createSteps([523.25, 0], [659.25, 0.1]) },
      { wave: 'sine', frequency: createSteps([659.25, 0], [783.99, 0.1]) },
    ],
  },
  incorrect: {
    seconds: 0.2,
    gain: createFade(0.15, 0.2),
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
    gain: createFade(0.3, 0.4),
    voices: [{ wave: 'triangle', frequency: createSteps([440, 0], [880, 0.1], [1108.73, 0.2]) }],
  },
  gameEnd: {
    seconds: 0.8,
    gain: createFade(0.25, 0.8),
    voices: [
      { wave: 'sine', frequency: createSteps([523.25, 0], [493.88, 0.2], [440, 0.4], [392, 0.6]) },
    ],
  },
  combo: {
    seconds: 0.15,
    gain: createFade(0.15, 0.15),
    voices: [{ wave: 'square', frequency: createSteps([1000, 0], [1200, 0.05], [1400, 0.1]) }],
  },
} satisfies Record<string, SoundSettings>

export type GameSound = keyof typeof soundSettings

function applyCurve(parameter: AudioParam, curve: Curve, start: number) {
  for (const [change, value, time] of curve) {
    if (change === 'set') parameter.setValueAtTime(value, start + time)
    else if (change === 'exp') parameter.exponentialRampToValueAtTime(value, start + time)
    else parameter.linearRampToValueAtTime(value, start + time)
  }
}

async function synthesizeSound(context: AudioContext, { voices, gain, seconds }: SoundSettings) {
  if (context.state === 'suspended') await context.resume()
  const start = context.currentTime
  const createOutput = (curve: Curve) => {
    const node = context.createGain()
    applyCurve(node.gain, curve, start)
    node.connect(context.destination)
    return node
  }
  const mainOutput = createOutput(gain)
  for (const voice of voices) {
    const oscillator = context.createOscillator()
    oscillator.type = voice.wave
    applyCurve(oscillator.frequency, voice.frequency, start)
    oscillator.connect(voice.gain ? createOutput(voice.gain) : mainOutput)
    oscillator.start(start)
    oscillator.stop(start + seconds)
  }
}

/**
 * Returns a function that plays a sound of the typing game. The sounds are synthesized, not loaded from files.
 */
export function useSoundPlayer() {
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
    const audioContext = context.current
    if (!audioContext || audioContext.state === 'closed') return
    synthesizeSound(audioContext, soundSettings[sound]).catch((error: unknown) =>
      console.warn('Failed to play sound:', error),
    )
  }, [])
}
