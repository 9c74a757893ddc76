import type { Data } from '@/api/responses'
import { blockingRequest, get, getRecord, path, post } from '@/api/request'
import type { Exam, ExamAttempt, ExamQuestion } from '@/records/exam'
import type { ExamAnswer, ExamAnswerPayload, ExamResult, RunningAttempt } from './types'

type Id = number | string

export const EXAMS_API = path`/exams`

/** For requests that take the server longer: it scores a recording, or the whole exam, before it responds. */
const scoringRequest = { timeout: 60_000 }

const numberFields = [
  'duration',
  'passing_score',
  'score',
  'max_score',
  'score_percentage',
  'time_spent',
]

/** Converts the numbers of exams and attempts, because the server may send them as text, such as "70.00". */
const convertNumbers = <Body>(response: Body): Body =>
  JSON.parse(JSON.stringify(response), (name, value: unknown) =>
    typeof value === 'string' && numberFields.includes(name) ? Number(value) : value,
  )

/** The response includes the learner's own attempts, newest first. */
export const fetchExam = (examId: Id, options?: { requireFresh: boolean }) =>
  getRecord<{ exam: Exam | null; attempts?: ExamAttempt[] | null }>(
    path`${EXAMS_API}/${examId}`,
    'Error fetching exam details:',
    undefined,
    options,
  ).then(convertNumbers)

export const startExam = (examId: Id) =>
  post<Data<ExamAttempt>>(
    path`${EXAMS_API}/${examId}/start`,
    'Error starting exam:',
    undefined,
    blockingRequest,
  )

export const fetchExamAttemptQuestions = (attemptId: Id) =>
  get<Data<{ attempt: RunningAttempt | null; questions?: ExamQuestion[] | null } | null>>(
    path`${EXAMS_API}/attempts/${attemptId}/questions`,
    'Error fetching questions for attempt:',
    undefined,
    blockingRequest,
  ).then(convertNumbers)

/** The response says whether the answer is correct. */
export const submitExamAnswer = (attemptId: Id, questionId: Id, payload: ExamAnswerPayload) =>
  post<Data<ExamAnswer>>(
    path`${EXAMS_API}/attempts/${attemptId}/questions/${questionId}/answer`,
    'Error submitting answer:',
    payload,
    payload instanceof FormData ? scoringRequest : blockingRequest,
  )

export const completeExamAttempt = (attemptId: Id) =>
  post<Data<ExamAttempt | null>>(
    path`${EXAMS_API}/attempts/${attemptId}/complete`,
    'Error completing exam:',
    undefined,
    scoringRequest,
  ).then(convertNumbers)

export const fetchExamResults = (attemptId: Id) =>
  getRecord<ExamResult>(
    path`${EXAMS_API}/attempts/${attemptId}/results`,
    'Error fetching exam results:',
  ).then(convertNumbers)
