/*
 * Lets learners take exams: start an attempt, load its questions, answer them, complete it and
 * read the results. Answers are graded as they arrive and stored one per question, while the score
 * is computed from them only on completion. An attempt goes from `in_progress` to `completed`, and
 * after that it accepts no answers. Each route for an attempt begins with `findOwnAttempt`, so
 * learners reach only their own.
 */
import { createHash } from 'node:crypto'
import { questionKind } from '@/records/exam'
import { users } from '../accounts/accounts'
import { findLessonIdForLearner, recordProgress } from '../courses/courses'
import { recognizeSpeech } from '../exercises/scoring'
import {
  type Feature,
  Refusal,
  type Context,
  activeRowFromPath,
  readBody,
  idFromPath,
  notFound,
  signedInUser,
} from '../http'
import { fileUrl, storeFile } from '../media'
import type { Row, Store } from '../store'
import { seedExams } from './firstExams'
import { type WrittenAnswer, gradeSpeech, isCorrectAnswer } from './grading'
import {
  type Exam,
  type ExamAnswer,
  type ExamAttempt,
  type ExamQuestion,
  examTables,
  optionsOf,
  questionsOf,
  toQuestionResponse,
} from './records'

type Grade = Omit<ExamAnswer, 'id' | 'attempt_id' | 'question_id'>

/** Shuffles the rows. The order stays the same when the learner reloads the attempt. */
function shuffleForAttempt<T extends Row>(rows: T[], attemptId: number) {
  // The key depends only on the two ids, so the order needn't be stored, and another attempt
  // usually gets another order.
  const sortKey = ({ id }: T) => createHash('md5').update(`${attemptId} ${id}`).digest('hex')
  return rows.toSorted((a, b) => sortKey(a).localeCompare(sortKey(b)))
}

/** Returns a question's options. The words of a sentence are shuffled, and never in the correct order by chance. */
function optionsForAttempt(store: Store, question: ExamQuestion, attemptId: number) {
  const options = optionsOf(store, question.id)
  if (questionKind(question.type)?.task !== 'order') return options
  const shuffledOptions = shuffleForAttempt(options, attemptId)
  const selected_options = shuffledOptions.map(({ id }) => id)
  // Grades the shuffled words as if the learner had sent them. If they form the sentence, they are
  // reversed: "Good", "morning" becomes "morning", "Good".
  return isCorrectAnswer(question, options, { selected_options })
    ? shuffledOptions.reverse()
    : shuffledOptions
}

async function gradeRecording(
  store: Store,
  userId: number,
  expectedText: string,
  recording: File,
): Promise<Grade> {
  const { hypothesis: recognizedText, score } = await recognizeSpeech(
    store,
    userId,
    expectedText,
    recording,
  )
  // A missing score counts as no fluency. The details of the pronunciation move into `metadata`,
  // where the stored answer keeps them.
  const { pronunciation_score, ...grade } = gradeSpeech(expectedText, recognizedText, score ?? 0)
  // The file is stored after recognition, so a failed recognition leaves no file behind.
  const audio_answer_path = await storeFile(recording, 'exam-answers')
  return { ...grade, metadata: { pronunciation_score }, audio_answer_path }
}

async function gradeAnswer(c: Context, store: Store, question: ExamQuestion): Promise<Grade> {
  const answer = (await readBody(c)) as WrittenAnswer & { audio_answer?: unknown }
  const { audio_answer, user_answer, selected_options, matches } = answer
  // An uploaded file marks a spoken answer, which is graded against the text of the question.
  if (audio_answer instanceof File) {
    return gradeRecording(store, signedInUser(c).id, question.content, audio_answer)
  }
  return {
    is_correct: isCorrectAnswer(question, optionsOf(store, question.id), answer),
    feedback: null,
    user_answer,
    selected_options,
    metadata: { matches },
    audio_answer_path: null,
  }
}

/** Learners leave an exam without a time limit open, and hand it in days later. That isn't all study time. */
const maxUntimedSeconds = 3600

function computeResult(store: Store, attempt: ExamAttempt): Partial<ExamAttempt> {
  const exam = examTables(store).exams.get(attempt.exam_id)!
  // Unanswered questions and wrong answers are both missing from this set, but their points still
  // count in `max_score`.
  const correctQuestionIds = new Set(
    examTables(store)
      .answers.filter((answer) => answer.attempt_id === attempt.id && answer.is_correct)
      .map((answer) => answer.question_id),
  )
  const sumPoints = (questions: ExamQuestion[]) =>
    questions.reduce((sum, { points }) => sum + points, 0)
  const examQuestions = questionsOf(store, exam.id)
  const score = sumPoints(examQuestions.filter(({ id }) => correctQuestionIds.has(id)))
  const max_score = sumPoints(examQuestions)
  // Rounds to one decimal: 6 of 7 points give 857 / 10 = 85.7. If the questions are worth nothing,
  // the result is 0 and not NaN.
  const score_percentage = max_score && Math.round((score / max_score) * 1000) / 10
  // A duration of 0 means no limit, so `||` selects the cap for untimed exams.
  const maxSeconds = exam.duration || maxUntimedSeconds
  const secondsSinceStart = Math.round((Date.now() - Date.parse(attempt.started_at)) / 1000)
  return {
    status: 'completed',
    completed_at: new Date().toISOString(),
    score,
    max_score,
    score_percentage,
    is_passed: score_percentage >= exam.passing_score,
    time_spent: Math.min(secondsSinceStart, maxSeconds),
  }
}

export const examTaking: Feature = {
  name: 'exams',
  seed: seedExams,

  routes({ learner }, store) {
    const { exams, questions, attempts, answers } = examTables(store)
    // Declares which rows belong to which, so that removing an exam also removes its attempts and
    // their answers, as exams.test.ts expects.
    users(store).owns(attempts, 'user_id')
    exams.owns(attempts, 'exam_id')
    questions.owns(answers, 'question_id')
    attempts.owns(answers, 'attempt_id')

    const withLesson = (c: Context, exam: Exam) => ({
      ...exam,
      lesson_id: findLessonIdForLearner(store, signedInUser(c), 'exam', exam),
    })
    const findExam = (c: Context) => activeRowFromPath(c, exams)
    const ownAttempts = (c: Context, examId: number) =>
      attempts
        .filter((row) => row.exam_id === examId && row.user_id === signedInUser(c).id)
        .toReversed()
    const findOwnAttempt = (c: Context) => {
      const attempt = attempts.get(idFromPath(c))
      // A missing attempt and one of another learner give the same response. `undefined` differs
      // from every user id, so one comparison covers both.
      if (attempt?.user_id !== signedInUser(c).id) throw notFound()
      return attempt
    }
    const toAnswerResponse = (c: Context, answer: ExamAnswer) => ({
      ...answer,
      audio_answer_path: fileUrl(c, answer.audio_answer_path),
    })

    learner.get('/exams/:id{[0-9]+}', (c) => {
      const exam = findExam(c)
      const questions_count = questionsOf(store, exam.id).length
      return c.json({
        data: {
          exam: { ...withLesson(c, exam), questions_count },
          attempts: ownAttempts(c, exam.id),
        },
      })
    })

    learner.post('/exams/:id{[0-9]+}/start', (c) => {
      const exam = findExam(c)
      // A learner who starts again, for example after a reload, continues the running attempt. The
      // status is then 200 instead of 201.
      const running = ownAttempts(c, exam.id).find(({ status }) => status === 'in_progress')
      if (running) return c.json({ data: running })
      if (!questionsOf(store, exam.id).length) throw new Refusal(422, 'Bài thi chưa có câu hỏi')
      const now = new Date().toISOString()
      const attempt = attempts.insert({
        exam_id: exam.id,
        user_id: signedInUser(c).id,
        status: 'in_progress',
        started_at: now,
        completed_at: null,
        score: null,
        max_score: null,
        score_percentage: null,
        is_passed: null,
        time_spent: null,
        created_at: now,
      })
      return c.json({ data: attempt }, 201)
    })

    learner.get('/exams/attempts/:id/questions', (c) => {
      const attempt = findOwnAttempt(c)
      const exam = exams.get(attempt.exam_id)
      const examQuestions = questionsOf(store, attempt.exam_id)
      // Both shuffles use the attempt id, so a reload shows the same order of questions and words.
      const shownQuestions = (
        exam?.is_randomized ? shuffleForAttempt(examQuestions, attempt.id) : examQuestions
      ).map((row) => toQuestionResponse(c, store, row, optionsForAttempt(store, row, attempt.id)))
      return c.json({
        data: {
          attempt: { ...attempt, exam: exam && withLesson(c, exam) },
          questions: shownQuestions,
        },
      })
    })

    learner.post('/exams/attempts/:id/questions/:question/answer', async (c) => {
      const attempt = findOwnAttempt(c)
      const question = questions.get(idFromPath(c, 'question'))
      // This also rejects an unknown question, because `undefined` is never equal to the exam id.
      if (question?.exam_id !== attempt.exam_id) throw notFound()
      const graded = await gradeAnswer(c, store, question)
      // Grading waits for the body and maybe for speech recognition, and the attempt can be
      // completed meanwhile. So the status is read again here. Nothing below waits, so no other
      // request can come between this check and the insert.
      if (findOwnAttempt(c).status !== 'in_progress') throw new Refusal(409, 'Bài thi đã được nộp')
      const answeredQuestion = { attempt_id: attempt.id, question_id: question.id }
      // Replaces an earlier answer to the question, so the learner can change it until completion.
      answers.removeWhere((row) => row.attempt_id === attempt.id && row.question_id === question.id)
      return c.json({
        data: toAnswerResponse(c, answers.insert({ ...answeredQuestion, ...graded })),
      })
    })

    learner.post('/exams/attempts/:id/complete', (c) => {
      const attempt = findOwnAttempt(c)
      // A repeated request gets the stored result, and progress isn't recorded a second time.
      if (attempt.status !== 'in_progress') return c.json({ data: attempt })
      const result = computeResult(store, attempt)
      const { lesson_id: lessonId } = withLesson(c, exams.get(attempt.exam_id)!)
      // A failed exam, or one without a lesson for this learner, leaves the progress unchanged.
      if (result.is_passed && lessonId) {
        const progress = { completed: 1, study_time: result.time_spent }
        recordProgress(store, signedInUser(c), lessonId, progress)
      }
      return c.json({ data: attempts.update(attempt.id, result) })
    })

    learner.get('/exams/attempts/:id/results', (c) => {
      const attempt = findOwnAttempt(c)
      if (attempt.status !== 'completed') throw new Refusal(409, 'Bài thi chưa được nộp')
      const attemptAnswers = answers.filter((answer) => answer.attempt_id === attempt.id)
      // Lists the answers in the order of the questions. Unanswered questions don't appear.
      const answersWithQuestions = questionsOf(store, attempt.exam_id).flatMap((question) =>
        attemptAnswers
          .filter((answer) => answer.question_id === question.id)
          .map((answer) => ({
            ...toAnswerResponse(c, answer),
            question: toQuestionResponse(c, store, question),
          })),
      )
      return c.json({
        data: { ...attempt, exam: exams.get(attempt.exam_id), answers: answersWithQuestions },
      })
    })
  },
}
