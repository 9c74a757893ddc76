import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'

const run = (command, args, env = {}) =>
  execFileSync(command, args, { stdio: 'inherit', env: { ...process.env, ...env } })

/**
 * Runs a program of an installed package, such as "vite/bin/vite.js". Windows can't start these
 * programs by their names, because `npm` and `npx` are scripts there.
 */
export const runTool = (file, args) => run(process.execPath, [`node_modules/${file}`, ...args])

/** Installs the packages, unless the installed ones match the lock file. */
export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const installed = 'node_modules/.installed-lock.json'
  if (existsSync(installed) && readFileSync(installed, 'utf8') === lock) return
  console.log('Installing packages…')
  // The build needs the development packages, even if `NODE_ENV` is "production".
  const args = ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error']
  const npm = process.env.npm_execpath // set by `npm start` and `npm test`
  if (npm) run(process.execPath, [npm, ...args])
  else run('npm', args)
  writeFileSync(installed, lock)
}

const which = (command) => {
  try {
    return execFileSync('which', [command], { encoding: 'utf8' }).trim()
  } catch {
    return undefined
  }
}

/**
 * Finds a browser for the tests. The headless shell comes first, because it runs them in half the
 * time.
 */
export const findChromium = () =>
  process.env.CHROMIUM ||
  ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']
    .map(which)
    .find(Boolean)

/**
 * Installs Chromium for the tests, as a system package if possible, or else with `playwright-core`.
 */
export function installChromium() {
  if (findChromium()) return
  console.log('Installing Chromium…')
  if (process.getuid?.() === 0 && which('apt-get')) {
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell'], {
      DEBIAN_FRONTEND: 'noninteractive',
    })
  } else {
    runTool('playwright-core/cli.js', ['install', 'chromium'])
  }
}
