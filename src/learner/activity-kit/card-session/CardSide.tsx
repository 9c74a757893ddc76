import { storageUrl } from '@/api/media'
import { formatIpa } from '../ipa'
import { normalizeSpokenWord } from '../speech/words'

export interface CardSide {
  /** What a learner reads first, and a screen reader says of the side. */
  title: string
  /** Stands above the title, such as a part of speech. */
  label?: string | null
  ipa?: string | null
  /** Stored path or address of a picture. */
  image?: string | null
  /** Stands in a frame below, such as an example. */
  note?: string | null
}

interface Props {
  side: CardSide
  titleClass?: string
  /** Words of the title that stand out, in their spoken form. */
  heard?: string[]
}

const longTitle = 24

export function CardSideView({ side, titleClass = '', heard = [] }: Props) {
  const { title, label, ipa, image, note } = side
  const size = title.length > longTitle ? 'text-2xl' : 'text-4xl'
  return (
    <>
      {label && <p className="text-slate-600">{label}</p>}
      <p className={`font-bold wrap-anywhere ${size} ${titleClass}`}>
        <SpokenWords text={title} heard={heard} />
      </p>
      {ipa && (
        <p className="rounded-full bg-slate-100 px-4 py-1 text-slate-700">{formatIpa(ipa)}</p>
      )}
      {image && (
        <img src={storageUrl(image)} alt="" className="h-36 max-w-full rounded-xl object-contain" />
      )}
      {note && (
        <p className="rounded-xl border border-line px-4 py-3 wrap-anywhere text-slate-700">
          {note}
        </p>
      )}
    </>
  )
}

function SpokenWords({ text, heard }: { text: string; heard: string[] }) {
  if (!heard.length) return text
  return text.split(/(\s+)/).map((word, place) =>
    heard.includes(normalizeSpokenWord(word)) ? (
      // oxlint-disable-next-line react/no-array-index-key -- a word is its place
      <mark key={place} className="animate-appear bg-transparent text-green-700">
        {word}
      </mark>
    ) : (
      word
    ),
  )
}
