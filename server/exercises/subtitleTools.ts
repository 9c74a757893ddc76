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

  // Adds a subtitle for each sentence of the exercise's text that has none yet. Learners see the subtitles in the order of
  // their times, so the new ones share the time between the subtitles around them.
  admin.post('/listening/exercises/:id/subtitles/sync', (c) => {
    const { id, subtitle, subtitle_vn, duration_seconds } = rowFromPath(c, exercises(store))
    const meanings = (subtitle_vn ?? '').split('\n')
    const lines = sortByOrder(linesOf(id))
    /** The new subtitles, each with the `order` of the existing one before it. */
    const newLines: Pick<ListeningSubtitle, 'order' | 'text_en' | 'text_vi'>[] = []
    let order = 0
    for (const [i, text] of (subtitle ?? '').split('\n').entries()) {
      const text_en = text.trim()
      const sameLines = lines.filter((line) => line.text_en === text_en)
      if (sameLines.length) order = sameLines.find((line) => line.order > order)?.order ?? order
      else if (text_en) newLines.push({ order, text_en, text_vi: meanings[i]?.trim() ?? '' })
    }
    const duration = duration_seconds || newLines.length
    for (const line of newLines) {
      const previousEnd = lines.findLast((other) => other.order <= line.order)?.end_time ?? 0
      const nextStart = lines.find((other) => other.order > line.order)?.start_time
      const end = nextStart ?? Math.max(previousEnd, duration)
      const start = Math.min(previousEnd, end)
      const group = newLines.filter((other) => other.order === line.order)
      const timeAt = (index: number) =>
        Math.floor((start + ((end - start) * index) / group.length) * 10) / 10
      const index = group.indexOf(line)
      const times = { start_time: timeAt(index), end_time: timeAt(index + 1) }
      addLine(id, { ...line, ...times, order: line.order + 0.5 })
    }
    storeOrders(table, linesOf(id))
    return c.json({ count: newLines.length })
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
