/*
 * Lets administrators write exams with their questions and options, or have a whole exam put
 * together from existing lesson content. Exams, questions and options are three nested resources,
 * each saved under the id of its parent. Files are stored as paths but sent to the client as URLs,
 * so URLs that come back are converted to paths before saving. Generated exams skip the forms: the
 * exam is inserted first, then its questions are added in order.
 */
import type { ExamQuestionType } from '@/records/exam'
import { levels } from '../accounts/learnerProfile'
import { users } from '../accounts/accounts'
import { courseTables } from '../courses/courses'
import {
  chosenLesson,
  findLessonIdOf,
  initialContentIdOf,
  matchesLesson,
} from '../courses/lessonContent'
import {
  type Feature,
  type Context,
  readBody,
  checkAdmin,
  idFromPath,
  invalidFieldsError,
  notFound,
  readRequiredTexts,
} from '../http'
import { addResource } from '../resource'
import type { Store } from '../store'
import { addQuestion, createTopicQuestions } from './firstExams'
import {
  type Exam,
  type ExamOption,
  examTables,
  newExam,
  questionsOf,
  toOptionResponse,
  toQuestionResponse,
  convertFileUrlToPath,
} from './records'

/** Maps the type that an administrator chooses for a generated exam to the types of its questions. */
const questionTypes: Record<string, ExamQuestionType[] | undefined> = {
  multiple_choice: ['word_meaning', 'audio_choice'],
  true_false: ['pronunciation_choice'],
  fill_in_blank: ['fill_blank'],
  matching: ['word_definition_matching'],
}

/**
 * An option as the client sends it: any field can be missing, and `metadata` can be JSON text or
 * an already parsed value.
 */
type SentOption = Partial<Omit<ExamOption, 'metadata'>> & { metadata?: unknown }

/** Replaces the options of a question. Options that the question already had keep their ids. */
function replaceOptions(c: Context, store: Store, question_id: number, sentOptions: unknown) {
  // Checked before anything is written, so a malformed value leaves the existing options as they
  // were.
  if (!Array.isArray(sentOptions))
    throw invalidFieldsError({ options: ['Trường options không hợp lệ'] })
  const { options } = examTables(store)
  const saveOption = ({ id, metadata, ...sentFields }: SentOption, i: number): ExamOption => {
    // Sent values override the defaults. `id` and `metadata` are taken out first, because they
    // need the checks and parsing below.
    const fields = { content: '', content_type: 'text', is_correct: false, ...sentFields }
    // The fields after the spread win over sent ones, so an option can't be moved to another
    // question with its own `question_id`. An order that is missing or 0 becomes the position: the
    // third option gets 3. Missing metadata becomes an empty object.
    const option = {
      ...fields,
      content: convertFileUrlToPath(c, fields),
      order: fields.order || i + 1,
      question_id,
      metadata: (typeof metadata === 'string' ? JSON.parse(metadata) : metadata) ?? {},
    }
    // Both ids must match. An id that belongs to another question leads to a new option here and
    // leaves the other question's option unchanged.
    const existing = options.find((row) => row.id === id && row.question_id === question_id)
    return existing ? options.update(existing.id, option)! : options.insert(option)
  }
  // Saving comes first, because the new ids must be known before the rest is removed. If options 1
  // and 2 exist and a new one is sent with 1, the saved ids are 3 and 1, and 2 is removed. An
  // empty array removes them all.
  const savedIds = sentOptions.map((option, i) => saveOption(option, i).id)
  options.removeWhere((row) => row.question_id === question_id && !savedIds.includes(row.id))
}

export const examAuthoring: Feature = {
  name: 'exam-authoring',

  routes({ admin, learner }, store) {
    const { exams, questions, options, attempts } = examTables(store)
    const { lessons } = courseTables(store)
    const toExamResponse = (exam: Exam) => {
      const lesson_id = findLessonIdOf(store, 'exam', exam)
      return {
        ...exam,
        lesson_id,
        lesson: lessons.get(lesson_id ?? 0) ?? null,
        level: levels(store).get(exam.level_id ?? 0) ?? null,
        questions_count: questionsOf(store, exam.id).length,
      }
    }

    admin.get('/exams/:id{[0-9]+}', (c) => {
      const exam = exams.get(idFromPath(c))
      if (!exam) throw notFound('Không tìm thấy bài thi')
      // Newest attempts first. If the user of an attempt no longer exists, `user` is undefined and
      // the attempt is still listed.
      const examAttempts = attempts.filter((attempt) => attempt.exam_id === exam.id).toReversed()
      const attemptsWithUsers = examAttempts.map((attempt) => {
        const user = users(store).get(attempt.user_id)
        return { ...attempt, user: user && { id: user.id, name: user.name } }
      })
      return c.json({ data: { exam: toExamResponse(exam), attempts: attemptsWithUsers } })
    })
    addResource(admin, '/exams', exams, {
      paging: 'pagination',
      search: ['title', 'description'],
      where: (exam, { lesson_id }) => matchesLesson(store, 'exam', exam, lesson_id),
      required: ['title'],
      numbers: ['lesson_id', 'level_id', 'duration', 'passing_score', 'max_score', 'max_attempts'],
      switches: ['is_active', 'is_randomized'],
      json: ['translations'],
      // The empty title is only a placeholder, since `title` is a required field.
      defaults: () => newExam({ title: '' }),
      deriveFields(exam) {
        const { passing_score } = exam
        // Accepts both 0 and 100. The condition is written for the valid case, so NaN fails it and
        // is refused too.
        if (passing_score >= 0 && passing_score <= 100) return chosenLesson(store, 'exam', exam)
        throw invalidFieldsError({ passing_score: ['Điểm đạt phải từ 0 đến 100'] })
      },
      toResponse: toExamResponse,
    })

    addResource(admin, '/exams/:parent/questions', questions, {
      parent: { table: exams, key: 'exam_id' },
      hasOrderField: true,
      required: ['type', 'content'],
      numbers: ['points', 'sentence_id'],
      json: ['metadata', 'options'],
      defaults: () => ({
        audio_path: null,
        image_path: null,
        points: 1,
        sentence_id: null,
        metadata: {},
      }),
      saveSeparately: {
        // The fields `image` and `audio` have no columns of their own, so each path goes into a
        // column with another name.
        image: ({ id }, path) => questions.update(id, { image_path: path as string }),
        audio: ({ id }, path) => questions.update(id, { audio_path: path as string }),
        // The options are rows of another table and need the id of the question, so they can't be
        // part of its row.
        options: ({ id }, sent, c) => replaceOptions(c, store, id, sent),
      },
      toResponse: (question, c) => toQuestionResponse(c, store, question),
    })
    // Only for administrators, because the response contains the correct answers.
    learner.get('/exams/:exam{[0-9]+}/questions/:id{[0-9]+}', (c) => {
      checkAdmin(c)
      const question = questions.get(idFromPath(c))
      // The question must belong to the exam in the path. An unknown question gives undefined
      // here, which also differs from the exam's id and leads to the same response.
      if (question?.exam_id !== idFromPath(c, 'exam')) throw notFound()
      return c.json({ data: toQuestionResponse(c, store, question) })
    })

    // A picture or sound takes the place of the text in `content`, so both uploads write to the
    // same column.
    const saveContent = ({ id }: ExamOption, path: unknown) =>
      options.update(id, { content: path as string })
    addResource(admin, '/exams/questions/:parent/options', options, {
      parent: { table: questions, key: 'question_id' },
      hasOrderField: true,
      switches: ['is_correct'],
      json: ['metadata'],
      // `content` isn't required and starts empty, because an option with a file gets it only
      // after the upload.
      defaults: () => ({ content: '', content_type: 'text', is_correct: false, metadata: {} }),
      // The client receives URLs for files and may send them back unchanged. Storing them would
      // tie the option to the server's current address.
      deriveFields: (option, _, c) => ({ content: convertFileUrlToPath(c, option) }),
      saveSeparately: { image: saveContent, audio: saveContent },
      toResponse: (option, c) => toOptionResponse(c, option),
    })

    // Both providers lead to the same result, because the questions are taken from the store's own
    // topics.
    admin.post('/:provider{chatgpt|gemini}/generate-exams', async (c) => {
      const body = await readBody(c)
      const { title, level, question_type } = readRequiredTexts(
        body,
        'title',
        'level',
        'question_type',
      )
      const lesson = lessons.get(Number(body.lesson_id))
      if (!lesson) throw notFound('Không tìm thấy bài học')
      // Inserted before the questions, which need its id. An unknown level code is stored as null.
      const exam = exams.insert(
        newExam({
          title,
          description: String(body.description ?? ''),
          lesson_id: lesson.id,
          level_id: levels(store).find(({ code }) => code === level)?.id ?? null,
        }),
      )
      // Keeps the count between 1 and 20: "14" stays 14, "50" becomes 20, "2.9" becomes 2, and
      // "-3" or a missing value becomes 1.
      const count = Math.min(Math.max(1, Math.trunc(Number(body.question_count)) || 1), 20)
      // An unknown type gives undefined, and then questions of all types are accepted.
      const wantedTypes = questionTypes[question_type]
      // A topic has only a few questions of each type, so take the missing ones from the next topics.
      const newQuestions = Array.from({ length: count }, (_, i) =>
        initialContentIdOf(lesson.topic_id + i),
      ).flatMap((topic) =>
        createTopicQuestions(store, topic).filter(
          ({ type }) => !wantedTypes || wantedTypes.includes(type),
        ),
      )
      // The topics can supply more questions than requested, so the surplus is cut off. Positions
      // start at 1.
      for (const [i, question] of newQuestions.slice(0, count).entries()) {
        addQuestion(store, exam.id, i + 1, question)
      }
      return c.json({ success: true, data: toExamResponse(exam) }, 201)
    })
  },
}
