/** A recording under way. The microphone is taken until it is stopped or discarded. */
export interface Recording {
  type: string
  /** How loud it is right now, from 0 to 255; absent where the platform doesn't tell. */
  level?: () => number
  /** Gives what was recorded, or null when that is nothing. */
  stop: () => Promise<Blob | null>
  discard: () => void
}

/** There is no recording, and the message tells the learner why. Its cause is for the log. */
export class MicrophoneFailure extends Error {
  override name = 'MicrophoneFailure'
}

/** What to tell the learner when there is no recording. */
export const microphoneMessage = (failure: unknown, otherwise = 'Không thể truy cập microphone!') =>
  failure instanceof MicrophoneFailure ? failure.message : otherwise
