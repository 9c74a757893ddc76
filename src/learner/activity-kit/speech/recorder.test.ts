/*
 * Plays whole recordings through `useSpeechRecorder`, with a fake microphone, stubbed sockets and
 * a local server that takes the uploads. `open` renders the hook and returns the controls: tests
 * start and stop the recorder, change the microphone's level, move the clock with `pass` and
 * deliver scores with `respondWithScore`. Only the listed timer functions are faked, while the
 * server answers in real time, so a step that depends on an upload has to wait for it and can't
 * just advance the clock.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { transcriptionClient } from '@/api/client'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { respondWith } from '@/testing/responses'
import { stubSockets } from '@/testing/sockets'
import { toast } from '@/ui/toast'
import { useSpeechRecorder } from './recorder'

beforeEach(async () => {
  connectLocalServer()
  await signInAs('learner')
  vi.spyOn(toast, 'error').mockImplementation(() => {})
  // `performance` is on the list so that durations measured with it advance together with the
  // timers. Functions that are not listed, such as `setImmediate`, stay real.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'],
  })
  // Vitest runs the function returned from `beforeEach` after the test, so real timers come back
  // even if the test fails.
  return () => vi.useRealTimers()
})

/** The local server responds in real time, which can take long on a busy machine. */
const patience = { timeout: 10_000 }

/**
 * Derived from the hook, because recorder.ts doesn't export its options type.
 */
type Options = Parameters<typeof useSpeechRecorder>[0]

/**
 * The microphone and the sockets are replaced before the hook is rendered, so the hook never meets
 * the real ones. A test can call this twice to get a second recorder with a different microphone.
 */
function open(options: Options, microphoneOptions?: Parameters<typeof connectMicrophone>[0]) {
  const microphone = connectMicrophone(microphoneOptions)
  const sockets = stubSockets()
  const uploads = vi.spyOn(transcriptionClient, 'post')
  const { result, unmount } = renderHook(useSpeechRecorder, { initialProps: options })
  onTestFinished(unmount)
  // The async variant lets promise callbacks run between the timers, which the recorder needs
  // because stopping and uploading are chains of promises.
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  return {
    recorder: result,
    microphone,
    uploads,
    pass,
    close: unmount,
    start: () => act(() => result.current.startRecording()),
    /** Sends the scoring service's result for the latest upload. */
    async respondWithScore(hypothesis: string, score?: number) {
      // Each upload that gets a job opens one socket, so the socket for the latest upload exists
      // once there are as many sockets as uploads. After the second recording, this waits for two.
      const takes = uploads.mock.calls.length
      // With fake timers, `vi.waitFor` also advances the clock at each check. Exact timings can
      // therefore be measured only after this call, not across it.
      await act(() => vi.waitFor(() => expect(sockets).toHaveLength(takes), patience))
      const socket = sockets.at(-1)!
      // The server chose the job's id, and `followJob` ignores messages with any other id, so it
      // is read back from the last part of the socket's URL.
      const job_id = socket.url.split('/').at(-1)
      act(() => socket.receive({ job_id, status: 'completed', hypothesis, score }))
    },
  }
}

test('completes an answer that is spoken in two recordings, and scores each recording', async () => {
  const [onComplete, onScoreUpdate, onTranscriptionComplete] = [vi.fn(), vi.fn(), vi.fn()]
  const expectedText = 'Hello, world!'
  const page = open({ expectedText, onComplete, onScoreUpdate, onTranscriptionComplete })

  await page.start()
  await act(() => page.recorder.current.stopRecording())
  expect(page.recorder.current).toMatchObject({ isRecording: false, isTranscribing: true })
  await page.start() // ignored during scoring
  expect(page.microphone.timesOpened).toBe(1)
  const form = page.uploads.mock.calls[0]![1] as FormData
  // A file is reduced to its MIME type, so that the fields can be compared as plain values, in the
  // order in which `createScoringForm` appends them.
  expect(
    [...form].map(([name, value]) => [name, value instanceof File ? value.type : value]),
  ).toEqual([
    ['file', 'audio/mp4'],
    ['reference_text', expectedText],
    ['language', 'en-US'],
  ])
  // The score of 72.5 is rounded to 73, and the repeated word is listed once. "world" is still
  // missing, so the answer is not complete.
  await page.respondWithScore('Hello hello', 72.5)
  expect(page.recorder.current).toMatchObject({
    isTranscribing: false,
    pronunciationScore: 73,
    recognizedWords: ['hello'],
    isCompleted: false,
  })

  await page.start()
  // A new recording clears the last score but keeps the correct words. That is why "world" alone
  // completes the answer below.
  expect(page.recorder.current.pronunciationScore).toBeNull()
  await act(() => page.recorder.current.stopRecording())
  await page.respondWithScore('world')
  expect(page.recorder.current.correctWords).toEqual(['hello', 'world'])
  // The second response has no score, so `onScoreUpdate` isn't called again, and the completed
  // transcription carries null.
  expect(onScoreUpdate.mock.calls).toEqual([[73]])
  expect(onTranscriptionComplete).toHaveBeenLastCalledWith({
    transcript: 'world',
    recognizedWords: ['world'],
    correctWords: ['hello', 'world'],
    allWords: ['hello', 'world'],
    score: null,
  })
  // `onComplete` follows 500 ms after the completing transcript: not yet at 499, but one
  // millisecond later.
  await page.pass(499)
  expect(onComplete).not.toHaveBeenCalled()
  await page.pass(1)
  expect(onComplete.mock.calls).toEqual([[true]])
})

// Both takes follow the same timeline: 2900 ms of quiet, which is still short of the three-second
// limit for no speech, then one second of speech, then two seconds of silence. The second take
// shows that nothing measured during the first is carried over.
test('stops the first and the second recording after two seconds of silence', async () => {
  const page = open({ expectedText: 'Yes' })
  for (const take of [1, 2]) {
    await page.start()
    await page.pass(2900)
    page.microphone.level = 40
    await page.pass(1000)
    // Silence doesn't have to be zero: a level of 14 counts as silence here, while 40 counted as
    // speech. The two seconds run from this point, as 1900 and 100 ms.
    page.microphone.level = 14
    await page.pass(1900)
    expect(page.recorder.current.isRecording).toBe(true)
    await page.pass(100)
    expect(page.recorder.current.isRecording).toBe(false)
    expect(page.microphone).toMatchObject({ isOpen: false, openMeters: 0 })
    // The result is needed before the next take, because a start is ignored while a recording is
    // being scored.
    await page.respondWithScore('No')
    expect(page.uploads).toHaveBeenCalledTimes(take)
  }
})

// Each row gives the microphone's level and the time by which the recording has ended, and it must
// still be running 100 ms earlier. Level 0 never counts as speech, so the silence after speech
// can't end that recording. Level 90 never falls silent, so only the default `recordingTimeout` of
// 10,000 ms ends it.
test.each([
  ['without any speech after three seconds', 0, 3100],
  ['of endless noise at the time limit', 90, 10_000],
])('stops and uploads a recording %s', async (_, level, end) => {
  const page = open({ expectedText: 'Yes' })
  page.microphone.level = level
  await page.start()
  await page.pass(end - 100)
  expect(page.recorder.current.isRecording).toBe(true)
  await page.pass(100)
  expect(page.recorder.current.isRecording).toBe(false)
  expect(page.uploads).toHaveBeenCalledTimes(1)
})

test.each([
  ['', false],
  [' just before the learner stopped it', true],
])('discards a recording whose microphone was disconnected%s', async (_, isStopped) => {
  const page = open({ expectedText: 'Yes' })
  await page.start()
  await act(async () => {
    page.microphone.disconnect()
    // Stops within the same `act`, right after the disconnection, so both can try to end the
    // recording. The outcome must be the same as without the press: the message, no upload and a
    // recorder that can start again.
    if (isStopped) await page.recorder.current.stopRecording()
  })
  expect(toast.error).toHaveBeenCalledWith('Không thu được âm thanh. Hãy thử lại!')
  expect(page.recorder.current).toMatchObject({ isRecording: false, isTranscribing: false })
  expect(page.uploads).not.toHaveBeenCalled()
  await page.start()
  expect(page.recorder.current.isRecording).toBe(true)
})

test('shows an error when the scoring service never responds, and allows a new recording', async () => {
  const page = open({ expectedText: 'Yes' })
  respondWith(() => new Promise(() => {}))
  await page.start()
  // Not awaited, because `stopRecording` waits for the upload, which can end only when the clock
  // is advanced below.
  act(() => void page.recorder.current.stopRecording())
  // Together with the next 100 ms, this reaches the 30,000 ms after which scoring.ts gives up on
  // an upload.
  await page.pass(29_900)
  expect(page.recorder.current.isTranscribing).toBe(true)
  await page.pass(100)
  expect(page.recorder.current.isTranscribing).toBe(false)
  expect(toast.error).toHaveBeenCalledWith('Lỗi mạng. Vui lòng kiểm tra kết nối')
  await page.start()
  expect(page.recorder.current.isRecording).toBe(true)
})

test('says that the microphone is opening, and lets a second press cancel that', async () => {
  const grant = createDeferred()
  const page = open({ expectedText: 'Yes' }, { grant: grant.promise })
  // Not awaited, because the start stays pending until `grant` is resolved.
  act(() => void page.recorder.current.startRecording())
  expect(page.recorder.current.isStarting).toBe(true)
  await act(() => page.recorder.current.stopRecording())
  const idle = { isStarting: false, isRecording: false, isTranscribing: false }
  expect(page.recorder.current).toMatchObject(idle)
  await act(async () => grant.resolve())
  // The permission arrives after the cancellation: the microphone was opened once, but must not
  // stay open or bring the recording back.
  expect(page.microphone).toMatchObject({ isOpen: false, timesOpened: 1 })
  expect(page.recorder.current).toMatchObject(idle)
  await page.start()
  expect(page.recorder.current).toMatchObject({ isStarting: false, isRecording: true })
})

test.each(['reset', 'close'] as const)(
  'discards the recording on %s, even if the microphone is allowed only later',
  async (how) => {
    const grant = createDeferred()
    const page = open({ expectedText: 'Yes' }, { grant: grant.promise })
    const leave = () => (how === 'reset' ? act(() => page.recorder.current.reset()) : page.close())
    // The promise is kept and awaited only after leaving, so that the permission comes too late
    // for this recording.
    const start = page.start()
    leave()
    grant.resolve()
    await start
    expect(page.microphone).toMatchObject({ isOpen: false, timesOpened: 1 })

    // After 'close' the hook is unmounted, so only 'reset' can go on to discard a recording that
    // is really running.
    if (how === 'reset') {
      await page.start()
      expect(page.microphone.isOpen).toBe(true)
      leave()
    }
    // Twice the default recording limit, so a timer left over from the discarded recording would
    // have stopped and uploaded it by now.
    await page.pass(20_000)
    expect(page.microphone.isOpen).toBe(false)
    expect(page.uploads).not.toHaveBeenCalled()
  },
)

test('clears the recognised words on reset, and ignores what follows from an earlier recording', async () => {
  const onComplete = vi.fn()
  const page = open({ expectedText: 'Yes', onComplete })
  await page.start()
  await act(() => page.recorder.current.stopRecording())
  await page.respondWithScore('yes', 90)
  // The answer "yes" is complete, but the reset comes within the 500 ms before `onComplete` and
  // has to cancel it.
  act(() => page.recorder.current.reset())
  await page.pass(1000)
  expect(onComplete).not.toHaveBeenCalled()
  const emptyResult = { correctWords: [], pronunciationScore: null }
  expect(page.recorder.current).toMatchObject(emptyResult)

  await page.start()
  await act(() => page.recorder.current.stopRecording())
  // This time the reset comes while the recording is being scored. The result still arrives on the
  // old job's socket and must change nothing.
  act(() => page.recorder.current.reset())
  await page.respondWithScore('yes', 90)
  expect(page.recorder.current).toMatchObject(emptyResult)
})

test('reports a refused microphone, a failed upload and an empty recording, and can record again', async () => {
  const page = open({ expectedText: 'Yes' }, { isRefused: true })
  await page.start()
  expect(toast.error).toHaveBeenLastCalledWith('Không thể truy cập microphone!')
  expect(page.recorder.current.isRecording).toBe(false)

  const next = open({ expectedText: 'Yes' })
  // The upload itself succeeds, but without a `job_id` there is no job to follow, so it has to be
  // reported as a failure.
  next.uploads.mockResolvedValueOnce({ data: {} })
  await next.start()
  await act(() => next.recorder.current.stopRecording())
  // The first call is skipped because it is the refusal already checked above.
  expect(vi.mocked(toast.error).mock.calls.slice(1)).toEqual([
    ['Có lỗi xảy ra khi xử lý âm thanh!'],
    ['Có lỗi xảy ra khi xử lý âm thanh!'],
    ['No job_id received from server'],
  ])
  await next.start()
  expect(next.recorder.current.isRecording).toBe(true)
  // Makes the next recording empty. It ends with a message and leaves the recorder idle.
  next.microphone.heard = ''
  await act(() => next.recorder.current.stopRecording())
  expect(toast.error).toHaveBeenLastCalledWith('Không thu được âm thanh. Hãy thử lại!')
  expect(next.recorder.current).toMatchObject({ isRecording: false, isTranscribing: false })
})
