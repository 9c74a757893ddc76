import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    origin: string
    /** The folder of the built client. */
    dist: string
  }
}

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as { port: number }
  probe.close()
  return port
}

/** Builds and starts the client as `npm start` does, on a port and with data of its own. */
export default async function setup(project: TestProject) {
  const port = await freePort()
  const dist = mkdtempSync(join(tmpdir(), 'client-'))
  const settings = {
    NODE_ENV: 'production',
    npm_config_include: 'dev', // or packages that it has to renew lose the build tool
    PORT: String(port),
    DATABASE: ':memory:',
    DIST: dist,
  }
  const server = spawn(process.execPath, ['scripts/start.mjs'], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  await new Promise<void>((resolve, reject) => {
    server.stdout.on('data', (text) => {
      if (String(text).includes(`localhost:${port}`)) resolve()
    })
    server.on('exit', (code) => reject(new Error(`The server ended with ${code}`)))
  })
  project.provide('origin', `http://localhost:${port}`)
  project.provide('dist', dist)
  return () => {
    server.kill()
    rmSync(dist, { recursive: true })
  }
}
