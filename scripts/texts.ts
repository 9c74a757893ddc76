import { readFileSync, readdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, normalizePath } from 'vite'

const textsFolder = resolve('src/i18n')

/**
 * Reads the JSON files in a subfolder. The result has the same structure as the default export of
 * the subfolder's `index.ts`, which the client uses in development.
 */
const readTexts = (subfolder: string) =>
  Object.fromEntries(
    readdirSync(join(textsFolder, subfolder))
      .filter((file) => file.endsWith('.json'))
      .map((file) => [
        `./${file}`,
        JSON.parse(readFileSync(join(textsFolder, subfolder, file), 'utf8')),
      ]),
  )

/**
 * Writes the texts of each language to two JSON files, such as "vi-start" and "vi", and puts their
 * addresses into `src/i18n/files.ts`.
 */
export function texts(): Plugin {
  return {
    name: 'texts',
    apply: 'build',
    load(id) {
      if (id !== normalizePath(join(textsFolder, 'files.ts'))) return undefined
      const languages = readdirSync(textsFolder, { withFileTypes: true }).filter((entry) =>
        entry.isDirectory(),
      )
      const subfolders = languages.flatMap(({ name: language }) => [language, `${language}/start`])
      const properties = subfolders.map((subfolder) => {
        const fileReference = this.emitFile({
          type: 'asset',
          name: `${subfolder.replace('/', '-')}.json`,
          source: JSON.stringify(readTexts(subfolder)),
        })
        const key = `./${subfolder}/index.ts` // the same key as in development
        return `'${key}': import.meta.ROLLUP_FILE_URL_${fileReference}`
      })
      return `export const files = { ${properties.join()} }`
    },
  }
}
