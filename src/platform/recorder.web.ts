import { MicrophoneFailure, type Recording } from './microphone'

function openMicrophone(): Promise<MediaStream> {
  // Browsers hide it from pages that came over an insecure connection.
  if (!navigator.mediaDevices) throw new Error('Recording is not supported in this browser')
  return navigator.mediaDevices.getUserMedia({ audio: true }).catch((cause: unknown) => {
    throw new MicrophoneFailure('Không thể truy cập microphone!', { cause })
  })
}

/** The mean over the frequency bins; the analyser's own settings are the ones that the limits are made for. */
function meter(stream: MediaStream) {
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

export async function recordInBrowser(types: string[]): Promise<Recording> {
  const type = types.find((name) => window.MediaRecorder?.isTypeSupported(name))
  const isPossible = types.length ? type : window.MediaRecorder
  if (!isPossible) throw new Error('No supported audio format found')
  const stream = await openMicrophone()
  let levels: ReturnType<typeof meter> | undefined
  const release = () => {
    for (const track of stream.getTracks()) track.stop()
    void levels?.close()
    levels = undefined
  }

  try {
    const recorder = new MediaRecorder(stream, { mimeType: type })
    const parts: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data }) => parts.push(data))
    const ended = new Promise((resolve) => recorder.addEventListener('stop', resolve))
    recorder.start()
    const end = () => {
      if (recorder.state !== 'inactive') recorder.stop()
      release()
    }
    return {
      type: type ?? recorder.mimeType,
      level: () => (levels ??= meter(stream)).level(),
      async stop() {
        end()
        await ended
        // Not every recorder still knows its type by now.
        const clip = new Blob(parts, { type: type ?? parts[0]?.type })
        return clip.size ? clip : null
      },
      discard: end,
    }
  } catch (error) {
    release()
    throw error
  }
}
