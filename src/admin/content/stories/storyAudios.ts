import type { FormValue } from '@/api/forms'
import type { AudioFileRow } from '@/admin/records/audio/audioRows'
import { deleteAdminAudio, updateAdminAudio } from '@/admin/records/audio/service'
import type { Audio } from '@/admin/records/audio/types'

/** Returns the new files for the story's request. Each file replaces the stored recording that has the same voice. */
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

/** Returns the recording's row if its voice was changed, but not its file. */
const findRowWithNewVoice = (audio: Audio, rows: AudioFileRow[]) =>
  rows.find((row) => row.id === audio.id && !row.file && row.voice_id !== audio.voice_id)

/**
 * Saves the changed voices of stored recordings. Call this function before the story's request, because a new file in
 * that request replaces the recording that is stored with the same voice.
 */
export const saveVoiceAssignments = (storedAudios: Audio[], rows: AudioFileRow[]) =>
  Promise.all(
    storedAudios.map(async (audio) => {
      const row = findRowWithNewVoice(audio, rows)
      if (row) await updateAudio(audio, row)
    }),
  )

/** Whether the story's request has already replaced the recording with a new file for the same voice. */
const isReplacedByNewFile = ({ voice_id }: Audio, rows: AudioFileRow[]) =>
  Boolean(voice_id) && rows.some((row) => row.file && row.voice_id === voice_id)

/**
 * Deletes or updates the recordings that neither `saveVoiceAssignments` nor the story's request has changed. Returns
 * false if one of the requests failed.
 */
export async function deleteAndUpdateAudios(storedAudios: Audio[], rows: AudioFileRow[]) {
  const unhandledAudios = storedAudios.filter(
    (audio) => !findRowWithNewVoice(audio, rows) && !isReplacedByNewFile(audio, rows),
  )
  const requests = unhandledAudios.flatMap((audio) => {
    const rowKeepingFile = rows.find(({ id, file }) => id === audio.id && !file)
    if (!rowKeepingFile) return [deleteAdminAudio(audio.id)] // removed, or its row has a new file
    const isDefaultChanged = Boolean(rowKeepingFile.is_default) !== Boolean(audio.is_default)
    return isDefaultChanged ? [updateAudio(audio, rowKeepingFile)] : []
  })
  const results = await Promise.allSettled(requests)
  return results.every(({ status }) => status === 'fulfilled')
}
