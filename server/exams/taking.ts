import { createHash } from 'node:crypto'
import { questionKind } from '@/records/exam'
import { users } from '../accounts/accounts'
import { offeredLesson, recordProgress } from '../courses/courses'
import { lessonHolding } from '../courses/lessonContent'
import { scoreSpeech } from '../exercises/scoring'
import {
  type Feature,
  Refusal,
  type Request,
  readBody,
  idFromPath,
  notFound,
  signedInUser,
} from '../http'
import { fileUrl, storeFile } from '../media'
import type { Row, Store } from '../store'
import { seedExams } from './firstExams'
import { type WrittenAnswer, gradeSpeech, isRight } from './grading'
import {
  type Exam,
  type ExamAnswer,
  type ExamAttempt,
  type ExamQuestion,
  examTables,
  optionsOf,
  questionsOf,
  showQuestion,
} from './records'

type Grade = Omit<ExamAnswer, 'id' | 'attempt_id' | 'question_id'>

/** Mixed, and the same whenever the attempt is opened. */
function shuffled<T extends Row>(rows: T[], attemptId: number) {
  const place = ({ id }: T) => createHash('md5').update(`${attemptId} ${id}`).digest('hex')
  return rows.toSorted((a, b) => place(a).localeCompare(place(b)))
}

/** The options as an attempt offers them: words to put in order never come in the right one. */
function offeredOptions(store: Store, question: ExamQuestion, attemptId: number) {
  const options = optionsOf(store, question.id)
  if (questionKind(question.type)?.task !== 'order') return options
  const mixed = shuffled(options, attemptId)
  const selected_options = mixed.map(({ id }) => id)
  return isRight(question, options, { selected_options }) ? mixed.reverse() : mixed
}

async function grade(c: Request, store: Store, question: ExamQuestion): Promise<Grade> {
  const sent = (await readBody(c)) as WrittenAnswer & { audio_answer?: unknown }
  const { audio_answer, user_answer, selected_options, matches } = sent
  if (audio_answer instanceof File) {
    const { id } = signedInUser(c)
    const { hypothesis, score } = await scoreSpeech(store, id, question.content, audio_answer)
    const { pronunciation_score, ...verdict } = gradeSpeech(
      question.content,
      hypothesis,
      score ?? 0,
    )
    const audio_answer_path = await storeFile(audio_answer, 'exam-answers')
    return { ...verdict, metadata: { pronunciation_score }, audio_answer_path }
  }
  return {
    is_correct: isRight(question, optionsOf(store, question.id), sent),
    feedback: null,
    user_answer,
    selected_options,
    metadata: { matches },
    audio_answer_path: null,
  }
}

function resultOf(store: Store, attempt: ExamAttempt): Partial<ExamAttempt> {
  const exam = examTables(store).exams.get(attempt.exam_id)!
  const right = new Set(
    examTables(store)
      .answers.filter((answer) => answer.attempt_id === attempt.id && answer.is_correct)
      .map((answer) => answer.question_id),
  )
  const sum = (questions: ExamQuestion[]) => questions.reduce((all, { points }) => all + points, 0)
  const questions = questionsOf(store, exam.id)
  const [score, max_score] = [sum(questions.filter(({ id }) => right.has(id))), sum(questions)]
  const score_percentage = max_score && Math.round((score / max_score) * 1000) / 10
  const seconds = Math.round((Date.now() - Date.parse(attempt.started_at)) / 1000)
  return {
    status: 'completed',
    completed_at: new Date().toISOString(),
    score,
    max_score,
    score_percentage,
    is_passed: score_percentage >= exam.passing_score,
    time_spent: Math.min(seconds, exam.duration || seconds),
  }
}

export const examTaking: Feature = {
  name: 'exams',
  seed: seedExams,

  routes({ learner }, store) {
    const { exams, questions, attempts, answers } = examTables(store)
    users(store).owns(attempts, 'user_id')
    exams.owns(attempts, 'exam_id')
    questions.owns(answers, 'question_id')
    attempts.owns(answers, 'attempt_id')

    const withLesson = (exam: Exam) => ({
      ...exam,
      lesson_id: lessonHolding(store, 'exam', exam),
    })
    const examOf = (c: Request) => {
      const exam = exams.get(idFromPath(c))
      if (!exam?.is_active) throw notFound('Không tìm thấy bài thi')
      return exam
    }
    const ownAttempts = (c: Request, examId: number) =>
      attempts
        .filter((row) => row.exam_id === examId && row.user_id === signedInUser(c).id)
        .toReversed()
    const attemptOf = (c: Request) => {
      const attempt = attempts.get(idFromPath(c))
      if (attempt?.user_id !== signedInUser(c).id) throw notFound()
      return attempt
    }
    const showAnswer = (c: Request, answer: ExamAnswer) => ({
      ...answer,
      audio_answer_path: fileUrl(c, answer.audio_answer_path),
    })

    learner.get('/exams/:id{[0-9]+}', (c) => {
      const exam = examOf(c)
      const questions_count = questionsOf(store, exam.id).length
      return c.json({
        data: { exam: { ...withLesson(exam), questions_count }, attempts: ownAttempts(c, exam.id) },
      })
    })

    learner.post('/exams/:id{[0-9]+}/start', (c) => {
      const exam = examOf(c)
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
      const attempt = attemptOf(c)
      const exam = exams.get(attempt.exam_id)
      const asked = questionsOf(store, attempt.exam_id)
      const shown = (exam?.is_randomized ? shuffled(asked, attempt.id) : asked).map((row) =>
        showQuestion(c, store, row, offeredOptions(store, row, attempt.id)),
      )
      return c.json({
        data: { attempt: { ...attempt, exam: exam && withLesson(exam) }, questions: shown },
      })
    })

    learner.post('/exams/attempts/:id/questions/:question/answer', async (c) => {
      const attempt = attemptOf(c)
      const question = questions.get(idFromPath(c, 'question'))
      if (question?.exam_id !== attempt.exam_id) throw notFound()
      const graded = await grade(c, store, question)
      if (attemptOf(c).status !== 'in_progress') throw new Refusal(409, 'Bài thi đã được nộp')
      const place = { attempt_id: attempt.id, question_id: question.id }
      answers.removeWhere((row) => row.attempt_id === attempt.id && row.question_id === question.id)
      return c.json({ data: showAnswer(c, answers.insert({ ...place, ...graded })) })
    })

    learner.post('/exams/attempts/:id/complete', (c) => {
      const attempt = attemptOf(c)
      if (attempt.status !== 'in_progress') return c.json({ data: attempt })
      const result = resultOf(store, attempt)
      const lessonId = lessonHolding(store, 'exam', exams.get(attempt.exam_id)!)
      if (result.is_passed && lessonId && offeredLesson(store, signedInUser(c), lessonId)) {
        const progress = { completed: 1, study_time: result.time_spent }
        recordProgress(store, signedInUser(c), lessonId, progress)
      }
      return c.json({ data: attempts.update(attempt.id, result) })
    })

    learner.get('/exams/attempts/:id/results', (c) => {
      const attempt = attemptOf(c)
      if (attempt.status !== 'completed') throw new Refusal(409, 'Bài thi chưa được nộp')
      const given = answers.filter((answer) => answer.attempt_id === attempt.id)
      const shown = questionsOf(store, attempt.exam_id).flatMap((question) =>
        given
          .filter((answer) => answer.question_id === question.id)
          .map((answer) => ({
            ...showAnswer(c, answer),
            question: showQuestion(c, store, question),
          })),
      )
      return c.json({ data: { ...attempt, exam: exams.get(attempt.exam_id), answers: shown } })
    })
  },
}
