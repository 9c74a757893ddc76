import { resolve } from 'node:path'
import type { Rolldown } from 'vite'

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** A module with all that it imports. */
export function withImports(id: string, modules: Modules) {
  const ids = new Set([id])
  // What is added on the way is visited too.
  for (const known of ids)
    modules.getModuleInfo(known)?.importedIds.forEach((imported) => ids.add(imported))
  return ids
}

let start: Set<string> | undefined

/** Whether a module brings a library that isn't there from the start. */
function bringsLibrary(id: string, modules: Modules) {
  start ??= withImports(resolve('src/app/main.tsx'), modules)
  return [...withImports(id, modules)].some((m) => m.includes('node_modules') && !start!.has(m))
}

/** One file for the small pieces that pages share of a folder. Those that bring a library stay with the pages that use them. */
const shared = (folder: RegExp, priority: number, file?: string): Rolldown.CodeSplittingGroup => ({
  name(id, modules) {
    const name = folder.exec(id)?.[1]
    return name && !bringsLibrary(id, modules) ? (file ?? name.replace('/', '-')) : null
  },
  debugName: String(folder),
  minShareCount: 2,
  priority,
})

/**
 * Which files the browser fetches: a phone waits longer for many small ones than for their bytes. A file takes
 * along what its modules import, so the lower layers come first.
 */
export const chunks: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], priority: 5 },
  {
    name: 'catalogue',
    test: /\/(catalog\/CoursesPage|chrome\/(LearnerButtons|BottomNavigation))\.tsx$/,
    priority: 4,
  },
  { name: 'icons', test: /lucide-react/, minShareCount: 2, priority: 3 },
  shared(/\/src\/(api|offline|platform|records|session|ui)\//, 2, 'kit'),
  shared(/\/src\/(learner\/activity-kit|admin\/(?:kit|records))\//, 1),
  shared(/\/src\/((?:learner|admin)\/[\w-]+)\//, 0),
]
