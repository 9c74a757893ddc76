import { readFileSync, rmSync } from 'node:fs'
import { installChromium, installPackages, run } from './install.mjs'

const report = 'node_modules/.test-report.json'

installPackages()
installChromium()
let failed = false
const step = (name, command, args) => {
  console.log(`\n${name}`)
  try {
    run('npx', [command, ...args])
  } catch {
    failed = true
  }
}

for (const project of ['client', 'worker', 'node']) {
  step(`Types: ${project}`, 'tsc', ['-p', `tsconfig.${project}.json`])
}
step('Lint', 'oxlint', ['-c', 'oxlint.config.mjs'])
step('Format', 'oxfmt', ['--check'])
rmSync(report, { force: true })
step('Tests', 'vitest', ['run', '--reporter=default', '--reporter=json', `--outputFile=${report}`])

const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
console.log(`\n${numPassedTests} passed, ${numFailedTests} failed`)
process.exitCode = failed ? 1 : 0
