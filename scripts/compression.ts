import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin } from 'vite'

const compress = promisify(brotliCompress)

/**
 * Adds a compressed copy of each text file to the build. The strongest compression is too slow for
 * a server to run it for each request.
 */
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
