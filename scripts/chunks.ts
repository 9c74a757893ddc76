import { resolve } from 'node:path'
import { type Rolldown, normalizePath } from 'vite'

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** Returns the ids of a module and of everything it imports. */
export function collectImports(id: string, modules: Modules) {
  const ids = new Set([id])
  // The loop also visits ids that are added while it runs.
  for (const visitedId of ids)
    modules.getModuleInfo(visitedId)?.importedIds.forEach((imported) => ids.add(imported))
  return ids
}

/**
 * Groups files with everything they import. The returned function `includes` checks whether a
 * module belongs to the group, and `isShared` checks whether it is also imported from outside the
 * group.
 */
function createModuleGroup(...files: string[]) {
  const fileIds = files.map((file) => normalizePath(resolve(file)))
  let ids: Set<string> | undefined
  const includes = (id: string, modules: Modules) =>
    (ids ??= new Set(fileIds.flatMap((fileId) => [...collectImports(fileId, modules)]))).has(id)
  const isShared = (id: string, modules: Modules) =>
    includes(id, modules) &&
    modules.getModuleInfo(id)!.importers.some((importer) => !includes(importer, modules))
  return { includes, isShared }
}

const startModules = createModuleGroup('index.html')
const catalogueModules = createModuleGroup(
  'src/learner/catalog/CoursesPage.tsx',
  'src/app/chrome/LearnerButtons.tsx',
  'src/app/chrome/BottomNavigation.tsx',
)

const isLibrary = (id: string) => id.includes('node_modules')

/** Whether a module imports a library that the first page doesn't load. */
const importsExtraLibrary = (id: string, modules: Modules) =>
  [...collectImports(id, modules)].some((m) => isLibrary(m) && !startModules.includes(m, modules))

/**
 * Puts the modules of a folder into one file if several pages import them. Modules that import a
 * library are left out, so that only the pages that need the library load it.
 */
const shareFolder = (
  folder: RegExp,
  priority: number,
  file?: string,
): Rolldown.CodeSplittingGroup => ({
  name(id, modules) {
    const name = folder.exec(id)?.[1]
    return name && !importsExtraLibrary(id, modules) ? (file ?? name.replace('/', '-')) : null
  },
  debugName: String(folder),
  minShareCount: 2,
  priority,
})

/**
 * Decides which modules are built into the same file. On phones, many small files take longer to
 * load than a few large ones. Each file also contains the modules that its own modules import,
 * unless they belong to a file with a higher priority. So the lower layers have a higher priority.
 *
 * A file's name changes with its content, and then the names of all files that import it change,
 * too. Route tables contain the names of all page files. So modules that several pages share must
 * not be in the same file as a page or a route table. `stableNames.ts` checks this.
 */
export const chunks: Rolldown.CodeSplittingGroup[] = [
  {
    name: (id, modules) => (isLibrary(id) || startModules.isShared(id, modules) ? 'base' : null),
    debugName: 'base',
    tags: ['$initial'],
    priority: 6,
  },
  { name: 'start', tags: ['$initial'], priority: 5 },
  {
    name: (id, modules) =>
      id.includes('lucide-react') || catalogueModules.isShared(id, modules) ? 'common' : null,
    debugName: 'common',
    minShareCount: 2,
    priority: 4,
  },
  {
    name: 'catalogue',
    test: /\/(catalog\/CoursesPage|chrome\/(LearnerButtons|BottomNavigation))\.tsx$/,
    priority: 3,
  },
  { name: 'admin-frame', test: /\/admin\/console\/frame\//, priority: 3 },
  shareFolder(/\/src\/(api|offline|platform|records|session|ui)\//, 2, 'kit'),
  shareFolder(/\/src\/(learner\/activity-kit|admin\/(?:kit|records))\//, 1),
  shareFolder(/\/src\/((?:learner|admin)\/[\w-]+)\//, 0),
]
