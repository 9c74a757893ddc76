/*
 * Starts real server processes in a temporary folder to check how they choose ports and database
 * files. Two small listeners occupy a port on IPv4 and one on IPv6; servers sent there must exit
 * with code 1 before they create a file. A third server gets a free port, and its output tells the
 * test which one.
 */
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
    // `kill` returns false if the process has already ended. Waiting then would never finish,
    // because its exit event is over.
    onTestFinished(async () => {
      if (server.kill()) await once(server, 'exit')
    })
    return server
  }

  /** Starts another program and returns its port. */
  async function takePort(address: string) {
    const program = createServer().listen(0, address)
    onTestFinished(() => void program.close())
    // Without IPv6, listening fails and `address()` returns null. The port is then undefined, and
    // the test leaves out the IPv6 case.
    await once(program, 'listening').catch(() => {})
    return (program.address() as AddressInfo | null)?.port
  }

  // Browsers first look for localhost at its IPv6 address. Some machines have none.
  const ipv6Port = await takePort('::1')
  const takenPorts = [await takePort('127.0.0.1'), ipv6Port].filter((port) => port !== undefined)
  // All servers start at the same time, because each needs seconds.
  const exits = takenPorts.map((takenPort) =>
    once(start({ PORT: String(takenPort), DATABASE: 'second.sqlite' }), 'exit'),
  )
  // The empty `DATABASE` makes the server use its default file name, which contains the port.
  const [output] = await once(start({ PORT: '0', DATABASE: '' }).stdout, 'data')
  const [, port] = /localhost:(\d+)/.exec(String(output))!
  if (ipv6Port) expect((await fetch(`http://[::1]:${port}/api/user`)).status).toBe(401)
  expect((await Promise.all(exits)).map(([exitCode]) => exitCode)).toEqual(takenPorts.map(() => 1))
  // A `second.sqlite` here would mean that a refused server had opened its database.
  expect(readdirSync(folder)).toEqual(['.local'])
  expect(readdirSync(join(folder, '.local'))).toContain(`data-${port}.sqlite`)
})
