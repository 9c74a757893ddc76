import { spawn } from 'node:child_process'
import { installPackages, run } from './install.mjs'

const isDevelopment = process.argv.includes('--dev')
// By default, build a client that uses the local server instead of the cloud services.
process.env.VITE_LOCAL_PLATFORM ??= 'true'

installPackages()
// To run several servers at the same time, set `DIST` to a different build folder for each.
process.env.DIST ||= 'dist'
if (!isDevelopment) {
  run('npx', ['vite', 'build', '--logLevel=warn', '--emptyOutDir', `--outDir=${process.env.DIST}`])
}

const server = spawn(
  process.execPath,
  ['--import', 'tsx', 'server/main.ts', ...(isDevelopment ? ['--dev'] : [])],
  { stdio: 'inherit' },
)
server.on('exit', (code) => process.exit(code ?? 0))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
