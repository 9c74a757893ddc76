/*
 * Shortens the first load of the built app with a Vite plugin that works on the finished bundle.
 * One hook looks up the names of the text and catalogue files, compiles them into a small script
 * and places it inline in the host page. The other hook marks the chunks needed first. Both rely
 * on a chunk named "catalogue", and the first also on a preload link for the "base" file.
 */
import { type Plugin, type Rolldown, build } from 'vite'
import { browsers } from './browsers.ts'

const getChunks = (bundle: Rolldown.OutputBundle) =>
  Object.values(bundle).filter((file) => file.type === 'chunk')

const isCatalogue = ({ name }: Rolldown.OutputChunk) => name === 'catalogue'
/**
 * Lists only direct imports, followed by the chunk itself.
 */
const getFiles = ({ fileName, imports }: Rolldown.OutputChunk) => [...imports, fileName]

/**
 * Adds `src/app/early.ts` to the host page, and marks the first scripts so that the browser
 * compiles all their functions while loading.
 */
export function quickStart(api = '/api'): Plugin {
  return {
    name: 'quick-start',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle = {} }) {
        const texts = Object.keys(bundle).flatMap((file) => {
          // For example, `assets/vi-start-x.json` gives the language `vi` and the address
          // `/assets/vi-start-x.json`.
          const language = /^assets\/(\w+)-start-.*\.json$/.exec(file)?.[1]
          return language ? [[language, `/${file}`]] : []
        })
        // Files that the page already names are left out, as it requests them itself.
        const catalogueFiles = getFiles(getChunks(bundle).find(isCatalogue)!)
          .filter((file) => !html.includes(file))
          .map((file) => `/${file}`)
        const textFiles = Object.fromEntries(texts) as Record<string, string>
        const settings = {
          texts: textFiles,
          fallback: textFiles.vi,
          catalogue: catalogueFiles,
          api,
        }
        // Without `configFile: false`, this inner build would load the project's configuration.
        // The result stays in memory because it is only needed as text.
        const built = (await build({
          configFile: false,
          logLevel: 'warn',
          publicDir: false,
          resolve: { tsconfigPaths: true },
          define: { EARLY: JSON.stringify(settings) },
          build: {
            write: false,
            target: browsers,
            rolldownOptions: { input: 'src/app/early.ts', output: { format: 'iife' } },
          },
        })) as Rolldown.RolldownOutput
        const script = `<script>${built.output[0].code.trim()}</script>`
        // Request the largest file first, because it can use the connection that is already open.
        const [baseLink] = /<link rel="modulepreload"[^>]*\/base-[^>]*>/.exec(html)!
        // The replacement is a function because `replace` would otherwise interpret sequences such
        // as `$&` in the script's code.
        return html
          .replace(baseLink, '')
          .replace('<!-- first requests -->', () => `${baseLink}\n    ${script}`)
      },
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const chunks = getChunks(bundle)
        const firstFiles = chunks
          .filter((chunk) => chunk.isEntry || isCatalogue(chunk))
          .flatMap(getFiles)
        for (const chunk of chunks) {
          if (firstFiles.includes(chunk.fileName)) {
            // The mark has to be at the very top of the file to take effect.
            chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
          }
        }
      },
    },
  }
}
