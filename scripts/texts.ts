import { readFileSync, readdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { Plugin } from 'vite'

const folder = resolve('src/i18n')

/** What the module of the same folder gives in development. */
const textsIn = (part: string) =>
  Object.fromEntries(
    readdirSync(join(folder, part))
      .filter((file) => file.endsWith('.json'))
      .map((file) => [`./${file}`, JSON.parse(readFileSync(join(folder, part, file), 'utf8'))]),
  )

/** Makes each language's texts two files of data, "vi-start" and "vi", which `src/i18n/files.ts` then names. */
export function texts(): Plugin {
  return {
    name: 'texts',
    apply: 'build',
    load(id) {
      if (id !== join(folder, 'files.ts')) return undefined
      const languages = readdirSync(folder, { withFileTypes: true }).filter((entry) =>
        entry.isDirectory(),
      )
      const addresses = languages
        .flatMap(({ name }) => [name, `${name}/start`])
        .map((part) => {
          const name = `${part.replace('/', '-')}.json`
          const file = this.emitFile({ type: 'asset', name, source: JSON.stringify(textsIn(part)) })
          return `'./${part}/index.ts': import.meta.ROLLUP_FILE_URL_${file}`
        })
      return `export const files = { ${addresses.join()} }`
    },
  }
}
