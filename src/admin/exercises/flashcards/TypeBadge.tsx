import { Badge } from '@/admin/kit/parts'
import type { AdminFlashcardSet } from '@/admin/records/flashcard/types'
import { SET_TYPES } from './types'

export const TypeBadge = ({ type }: Pick<AdminFlashcardSet, 'type'>) => {
  const { label, tone } = SET_TYPES[type === 'sentence' ? type : 'vocabulary']
  return <Badge tone={tone}>{label}</Badge>
}
