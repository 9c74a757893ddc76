import { registerPlugin } from '@capacitor/core'
import { MicrophoneFailure, type Recording } from './microphone'

const plugin = registerPlugin<{
  requestAudioRecordingPermission: () => Promise<{ value: boolean }>
  startRecording: () => Promise<unknown>
  stopRecording: () => Promise<{ value?: { recordDataBase64?: string } }>
}>('VoiceRecorder')

const mimeType = 'audio/aac'
const decodeBase64 = (base64: string) => Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0))

/** Starts recording, unless the user denies the microphone. Returns whether the user allows it. */
async function startIfAllowed() {
  const { value: isAllowed } = await plugin.requestAudioRecordingPermission()
  if (isAllowed) await plugin.startRecording()
  return isAllowed
}

export async function recordInShell(): Promise<Recording> {
  const isAllowed = await startIfAllowed().catch((cause: unknown) => {
    throw new MicrophoneFailure('Không thể khởi động ghi âm!', { cause })
  })
  if (!isAllowed) throw new MicrophoneFailure('Không có quyền truy cập microphone!')
  return {
    type: mimeType,
    async stop() {
      const { value } = await plugin.stopRecording()
      const data = value?.recordDataBase64
      return data ? new Blob([decodeBase64(data)], { type: mimeType }) : null
    },
    discard() {
      plugin
        .stopRecording()
        .catch((error: unknown) => console.error('Error stopping recording:', error))
    },
  }
}
