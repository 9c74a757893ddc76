import { useEffect, useRef, useState } from 'react'
import { ApiFailure } from '@/api/client'
import { failureMessage } from '@/session/failure'
import { useStableCallback } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import {
  type TranscriptionStatus,
  followJob,
  createScoringForm,
  uploadForTranscription,
} from './scoring'

interface State {
  jobId: string | null
  status: TranscriptionStatus
  transcript: string
  error: string | null
  score: number | null
}

const idleState: State = { jobId: null, status: 'idle', transcript: '', error: null, score: null }

/** Uploads recordings for transcription and scoring, and returns the status of the latest one. */
export function useTranscriptionJob() {
  const [state, setState] = useState(idleState)
  const startRun = useLatestRunCheck()
  const stopFollowing = useRef(() => {})
  const restart = (status: TranscriptionStatus) => {
    stopFollowing.current()
    stopFollowing.current = () => {}
    setState({ ...idleState, status })
    return startRun()
  }

  /** Resolves to the job's id, or to null if the upload was cancelled or replaced by a newer one. */
  const uploadAudio = useStableCallback(
    async (recording: Blob, expectedText?: string, language?: string): Promise<string | null> => {
      const isLatestRun = restart('queued')
      try {
        const form = createScoringForm(recording, 'recording.wav', expectedText, language)
        const { job_id: jobId } = await uploadForTranscription(form)
        if (!isLatestRun()) return null
        if (!jobId) throw new Error('No job_id received from server')
        setState({ ...idleState, jobId, status: 'processing' })
        stopFollowing.current = followJob(jobId, (update) =>
          setState((old) => ({ ...old, ...update })),
        )
        return jobId
      } catch (failure) {
        if (!isLatestRun()) return null
        console.error('Error uploading audio:', failure)
        const hasNoResponse = failure instanceof ApiFailure && !failure.response
        const error = hasNoResponse
          ? failureMessage(failure)
          : (failure instanceof Error && failure.message) || 'Failed to upload audio'
        setState({ ...idleState, status: 'failed', error })
        toast.error('Có lỗi xảy ra khi xử lý âm thanh!')
        throw failure
      }
    },
  )

  const cancelJob = useStableCallback(() => void restart('idle'))
  useEffect(() => () => stopFollowing.current(), [])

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
