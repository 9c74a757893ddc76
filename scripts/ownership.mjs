import { existsSync, lstatSync, readdirSync } from 'node:fs'
import { join } from 'node:path'

const belongsToRoot = (path) => lstatSync(path).uid === 0

const containsFilesOfRoot = (folder) =>
  belongsToRoot(folder) || readdirSync(folder).some((name) => belongsToRoot(join(folder, name)))

/**
 * A start with `sudo` leaves files that a later start without it can't change. The build or the database then fails with
 * an error that doesn't say what to do.
 */
export function explainFilesOfRoot(folders) {
  if (!process.getuid?.()) return // root can change all files, and Windows has no root
  const foldersOfRoot = folders.filter(existsSync).filter(containsFilesOfRoot).join(' ')
  if (!foldersOfRoot) return
  console.error(`
Files in ${foldersOfRoot} belong to root, probably since a start with sudo. If they have caused this error,
run this command, and then start again without sudo:

  sudo chown -R $(id -u) ${foldersOfRoot}
`)
}
