import { MicrophoneFailure, type Recording } from './microphone'

function openMicrophone(): Promise<MediaStream> {
  // Browsers only provide `mediaDevices` to pages with a secure connection.
  if (!navigator.mediaDevices) throw new Error('Recording is not supported in this browser')
  return navigator.mediaDevices.getUserMedia({ audio: true }).catch((cause: unknown) => {
    throw new MicrophoneFailure('Không thể truy cập microphone!', { cause })
  })
}

/**
 * Milliseconds between the pieces in which a recording arrives. If Safari delivers it in one piece, transcription
 * services read only its first second.
 */
const pieceLength = 1000

/**
 * Measures the volume as the mean of all frequency bins. Don't change the analyser's settings,
 * because the volume limits of the lessons are based on them.
 */
function createLevelMeter(stream: MediaStream) {
  const context = new AudioContext()
  const analyser = context.createAnalyser()
  context.createMediaStreamSource(stream).connect(analyser)
  const bins = new Uint8Array(analyser.frequencyBinCount)
  return {
    level() {
      analyser.getByteFrequencyData(bins)
      return bins.reduce((sum, bin) => sum + bin, 0) / bins.length
    },
    close: () => context.close(),
  }
}

export async function recordInBrowser(acceptedTypes: string[]): Promise<Recording> {
  const supportedType = acceptedTypes.find((type) => window.MediaRecorder?.isTypeSupported(type))
  const acceptsAnyType = acceptedTypes.length === 0
  if (!window.MediaRecorder || !(acceptsAnyType || supportedType))
    throw new Error('No supported audio format found')
  const stream = await openMicrophone()
  let levelMeter: ReturnType<typeof createLevelMeter> | undefined
  const release = () => {
    for (const track of stream.getTracks()) track.stop()
    void levelMeter?.close()
    levelMeter = undefined
  }

  try {
    const recorder = new MediaRecorder(stream, { mimeType: supportedType })
    const chunks: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data }) => chunks.push(data))
    const stopEvent = new Promise((resolve) => recorder.addEventListener('stop', resolve))
    recorder.start(pieceLength)
    const endRecording = () => {
      if (recorder.state !== 'inactive') recorder.stop()
      release()
    }
    return {
      type: supportedType ?? recorder.mimeType,
      level: () => (levelMeter ??= createLevelMeter(stream)).level(),
      ended: stopEvent,
      async stop() {
        // Only `stop` and `discard` stop the recorder, so an inactive one has lost its microphone.
        const wasDisconnected = recorder.state === 'inactive'
        endRecording()
        if (wasDisconnected) return null // nobody could tell that the end of the clip is missing
        await stopEvent
        const recordedType = chunks[0]?.type // stopped recorders can lose their own `mimeType`
        const clip = new Blob(chunks, { type: supportedType ?? recordedType })
        return clip.size ? clip : null
      },
      discard: endRecording,
    }
  } catch (error) {
    release()
    throw error
  }
}
