import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'

test('each port has its own database, and a server that doesn’t get its port opens none', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'servers-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  function start(env: Record<string, string>) {
    const options = ['--import', import.meta.resolve('tsx'), resolve('server/main.ts')]
    const server = spawn(process.execPath, options, {
      cwd: folder,
      env: { ...process.env, TSX_TSCONFIG_PATH: resolve('tsconfig.json'), ...env },
    })
    onTestFinished(async () => {
      if (server.kill()) await once(server, 'exit')
    })
    return server
  }

  const first = start({ PORT: '0', DATABASE: '' })
  const [output] = await once(first.stdout, 'data')
  const [, port] = /localhost:(\d+)/.exec(String(output))!

  // Browsers first look for localhost at its IPv6 address. Some machines have none.
  const ipv6Program = createServer().listen(0, '::1')
  onTestFinished(() => void ipv6Program.close())
  await once(ipv6Program, 'listening').catch(() => {})
  const ipv6Address = ipv6Program.address() as AddressInfo | null
  const takenPorts = [port!]
  if (ipv6Address) {
    expect((await fetch(`http://[::1]:${port}/api/user`)).status).toBe(401)
    takenPorts.push(String(ipv6Address.port))
  }
  const exits = await Promise.all(
    takenPorts.map((PORT) => once(start({ PORT, DATABASE: 'second.sqlite' }), 'exit')),
  )
  expect(exits.map(([exitCode]) => exitCode)).toEqual(takenPorts.map(() => 1))
  expect(readdirSync(folder)).toEqual(['.local'])
  expect(readdirSync(join(folder, '.local'))).toContain(`data-${port}.sqlite`)
})
