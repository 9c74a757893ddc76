/*
 * Sends recordings to the scoring service and follows the jobs that it creates. A recording is
 * packed into a form and posted, and the response is returned as it came. `followJob` then turns a
 * job's socket messages or poll responses into `JobUpdate`s. Its `isFinished` flag is shared by
 * both sources, so a job gets at most one final update, and none after the caller has stopped it.
 */
import { transcriptionClient } from '@/api/client'
import { path } from '@/api/request'
import { settings } from '@/settings'

export type TranscriptionStatus = 'idle' | 'queued' | 'processing' | 'completed' | 'failed'

/** A response of the scoring service about one recording. */
export interface TranscriptionJob {
  job_id?: string | null
  status?: TranscriptionStatus | 'error' | null
  /** The recognised text. */
  hypothesis?: string | null
  /** Responses to polling can have the recognised text here instead. */
  text?: string | null
  /** Usually from 0 to 100. */
  score?: number | null
  /** Explains why the job failed. */
  message?: string | null
}

/**
 * Makes a rejection handler that logs and passes the failure on, so callers still have to handle
 * it. Returning `never` keeps the type of the promise unchanged.
 */
function logAndRethrow(text: string) {
  return (failure: unknown): never => {
    console.error(text, failure)
    throw failure
  }
}

/** In milliseconds. Limits the wait, because learners can't go on while a recording is being scored. */
const timeout = 30_000

const sendForScoring = (form: FormData, log: string) =>
  transcriptionClient
    .post<TranscriptionJob>('/api/v1/score', form, { timeout })
    .then(({ data }) => data, logAndRethrow(log))

export function createScoringForm(
  recording: Blob,
  name: string,
  expectedText?: string,
  language = 'en-US',
) {
  const form = new FormData()
  form.append('file', new File([recording], name, { type: recording.type }))
  // Without an expected text the field is left out, not sent empty.
  if (expectedText) form.append('reference_text', expectedText)
  form.append('language', language)
  return form
}

export const scoreSpeech = (form: FormData) => sendForScoring(form, 'Error speech:')

export const uploadForTranscription = (form: FormData) =>
  sendForScoring(form, 'Error uploading audio for transcription:')

export const fetchTranscriptionResult = (jobId: string) =>
  transcriptionClient
    .get<TranscriptionJob>(String(path`/api/v1/transcribe/${jobId}`))
    .then(({ data }) => data, logAndRethrow('Error getting transcription result:'))

/**
 * Evens out the differences between responses: a transcript is a string, possibly empty, a missing
 * score is null, and 'error' becomes 'failed'.
 */
export type JobUpdate =
  | { status: 'queued' | 'processing' }
  | { status: 'completed'; transcript: string; score: number | null }
  | { status: 'failed'; error: string }

const socketTimeout = 20_000
/**
 * If the socket stays silent, these values add up to 28 s: 20 s of waiting, three polls 2 s apart
 * and one more interval for the last answer.
 */
const pollInterval = 2000
const maxPolls = 3

/**
 * Reports a scoring job's status until the job is completed or has failed. The updates come from a WebSocket. If the
 * socket fails or sends nothing, the job is polled instead. Returns a function that stops the updates.
 */
export function followJob(jobId: string, onUpdate: (update: JobUpdate) => void): () => void {
  let isFinished = false
  let socket: WebSocket | undefined
  let polling: ReturnType<typeof setInterval> | undefined

  // Reads `fallbackTimer`, which is declared further down, so nothing may call this before that
  // line has run. The socket is set up after it for that reason.
  const stopFollowing = () => {
    isFinished = true
    clearTimeout(fallbackTimer)
    clearInterval(polling)
    socket?.close()
  }
  const fail = (error: string) => {
    if (isFinished) return
    // Stops before reporting, so that nothing `onUpdate` sets off can lead to a second final
    // update.
    stopFollowing()
    onUpdate({ status: 'failed', error })
  }
  // Socket messages use the default, `hypothesis` alone. Polling passes its own transcript, which
  // can come from `text`.
  const handleJob = (job: TranscriptionJob, transcript = job.hypothesis) => {
    if (isFinished) return
    if (job.status === 'queued' || job.status === 'processing') onUpdate({ status: job.status })
    if (job.status === 'error' || job.status === 'failed') {
      fail(job.message || 'Transcription failed')
    }
    if (job.status === 'completed') {
      stopFollowing()
      onUpdate({ status: 'completed', transcript: transcript || '', score: job.score ?? null })
    }
  }

  const startPolling = () => {
    if (isFinished) return
    // A socket error and the fallback timer can both start polling. Clearing the old interval
    // keeps a single one, and the count starts again from 0.
    clearInterval(polling)
    let polls = 0
    polling = setInterval(() => {
      if (polls === maxPolls) {
        return fail('Transcription timeout: job still pending after maximum attempts')
      }
      polls += 1
      fetchTranscriptionResult(jobId).then(
        (job) => handleJob(job, job.hypothesis || job.text),
        (error: unknown) => {
          console.error('Polling error:', error)
          fail('Failed to get transcription result due to network error')
        },
      )
    }, pollInterval)
  }

  const fallbackTimer = setTimeout(() => {
    console.warn('WebSocket timeout, falling back to polling')
    socket?.close()
    startPolling()
  }, socketTimeout)

  try {
    // Only the leading "http" is replaced, so "https" becomes "wss".
    const base = settings.scoringBase.replace(/^http/, 'ws')
    socket = new WebSocket(base + String(path`/ws/transcribe/${jobId}`))
    socket.addEventListener('open', () => console.info('WebSocket connected for job:', jobId))
    socket.addEventListener('close', () => console.info('WebSocket closed for job:', jobId))
    socket.addEventListener('message', ({ data }) => {
      try {
        const job = JSON.parse(data as string) as TranscriptionJob
        if (job.job_id === jobId) handleJob(job)
      } catch (error) {
        console.error('Error parsing WebSocket message:', error)
      }
    })
    socket.addEventListener('error', (event) => {
      // Closing a socket that is still connecting raises an error event too, which must not start
      // polling for a finished job.
      if (isFinished) return
      console.error('WebSocket error:', event)
      startPolling()
    })
  } catch (error) {
    console.error('Error setting up WebSocket:', error)
    // The `WebSocket` constructor throws on a URL that it can't accept. Polling starts at once
    // then, without the 20 s wait.
    startPolling()
  }
  return stopFollowing
}
