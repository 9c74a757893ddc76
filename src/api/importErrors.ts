import { toArray } from './responses'

/** Why an import has skipped a row. Some servers send only the text. */
export type ImportError = string | { message?: string | null } | null

/** Returns the first three reasons, each on its own line. */
export const joinImportErrors = (errors: ImportError[] | null | undefined) =>
  toArray(errors)
    .map((error) => (typeof error === 'string' ? error : error?.message))
    .filter(Boolean)
    .slice(0, 3)
    .join('\n')
