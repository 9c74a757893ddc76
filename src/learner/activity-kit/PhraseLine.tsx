import type { ComponentProps } from 'react'
import type { Phrase } from './phrase'

type Props = Phrase & { isQuoted?: boolean } & Omit<ComponentProps<'p'>, 'lang' | 'children'>

/** A phrase in its own voice. Without a text there is no line. */
export const PhraseLine = ({ text, lang, isQuoted, ...line }: Props) =>
  text && (
    <p {...line} lang={lang}>
      {isQuoted ? `"${text}"` : text}
    </p>
  )
