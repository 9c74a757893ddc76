/*
 * Tests `useSpeechRecognition` along its two paths: clips that are uploaded for scoring, and the
 * speech recognition of the browser. `open` connects a simulated microphone, watches the uploads
 * and returns helpers that move the fake clock or wait for responses. Uploads reach the local
 * server unless a test replaces the response. The browser path runs against a stubbed recogniser,
 * to which the test sends events itself.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { transcriptionClient } from '@/api/client'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { toast } from '@/ui/toast'
import { useSpeechRecognition } from './recognition'

/** The local server responds in real time, which can take long on a busy machine. */
const patience = { timeout: 10_000 }

let server: ReturnType<typeof connectLocalServer>

// Signing in is finished before the timers are faked, so it doesn't depend on a clock that stands
// still.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  vi.spyOn(toast, 'error').mockImplementation(() => {})
  vi.spyOn(toast, 'warning').mockImplementation(() => {})
  // `performance` is faked together with the timers, so measured durations agree with the time
  // that a test lets pass.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'],
  })
  return () => vi.useRealTimers()
})

type Options = Parameters<typeof useSpeechRecognition>[0]

function open(options: Options, microphoneOptions?: Parameters<typeof connectMicrophone>[0]) {
  const microphone = connectMicrophone(microphoneOptions)
  // Without a mock implementation, the spy passes each call on to the real client.
  const uploads = vi.spyOn(transcriptionClient, 'post')
  const { result: page, rerender } = renderHook(useSpeechRecognition, { initialProps: options })
  // The asynchronous variant also lets promises settle between timers, so steps that follow a
  // timer can run.
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  const waitForResponses = (times: number) =>
    act(() =>
      vi.waitFor(() => {
        // `times` counts all successful uploads since `open`, so a second clip needs 2. Rejected
        // uploads don't count.
        const responses = uploads.mock.settledResults.filter(({ type }) => type === 'fulfilled')
        expect(responses).toHaveLength(times)
      }, patience),
    )
  return { page, microphone, uploads, pass, waitForResponses, rerender }
}

test('scores a clip after five seconds, and keeps its correct words after resetRecognition', async () => {
  const onRecognitionResult = vi.fn()
  const options: Options = {
    expectedText: 'Good day',
    preferredService: 'local',
    onRecognitionResult,
  }
  const { page, microphone, uploads, pass, waitForResponses, rerender } = open(options, {
    types: ['audio/webm'],
  })
  // Only "good" occurs in both the expected text and the hypothesis, and 79.5 is shown as 80.
  await server.score('Good day', { hypothesis: 'good dog', score: 79.5 })
  await act(() => page.current.startListening())
  expect(page.current.isListening).toBe(true)
  expect(toast.warning).toHaveBeenCalledTimes(1)

  await pass(4999)
  // The last millisecond of the five seconds passes synchronously, so the checks below see the
  // state before the response arrives.
  act(() => void vi.advanceTimersByTime(1))
  expect(microphone.isOpen).toBe(false)
  expect(page.current).toMatchObject({ isListening: false, isAnalyzing: true })
  await act(() => page.current.startListening()) // ignored during scoring
  await waitForResponses(1)
  const file = (uploads.mock.calls[0]![1] as FormData).get('file') as File
  expect([file.name, file.type]).toEqual(['recording.ogg', 'audio/webm'])
  expect(page.current).toMatchObject({ pronunciationScore: 80, correctWords: ['good'] })
  expect(onRecognitionResult).toHaveBeenCalledTimes(1)

  act(() => page.current.resetRecognition())
  expect(page.current).toMatchObject({ pronunciationScore: null, correctWords: ['good'] })
  // `resetRecognition` above cleared the score but kept the words. With `true`, `reset` clears the
  // words too.
  act(() => page.current.reset(true))
  expect(page.current.correctWords).toEqual([])

  rerender({ ...options, expectedText: 'Bye' })
  await act(() => page.current.startListening())
  // The text changes during the recording. The clip must still be scored against "Bye", which was
  // expected when it started.
  rerender({ ...options, expectedText: 'Next one' })
  await pass(2000)
  act(() => page.current.stopListening())
  await waitForResponses(2)
  expect((uploads.mock.calls[1]![1] as FormData).get('reference_text')).toBe('Bye')

  // Only the next upload fails. The hook must then report it and be able to listen again.
  uploads.mockRejectedValueOnce(new Error('No response'))
  await act(() => page.current.startListening())
  await act(async () => page.current.stopListening())
  expect(toast.error).toHaveBeenCalledWith('Có lỗi xảy ra khi xử lý âm thanh!')
  await act(() => page.current.startListening())
  expect(page.current.isListening).toBe(true)
  await act(async () => microphone.disconnect())
  expect(page.current.isListening).toBe(false)
})

test('ignores the score of a clip after a reset, and doesn’t send a clip that ends after it', async () => {
  const onScoreUpdate = vi.fn()
  const { page, uploads, pass } = open({
    expectedText: 'Yes',
    preferredService: 'local',
    onScoreUpdate,
  })
  // Keeps the response open, so that the reset happens while the clip is being scored.
  const pendingResponse = createDeferred<{ data: object }>()
  uploads.mockReturnValue(pendingResponse.promise)
  await act(() => page.current.startListening())
  await pass(5000)
  act(() => page.current.reset())
  pendingResponse.resolve({ data: { hypothesis: 'yes', score: 90 } })
  await pass(1000)
  expect(onScoreUpdate).not.toHaveBeenCalled()
  expect(page.current).toMatchObject({ isAnalyzing: false, correctWords: [] })

  await act(() => page.current.startListening())
  // Both calls run in the same tick, so the reset comes before the clip exists. The count of 1
  // below is the upload of the first recording.
  await act(async () => {
    page.current.stopListening()
    page.current.reset() // before the microphone has returned the clip
  })
  expect(uploads).toHaveBeenCalledTimes(1)
})

// The columns are the title, the expected text, the microphone options and the messages expected
// before the general one that ends each case.
test.each([
  ['without a text', '', {}, []],
  ['without a recording type', 'Yes', { types: [] }, []],
  ['with a refused microphone', 'Yes', { isRefused: true }, ['Không thể truy cập microphone!']],
])('does not start recording %s', async (_, expectedText, microphone, texts) => {
  const { page } = open({ expectedText, preferredService: 'local' }, microphone)
  await act(() => page.current.startListening())
  expect(page.current.isListening).toBe(false)
  expect(vi.mocked(toast.error).mock.calls.flat()).toEqual([
    ...texts,
    'Speech recognition is not available on this device or browser',
  ])
})

test('uses the speech recognition of the browser until the answer is complete or nobody speaks', async () => {
  // Each start creates a new recogniser, so the last one in the list is the current one.
  const recognisers: (EventTarget & { start: () => void; stop: () => void })[] = []
  // Extending `EventTarget` gives the stub real listeners, so dispatched events run the hook's
  // actual handlers.
  vi.stubGlobal(
    'SpeechRecognition',
    class extends EventTarget {
      start = vi.fn()
      stop = vi.fn()
      constructor() {
        super()
        recognisers.push(this)
      }
    },
  )
  const onComplete = vi.fn()
  const { page, pass } = open({ expectedText: 'Yes, I do', onComplete })
  const hear = (...texts: string[]) =>
    act(() => {
      const results = texts.map((transcript) => [{ transcript }])
      recognisers
        .at(-1)!
        .dispatchEvent(
          Object.assign(new Event('result'), { results, resultIndex: texts.length - 1 }),
        )
    })

  await act(() => page.current.startListening())
  hear('yes')
  // The browser stopped on its own while the learner was still answering, so the same recogniser
  // is started a second time.
  recognisers[0]!.dispatchEvent(new Event('end'))
  expect(recognisers[0]!.start).toHaveBeenCalledTimes(2)
  hear('yes', 'I do')
  expect(page.current.isListening).toBe(false)
  expect(recognisers[0]!.stop).toHaveBeenCalled()
  // Listening ends as soon as the last word is heard, but `onComplete` may follow up to half a
  // second later.
  await pass(500)
  expect(onComplete.mock.calls).toEqual([[true]])

  await act(() => page.current.startListening())
  // 29 seconds of silence are tolerated. One more second, 30 in all, ends the listening.
  await pass(29_000)
  expect(page.current.isListening).toBe(true)
  await pass(1000)
  expect(page.current.isListening).toBe(false)

  await act(() => page.current.startListening())
  // This error isn't among the temporary ones, so recognition gives up. The "end" event that
  // follows must not start it again, and `start` stays at one call.
  const refused = Object.assign(new Event('error'), { error: 'not-allowed' })
  act(() => void recognisers.at(-1)!.dispatchEvent(refused))
  recognisers.at(-1)!.dispatchEvent(new Event('end'))
  expect(recognisers.at(-1)!.start).toHaveBeenCalledTimes(1)
  expect(page.current.isListening).toBe(false)
})
