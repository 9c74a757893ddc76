import type { Translated } from './course'

interface Named {
  name: string
  description?: string | null
  translations?: Translated | null
}

/** Returns the name in the learner's language if the record is translated. */
export const nameOf = ({ name, translations }: Named) => translations?.name || name
export const descriptionOf = ({ description, translations }: Named) =>
  translations?.description || description
