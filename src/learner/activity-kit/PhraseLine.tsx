import type { ComponentProps } from 'react'
import type { Phrase } from './phrase'

type Props = Phrase & { isQuoted?: boolean } & Omit<ComponentProps<'p'>, 'lang' | 'children'>

/** Renders a phrase with its `lang`, so that screen readers pronounce the text correctly. */
export const PhraseLine = ({ text, lang, isQuoted, ...line }: Props) =>
  text && (
    <p {...line} lang={lang}>
      {isQuoted ? `"${text}"` : text}
    </p>
  )
