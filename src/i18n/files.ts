import type { Texts } from './translate'

/**
 * The texts of each language are two files: what the first pages say, and the rest. The build makes them files of
 * data and puts their addresses in the place of these functions (`scripts/texts.ts`), because some browsers never
 * ask again for a module that got lost.
 */
export const files: Record<string, string | (() => Promise<Texts>)> = import.meta.glob<Texts>(
  ['./*/index.ts', './*/start/index.ts'],
  { import: 'default' },
)
