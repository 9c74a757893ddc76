import type { CSSProperties } from 'react'
import { dateLanguage } from '@/i18n'
import { createTimeFormatter } from '@/ui/times'
import type { StoredStyle, StudyList } from './types'

const avatarColors = [
  'bg-blue-700',
  'bg-green-700',
  'bg-purple-700',
  'bg-pink-700',
  'bg-indigo-700',
  'bg-yellow-700',
  'bg-red-700',
  'bg-teal-700',
]

/** Returns the letters shown for a list without a picture. */
export function studyListInitials(title: string | null | undefined): string {
  if (!title) return 'SL'
  // `Array.from` keeps an emoji whole, which consists of two parts.
  const [first = [], second] = title
    .trim()
    .split(' ')
    .map((word) => Array.from(word))
  const letters = second ? [first[0], second[0]] : first.slice(0, 2)
  return letters.join('').toUpperCase()
}

export const studyListAvatarColor = (title: string | null | undefined) =>
  avatarColors[(title?.charCodeAt(0) || 0) % avatarColors.length]!

export const formatCreationDate = createTimeFormatter(
  (time) => time.toLocaleDateString(dateLanguage()),
  '',
)

/** Converts a size in pixels, such as "20px", so that the text follows the browser's text size. */
const toFontSize = (size?: string) => size?.replace(/^([\d.]+)px$/, 'calc($1rem / 16)')

/** Sets each property separately: a typed value could contain further CSS declarations. */
export const toCssStyle = ({ font, colors: chosen }: StoredStyle): CSSProperties => ({
  fontFamily: font?.family,
  fontSize: toFontSize(font?.size),
  fontWeight: font?.weight,
  color: chosen?.text,
  backgroundColor: chosen?.background,
})

/** Returns the inline styles for the parts of a list's card. */
export function cardStyles({ style }: Pick<StudyList, 'style'>) {
  const textColor = style?.colors?.text
  const fontSize = toFontSize(style?.font?.size)
  const fadedTextColor = (opacity: string) => (textColor ? { color: textColor + opacity } : {})
  return {
    card: toCssStyle(style ?? {}),
    description: fadedTextColor('99'),
    counts: fadedTextColor('CC'),
    date: { ...fadedTextColor('80'), ...(fontSize && { fontSize: `calc(${fontSize} * 0.75)` }) },
  }
}
