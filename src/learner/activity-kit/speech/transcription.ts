import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { type TranscriptionStatus, followJob, scoringForm, uploadForTranscription } from './scoring'

interface State {
  jobId: string | null
  status: TranscriptionStatus
  transcript: string
  error: string | null
  score: number | null
}

const idle: State = { jobId: null, status: 'idle', transcript: '', error: null, score: null }

/** Sends recordings for transcription and scoring, and follows the job of the newest one. */
export function useTranscriptionJob() {
  const [state, setState] = useState(idle)
  const begin = useLatestRun()
  const unfollow = useRef(() => {})
  const restart = (status: TranscriptionStatus) => {
    unfollow.current()
    unfollow.current = () => {}
    setState({ ...idle, status })
    return begin()
  }

  /** Resolves to the job's id, or to null when another upload or a cancel came in between. */
  const uploadAudio = useStableCallback(
    async (recording: Blob, expectedText?: string, language?: string): Promise<string | null> => {
      const counts = restart('queued')
      try {
        const form = scoringForm(recording, 'recording.wav', expectedText, language)
        const { job_id: jobId } = await uploadForTranscription(form)
        if (!counts()) return null
        if (!jobId) throw new Error('No job_id received from server')
        setState({ ...idle, jobId, status: 'processing' })
        unfollow.current = followJob(jobId, (news) => setState((old) => ({ ...old, ...news })))
        return jobId
      } catch (failure) {
        if (!counts()) return null
        console.error('Error uploading audio:', failure)
        const error = (failure instanceof Error && failure.message) || 'Failed to upload audio'
        setState({ ...idle, status: 'failed', error })
        toast.error('Có lỗi xảy ra khi xử lý âm thanh!')
        throw failure
      }
    },
  )

  const cancelJob = useStableCallback(() => void restart('idle'))
  useEffect(() => () => unfollow.current(), [])

  const { status } = state
  return {
    ...state,
    uploadAudio,
    cancelJob,
    reset: cancelJob,
    isIdle: status === 'idle',
    isQueued: status === 'queued',
    isProcessing: status === 'processing',
    isCompleted: status === 'completed',
    isFailed: status === 'failed',
    isLoading: status === 'queued' || status === 'processing',
  }
}
