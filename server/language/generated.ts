import { getRecordingPath, topics } from '../seed/curriculum'

/** Simulates text-to-speech: returns the recording of one of the initial sentences, whatever the text is. */
export const sampleRecording = (id: number) =>
  getRecordingPath('sentence', 1 + (id % topics.flatMap((topic) => topic.sentences).length))

/** Simulates the recording of a generated listening exercise. */
export const sampleExerciseRecording = getRecordingPath('exercise', 1)

export const markAsGenerated = (text: string) => `[AI] ${text}`
