import { beforeEach, expect, test, vi } from 'vitest'
import { startRecording } from './recorder'

const pluginMethods = {
  requestAudioRecordingPermission: vi.fn(),
  startRecording: vi.fn(),
  stopRecording: vi.fn(),
}

// The bridge as the phone shell puts it into the page.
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

test('the phone’s recorder gives an AAC clip, or nothing', async () => {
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

test('a refusal and a failure of the phone’s recorder each say why', async () => {
  pluginMethods.requestAudioRecordingPermission.mockResolvedValueOnce({ value: false })
  await expect(startRecording([])).rejects.toThrow('Không có quyền truy cập microphone!')
  pluginMethods.startRecording.mockRejectedValueOnce(new Error('ALREADY_RECORDING'))
  await expect(startRecording([])).rejects.toThrow('Không thể khởi động ghi âm!')
})
