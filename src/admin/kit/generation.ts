import { path, post } from '@/api/request'
import type { AiProvider } from './selects'

interface Requests {
  courses: { level: string; unit_count: number; topic_count: number; lesson_count: number }
  conversations: { topic: string; level: string; count: number }
  exams: {
    title: string
    description: string
    level: string
    lesson_id: number | string
    question_count: number
    question_type: string
  }
  vocabularies: { level: string; category: string; count: number }
  sentences: { topic: string; level: string; count: number }
  'listening-exercises': ExerciseRequest
  flashcards: ExerciseRequest
  tasks: {
    lesson_id: number
    /** The task to write into; none for new ones. */
    task_id?: number
    topic: string
    level: string
    task_count: number
    /** Minutes. */
    study_time: number
    sentence_id: number[]
  }
}

interface ExerciseRequest {
  prompt: string
  lesson_id: number | null | undefined
  count: number
  level: string
  is_active: boolean
}

/** What callers read of the answers; the rest is the server's matter. */
export interface Answers extends Record<keyof Requests, object> {
  vocabularies: { vocabularies?: unknown[] }
  sentences: { success?: boolean; sentences?: unknown[] | null }
  flashcards: { data?: { success?: boolean; error?: string } }
}

const inLog: Partial<Record<keyof Requests, string>> = { 'listening-exercises': 'listening' }

/** Has content written by one of the engines; both take the same requests. */
export const generate = <Kind extends keyof Requests>(
  kind: Kind,
  provider: AiProvider,
  request: Requests[Kind],
) =>
  post<Answers[Kind]>(
    path`/admin/${provider}/generate-${kind}`,
    `Error generating ${inLog[kind] ?? kind} with AI:`,
    request,
  )
