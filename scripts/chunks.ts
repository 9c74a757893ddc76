import { resolve } from 'node:path'
import type { Rolldown } from 'vite'

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** A module with all that it imports. */
export function collectImports(id: string, modules: Modules) {
  const ids = new Set([id])
  // What is added on the way is visited too.
  for (const visitedId of ids)
    modules.getModuleInfo(visitedId)?.importedIds.forEach((imported) => ids.add(imported))
  return ids
}

/** These files with all that they import, and which of it other files import too. */
function createModuleGroup(...files: string[]) {
  let ids: Set<string> | undefined
  const includes = (id: string, modules: Modules) =>
    (ids ??= new Set(files.flatMap((file) => [...collectImports(resolve(file), modules)]))).has(id)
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

/** Whether a module brings a library that isn't there from the start. */
const importsExtraLibrary = (id: string, modules: Modules) =>
  [...collectImports(id, modules)].some((m) => isLibrary(m) && !startModules.includes(m, modules))

/** One file for the small pieces that pages share of a folder. Those that bring a library stay with the pages that use them. */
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
 * Which files the browser fetches: a phone waits longer for many small ones than for their bytes. A file takes
 * along what its modules import, so the lower layers come first.
 *
 * A file's name changes with its content, and so do the names of all that import it. So what pages share never lies
 * in one file with a page or a route table, which names every page's file; `stableNames` holds that.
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
