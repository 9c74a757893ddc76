import { createHash } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, type Rolldown, build, normalizePath } from 'vite'
import { browsers } from './browsers.ts'
import { collectImports } from './chunks.ts'
import { workerAddress } from '../src/platform/worker.ts'

type Bundle = Rolldown.OutputBundle

/**
 * Modules that the app needs when it starts without a network: the navigation bars, the catalogue,
 * and the toasts that report the missing network.
 */
const startModulePattern = /\/src\/(app\/chrome\/|ui\/Toaster|learner\/catalog\/CoursesPage)/

/** The page that lists a course's lessons. */
const lessonListModule = normalizePath(resolve('src/learner/catalog/CourseDetailPage.tsx'))

/** Every page that plays lessons imports this module. */
const lessonAttemptModule = normalizePath(resolve('src/learner/activity-kit/lessonAttempt.ts'))

/** Returns the wanted chunks with everything they import, including style sheets. */
function collectFiles(bundle: Bundle, isWanted: (chunk: Rolldown.OutputChunk) => boolean) {
  const files = new Set<string>()
  const add = (name: string) => {
    const file = bundle[name]
    if (files.has(name) || file?.type !== 'chunk') return
    files.add(name)
    file.viteMetadata?.importedCss.forEach((css) => files.add(css))
    file.imports.forEach(add)
  }
  for (const file of Object.values(bundle))
    if (file.type === 'chunk' && isWanted(file)) add(file.fileName)
  return files
}

/** Returns the files that the app needs to start without a network. */
function findStartFiles(bundle: Bundle) {
  const chunkFiles = collectFiles(
    bundle,
    ({ isEntry, moduleIds }) => isEntry || moduleIds.some((id) => startModulePattern.test(id)),
  )
  const textsOfAllLanguages = Object.keys(bundle).filter((name) => name.endsWith('.json'))
  return new Set([...chunkFiles, ...textsOfAllLanguages])
}

const findLessonFiles = (bundle: Bundle, pluginContext: Rolldown.PluginContext) =>
  collectFiles(
    bundle,
    ({ facadeModuleId }) =>
      facadeModuleId === lessonListModule ||
      (facadeModuleId !== null &&
        collectImports(facadeModuleId, pluginContext).has(lessonAttemptModule)),
  )

/** Creates the constants with which the service worker is built. */
function createFileListConstants(bundle: Bundle, pluginContext: Rolldown.PluginContext) {
  const builtFiles = Object.keys(bundle).filter((name) => name.startsWith('assets/'))
  const startFiles = findStartFiles(bundle)
  const lessonFiles = [...findLessonFiles(bundle, pluginContext)]
  const toAddressesAsJson = (files: string[]) => JSON.stringify(files.map((file) => `/${file}`))
  return {
    BUILT_FILES: toAddressesAsJson(builtFiles),
    START_FILES: toAddressesAsJson([...startFiles]),
    LESSON_FILES: toAddressesAsJson(lessonFiles.filter((file) => !startFiles.has(file))),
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
      const versionComment = `// ${hashVersion(bundle, publicFiles)}` // triggers the update
      const script = `${versionComment}\n${built.output[0].code}`
      writeFileSync(join(folder, workerAddress), script)
    },
  }
}
