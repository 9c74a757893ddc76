/*
 * Tests `followJob` on its own, with a stubbed socket, a mocked poll request and fake timers.
 * `follow` starts a job and returns its handles. Each test then plays the service by sending
 * messages, raising a socket error or letting time pass, and checks which updates were reported
 * and what was closed or cleared.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { transcriptionClient } from '@/api/client'
import { stubSockets } from '@/testing/sockets'
import { type TranscriptionJob, followJob } from './scoring'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

function follow(pollResponse: TranscriptionJob = { status: 'queued' }) {
  const [poll, report, sockets] = [vi.spyOn(transcriptionClient, 'get'), vi.fn(), stubSockets()]
  poll.mockImplementation(() => Promise.resolve({ data: pollResponse }))
  // The slash in the id shows that it is escaped in the URL, as "a%2Fb", and still compared
  // unescaped with the `job_id` of messages.
  const stop = followJob('a/b', report)
  return { poll, report, stop, socket: sockets[0]! }
}

// Each row pairs a final message with its report. In the first, an empty `hypothesis` is not
// replaced by `text`, and a score of 0 stays 0 instead of becoming null.
test.each<[TranscriptionJob, object]>([
  [
    { status: 'completed', hypothesis: '', text: 'hello', score: 0 },
    { status: 'completed', transcript: '', score: 0 },
  ],
  [
    { status: 'completed', hypothesis: 'hello' },
    { status: 'completed', transcript: 'hello', score: null },
  ],
  [
    { status: 'error', message: 'Too loud' },
    { status: 'failed', error: 'Too loud' },
  ],
  [{ status: 'failed' }, { status: 'failed', error: 'Transcription failed' }],
])('stops following the job when the socket sends %j', (frame, report) => {
  const job = follow()
  expect(job.socket.url).toBe('ws://localhost:3000/scoring/ws/transcribe/a%2Fb')
  // Neither invalid JSON nor another job's failure may produce a report or end the job.
  job.socket.receive('no JSON')
  job.socket.receive({ job_id: 'another', status: 'failed' })
  job.socket.receive({ job_id: 'a/b', status: 'queued' })
  job.socket.receive({ job_id: 'a/b', ...frame })
  expect(job.report.mock.calls).toEqual([[{ status: 'queued' }], [report]])
  expect(job.socket.isClosed).toBe(true)
  expect(vi.getTimerCount()).toBe(0)
})

// The socket is given up at 20 s, the polls run at 22, 24 and 26 s, and the next tick at 28 s
// reports the timeout.
test('polls three times if the socket sends nothing, and then reports a timeout', async () => {
  const job = follow()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(job.socket.isClosed).toBe(true)
  await vi.advanceTimersByTimeAsync(6000)
  expect(job.poll).toHaveBeenCalledTimes(3)
  expect(job.report).toHaveBeenLastCalledWith({ status: 'queued' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(job.report).toHaveBeenLastCalledWith({
    status: 'failed',
    error: 'Transcription timeout: job still pending after maximum attempts',
  })
  expect(job.poll).toHaveBeenCalledTimes(3)
  expect(vi.getTimerCount()).toBe(0)
})

test('polls for the result if the socket fails, and reads the transcript from "text"', async () => {
  // Unlike a socket message, a poll response with an empty `hypothesis` falls back to `text`. The
  // score is passed on unrounded.
  const job = follow({ status: 'completed', hypothesis: '', text: 'hello', score: 72.5 })
  job.socket.dispatchEvent(new Event('error'))
  await vi.advanceTimersByTimeAsync(2000)
  expect(job.report.mock.calls).toEqual([
    [{ status: 'completed', transcript: 'hello', score: 72.5 }],
  ])
})

test('reports a failed poll, but nothing after the caller has stopped the updates', async () => {
  const job = follow()
  job.poll.mockRejectedValue(new Error('offline'))
  job.socket.dispatchEvent(new Event('error'))
  await vi.advanceTimersByTimeAsync(2000)
  expect(job.report).toHaveBeenLastCalledWith({
    status: 'failed',
    error: 'Failed to get transcription result due to network error',
  })

  const dropped = follow()
  dropped.stop()
  dropped.socket.dispatchEvent(new Event('error'))
  dropped.socket.receive({ job_id: 'a/b', status: 'completed' })
  // Longer than the 28 s that an unanswered job takes to time out, so a timer left running would
  // show up as a report.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(dropped.report).not.toHaveBeenCalled()
})
