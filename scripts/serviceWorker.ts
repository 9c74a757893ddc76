import { createHash } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, type Rolldown, build } from 'vite'
import { browsers } from './browsers.ts'
import { collectImports } from './chunks.ts'
import { workerAddress } from '../src/platform/worker.ts'

type Bundle = Rolldown.OutputBundle

/**
 * Modules that the app needs when it starts without a network: the navigation bars, the catalogue,
 * and the toasts that report the missing network.
 */
const startModulePattern = /\/src\/(app\/chrome\/|ui\/Toaster|learner\/catalog\/CoursesPage)/

/** Every page that plays lessons imports this module. */
const lessonModule = resolve('src/learner/activity-kit/lessonAttempt.ts')

/** Returns the files of the given chunks and of everything they import, including style sheets. */
function collectFiles(bundle: Bundle, chunks: Rolldown.OutputChunk[]) {
  const files = new Set<string>()
  const add = (name: string) => {
    const file = bundle[name]
    if (files.has(name) || file?.type !== 'chunk') return
    files.add(name)
    file.viteMetadata?.importedCss.forEach((css) => files.add(css))
    file.imports.forEach(add)
  }
  for (const { fileName } of chunks) add(fileName)
  return files
}

/**
 * Lists all built files, the files for a start without a network, and the files of the lesson
 * pages.
 */
function createFileListConstants(bundle: Bundle, pluginContext: Rolldown.PluginContext) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const isStartChunk = ({ isEntry, moduleIds }: Rolldown.OutputChunk) =>
    isEntry || moduleIds.some((id) => startModulePattern.test(id))
  const textFiles = Object.keys(bundle).filter((name) => name.endsWith('.json'))
  const startFiles = new Set([...collectFiles(bundle, chunks.filter(isStartChunk)), ...textFiles])

  const isLessonPage = ({ facadeModuleId }: Rolldown.OutputChunk) =>
    facadeModuleId && collectImports(facadeModuleId, pluginContext).has(lessonModule)
  const lessonFiles = collectFiles(bundle, chunks.filter(isLessonPage))

  const toAddressesAsJson = (files: string[]) => JSON.stringify(files.map((file) => `/${file}`))
  return {
    BUILT_FILES: toAddressesAsJson(
      Object.keys(bundle).filter((name) => name.startsWith('assets/')),
    ),
    START_FILES: toAddressesAsJson([...startFiles]),
    LESSON_FILES: toAddressesAsJson([...lessonFiles].filter((file) => !startFiles.has(file))),
  }
}

/**
 * Returns a hash for the version of the client. The service worker's script contains this hash,
 * because browsers install a new service worker only if its script has changed.
 */
function hashVersion(bundle: Bundle, publicFiles: string[]) {
  const hash = createHash('sha256')
  for (const name of Object.keys(bundle).sort()) hash.update(name)
  for (const file of publicFiles) hash.update(readFileSync(file))
  return hash.digest('hex').slice(0, 16)
}

/** Builds the service worker as a single script. */
export function serviceWorker(): Plugin {
  return {
    name: 'service-worker',
    apply: 'build',
    async writeBundle({ dir }, bundle) {
      const folder = dir!
      const built = (await build({
        configFile: false,
        logLevel: 'warn',
        publicDir: false,
        resolve: { tsconfigPaths: true },
        define: createFileListConstants(bundle, this),
        build: {
          write: false,
          target: browsers,
          rolldownOptions: { input: 'worker/service-worker.ts', output: { format: 'iife' } },
        },
      })) as Rolldown.RolldownOutput
      const publicFiles = ['index.html', 'offline.html', 'manifest.json'].map((name) =>
        join(folder, name),
      )
      const script = `// ${hashVersion(bundle, publicFiles)}\n${built.output[0].code}`
      writeFileSync(join(folder, workerAddress), script)
    },
  }
}
