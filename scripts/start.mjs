import { spawn } from 'node:child_process'
import { installPackages, run } from './install.mjs'

const isDevelopment = process.argv.includes('--dev')
// Without a cloud project, the client uses the local server instead of the cloud services.
process.env.VITE_LOCAL_PLATFORM ??= 'true'

installPackages()
// Several servers can run at the same time if each has a build folder of its own.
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
