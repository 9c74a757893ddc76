/** A running recording. It uses the microphone until `stop` or `discard` is called. */
export interface Recording {
  type: string
  /**
   * Returns the current volume, from 0 to 255. Undefined if the platform can't measure the volume.
   */
  level?: () => number
  /**
   * Resolves when the recording ends, also if the microphone was disconnected. Undefined if the
   * platform doesn't report that.
   */
  ended?: Promise<unknown>
  /**
   * Resolves to the recorded sound. Resolves to null if nothing was recorded, if the microphone was disconnected
   * during the recording, or if its permission was withdrawn.
   */
  stop: () => Promise<Blob | null>
  discard: () => void
}

/** A failed recording. The message is for the learner, and the cause is for the log. */
export class MicrophoneFailure extends Error {
  override name = 'MicrophoneFailure'
}

/** Returns the message for a learner whose recording failed. */
export const microphoneErrorMessage = (
  failure: unknown,
  otherwise = 'Không thể truy cập microphone!',
) => (failure instanceof MicrophoneFailure ? failure.message : otherwise)
