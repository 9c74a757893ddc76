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

/** Builds the client as `npm start` does, and sees that it starts. */
export default async function setup(project: TestProject) {
  const dist = mkdtempSync(join(tmpdir(), 'client-'))
  // Without the packages for development, those that it has to renew lack the build tool.
  const { stop } = await startServer(['scripts/start.mjs'], { dist, npm_config_include: 'dev' })
  stop()
  project.provide('dist', dist)
  return () => rmSync(dist, { recursive: true })
}
