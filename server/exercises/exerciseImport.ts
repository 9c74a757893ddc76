import { type Feature, Refusal, readBody, readOptionalTexts, parseJson } from '../http'
import { newVocabulary, normalizeSpelling, vocabularies } from '../language/vocabulary'
import type { Store } from '../store'
import {
  exerciseWords,
  exercises,
  newExercise,
  newSubtitle,
  questionOptions,
  questions,
  sampleAnswers,
  subtitles,
} from './listening'

/** A listening exercise in an import file. */
interface ImportedExercise {
  title: string
  description?: string
  lesson_id?: number
  level_id?: number
  audio_type?: string
  duration_seconds?: number
  is_active?: boolean
  audio_url?: string
  thumbnail?: string | null
  subtitles?: { start_time: number; end_time: number; text: string; vietnamese_text?: string }[]
  questions?: {
    question_text: string
    question_type?: string
    order?: number
    points?: number
    options?: { option_text: string; is_correct?: boolean; order?: number }[]
    sample_answers?: { answer_text: string }[]
  }[]
  vocabularies?: {
    word: string
    pronunciation?: string
    meaning?: string
    example?: string
    example_translation?: string
    word_type?: string
  }[]
}

const fileError = (reason: string) => new Refusal(422, reason)

async function readExercises(file: unknown): Promise<ImportedExercise[]> {
  if (!(file instanceof File)) throw fileError('Vui lòng chọn file JSON')
  let content: unknown
  try {
    content = parseJson(await file.text())
  } catch {
    throw fileError('File không phải là JSON hợp lệ')
  }
  if (!Array.isArray(content) || !content.length)
    throw fileError('File JSON phải chứa mảng các bài nghe')
  // Check the whole file first, so that a file with an error isn't partly imported.
  for (const [i, exercise] of content.entries()) {
    readOptionalTexts(exercise, 'title', 'description', 'audio_url', 'thumbnail')
    const { title, ...fields }: ImportedExercise = exercise
    if (!title) throw fileError(`Bài nghe thứ ${i + 1} không có title`)
    for (const name of ['subtitles', 'questions', 'vocabularies'] as const) {
      if (fields[name] && !Array.isArray(fields[name])) {
        throw fileError(`Trường ${name} của bài nghe thứ ${i + 1} phải là mảng`)
      }
    }
  }
  return content as ImportedExercise[]
}

const audioTypes = ['dialogue', 'monologue', 'situation']

function addExercise(store: Store, sent: ImportedExercise) {
  const lines = sent.subtitles ?? []
  const { id: listening_exercise_id } = exercises(store).insert(
    newExercise({
      title: sent.title,
      description: sent.description ?? '',
      subtitle: lines.map(({ text }) => text).join('\n'),
      subtitle_vn: lines.map(({ vietnamese_text = '' }) => vietnamese_text).join('\n'),
      audio: sent.audio_url ?? null,
      duration_seconds: sent.duration_seconds ?? 0,
      audio_type: audioTypes.includes(sent.audio_type ?? '') ? sent.audio_type! : 'dialogue',
      level_id: sent.level_id ?? null,
      lesson_id: sent.lesson_id ?? null,
      thumbnail: sent.thumbnail ?? null,
      is_active: sent.is_active ?? true,
    }),
  )
  for (const [i, { text, vietnamese_text = '', start_time, end_time }] of lines.entries()) {
    subtitles(store).insert(
      newSubtitle({
        listening_exercise_id,
        order: i + 1,
        start_time,
        end_time,
        text_en: text,
        text_vi: vietnamese_text,
      }),
    )
  }
  for (const [i, question] of (sent.questions ?? []).entries()) {
    const { id: listening_question_id } = questions(store).insert({
      listening_exercise_id,
      type: question.question_type === 'short_answer' ? 'writing' : 'mcq',
      question_text: question.question_text,
      instruction: '',
      points: question.points ?? 1,
      order: question.order ?? i + 1,
      metadata: null,
    })
    for (const [j, { option_text, is_correct = false, order = j + 1 }] of (
      question.options ?? []
    ).entries()) {
      const option = { content: option_text, is_correct, order }
      questionOptions(store).insert({ listening_question_id, ...option })
    }
    for (const { answer_text } of question.sample_answers ?? []) {
      sampleAnswers(store).insert({ listening_question_id, answer_text, explanation: '' })
    }
  }
  for (const [i, sentWord] of (sent.vocabularies ?? []).entries()) {
    const existing = vocabularies(store).find(
      ({ word }) => normalizeSpelling(word) === normalizeSpelling(sentWord.word),
    )
    const word =
      existing ??
      vocabularies(store).insert(
        newVocabulary({
          word: sentWord.word,
          word_vn: sentWord.meaning ?? '',
          word_type: sentWord.word_type ?? '',
          ipa: sentWord.pronunciation ?? '',
          example: sentWord.example ?? '',
          example_vn: sentWord.example_translation ?? '',
        }),
      )
    exerciseWords(store).insert({
      listening_exercise_id,
      vocabulary_id: word.id,
      order: i + 1,
      context: sentWord.example ?? '',
    })
  }
}

export const exerciseImport: Feature = {
  name: 'exercise-import',

  routes({ admin }, store) {
    admin.post('/listening/exercises/import/json', async (c) => {
      const sent = await readExercises((await readBody(c)).file)
      for (const exercise of sent) addExercise(store, exercise)
      return c.json({ success: true, imported_count: sent.length })
    })
  },
}
