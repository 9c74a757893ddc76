import { beforeEach, expect, test, vi } from 'vitest'
import { connectMicrophone } from '@/testing/microphone'
import { startRecording } from './recorder'
import { recordInBrowser } from './recorder.web'

const pluginMethods = {
  requestAudioRecordingPermission: vi.fn(),
  startRecording: vi.fn(),
  stopRecording: vi.fn(),
}

// Simulates the bridge that the phone shell adds to the page.
beforeEach(() => {
  const methods = Object.keys(pluginMethods).map((name) => ({ name, rtype: 'promise' }))
  vi.stubGlobal('androidBridge', {})
  vi.stubGlobal('Capacitor', {
    getPlatform: () => 'android',
    PluginHeaders: [{ name: 'VoiceRecorder', methods }],
    nativePromise: (_: string, method: keyof typeof pluginMethods) => pluginMethods[method](),
  })
  pluginMethods.requestAudioRecordingPermission.mockResolvedValue({ value: true })
  pluginMethods.startRecording.mockResolvedValue({ value: true })
  return () => vi.unstubAllGlobals()
})

test('returns an AAC recording from the phone shell, or null if nothing was recorded', async () => {
  const recording = await startRecording(['audio/mp4'])
  pluginMethods.stopRecording.mockResolvedValueOnce({
    value: { recordDataBase64: btoa('\xff\xf1sound') },
  })
  const clip = await recording.stop()
  expect(clip?.type).toBe('audio/aac')
  expect(new Uint8Array(await clip!.arrayBuffer())).toEqual(
    Uint8Array.from('\xff\xf1sound', (byte) => byte.charCodeAt(0)),
  )
  pluginMethods.stopRecording.mockResolvedValueOnce({ value: {} })
  expect(await recording.stop()).toBeNull()
})

test('explains whether the phone shell denied the microphone or failed to start recording', async () => {
  pluginMethods.requestAudioRecordingPermission.mockResolvedValueOnce({ value: false })
  await expect(startRecording([])).rejects.toThrow('Không có quyền truy cập microphone!')
  pluginMethods.startRecording.mockRejectedValueOnce(new Error('ALREADY_RECORDING'))
  await expect(startRecording([])).rejects.toThrow('Không thể khởi động ghi âm!')
})

test('receives a recording from the browser in pieces, and joins them', async () => {
  connectMicrophone()
  vi.spyOn(MediaRecorder.prototype, 'start').mockImplementation(function (
    this: MediaRecorder,
    interval,
  ) {
    const data = new Blob(['first piece, '])
    if (interval) this.dispatchEvent(Object.assign(new Event('dataavailable'), { data }))
    Object.assign(this, { state: 'recording' })
  })
  const recording = await recordInBrowser(['audio/mp4'])
  const clip = await recording.stop()
  expect(await clip?.text()).toBe('first piece, sound')
})
