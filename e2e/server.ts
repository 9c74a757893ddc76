import { spawn } from 'node:child_process'

/** Runs a Node.js command that starts the server, on a free port and with an empty database. */
export async function startServer(
  nodeArguments: string[],
  { dist, ...env }: Record<string, string> & { dist: string },
) {
  const settings = { NODE_ENV: 'production', PORT: '0', DATABASE: ':memory:', DIST: dist }
  const server = spawn(process.execPath, nodeArguments, {
    env: { ...process.env, ...settings, ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let output = ''
  const origin = await new Promise<string>((resolve, reject) => {
    server.stdout.on('data', (text) => {
      output += text
      const [address] = /http:\S+/.exec(output) ?? []
      if (address) resolve(address)
    })
    server.on('exit', (code) => reject(new Error(`The server ended with ${code}`)))
  })
  return { origin, readOutput: () => output, stop: () => server.kill() }
}
