/*
 * Stores listening exercises with their subtitles, words, questions and answers, and serves
 * exercises, subtitles and words to learners. Most rows refer to the exercise by id; options and
 * sample answers refer to a question. A subtitle may have its own audio cut from the exercise's
 * recording, and `cut_from` records what it was cut from so that outdated audio can be held back.
 * Its `translations` field holds both accepted answers and ordinary translations, which the
 * subtitle route separates. The seed builds all of this from the topics, their sentences and the
 * timings.
 */
import type { User } from '../accounts/records'
import { type Feature, type Context, activeRowFromPath, signedInUser } from '../http'
import { sortByOrder } from '../lists'
import { findLessonIdForLearner } from '../courses/courses'
import { getRecordingPath, topics } from '../seed/curriculum'
import timings from '../seed/timings.json'
import { findAudioUrl } from '../language/recordings'
import { sentences } from '../language/sentences'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'
import { vocabularyForLearner, vocabularies } from '../language/vocabulary'

export interface ListeningExercise extends Row {
  title: string
  description: string
  /** The complete text, with one sentence on each line. */
  subtitle: string
  /**
   * The Vietnamese text, line by line in step with `subtitle`.
   */
  subtitle_vn: string
  audio: string | null
  duration_seconds: number
  audio_type: string
  level_id: number | null
  /** If null, the exercise belongs to the lessons whose `content_id` refers to it. */
  lesson_id: number | null
  thumbnail: string | null
  is_active: boolean
  translations: Translations<{ title?: string; description?: string; subtitle?: string }>
  created_at: string
}

/** An accepted answer when a learner translates a sentence into English. */
interface AcceptedAnswer {
  en: string
  /**
   * Vocabulary help such as "tên: name", with several words separated by semicolons.
   */
  hint: string
  explanation: string
  difficulty: string
  register: string
}

export interface ListeningSubtitle extends Row {
  listening_exercise_id: number
  order: number
  /** Seconds from the start of the exercise's recording. */
  start_time: number
  /**
   * In seconds, like `start_time`. Changing either one makes a recorded `cut_from` out of date.
   */
  end_time: number
  text_en: string
  text_vi: string
  ipa: string
  speaker: string
  audio: string | null
  /** The recording and the times that `audio` was cut from. If they change, `audio` is out of date. */
  cut_from?: string
  /** Accepted answers with the keys "0", "1" and so on, and translations with language codes as keys. */
  translations: Record<string, AcceptedAnswer | { text: string }>
}

/**
 * Links an exercise to a word in the shared vocabulary. `context` is kept on the link, so it can
 * differ between exercises.
 */
export interface ListeningVocabulary extends Row {
  listening_exercise_id: number
  vocabulary_id: number
  order: number
  context: string
}

export interface ListeningQuestion extends Row {
  listening_exercise_id: number
  type: string
  question_text: string
  instruction: string
  points: number
  order: number
  metadata: unknown
}

export interface ListeningOption extends Row {
  listening_question_id: number
  content: string
  is_correct: boolean
  order: number
}

export interface ListeningSampleAnswer extends Row {
  listening_question_id: number
  answer_text: string
  explanation: string
}

export const exercises = (store: Store): Table<ListeningExercise> =>
  store.table('listening_exercises')
export const subtitles = (store: Store): Table<ListeningSubtitle> =>
  store.table('listening_subtitles')
export const exerciseWords = (store: Store): Table<ListeningVocabulary> =>
  store.table('listening_vocabularies')
export const questions = (store: Store): Table<ListeningQuestion> =>
  store.table('listening_questions')
export const questionOptions = (store: Store): Table<ListeningOption> =>
  store.table('listening_question_options')
export const sampleAnswers = (store: Store): Table<ListeningSampleAnswer> =>
  store.table('listening_sample_answers')

/**
 * A Vietnamese subtitle is also copied into `translations`, so callers need to pass it just once.
 * If the caller passes `translations`, they replace this copy completely and must include the
 * subtitle themselves.
 */
export const newExercise = (fields: Partial<ListeningExercise>) => ({
  title: '',
  description: '',
  subtitle: '',
  subtitle_vn: '',
  audio: null,
  duration_seconds: 0,
  audio_type: 'dialogue',
  level_id: null,
  lesson_id: null,
  thumbnail: null,
  is_active: true,
  translations: fields.subtitle_vn ? { vi: { subtitle: fields.subtitle_vn } } : {},
  created_at: new Date().toISOString(),
  ...fields,
})

/**
 * Works like `newExercise`: a `text_vi` of "Chào" also gives the translation { vi: { text: "Chào"
 * } }, while an empty one gives no translations.
 */
export const newSubtitle = (fields: Partial<ListeningSubtitle>) => ({
  listening_exercise_id: 0,
  order: 0,
  start_time: 0,
  end_time: 0,
  text_en: '',
  text_vi: '',
  ipa: '',
  speaker: '',
  audio: null,
  translations: fields.text_vi ? { vi: { text: fields.text_vi } } : {},
  ...fields,
})

/**
 * Just the fields that identify a cut, so that it can be described before the subtitle row exists,
 * as the seed does.
 */
type CutTimes = Pick<ListeningSubtitle, 'listening_exercise_id' | 'start_time' | 'end_time'>

export const describeAudioCut = (
  store: Store,
  { listening_exercise_id, start_time, end_time }: CutTimes,
) => {
  // The exercise must already be in the store, so insert it before describing cuts for its
  // subtitles.
  const exercise = exercises(store).get(listening_exercise_id)!
  // The recording's URL, the start and the end, separated by spaces, for example a URL followed by
  // "3.8 5.2". The result is compared with stored `cut_from` values, so a change of this format
  // would make existing cuts look outdated and hide their audio.
  return [findAudioUrl(store, 'ListeningExercise', exercise), start_time, end_time].join(' ')
}

/** Removes the audio of a subtitle if the recording or the times have changed since the audio was cut. */
export const omitStaleAudio = (store: Store, { cut_from, ...line }: ListeningSubtitle) => ({
  ...line,
  audio: !cut_from || cut_from === describeAudioCut(store, line) ? line.audio : null,
})

/**
 * Checks the entry itself, not its key: an accepted answer has an `en` field, while a translation
 * has just `text`.
 */
const isAcceptedAnswer = (entry: AcceptedAnswer | { text: string }): entry is AcceptedAnswer =>
  'en' in entry

/** Returns the accepted answers, or the translation into the learner's language if there are none. */
function selectTranslations({ translations }: ListeningSubtitle, user: User) {
  // Keys that are whole numbers come first in ascending order in JavaScript objects, so the
  // answers keep the order "0", "1".
  const answers = Object.values(translations).filter(isAcceptedAnswer)
  // The result has two shapes: an array of answers, or whatever `translationFor` returns for the
  // user.
  return answers.length ? answers : translationFor(user, translations)
}

/**
 * Pairs are tried from top to bottom and the first match is used, so the order of this list can
 * change the result.
 */
const contractions = [
  ["I'm", 'I am'],
  ["I'd", 'I would'],
  ["It's", 'It is'],
  ["isn't", 'is not'],
] as const

function expandOrContract(text: string): string | undefined {
  for (const [short, long] of contractions) {
    if (text.includes(short)) return text.replace(short, long)
    if (text.includes(long)) return text.replace(long, short)
  }
}

/**
 * Creates the accepted answers for a sentence. Their hint lists the given words that the sentence contains. Without such
 * a word, there are no accepted answers.
 */
function createAcceptedAnswers(
  text: string,
  words: { word: string; vi: string }[],
): AcceptedAnswer[] {
  // The text is lowercased but the words are not, so the words must be given in lower case. With
  // "morning" and "name", the sentence "Good morning" gets a hint for "morning" alone. Parts of
  // longer words also match, as "name" does in "names".
  const hint = words
    .filter(({ word }) => text.toLowerCase().includes(word))
    .map(({ word, vi }) => `${vi}: ${word}`)
    .join('; ')
  if (!hint) return [] // without accepted answers, the learner gets the translation
  const answer = {
    en: text,
    hint,
    explanation: '',
    difficulty: '2',
    register: 'neutral',
  }
  const otherWording = expandOrContract(text)
  if (!otherWording) return [answer]
  const explanation = 'Dạng đầy đủ và dạng rút gọn đều đúng.'
  return [answer, { ...answer, en: otherWording, explanation }]
}

export const listening: Feature = {
  name: 'listening',

  // Reads sentences and words from the store, so both must be seeded before this runs.
  seed(store) {
    for (const [i, topic] of topics.entries()) {
      const topicSentences = sentences(store).filter((sentence) => sentence.topic_id === i + 1)
      const subtitle_vn = topicSentences.map((sentence) => sentence.translate_vn).join('\n')
      // Timings are matched by position: one entry for each topic, holding a start and end for
      // each of its sentences. A topic without an entry, or a sentence without a pair, makes the
      // seed throw.
      const times = timings[i]!
      // The duration is the end of the last sentence, rounded up, so 42.3 seconds becomes 43. The
      // explicit `translations` are needed to add the translated title, and therefore repeat the
      // subtitle.
      const exercise = exercises(store).insert({
        ...newExercise({
          title: topic.name,
          subtitle: topicSentences.map((sentence) => sentence.name).join('\n'),
          subtitle_vn,
          audio: getRecordingPath('exercise', i + 1),
          duration_seconds: Math.ceil(times.at(-1)![1]!),
          translations: { vi: { title: topic.vi, subtitle: subtitle_vn } },
        }),
        id: i + 1,
      })
      for (const [j, sentence] of topicSentences.entries()) {
        const [start_time, end_time] = times[j]!
        // The same object supplies the stored times and the input for `cut_from`, so the two agree
        // and the seeded audio counts as current.
        const cut = {
          listening_exercise_id: exercise.id,
          start_time: start_time!,
          end_time: end_time!,
        }
        // `entries()` on the answers yields the keys 0 and 1, which become "0" and "1" next to
        // "vi". Without a matching word, "vi" is the only key. Speakers alternate, starting with
        // A.
        subtitles(store).insert({
          ...cut,
          cut_from: describeAudioCut(store, cut),
          order: j + 1,
          text_en: sentence.name,
          text_vi: sentence.translate_vn,
          ipa: sentence.ipa,
          speaker: j % 2 ? 'B' : 'A',
          audio: sentence.audio,
          translations: {
            ...Object.fromEntries(createAcceptedAnswers(sentence.name, topic.words).entries()),
            vi: { text: sentence.translate_vn },
          },
        })
      }
      // These words become links in table order, numbered from 1, each with the word's own example
      // as its context.
      const words = vocabularies(store).filter((word) => word.topic_id === i + 1)
      for (const [j, word] of words.entries()) {
        exerciseWords(store).insert({
          listening_exercise_id: exercise.id,
          vocabulary_id: word.id,
          order: j + 1,
          context: word.example,
        })
      }
    }
  },

  routes({ learner }, store) {
    // Declares that the links depend on the vocabulary row named in `vocabulary_id`.
    vocabularies(store).owns(exerciseWords(store), 'vocabulary_id')

    // Shared by the routes below, so the same check decides whether an exercise, its subtitles and
    // its words can be opened.
    const findExercise = (c: Context) => activeRowFromPath(c, exercises(store))
    // Used for both the exercise and its separate word list, so the two responses contain the same
    // entries in the same order.
    const wordsOf = ({ id }: ListeningExercise, user: User) =>
      sortByOrder(exerciseWords(store).filter((link) => link.listening_exercise_id === id)).map(
        (link) => ({ ...link, vocabulary: vocabularyForLearner(store, link.vocabulary_id, user) }),
      )

    learner.get('/listening/exercises/:id', (c) => {
      const exercise = findExercise(c)
      const user = signedInUser(c)
      // `audio` is replaced by the URL that `findAudioUrl` gives, the same source that
      // `describeAudioCut` uses. The lesson is looked up under the content type "translation",
      // which is the name that applies to listening exercises here.
      const data = {
        ...exercise,
        audio: findAudioUrl(store, 'ListeningExercise', exercise),
        translations: translationFor(user, exercise.translations),
        vocabularies: wordsOf(exercise, user),
        lesson_id: findLessonIdForLearner(store, user, 'translation', exercise),
      }
      return c.json({ data })
    })

    learner.get('/listening/exercises/:id/subtitles', (c) => {
      const { id } = findExercise(c)
      const lines = sortByOrder(
        subtitles(store).filter((line) => line.listening_exercise_id === id),
      )
      // `omitStaleAudio` also removes `cut_from`, so that field stays out of the response.
      // Outdated audio becomes null while the text and times of the line are still sent.
      const data = lines.map((line) => ({
        ...omitStaleAudio(store, line),
        translations: selectTranslations(line, signedInUser(c)),
      }))
      return c.json({ data })
    })

    learner.get('/listening/exercises/:id/vocabularies', (c) =>
      c.json({ data: wordsOf(findExercise(c), signedInUser(c)) }),
    )
  },
}
