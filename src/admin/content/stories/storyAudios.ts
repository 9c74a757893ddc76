import type { FormValue } from '@/api/forms'
import type { AudioFileRow } from '@/admin/records/audio/audioRows'
import { deleteAdminAudio, updateAdminAudio } from '@/admin/records/audio/service'
import type { Audio } from '@/admin/records/audio/types'

/** Returns the new files for the story's request. The server replaces the recording of the same voice with each file. */
export const createNewAudioFields = (rows: AudioFileRow[]): [name: string, value: FormValue][] =>
  rows.flatMap(({ file, voice_id, is_default }, i) =>
    file
      ? [
          [`audios[${i}][file]`, file],
          [`audios[${i}][voice_id]`, voice_id || null],
          [`audios[${i}][is_default]`, is_default ? '1' : '0'],
        ]
      : [],
  )

const updateAudio = (audio: Audio, { voice_id, is_default }: AudioFileRow) =>
  updateAdminAudio(audio.id, {
    audioable_type: audio.audioable_type,
    audioable_id: String(audio.audioable_id),
    voice_id: String(voice_id ?? ''),
    is_default: Boolean(is_default),
  })

/** Returns the recording's row if only its voice was changed, not its file. */
const findRowWithNewVoice = (audio: Audio, rows: AudioFileRow[]) =>
  rows.find((row) => row.id === audio.id && !row.file && row.voice_id !== audio.voice_id)

/**
 * Saves the changed voices of stored recordings. Call it before the story's request: a new file for the old voice
 * would otherwise replace the recording.
 */
export const saveChangedVoices = (stored: Audio[], rows: AudioFileRow[]) =>
  Promise.all(
    stored.map(async (audio) => {
      const row = findRowWithNewVoice(audio, rows)
      if (row) await updateAudio(audio, row)
    }),
  )

/** Saves all other changes to the stored recordings. Returns false if one of the requests failed. */
export async function saveAudioChanges(stored: Audio[], rows: AudioFileRow[]): Promise<boolean> {
  const requests = stored.flatMap((audio) => {
    // These were saved by `saveChangedVoices`.
    if (findRowWithNewVoice(audio, rows)) return []
    const hasNewFileForVoice = rows.some((row) => row.file && row.voice_id === audio.voice_id)
    // The story's request has already replaced the recording.
    if (audio.voice_id && hasNewFileForVoice) return []
    const row = rows.find(({ id }) => id === audio.id)
    if (!row || row.file) return [deleteAdminAudio(audio.id)]
    return Boolean(row.is_default) === Boolean(audio.is_default) ? [] : [updateAudio(audio, row)]
  })
  const results = await Promise.allSettled(requests)
  return results.every(({ status }) => status === 'fulfilled')
}
