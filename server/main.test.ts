import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'

test('each port has its own database, and a server that doesn’t get its port opens none', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'servers-'))
  const start = (env: Record<string, string>) =>
    spawn(process.execPath, ['--import', import.meta.resolve('tsx'), resolve('server/main.ts')], {
      cwd: folder,
      env: { ...process.env, TSX_TSCONFIG_PATH: resolve('tsconfig.json'), ...env },
    })

  const first = start({ PORT: '0', DATABASE: '' })
  onTestFinished(async () => {
    first.kill()
    await once(first, 'exit')
    rmSync(folder, { recursive: true })
  })
  const [output] = await once(first.stdout, 'data')
  const [, port] = /localhost:(\d+)/.exec(String(output))!

  const [exitCode] = await once(start({ PORT: port!, DATABASE: 'second.sqlite' }), 'exit')
  expect(exitCode).toBe(1) // because the port is taken
  expect(readdirSync(folder)).toEqual(['.local'])
  expect(readdirSync(join(folder, '.local'))).toContain(`data-${port}.sqlite`)
})
