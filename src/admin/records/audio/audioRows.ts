import type { FormValue } from '@/api/forms'
import type { Audio } from './types'

/** A recording in a record's form. */
export interface AudioFileRow {
  /** The id of a stored recording, or the time at which a new row was added. */
  id: number
  voice_id?: number | null
  is_default?: boolean | null
  /** A newly chosen file. */
  file?: File | null
  audio_url?: string | null
}

/** New rows use the current time as their id, which is far above this limit. The server's ids are below. */
const smallestNewId = 2_000_000_000

const isStored = ({ id }: AudioFileRow) => id > 0 && id < smallestNewId

/** Returns the form fields for the recordings. The server deletes recordings that a form doesn't send. */
export const toAudioFields = (rows: AudioFileRow[]): [name: string, value: FormValue][] =>
  rows.flatMap((row, i) => [
    [`audios[${i}][id]`, isStored(row) ? row.id : null],
    [`audios[${i}][voice_id]`, row.voice_id || null],
    [`audios[${i}][is_default]`, row.is_default ? '1' : '0'],
    [`audios[${i}][file]`, row.file],
  ])

export const toAudioRows = (audios: Audio[] | null | undefined): AudioFileRow[] => audios ?? []
