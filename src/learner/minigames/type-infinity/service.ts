import type { Data } from '@/api/responses'
import { blockingRequest, get, path, post } from '@/api/request'
import type {
  EndReason,
  TypeInfinityCompletedWord,
  TypeInfinitySession,
  TypeInfinitySettings,
  TypeInfinityWordsBatch,
} from './types'

type GameResponse<T> = Partial<Data<T>> & { success: boolean; message?: string }

export const startTypeInfinityGame = (settings: TypeInfinitySettings) =>
  post<GameResponse<TypeInfinitySession>>(
    path`/mini-games/typeinfinity/start`,
    null,
    settings,
    blockingRequest,
  )

export const fetchTypeInfinityWordsBatch = (
  { difficulty, content_type }: TypeInfinitySettings,
  timeout = 10_000,
) =>
  get<GameResponse<TypeInfinityWordsBatch>>(
    path`/mini-games/fetch-words-batch`,
    'Failed to fetch words batch:',
    { batch_size: 10, difficulty, content_type },
    { timeout },
  )

export const endMiniGame = (
  gameId: number | string,
  reason: EndReason,
  words: TypeInfinityCompletedWord[],
) =>
  post(path`/mini-games/${gameId}/end`, 'Error ending game:', {
    reason,
    final_completed_words: words.map(({ word_id, points, time_taken }) => ({
      word_id,
      points,
      time_taken,
    })),
  })
