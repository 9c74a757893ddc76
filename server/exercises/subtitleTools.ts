/*
 * Changes the subtitles of a listening exercise in bulk: adds those its text lacks, imports them
 * from an .srt file, or sets simulated audio cuts. The endpoints share one table and two helpers,
 * which select an exercise's lines and append a line. Rows are stored one by one, so the checks
 * that can refuse a request come before the first change.
 */
import { type Api, readBody, invalidFieldsError, rowFromPath } from '../http'
import { sampleRecording } from '../language/generated'
import { findAudioUrl } from '../language/recordings'
import { sentences } from '../language/sentences'
import { isTrue, sortByOrder } from '../lists'
import { lastOrder, storeOrders } from '../order'
import { readText } from '../spreadsheets'
import type { Store } from '../store'
import {
  type ListeningSubtitle,
  describeAudioCut,
  exercises,
  newSubtitle,
  subtitles,
} from './listening'
import { readSrt } from './srt'

/** Simulates cutting the recording: uses the recording of the same sentence, or any other one. */
export function cutAudio(store: Store, line: ListeningSubtitle): boolean {
  const exercise = exercises(store).get(line.listening_exercise_id)!
  // Without a recording of the exercise there is nothing to cut: the line stays unchanged and the
  // caller counts it as failed.
  if (!findAudioUrl(store, 'ListeningExercise', exercise)) return false
  const sameSentence = sentences(store).find(({ name }) => name === line.text_en)
  subtitles(store).update(line.id, {
    audio:
      (sameSentence && findAudioUrl(store, 'Sentence', sameSentence)) ?? sampleRecording(line.id),
    cut_from: describeAudioCut(store, line),
  })
  return true
}

/** Adds the endpoints that change all subtitles of an exercise at once. */
export function addSubtitleEndpoints(admin: Api, store: Store) {
  const table = subtitles(store)
  const linesOf = (id: number) => table.filter((line) => line.listening_exercise_id === id)
  // The order after the last line is only a default, because `fields` is spread later and can
  // replace it. The lines are read again on each call, so consecutive calls continue the
  // numbering.
  const addLine = (id: number, fields: Partial<ListeningSubtitle>) => {
    const order = lastOrder(linesOf(id)) + 1
    table.insert(newSubtitle({ listening_exercise_id: id, order, ...fields }))
  }

  // Adds a subtitle for each sentence of the exercise's text that has none yet. Learners see the subtitles in the order of
  // their times, so a new one must start between those around it.
  admin.post('/listening/exercises/:id/subtitles/sync', (c) => {
    const { id, subtitle, subtitle_vn, duration_seconds } = rowFromPath(c, exercises(store))
    const texts = (subtitle ?? '').split('\n').map((text) => text.trim())
    const meanings = (subtitle_vn ?? '').split('\n')
    // A 12-second recording with 4 non-empty lines gives 3 seconds per line. Very short recordings
    // still get 1 second.
    const secondsPerLine = Math.max(1, duration_seconds / texts.filter(Boolean).length)
    const lines = sortByOrder(linesOf(id))
    const existingTexts = new Set(lines.map((line) => line.text_en))
    let previous = { order: 0, end_time: 0 }
    let count = 0
    for (const [i, text_en] of texts.entries()) {
      // Looking only behind the last matched line lets a sentence that occurs twice match two
      // different subtitles.
      const laterLines = lines.filter((line) => line.order > previous.order)
      if (existingTexts.has(text_en)) {
        previous = laterLines.find((line) => line.text_en === text_en) ?? previous
      } else if (text_en) {
        // If the previous line ends at 4, the next starts at 6 and a line takes 3 seconds, the new
        // one runs from 4 to 6, not to 7.
        const nextStart = laterLines[0]?.start_time ?? Infinity
        const start_time = Math.min(previous.end_time, nextStart)
        const end_time = Number(Math.min(start_time + secondsPerLine, nextStart).toFixed(2))
        // After order 2 this gives 2.5, which is before 3. Several new lines in a row share that
        // value, because `previous` keeps its order and only its end time moves on.
        const order = previous.order + 0.5
        addLine(id, { order, start_time, end_time, text_en, text_vi: meanings[i]?.trim() ?? '' })
        previous = { ...previous, end_time }
        count += 1
      }
    }
    storeOrders(table, linesOf(id))
    return c.json({ count })
  })

  admin.post('/listening/exercises/:id/import-subtitles-srt', async (c) => {
    const { id } = rowFromPath(c, exercises(store))
    const { file, clear_existing } = await readBody(c)
    const cues = file instanceof File ? readSrt(await readText(file)) : []
    if (!cues.length) throw invalidFieldsError({ file: ['File SRT không có phụ đề nào'] })
    // Runs after the check for cues, so a file without subtitles doesn't delete the existing ones.
    if (isTrue(clear_existing)) table.removeWhere((line) => line.listening_exercise_id === id)
    for (const { text, ...times } of cues) addLine(id, { ...times, text_en: text })
    return c.json({ statistics: { imported: cues.length } })
  })

  admin.post('/listening/exercises/:id/cut-all-subtitles', (c) => {
    const lines = linesOf(rowFromPath(c, exercises(store)).id)
    const successful = lines.filter((line) => cutAudio(store, line)).length
    return c.json({ successful, failed: lines.length - successful })
  })
}
