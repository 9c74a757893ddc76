import { type Plugin, type Rolldown, build } from 'vite'
import { browsers } from './browsers.ts'

const chunksOf = (bundle: Rolldown.OutputBundle) =>
  Object.values(bundle).filter((file) => file.type === 'chunk')

/** Puts `src/app/early.ts` into the host page, and lets the browser compile the start beside the page. */
export function quickStart(api = '/api'): Plugin {
  return {
    name: 'quick-start',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle = {} }) {
        const texts = Object.keys(bundle).flatMap((file) => {
          const language = /^assets\/(\w+)-start-.*\.json$/.exec(file)?.[1]
          return language ? [[language, `/${file}`]] : []
        })
        const catalogue = chunksOf(bundle).find(({ name }) => name === 'catalogue')!
        const names = Object.fromEntries(texts) as Record<string, string>
        const early = { texts: names, fallback: names.vi, catalogue: `/${catalogue.fileName}`, api }
        const built = (await build({
          configFile: false,
          logLevel: 'warn',
          publicDir: false,
          resolve: { tsconfigPaths: true },
          define: { EARLY: JSON.stringify(early) },
          build: {
            write: false,
            target: browsers,
            rolldownOptions: { input: 'src/app/early.ts', output: { format: 'iife' } },
          },
        })) as Rolldown.RolldownOutput
        const script = `<script>${built.output[0].code.trim()}</script>`
        return html.replace('<!-- first requests -->', () => script)
      },
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const chunk of chunksOf(bundle)) {
          if (chunk.isEntry || chunk.name === 'catalogue') {
            chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
          }
        }
      },
    },
  }
}
