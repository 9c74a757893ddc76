import type { Texts } from './translate'

/**
 * Each language has two bundles: one for the texts of the first pages, and one for all others. The
 * build replaces these functions with the addresses of JSON files (`scripts/texts.ts`). This is
 * necessary because some browsers never request a module again after its response was lost.
 */
export const files: Record<string, string | (() => Promise<Texts>)> = import.meta.glob<Texts>(
  ['./*/index.ts', './*/start/index.ts'],
  { import: 'default' },
)
