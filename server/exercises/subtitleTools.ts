import { type Api, type Request, readBody, idFromPath, invalidFields, notFound } from '../http'
import { spoken } from '../language/made'
import { soundOf } from '../language/recordings'
import { sentences } from '../language/sentences'
import { isTrue } from '../lists'
import type { Store } from '../store'
import { type ListeningSubtitle, cutOf, exercises, newSubtitle, subtitles } from './listening'
import { readSrt } from './srt'

/** Stands in for the cutting: the bank's recording of the sentence, else any speech. */
export function cutAudio(store: Store, line: ListeningSubtitle): boolean {
  const exercise = exercises(store).get(line.listening_exercise_id)!
  if (!soundOf(store, 'ListeningExercise', exercise)) return false
  const known = sentences(store).find(({ name }) => name === line.text_en)
  subtitles(store).update(line.id, {
    audio: known?.audio ?? spoken(line.id),
    cut_from: cutOf(store, line),
  })
  return true
}

/** What is done to all lines of an exercise at once. */
export function subtitleTools(admin: Api, store: Store) {
  const table = subtitles(store)
  const linesOf = (id: number) => table.filter((line) => line.listening_exercise_id === id)
  const found = (c: Request) => {
    const exercise = exercises(store).get(idFromPath(c))
    if (!exercise) throw notFound()
    return exercise
  }
  const add = (id: number, fields: Partial<ListeningSubtitle>) => {
    const order = 1 + Math.max(0, ...linesOf(id).map((line) => line.order))
    table.insert(newSubtitle({ listening_exercise_id: id, order, ...fields }))
  }

  // Makes a line of each sentence in the exercise's text that has none yet, with an equal share of the time.
  admin.post('/listening/exercises/:id/subtitles/sync', (c) => {
    const { id, subtitle, subtitle_vn, duration_seconds } = found(c)
    const texts = (subtitle ?? '').split('\n')
    const meanings = (subtitle_vn ?? '').split('\n')
    const known = new Set(linesOf(id).map((line) => line.text_en))
    const share = (duration_seconds || texts.length) / texts.length
    let count = 0
    for (const [i, text] of texts.entries()) {
      const text_en = text.trim()
      if (!text_en || known.has(text_en)) continue
      const tenths = (place: number) => Math.round(place * share * 10) / 10
      add(id, {
        start_time: tenths(i),
        end_time: tenths(i + 1),
        text_en,
        text_vi: meanings[i]?.trim() ?? '',
      })
      count += 1
    }
    return c.json({ count })
  })

  admin.post('/listening/exercises/:id/import-subtitles-srt', async (c) => {
    const { id } = found(c)
    const { file, clear_existing } = await readBody(c)
    const cues = file instanceof File ? readSrt(await file.text()) : []
    if (!cues.length) throw invalidFields({ file: ['File SRT không có phụ đề nào'] })
    if (isTrue(clear_existing)) table.removeWhere((line) => line.listening_exercise_id === id)
    for (const { text, ...times } of cues) add(id, { ...times, text_en: text })
    return c.json({ statistics: { imported: cues.length } })
  })

  admin.post('/listening/exercises/:id/cut-all-subtitles', (c) => {
    const lines = linesOf(found(c).id)
    const successful = lines.filter((line) => cutAudio(store, line)).length
    return c.json({ successful, failed: lines.length - successful })
  })
}
