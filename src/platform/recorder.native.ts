import { registerPlugin } from '@capacitor/core'
import { MicrophoneFailure, type Recording } from './microphone'

const plugin = registerPlugin<{
  requestAudioRecordingPermission: () => Promise<{ value: boolean }>
  startRecording: () => Promise<unknown>
  stopRecording: () => Promise<{ value?: { recordDataBase64?: string } }>
}>('VoiceRecorder')

const type = 'audio/aac'
const decodeBase64 = (base64: string) => Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0))

export async function recordInShell(): Promise<Recording> {
  try {
    const { value: isAllowed } = await plugin.requestAudioRecordingPermission()
    if (!isAllowed) throw new MicrophoneFailure('Không có quyền truy cập microphone!')
    await plugin.startRecording()
  } catch (cause) {
    if (cause instanceof MicrophoneFailure) throw cause
    throw new MicrophoneFailure('Không thể khởi động ghi âm!', { cause })
  }
  return {
    type,
    async stop() {
      const { value } = await plugin.stopRecording()
      const data = value?.recordDataBase64
      return data ? new Blob([decodeBase64(data)], { type }) : null
    },
    discard() {
      plugin
        .stopRecording()
        .catch((error: unknown) => console.error('Error stopping recording:', error))
    },
  }
}
