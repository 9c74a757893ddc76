import type { CSSProperties } from 'react'
import { dateLanguage } from '@/i18n'
import { timeFormat } from '@/ui/times'
import type { StoredStyle, StudyList } from './types'

const colors = [
  'bg-blue-700',
  'bg-green-700',
  'bg-purple-700',
  'bg-pink-700',
  'bg-indigo-700',
  'bg-yellow-700',
  'bg-red-700',
  'bg-teal-700',
]

/** The letters in place of a list's picture. */
export function studyListInitials(title: string | null | undefined): string {
  if (!title) return 'SL'
  const [first = '', second] = title.trim().split(' ')
  return (
    second === undefined ? first.slice(0, 2) : first.slice(0, 1) + second.slice(0, 1)
  ).toUpperCase()
}

export const studyListAvatarColor = (title: string | null | undefined) =>
  colors[(title?.charCodeAt(0) || 0) % colors.length]!

export const creationDay = timeFormat((time) => time.toLocaleDateString(dateLanguage()), '')

/** Each value by itself: it is whatever an owner typed, and must reach no other property. */
export const textStyle = ({ font, colors: chosen }: StoredStyle): CSSProperties => ({
  fontFamily: font?.family,
  fontSize: font?.size,
  fontWeight: font?.weight,
  color: chosen?.text,
  backgroundColor: chosen?.background,
})

/** The styles of a card's parts; a list without a style leaves them to the page. */
export function cardStyles({ style }: Pick<StudyList, 'style'>) {
  const text = style?.colors?.text
  const size = style?.font?.size
  const faded = (opacity: string) => (text ? { color: text + opacity } : {})
  return {
    card: textStyle(style ?? {}),
    description: faded('99'),
    counts: faded('CC'),
    date: { ...faded('80'), ...(size && { fontSize: `calc(${size} * 0.75)` }) },
  }
}
