import { path } from '@/api/request'
import { postOnce } from './postOnce'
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
    /** The task to fill. Without an id, the server creates new tasks. */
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

/** Contains only the response fields that the client uses. */
export interface GenerationResponses extends Record<keyof Requests, object> {
  vocabularies: { vocabularies?: unknown[] | null }
  sentences: { success?: boolean; sentences?: unknown[] | null }
  flashcards: { data?: { success?: boolean; error?: string } }
}

const logNames: Partial<Record<keyof Requests, string>> = { 'listening-exercises': 'listening' }

/** Generates content with an AI service. Both services accept the same requests. */
export const generateContent = <Kind extends keyof Requests>(
  kind: Kind,
  provider: AiProvider,
  request: Requests[Kind],
) =>
  postOnce<GenerationResponses[Kind]>(
    path`/admin/${provider}/generate-${kind}`,
    `Error generating ${logNames[kind] ?? kind} with AI:`,
    request,
  )
