import { readFileSync, rmSync } from 'node:fs'
import { installChromium, installPackages, runTool } from './install.mjs'

const report = 'node_modules/.test-report.json'

installPackages()
installChromium()
const runCheck = (name, file, args) => {
  console.log(`\n${name}`)
  try {
    runTool(file, args)
    return true
  } catch {
    return false
  }
}

const checks = [
  runCheck('Types', 'typescript/bin/tsc', ['-b']),
  runCheck('Lint', 'oxlint/bin/oxlint', ['-c', 'oxlint.config.mjs']),
  runCheck('Format', 'oxfmt/bin/oxfmt', ['--check']),
]
let failed = checks.filter((hasPassed) => !hasPassed).length

rmSync(report, { force: true })
const reporters = ['--reporter=default', '--reporter=json', `--outputFile=${report}`]
const testsPass = runCheck('Tests', 'vitest/vitest.mjs', ['run', ...reporters])
const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
// If a test file can't be loaded, the report contains no failed test for it.
if (!testsPass) failed += Math.max(1, numFailedTests)

console.log(`\n${numPassedTests} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
