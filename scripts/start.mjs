import { installPackages, runTool } from './install.mjs'
import { explainFilesOfRoot } from './ownership.mjs'

const isDevelopment = process.argv.includes('--dev')
// By default, build a client that uses the local server instead of the cloud services.
process.env.VITE_LOCAL_PLATFORM ??= 'true'
// To run several servers at the same time, set `DIST` to a different build folder for each.
process.env.DIST ||= 'dist'

try {
  installPackages()
  if (!isDevelopment) {
    const outDir = `--outDir=${process.env.DIST}`
    runTool('vite/bin/vite.js', ['build', '--logLevel=warn', '--emptyOutDir', outDir])
  }
  await import('tsx') // lets Node.js import TypeScript
  await import('../server/main.ts')
} catch (error) {
  console.error(error)
  explainFilesOfRoot(['node_modules', process.env.DIST, '.local'])
  process.exit(1)
}
