import { storageUrl } from '@/api/media'
import { formatIpa } from '../ipa'
import type { Phrase } from '../phrase'
import { PhraseLine } from '../PhraseLine'
import { normalizeSpokenWord } from '../speech/words'
import { cardPictureClass } from '../TurningCard'

export interface CardSide {
  /** The main text, also used as the accessible name of this side. */
  title: Phrase
  /** Part of speech in English, shown above the title. */
  label?: string | null
  ipa?: string | null
  /** Leaves room for the transcription even if there is none. */
  reservesIpaSpace?: boolean
  /** Path in the file storage, or a full URL. */
  image?: string | null
  /** A text in a frame below, such as an example. */
  note?: Phrase
}

interface Props {
  side: CardSide
  titleClass?: string
  /** Words of the title to highlight, as returned by `normalizeSpokenWord`. */
  recognizedWords?: string[]
}

const longTitleLength = 24

export function CardSideView({ side, titleClass = '', recognizedWords = [] }: Props) {
  const { title, label, ipa, reservesIpaSpace, image, note } = side
  const size = title.text.length > longTitleLength ? 'text-2xl' : 'text-4xl'
  return (
    <>
      {label && (
        <p lang="en" className="text-slate-600">
          {label}
        </p>
      )}
      <p lang={title.lang} className={`font-bold wrap-anywhere ${size} ${titleClass}`}>
        <HighlightedWords text={title.text} recognizedWords={recognizedWords} />
      </p>
      {(ipa || reservesIpaSpace) && (
        <p
          lang="en"
          className="min-h-8 min-w-16 rounded-full bg-slate-100 px-4 py-1 text-slate-700"
        >
          {formatIpa(ipa)}
        </p>
      )}
      {image && <img src={storageUrl(image)} alt="" className={cardPictureClass} />}
      {note && (
        <PhraseLine
          {...note}
          className="rounded-xl border border-line px-4 py-3 wrap-anywhere text-slate-700"
        />
      )}
    </>
  )
}

function HighlightedWords({ text, recognizedWords }: { text: string; recognizedWords: string[] }) {
  if (!recognizedWords.length) return text
  return text.split(/(\s+)/).map((word, index) =>
    recognizedWords.includes(normalizeSpokenWord(word)) ? (
      // oxlint-disable-next-line react/no-array-index-key -- the same word can occur twice
      <mark key={index} className="animate-appear bg-transparent text-green-700">
        {word}
      </mark>
    ) : (
      word
    ),
  )
}
