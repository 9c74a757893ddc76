import type { Plugin, Rolldown } from 'vite'

/**
 * How many scripts may get new names after a change in one page: the page itself, the route tables,
 * and a few more.
 */
const maxRenamedFiles = 5

/**
 * Returns a file and all files that import it, directly or through others. They all get new names
 * when the file changes, because each file contains the names of its imports.
 */
function findRenamedFiles(file: string, chunks: Rolldown.OutputChunk[]) {
  const renamed = new Set([file])
  // The loop also visits names that are added while it runs.
  for (const name of renamed) {
    for (const { fileName, imports, dynamicImports } of chunks) {
      if (imports.includes(name) || dynamicImports.includes(name)) renamed.add(fileName)
    }
  }
  return [...renamed]
}

/**
 * Fails the build if a change in one page would rename many scripts, because all learners would
 * have to download them again.
 */
export function checkStableNames(): Plugin {
  return {
    name: 'stable-names',
    apply: 'build',
    generateBundle(_options, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const routeTables = chunks.filter(({ moduleIds }) =>
        moduleIds.some((id) => id.endsWith('/routes.tsx')),
      )
      for (const page of routeTables.flatMap(({ dynamicImports }) => dynamicImports)) {
        const renamed = findRenamedFiles(page, chunks)
        if (renamed.length > maxRenamedFiles) {
          const first = renamed.slice(0, maxRenamedFiles).join(', ')
          this.error(`A change in ${page} renames ${renamed.length} scripts: ${first}, …`)
        }
      }
    },
  }
}
