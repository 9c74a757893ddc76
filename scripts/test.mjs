import { readFileSync, rmSync } from 'node:fs'
import { installChromium, installPackages, run } from './install.mjs'

const report = 'node_modules/.test-report.json'

installPackages()
installChromium()
const runCheck = (name, command, args) => {
  console.log(`\n${name}`)
  try {
    run('npx', [command, ...args])
    return true
  } catch {
    return false
  }
}

const checks = [
  ...['client', 'worker', 'node'].map((project) =>
    runCheck(`Types: ${project}`, 'tsc', ['-p', `tsconfig.${project}.json`]),
  ),
  runCheck('Lint', 'oxlint', ['-c', 'oxlint.config.mjs']),
  runCheck('Format', 'oxfmt', ['--check']),
]
let failed = checks.filter((hasPassed) => !hasPassed).length

rmSync(report, { force: true })
const reporters = ['--reporter=default', '--reporter=json', `--outputFile=${report}`]
const testsPass = runCheck('Tests', 'vitest', ['run', ...reporters])
const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
// If a test file can't be loaded, the report contains no failed test for it.
if (!testsPass) failed += Math.max(1, numFailedTests)

console.log(`\n${numPassedTests} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
