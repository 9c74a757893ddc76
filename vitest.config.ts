import { fileURLToPath } from 'node:url'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const alias = {
  '@': here('src'),
  '#server': here('server'),
}

// Newer versions of Node.js have a `localStorage` of their own, which would hide the one of the tests' DOM.
const withoutWebStorage = '--no-experimental-webstorage'
const execArgv = process.allowedNodeEnvironmentFlags.has(withoutWebStorage)
  ? [withoutWebStorage]
  : []

export default defineConfig({
  test: {
    // The client logs each failure. Only those of failed tests are worth reading.
    silent: 'passed-only',
    projects: [
      {
        plugins: [react()],
        resolve: { alias },
        test: {
          name: 'unit',
          include: ['src/**/*.test.{ts,tsx}', 'worker/**/*.test.ts'],
          environment: 'happy-dom',
          environmentOptions: { happyDOM: { url: 'http://localhost:3000/' } },
          setupFiles: 'src/testing/setup.ts',
          execArgv,
          restoreMocks: true,
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
      {
        resolve: { alias },
        test: {
          name: 'server',
          include: ['server/**/*.test.ts'],
          restoreMocks: true,
          // Some tests start a process for each of several files, which takes 10 seconds on a busy machine.
          testTimeout: 300_000,
          hookTimeout: 60_000,
        },
      },
      {
        resolve: { alias },
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          globalSetup: 'e2e/globalSetup.ts',
          // Each step has its own, shorter timeout. The longest test takes a minute, and more on a busy machine.
          testTimeout: 300_000,
          expect: { poll: { timeout: 60_000 } },
          hookTimeout: 120_000,
        },
      },
    ],
  },
})
