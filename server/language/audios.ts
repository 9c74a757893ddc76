import type { Feature } from '../http'
import { type AudioOwner, audios, ownerType } from './recordings'
import { sentences } from './sentences'
import { vocabularies } from './vocabulary'

/** A few voices have said all that the first records have; the others are free. */
const speakers = [1, 2, 9, 10, 17, 18]

export const recordings: Feature = {
  name: 'audios',

  seed(store) {
    const owners: [AudioOwner, { id: number; audio: string | null }[]][] = [
      ['Sentence', sentences(store).all()],
      ['Vocabulary', vocabularies(store).all()],
    ]
    for (const [owner, records] of owners) {
      for (const { id, audio } of records) {
        if (!audio) continue
        audios(store).insert({
          audioable_type: ownerType(owner),
          audioable_id: id,
          voice_id: speakers[id % speakers.length]!,
          audio_url: audio,
          is_default: true,
          created_at: new Date().toISOString(),
        })
      }
    }
  },

  routes() {},
}
