import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'

/** The key isn't stored in the database, so that a copy of the database doesn't reveal the secrets. */
const keyFile = '.local/secret.key'

let key: Buffer | undefined

function readKey() {
  if (key) return key
  if (!existsSync(keyFile)) {
    mkdirSync('.local', { recursive: true })
    // Write a temporary file first, so that another process never reads an incomplete key.
    const temporaryFile = `${keyFile}.${process.pid}`
    writeFileSync(temporaryFile, randomBytes(32), { mode: 0o600 })
    renameSync(temporaryFile, keyFile)
  }
  key = readFileSync(keyFile)
  return key
}

/** Encrypts a secret for the database. Passwords that no page shows again are hashed instead. */
export function encrypt(text: string): string {
  const iv = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', readKey(), iv)
  const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([iv, cipher.getAuthTag(), sealed]).toString('base64')
}

/** Encrypts a text, unless it is the stored value, which is encrypted already. */
export const encryptIfNew = (text: string, storedValue: string | null | undefined) =>
  text === storedValue ? text : encrypt(text)

/** Returns null if another key encrypted the secret, because the key file was lost or replaced. */
export function decrypt(sealed: string): string | null {
  const bytes = Buffer.from(sealed, 'base64')
  const cipher = createDecipheriv('aes-256-gcm', readKey(), bytes.subarray(0, 12))
  cipher.setAuthTag(bytes.subarray(12, 28))
  try {
    return Buffer.concat([cipher.update(bytes.subarray(28)), cipher.final()]).toString('utf8')
  } catch {
    return null
  }
}
