/*
 * Turns an uploaded JSON file into listening exercises with their subtitles, questions and words.
 * `exerciseFields` describes one entry, and both the check of the file and the type of
 * `addExercise`'s input come from it. The file is read and checked completely before the first
 * insert, so an error in a late entry leaves the store unchanged. `addExercise` then writes
 * parents before children, because the children need the new ids.
 */
import { type Feature, readBody } from '../http'
import {
  type Entry,
  entryList,
  optionalBoolean,
  optionalNumber,
  optionalText,
  requiredText,
} from '../importedEntries'
import { findOrAddVocabulary } from '../language/vocabulary'
import { readJsonArray } from '../spreadsheets'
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
const exerciseFields = {
  title: requiredText,
  description: optionalText,
  lesson_id: optionalNumber,
  level_id: optionalNumber,
  audio_type: optionalText,
  duration_seconds: optionalNumber,
  is_active: optionalBoolean,
  audio_url: optionalText,
  thumbnail: optionalText,
  subtitles: entryList({
    start_time: optionalNumber,
    end_time: optionalNumber,
    text: optionalText,
    vietnamese_text: optionalText,
  }),
  questions: entryList({
    question_text: optionalText,
    question_type: optionalText,
    order: optionalNumber,
    points: optionalNumber,
    options: entryList({
      option_text: optionalText,
      is_correct: optionalBoolean,
      order: optionalNumber,
    }),
    sample_answers: entryList({ answer_text: optionalText }),
  }),
  vocabularies: entryList({
    word: requiredText,
    pronunciation: optionalText,
    meaning: optionalText,
    example: optionalText,
    example_translation: optionalText,
    word_type: optionalText,
  }),
}

/**
 * Any other value in the file, or none, is stored as "dialogue" instead of being rejected.
 */
const audioTypes = ['dialogue', 'monologue', 'situation']

function addExercise(store: Store, sent: Entry<typeof exerciseFields>) {
  // The full texts are built from the subtitles, one line for each. A missing text becomes an
  // empty line, so line numbers in `subtitle` and `subtitle_vn` still correspond.
  const { id: listening_exercise_id } = exercises(store).insert(
    newExercise({
      title: sent.title,
      description: sent.description ?? '',
      subtitle: sent.subtitles.map(({ text }) => text).join('\n'),
      subtitle_vn: sent.subtitles.map(({ vietnamese_text = '' }) => vietnamese_text).join('\n'),
      audio: sent.audio_url ?? null,
      duration_seconds: sent.duration_seconds ?? 0,
      audio_type: audioTypes.includes(sent.audio_type ?? '') ? sent.audio_type! : 'dialogue',
      level_id: sent.level_id ?? null,
      lesson_id: sent.lesson_id ?? null,
      thumbnail: sent.thumbnail ?? null,
      is_active: sent.is_active ?? true,
    }),
  )
  // The order comes from the position in the file, not from `start_time`, so the file must list
  // the lines in the order they are spoken.
  for (const [i, line] of sent.subtitles.entries()) {
    const { text = '', vietnamese_text = '', start_time = 0, end_time = 0 } = line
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
  for (const [i, question] of sent.questions.entries()) {
    // "short_answer" is stored as "writing", and any other or missing type as "mcq". An order in
    // the file is kept, even 0; without one, the question's position counted from 1 is used.
    const { id: listening_question_id } = questions(store).insert({
      listening_exercise_id,
      type: question.question_type === 'short_answer' ? 'writing' : 'mcq',
      question_text: question.question_text ?? '',
      instruction: '',
      points: question.points ?? 1,
      order: question.order ?? i + 1,
      metadata: null,
    })
    // An option without `is_correct` counts as wrong, so the file has to mark the right answers.
    for (const [j, option] of question.options.entries()) {
      questionOptions(store).insert({
        listening_question_id,
        content: option.option_text ?? '',
        is_correct: option.is_correct ?? false,
        order: option.order ?? j + 1,
      })
    }
    // Stored for any type of question; an empty list adds nothing.
    for (const { answer_text = '' } of question.sample_answers) {
      sampleAnswers(store).insert({ listening_question_id, answer_text, explanation: '' })
    }
  }
  for (const [i, sentWord] of sent.vocabularies.entries()) {
    // The details from the file are passed along for the word, with empty strings for those
    // missing. The link below uses the id of whichever row comes back.
    const word = findOrAddVocabulary(store, sentWord.word, {
      word_vn: sentWord.meaning ?? '',
      word_type: sentWord.word_type ?? '',
      ipa: sentWord.pronunciation ?? '',
      example: sentWord.example ?? '',
      example_vn: sentWord.example_translation ?? '',
    })
    // `context` keeps the example from this file on the link itself, so it belongs to this
    // exercise and not to the shared word.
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
      const sent = await readJsonArray((await readBody(c)).file, exerciseFields)
      // Runs without an `await` between exercises, so no other request is handled halfway through
      // the inserts.
      for (const exercise of sent) addExercise(store, exercise)
      return c.json({ success: true, imported_count: sent.length })
    })
  },
}
