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
  if (!findAudioUrl(store, 'ListeningExercise', exercise)) return false
  const sameSentence = sentences(store).find(({ name }) => name === line.text_en)
  subtitles(store).update(line.id, {
    audio: sameSentence?.audio ?? sampleRecording(line.id),
    cut_from: describeAudioCut(store, line),
  })
  return true
}

/** Adds the endpoints that change all subtitles of an exercise at once. */
export function addSubtitleEndpoints(admin: Api, store: Store) {
  const table = subtitles(store)
  const linesOf = (id: number) => table.filter((line) => line.listening_exercise_id === id)
  const addLine = (id: number, fields: Partial<ListeningSubtitle>) => {
    const order = lastOrder(linesOf(id)) + 1
    table.insert(newSubtitle({ listening_exercise_id: id, order, ...fields }))
  }

  // Adds a subtitle for each sentence of the exercise's text that has none yet, after the subtitle of the previous
  // sentence. Each gets an equal share of the time.
  admin.post('/listening/exercises/:id/subtitles/sync', (c) => {
    const { id, subtitle, subtitle_vn, duration_seconds } = rowFromPath(c, exercises(store))
    const texts = (subtitle ?? '').split('\n')
    const meanings = (subtitle_vn ?? '').split('\n')
    const lines = sortByOrder(linesOf(id))
    const existingTexts = new Set(lines.map((line) => line.text_en))
    const secondsPerLine = (duration_seconds || texts.length) / texts.length
    const startOfLine = (index: number) => Math.round(index * secondsPerLine * 10) / 10
    let count = 0
    let order = 0
    for (const [i, text] of texts.entries()) {
      const text_en = text.trim()
      if (existingTexts.has(text_en)) {
        order = lines.find((line) => line.text_en === text_en && line.order > order)?.order ?? order
      } else if (text_en) {
        addLine(id, {
          order: order + 0.5,
          start_time: startOfLine(i),
          end_time: startOfLine(i + 1),
          text_en,
          text_vi: meanings[i]?.trim() ?? '',
        })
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
