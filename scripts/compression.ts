import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin } from 'vite'

const compress = promisify(brotliCompress)

/** Puts a copy beside each text file, smaller than a server makes one while a browser waits. */
export function compression(): Plugin {
  return {
    name: 'compression',
    apply: 'build',
    async writeBundle({ dir }, bundle) {
      const files = Object.keys(bundle).filter((name) => /\.(js|css|json)$/.test(name))
      await Promise.all(
        files.map(async (name) => {
          const path = join(dir!, name)
          await writeFile(`${path}.br`, await compress(await readFile(path)))
        }),
      )
    },
  }
}
