import type { Plugin, Rolldown } from 'vite'

/** Scripts with a new name after a change in one page: its own, those of the route tables, and a few to spare. */
const maxRenamedFiles = 5

/** A file and all that name it, directly or through others: a new name in a file gives that one a new name too. */
function findRenamedFiles(file: string, chunks: Rolldown.OutputChunk[]) {
  const renamed = new Set([file])
  // What is added on the way is visited too.
  for (const name of renamed) {
    for (const { fileName, imports, dynamicImports } of chunks) {
      if (imports.includes(name) || dynamicImports.includes(name)) renamed.add(fileName)
    }
  }
  return [...renamed]
}

/** Fails the build when a change in one page would make every learner download much of the client again. */
export function stableNames(): Plugin {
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
