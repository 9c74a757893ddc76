import type { Translated } from './course'

interface Named {
  name: string
  description?: string | null
  translations?: Translated | null
}

/** The learner's own words for a record, where it has them. */
export const nameOf = ({ name, translations }: Named) => translations?.name || name
export const descriptionOf = ({ description, translations }: Named) =>
  translations?.description || description
