import type { Request } from '../http'
import { fileUrl } from '../media'
import type { Row, Store, Table } from '../store'

/** A recording of a record's text by one voice. */
export interface Audio extends Row {
  audioable_type: string
  audioable_id: number
  voice_id: number | null
  audio_url: string
  is_default: boolean
  created_at: string
}

export const audios = (store: Store): Table<Audio> => store.table('audios')

/** The kinds of records that have recordings, as the API names them. */
export type AudioOwner =
  | 'Story'
  | 'Sentence'
  | 'Vocabulary'
  | 'Conversation'
  | 'Lesson'
  | 'ListeningExercise'
export const ownerType = (owner: AudioOwner) => `App\\Models\\${owner}`

export const audiosOf = (store: Store, owner: AudioOwner, id: number) =>
  audios(store).filter(
    (audio) => audio.audioable_type === ownerType(owner) && audio.audioable_id === id,
  )

export const showAudio = (c: Request, audio: Audio) => ({
  ...audio,
  full_url: fileUrl(c, audio.audio_url),
})

/** What learners hear: the default recording, else the record's own file, else any. */
export function soundOf(
  store: Store,
  owner: AudioOwner,
  record: { id: number; audio: string | null },
) {
  const all = audiosOf(store, owner, record.id)
  return (
    all.find((audio) => audio.is_default)?.audio_url ?? record.audio ?? all[0]?.audio_url ?? null
  )
}

interface SentAudio {
  id?: string
  voice_id?: string
  is_default?: string
  file?: string
}

/** Stores a recording as a form sent it; one without a file that isn't stored yet was never filled in. */
function keepAudio(
  store: Store,
  owner: AudioOwner,
  audioable_id: number,
  sent: SentAudio,
  old?: Audio,
) {
  const fields = {
    voice_id: Number(sent.voice_id) || null,
    is_default: sent.is_default === '1',
    ...(sent.file && { audio_url: sent.file }),
  }
  if (old) audios(store).update(old.id, fields)
  else if (sent.file) {
    audios(store).insert({
      audioable_type: ownerType(owner),
      audioable_id,
      audio_url: sent.file,
      created_at: new Date().toISOString(),
      ...fields,
    })
  }
}

/**
 * Keeps the recordings of a record as its form sends them: `parts: { audios: keepAudios(store, 'Sentence') }`.
 * Stored ones that aren't among them go.
 */
export const keepAudios =
  (store: Store, owner: AudioOwner) =>
  ({ id }: Row, sent: unknown) => {
    const rows = Object.values((sent ?? {}) as Record<string, SentAudio>)
    const kept = new Set(rows.map((row) => Number(row.id)))
    for (const audio of audiosOf(store, owner, id)) {
      if (!kept.has(audio.id)) audios(store).remove(audio.id)
    }
    for (const row of rows) {
      const old = audiosOf(store, owner, id).find((audio) => audio.id === Number(row.id))
      keepAudio(store, owner, id, row, old)
    }
  }

/** The same for forms that send new files alone: each replaces its voice's recording, all others stay. */
export const addAudios =
  (store: Store, owner: AudioOwner) =>
  ({ id }: Row, sent: unknown) => {
    // The numbering has gaps where a recording wasn't sent.
    for (const row of Object.values((sent ?? {}) as Record<string, SentAudio | undefined>)) {
      if (!row?.file) continue
      const voice = Number(row.voice_id)
      const old = audiosOf(store, owner, id).find((audio) => voice && audio.voice_id === voice)
      keepAudio(store, owner, id, row, old)
    }
  }
