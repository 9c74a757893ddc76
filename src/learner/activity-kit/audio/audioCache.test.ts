import { beforeEach, expect, test, vi } from 'vitest'
import { stubSounds } from '@/testing/sound'
import { AudioCache } from './audioCache'

const proxy = (path: string) => `http://localhost:3000/api/audio?path=${path}`

let cache: AudioCache
beforeEach(() => {
  cache = new AudioCache()
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

test('downloads queued recordings once, in batches of three with pauses', async () => {
  const fetched = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
  cache.queueAudioPaths(['1', '', null, '1', '2', '3', '4', '5', '6', '7'])
  cache.queueAudioPaths(['7', '2'])
  expect(fetched).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(499)
  expect(fetched).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(1)
  expect(fetched).toHaveBeenCalledTimes(6)
  await vi.advanceTimersByTimeAsync(500)
  cache.queueAudioPaths(['8', '1'])
  expect(fetched).toHaveBeenCalledTimes(7)
  await vi.advanceTimersByTimeAsync(500)
  expect(fetched.mock.calls.map(([url]) => url)).toEqual(
    ['1', '2', '3', '4', '5', '6', '7', '8'].map(proxy),
  )
  expect(cache.getCacheInfo()).toEqual({ cachedFiles: 8, loadingFiles: 0, queuedFiles: 0 })
  await vi.advanceTimersByTimeAsync(500)
  cache.queueAudioPaths(['9']) // the next lesson
  expect(fetched).toHaveBeenCalledTimes(9)
})

test('starts the next batch after 20 seconds if a download hangs, but never more than five downloads', async () => {
  const fetched = vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}))
  cache.queueAudioPaths(['1', '2', '3', '4', '5', '6'])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(fetched).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(500)
  expect(fetched).toHaveBeenCalledTimes(5)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetched).toHaveBeenCalledTimes(5)
})

test('shares one request between simultaneous loads, and allows a retry after a failure', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  fetched.mockResolvedValueOnce(new Response('', { status: 404 }))
  expect(await Promise.all([cache.loadAudio('a/b'), cache.loadAudio('a/b')])).toEqual([null, null])
  expect(fetched.mock.calls).toEqual([[proxy('a%2Fb')]])
  expect(console.error).toHaveBeenCalledWith(
    'Failed to load audio: a/b',
    new Error('Failed to fetch audio: 404'),
  )
  const headers = { 'Content-Type': 'text/html' }
  fetched.mockResolvedValueOnce(new Response('<p>Wi-Fi</p>', { headers }))
  expect(await cache.loadAudio('a/b')).toBeNull()
  fetched.mockResolvedValueOnce(new Response('sound'))
  expect(await cache.loadAudio('a/b')).toBe(cache.getCachedAudio('a/b'))
})

test("plays a learner's own recording without the audio proxy", () => {
  const recorded = 'data:audio/ogg;base64,c291bmQ='
  expect(cache.createAudio(recorded)?.src).toBe(recorded)
  expect(cache.createAudio('stored')?.src).toBe(proxy('stored'))
})

const listeners = () => ({ onStart: vi.fn(), onEnd: vi.fn(), onError: vi.fn() })

test('calls onEnd once, even for a recording that hangs', async () => {
  const { players } = stubSounds()
  const [finishedClip, hangingClip] = [listeners(), listeners()]
  const playing = cache.playAudio('a', 'text', { ...finishedClip, volume: 0.4 })
  expect(players[0]!.volume).toBe(0.4)
  await vi.advanceTimersByTimeAsync(1000)
  players[0]!.report('durationchange', { duration: 12 })
  await vi.advanceTimersByTimeAsync(12_000)
  players[0]!.report('ended')
  await playing
  await vi.advanceTimersByTimeAsync(20_000)
  expect(
    [finishedClip.onStart, finishedClip.onEnd, finishedClip.onError].map(
      (call) => call.mock.calls.length,
    ),
  ).toEqual([1, 1, 0])

  void cache.playAudio('a', 'text', hangingClip)
  await vi.advanceTimersByTimeAsync(7999)
  expect(hangingClip.onEnd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  players[1]!.report('ended')
  expect(hangingClip.onEnd).toHaveBeenCalledTimes(1)
  expect(players[1]!.isSilenced).toBe(true)
})

test('waits for a part of a recording while the recording is still loading', async () => {
  const { players } = stubSounds()
  const onEnd = vi.fn()
  void cache.playAudio('a', '', { onEnd, part: { from: 1, to: 2 } })
  for (let seconds = 0; seconds < 30; seconds += 5) {
    await vi.advanceTimersByTimeAsync(5000)
    players[0]!.report('progress')
  }
  expect(onEnd).not.toHaveBeenCalled()
  players[0]!.report('playing', { duration: 60 })
  await vi.advanceTimersByTimeAsync(4000)
  expect(onEnd).toHaveBeenCalledTimes(1)
})

test('gives a recording more time when the learner slows it down during playback', async () => {
  const { players } = stubSounds()
  const onEnd = vi.fn()
  let speed = 1
  void cache.playAudio('a', '', { onEnd, getSpeed: () => speed })
  players[0]!.report('playing', { duration: 30 })
  speed = 0.75
  players[0]!.report('timeupdate')
  expect(players[0]!.playbackRate).toBe(0.75)
  players[0]!.report('ratechange')
  await vi.advanceTimersByTimeAsync(42_000)
  expect(onEnd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(onEnd).toHaveBeenCalledTimes(1)
})

test.each([undefined, 'NotSupportedError'] as const)(
  'reads the text aloud if the recording is broken and its start fails with %s',
  async (refusal) => {
    const { players, spoken } = stubSounds(refusal)
    const { onEnd, onError } = listeners()
    const playing = cache.playAudio('a', 'Hello', { onEnd, onError, volume: 1 })
    if (refusal) await playing
    players[0]!.report('error')
    await playing
    expect(onError).toHaveBeenCalledTimes(2)
    const voice = { name: 'Samantha' }
    expect(spoken).toMatchObject([{ text: 'Hello', lang: 'en-US', voice, volume: 1, rate: 0.9 }])
    expect(onEnd).not.toHaveBeenCalled()
    spoken[0]!.dispatchEvent(new Event('end'))
    expect(onEnd).toHaveBeenCalledTimes(1)
  },
)

test('doesn’t cut a text off because the browser never reported the end of the previous one', async () => {
  const { spoken, speechSynthesis } = stubSounds()
  void cache.playAudio(null, 'One')
  spoken[0]!.dispatchEvent(new Event('start'))
  await vi.advanceTimersByTimeAsync(20_000)
  void cache.playAudio(null, 'Two')
  spoken[1]!.dispatchEvent(new Event('start'))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(speechSynthesis.cancel).not.toHaveBeenCalled()
})
