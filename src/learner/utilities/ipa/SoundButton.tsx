/*
 * Draws a sound's symbol as a button that hands the whole sound to its click handler; the
 * accessible label adds the example word, so /iː/ is announced with "see".
 */
import type { IpaSound } from './sounds'

const sizes = { normal: 'size-16 text-xl', large: 'size-20 text-3xl' }

interface SoundButtonProps {
  sound: IpaSound
  size?: keyof typeof sizes
  onClick: (sound: IpaSound) => void
}

export const SoundButton = ({ sound, size = 'normal', onClick }: SoundButtonProps) => (
  <button
    type="button"
    lang="en"
    aria-label={`/${sound.symbol}/ ${sound.word}`}
    onClick={() => onClick(sound)}
    className={`inline-flex items-center justify-center rounded-2xl border-2 border-blue-200 bg-blue-50 font-semibold text-blue-900 transition-colors hover:border-blue-600 hover:bg-blue-100 ${sizes[size]}`}
  >
    {sound.symbol}
  </button>
)
