import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { startServer } from './server'

declare module 'vitest' {
  export interface ProvidedContext {
    /** The folder of the built client. */
    dist: string
  }
}

/** Builds the client with the script behind `npm start`, and checks that the server starts. */
export default async function setup(project: TestProject) {
  const dist = mkdtempSync(join(tmpdir(), 'client-'))
  // If the script has to install packages, include the development packages: the build tool is one of them.
  const { stop } = await startServer(['scripts/start.mjs'], { dist, npm_config_include: 'dev' })
  stop()
  project.provide('dist', dist)
  return () => rmSync(dist, { recursive: true })
}
