import { recording, topics } from '../seed/curriculum'

/** Stands in for the machines that speak and write: speech is any of the sentences we have, texts are marked. */
export const spoken = (id: number) =>
  recording('sentence', 1 + (id % topics.flatMap((topic) => topic.sentences).length))

export const written = (text: string) => `[AI] ${text}`
