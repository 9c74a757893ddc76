import { accessSync, constants, existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

/** Returns whether a file or folder belongs to root, so that this user can't change it. */
function isLocked(path) {
  try {
    accessSync(path, constants.W_OK)
    return false
  } catch {
    return statSync(path).uid === 0
  }
}

/**
 * Ends the program if a start with `sudo` has left files that this user can't change. Otherwise, the build or the
 * database would fail with an error that doesn't say what to do.
 */
export function refuseFilesOfRoot(folders) {
  const lockedFolders = folders
    .filter(
      (folder) =>
        existsSync(folder) &&
        (isLocked(folder) ||
          // The server also starts without the uploads.
          readdirSync(folder).some((name) => name !== 'uploads' && isLocked(join(folder, name)))),
    )
    .join(' ')
  if (!lockedFolders) return
  console.error(`
Files in ${lockedFolders} belong to root, probably since a start with sudo.
Run this command, and then start again without sudo:

  sudo chown -R $(id -u) ${lockedFolders}
`)
  process.exit(1)
}
