import { recording, topics } from '../seed/curriculum'

/** Simulates text-to-speech by returning the recording of any initial sentence. */
export const sampleRecording = (id: number) =>
  recording('sentence', 1 + (id % topics.flatMap((topic) => topic.sentences).length))

export const markAsGenerated = (text: string) => `[AI] ${text}`
