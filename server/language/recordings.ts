import type { Context } from '../http'
import { fileUrl } from '../media'
import type { Row, Store, Table } from '../store'

/** A recording of the text of a record, such as a sentence, by one voice. */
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

export const listAudios = (store: Store, owner: AudioOwner, id: number) =>
  audios(store).filter(
    (audio) => audio.audioable_type === ownerType(owner) && audio.audioable_id === id,
  )

export const toAudioResponse = (c: Context, audio: Audio) => ({
  ...audio,
  full_url: fileUrl(c, audio.audio_url),
})

/** Returns the recording for learners: the default one, or else the record's own file, or else any other. */
export function findAudioUrl(
  store: Store,
  owner: AudioOwner,
  record: { id: number; audio: string | null },
) {
  const ownAudios = listAudios(store, owner, record.id)
  return (
    ownAudios.find((audio) => audio.is_default)?.audio_url ??
    record.audio ??
    ownAudios[0]?.audio_url ??
    null
  )
}

interface SentAudio {
  id?: string
  voice_id?: string
  is_default?: string
  file?: string
}

/** Stores a recording from a form. Skips a new recording if the form contains no file for it. */
function saveAudio(
  store: Store,
  owner: AudioOwner,
  audioable_id: number,
  sent: SentAudio,
  existing?: Audio,
) {
  const newPath = sent.file // the file itself is already stored
  const fields = {
    voice_id: Number(sent.voice_id) || null,
    is_default: sent.is_default === '1',
  }
  if (existing) {
    audios(store).update(existing.id, { ...fields, audio_url: newPath || existing.audio_url })
  } else if (newPath) {
    audios(store).insert({
      audioable_type: ownerType(owner),
      audioable_id,
      audio_url: newPath,
      created_at: new Date().toISOString(),
      ...fields,
    })
  }
}

/**
 * Returns a function for `saveSeparately` that stores the recordings from a form, and deletes the record's recordings
 * that the form didn't send.
 */
export const replaceAudios =
  (store: Store, owner: AudioOwner) =>
  ({ id }: Row, sent: unknown) => {
    const rows = Object.values((sent ?? {}) as Record<string, SentAudio>)
    const sentIds = new Set(rows.map((row) => Number(row.id)))
    for (const audio of listAudios(store, owner, id)) {
      if (!sentIds.has(audio.id)) audios(store).remove(audio.id)
    }
    for (const row of rows) {
      const existing = listAudios(store, owner, id).find((audio) => audio.id === Number(row.id))
      saveAudio(store, owner, id, row, existing)
    }
  }

/**
 * Returns a function for `saveSeparately` that stores the new recordings from a form. A new recording replaces the
 * existing one by the same voice. All other recordings stay.
 */
export const addAudios =
  (store: Store, owner: AudioOwner) =>
  ({ id }: Row, sent: unknown) => {
    // The array has empty items for recordings that the form didn't send.
    for (const row of Object.values((sent ?? {}) as Record<string, SentAudio | undefined>)) {
      if (!row?.file) continue
      const voice = Number(row.voice_id)
      const existing = listAudios(store, owner, id).find(
        (audio) => voice && audio.voice_id === voice,
      )
      saveAudio(store, owner, id, row, existing)
    }
  }
