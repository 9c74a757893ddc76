import { Heart } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import {
  addFavoriteSentence,
  addFavoriteVocabulary,
  removeFavoriteSentence,
  removeFavoriteVocabulary,
} from './service'

const kinds = {
  vocabulary: {
    add: addFavoriteVocabulary,
    remove: removeFavoriteVocabulary,
    logMessage: 'Error toggling favorite status:',
  },
  sentence: {
    add: (id: number) => addFavoriteSentence(id),
    remove: removeFavoriteSentence,
    logMessage: 'Error toggling favorite:',
  },
}

interface Props {
  kind: keyof typeof kinds
  /** Id of the word or sentence. */
  id: number
  isFavorite: boolean
}

/** Adds or removes a favorite. The button keeps its own state, so give it a different `key` for each card. */
export function FavoriteButton({ kind, id, isFavorite: wasFavorite }: Props) {
  const { t } = useTranslation()
  const [isFavorite, setFavorite] = useState(wasFavorite)
  const { add, remove, logMessage } = kinds[kind]
  const [toggle, isUpdating] = useAction(async () => {
    try {
      await (isFavorite ? remove(id) : add(id))
      setFavorite(!isFavorite)
    } catch (error) {
      console.error(logMessage, error)
    }
  })
  return (
    <IconButton
      icon={Heart}
      label={t(`standardPages:flashcard.${isFavorite ? 'removeFavorite' : 'addFavorite'}`)}
      iconClass={isFavorite ? 'size-5 fill-red-600 text-red-600' : 'size-5'}
      disabled={isUpdating}
      onClick={toggle}
    />
  )
}
