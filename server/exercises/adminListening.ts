/*
 * Sets up the administrators' endpoints for listening exercises and the records below them.
 * Exercises own subtitles, questions and words, and questions own options and sample answers.
 * `addChildList` gives each of these lists a GET endpoint and returns its loader, and the loaders
 * are reused to nest options and answers in questions, and all children in the response for a
 * single exercise. Writing goes through `addResource`, with hooks that check or derive fields, and
 * a generator builds an exercise with its subtitles from a prompt.
 */
import { users } from '../accounts/accounts'
import { levels } from '../accounts/learnerProfile'
import { courseTables } from '../courses/courses'
import { findLessonIdOf, matchesLesson } from '../courses/lessonContent'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  invalidFieldsError,
  readRequiredTexts,
  rowFromPath,
} from '../http'
import { markAsGenerated, sampleExerciseRecording } from '../language/generated'
import { listAudios, replaceAudios, toAudioResponse, findAudioUrl } from '../language/recordings'
import { findLevel, vocabularies } from '../language/vocabulary'
import { sortByOrder, isTrue } from '../lists'
import { addResource } from '../resource'
import type { Row, Store, Table } from '../store'
import {
  type ListeningQuestion,
  type ListeningSubtitle,
  type ListeningVocabulary,
  exerciseWords,
  exercises,
  newExercise,
  newSubtitle,
  questionOptions,
  questions,
  sampleAnswers,
  subtitles,
  omitStaleAudio,
} from './listening'
import { cutAudio, addSubtitleEndpoints } from './subtitleTools'

/** A learner's result in a listening exercise. */
interface ListeningProgress extends Row {
  user_id: number
  listening_exercise_id: number
  score: number | null
  max_score: number | null
  completed: boolean
  completed_at: string | null
  updated_at: string
}

const results = (store: Store): Table<ListeningProgress> => store.table('listening_progresses')

/** The types of lessons that open a listening exercise. */
const lessonTypes = ['listening', 'writing', 'speaking', 'translation']

/** Keeps `text_vi` and `translations.vi` equal, because forms can change either. The changed field wins. */
function syncVietnameseText(line: ListeningSubtitle, old?: ListeningSubtitle) {
  const translations = line.translations ?? {}
  const { vi } = translations as Record<string, { text?: string } | undefined>
  // A new line has no `old`, so its text is compared with an empty one. If `text_vi` is empty and
  // `translations.vi` holds "Chào.", the text counts as unchanged and "Chào." is used. If an edit
  // changes `text_vi`, it wins, even when `vi` changed as well.
  const isTextChanged = line.text_vi !== (old?.text_vi ?? '')
  const text_vi = isTextChanged ? line.text_vi : (vi?.text ?? '')
  // An emptied text stays as an empty `vi` entry if there was one, but a line that never had
  // Vietnamese text gets no such entry. Other keys, such as the accepted answers, are kept.
  return {
    text_vi,
    translations: text_vi || vi ? { ...translations, vi: { text: text_vi } } : translations,
  }
}

/** Endpoints for administrators to edit listening exercises and to see the learners' results. */
export const adminListening: Feature = {
  name: 'admin-listening',

  seed(store) {
    // The users must be in the store before this runs, or there is nobody to give a result.
    const learners = users(store).filter(({ role }) => role !== 'admin')
    for (const [i, { id }] of learners.entries()) {
      // The learners at index 3, 7 and so on stay unfinished, without a score. The others score 4
      // to 10 out of 10: index 8 gets 4 + 1 = 5. Each result is two hours older than the one
      // before.
      const isDone = i % 4 !== 3
      const updatedAt = new Date(Date.now() - i * 7_200_000).toISOString()
      results(store).insert({
        user_id: id,
        listening_exercise_id: 1,
        score: isDone ? 4 + (i % 7) : null,
        max_score: isDone ? 10 : null,
        completed: isDone,
        completed_at: isDone ? updatedAt : null,
        updated_at: updatedAt,
      })
    }
  },

  routes({ admin }, store) {
    // Used for saving the sent recordings and, with an empty list, for clearing them on deletion.
    const saveRecordings = replaceAudios(store, 'ListeningExercise')
    // A parent's table with the column in which its children store its id. `as const` keeps the
    // key a literal type, so that it is accepted as a field name of the child rows.
    const exercise = { table: exercises(store), key: 'listening_exercise_id' } as const
    const question = { table: questions(store), key: 'listening_question_id' } as const

    /** Adds an endpoint for the children of a record. Returns a function that loads the same list. */
    const addChildList = <T extends Row & { order?: number }>(
      { table, key }: { table: Pick<Table<Row>, 'get'>; key: keyof T },
      path: string,
      children: Table<T>,
      toResponse: (row: T) => object = (row) => row,
    ) => {
      const listChildren = (id: number) =>
        sortByOrder(children.filter((row) => row[key] === id)).map(toResponse)
      // The id in the path is the parent's, and it is looked up in the parent's table, not among
      // the children.
      admin.get(path, (c) => c.json({ data: listChildren(rowFromPath(c, table).id) }))
      return listChildren
    }
    const optionsOf = addChildList(
      question,
      '/listening/questions/:id/options',
      questionOptions(store),
    )
    const answersOf = addChildList(
      question,
      '/listening/questions/:id/sample-answers',
      sampleAnswers(store),
    )
    const toSubtitleResponse = (row: ListeningSubtitle) => {
      // A piece of audio that no longer fits the line's times or the recording is left out.
      // `audio_path` is copied after that step, so both fields agree.
      const line = omitStaleAudio(store, row)
      return { ...line, audio_path: line.audio }
    }
    const toQuestionResponse = (row: ListeningQuestion) => ({
      ...row,
      options: optionsOf(row.id),
      sample_answers: answersOf(row.id),
    })
    // `vocabulary` is null if the linked word isn't in the table.
    const toWordResponse = (link: ListeningVocabulary) => ({
      ...link,
      vocabulary: vocabularies(store).get(link.vocabulary_id) ?? null,
    })
    const subtitlesOf = addChildList(
      exercise,
      '/listening/exercises/:id/subtitles',
      subtitles(store),
      toSubtitleResponse,
    )
    const questionsOf = addChildList(
      exercise,
      '/listening/exercises/:id/questions',
      questions(store),
      toQuestionResponse,
    )
    const wordsOf = addChildList(
      exercise,
      '/listening/exercises/:id/vocabularies',
      exerciseWords(store),
      toWordResponse,
    )

    addResource(admin, '/listening/exercises', exercises(store), {
      search: ['title', 'description'],
      filters: ['audio_type', 'level_id', 'is_active'],
      // An exercise matches a lesson if it does so under at least one of the four types.
      where: (row, { lesson_id }) =>
        lessonTypes.some((type) => matchesLesson(store, type, row, lesson_id)),
      required: ['title'],
      numbers: ['duration_seconds', 'level_id', 'lesson_id'],
      switches: ['is_active'],
      json: ['translations'],
      lists: ['audios'],
      saveSeparately: { audios: saveRecordings },
      defaults: () => newExercise({}),
      // The translation wins over the plain field, even when it is an empty text; `subtitle_vn`
      // stays as it is only if the translation is null or missing. Unlike `syncVietnameseText`,
      // this never writes back to `translations`.
      deriveFields: ({ translations, subtitle_vn }) => ({
        subtitle_vn: translations?.vi?.subtitle ?? subtitle_vn,
      }),
      toResponse(row, c) {
        const response = {
          ...row,
          audio_path: findAudioUrl(store, 'ListeningExercise', row),
          level: levels(store).get(row.level_id ?? 0) ?? null,
          lesson:
            courseTables(store).lessons.get(findLessonIdOf(store, 'listening', row) ?? 0) ?? null,
        }
        // Lists stop here, so that the children aren't loaded for each exercise in them.
        if (!c.req.param('id')) return response
        return {
          ...response,
          audios: listAudios(store, 'ListeningExercise', row.id).map((audio) =>
            toAudioResponse(c, audio),
          ),
          subtitles: subtitlesOf(row.id),
          questions: questionsOf(row.id),
          vocabularies: wordsOf(row.id),
        }
      },
      // Recordings are stored apart from the exercise, so they are cleared before its row goes.
      beforeDelete: (row) => saveRecordings(row, []),
    })

    addSubtitleEndpoints(admin, store)
    admin.post('/listening/subtitles/:id/cut-audio', (c) => {
      const line = rowFromPath(c, subtitles(store))
      // Without a recording there is nothing to cut, and the request is refused with the same text
      // as message and as `error`.
      if (!cutAudio(store, line)) {
        const error = 'Bài nghe chưa có file âm thanh'
        throw new Refusal(422, error, { error })
      }
      return c.json({ success: true })
    })
    addResource(admin, '/listening/subtitles', subtitles(store), {
      parent: exercise,
      hasOrderField: true,
      required: ['text_en'],
      numbers: ['start_time', 'end_time'],
      json: ['translations'],
      defaults: () => newSubtitle({}),
      deriveFields: syncVietnameseText,
      toResponse: toSubtitleResponse,
    })
    addResource(admin, '/listening/questions', questions(store), {
      parent: exercise,
      hasOrderField: true,
      required: ['question_text'],
      defaults: () => ({ instruction: '', metadata: null }),
      toResponse: toQuestionResponse,
    })
    addResource(admin, '/listening/vocabularies', exerciseWords(store), {
      parent: exercise,
      hasOrderField: true,
      numbers: ['vocabulary_id'],
      defaults: () => ({ context: '' }),
      // Serves as a check and derives nothing: a link to a word that doesn't exist is refused with
      // an error on its field.
      deriveFields({ vocabulary_id }) {
        if (vocabularies(store).get(vocabulary_id)) return {}
        throw invalidFieldsError({ vocabulary_id: ['Không có từ vựng này'] })
      },
      toResponse: toWordResponse,
    })
    addResource(admin, '/listening/question-options', questionOptions(store), {
      parent: question,
      hasOrderField: true,
      required: ['content'],
      switches: ['is_correct'],
    })
    addResource(admin, '/listening/sample-answers', sampleAnswers(store), {
      parent: question,
      required: ['answer_text'],
    })

    exercises(store).owns(results(store), 'listening_exercise_id')
    addResource(admin, '/listening/progress/user', results(store), {
      filters: ['listening_exercise_id', 'completed'],
    })

    admin.post('/:provider{chatgpt|gemini}/generate-listening-exercises', async (c: Context) => {
      const body = await readBody(c)
      const { prompt } = readRequiredTexts(body, 'prompt')
      // Finds a line such as "Topic: Food" anywhere in the prompt and returns "Food", or undefined
      // without such a line. The `m` flag lets ^ and $ match at each line. The name goes into the
      // pattern unescaped, so it must be a plain word.
      const readPromptField = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(prompt)?.[1]
      // A prompt without a topic line is taken as free text, and its first line is the topic.
      const topic = readPromptField('Topic') ?? prompt.split('\n')[0]!
      // The sentences are the topic with the numbers 1 to 3, marked as generated. They become both
      // the exercise's text, one per line, and its subtitles.
      const lines = [1, 2, 3].map((number) => markAsGenerated(`${topic} ${number}`))
      const duration_seconds = 60 * Number(readPromptField('Minutes') ?? 1)
      // A title from the prompt is used as it is, while one made from the topic is marked as
      // generated. The exercise is inserted first because the subtitles need its id.
      const { id } = exercises(store).insert(
        newExercise({
          title: readPromptField('Title') ?? markAsGenerated(topic),
          subtitle: lines.join('\n'),
          audio: sampleExerciseRecording,
          duration_seconds,
          level_id: findLevel(store, body.level)?.id ?? null,
          lesson_id: Number(body.lesson_id) || null,
          is_active: isTrue(body.is_active ?? true),
        }),
      )
      // Without a line for the minutes, the 60 seconds are split into 20 per line: 0 to 20, 20 to
      // 40 and 40 to 60. Each line starts where the one before ends.
      const secondsPerLine = duration_seconds / lines.length
      for (const [i, text_en] of lines.entries()) {
        subtitles(store).insert(
          newSubtitle({
            listening_exercise_id: id,
            order: i + 1,
            start_time: i * secondsPerLine,
            end_time: (i + 1) * secondsPerLine,
            text_en,
          }),
        )
      }
      return c.json({ success: true, data: exercises(store).get(id) })
    })
  },
}
