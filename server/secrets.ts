import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'

/** Lies beside the data and not in it, so that a copied database gives nothing away. */
const keyFile = '.local/secret.key'

let key: Buffer | undefined

function ownKey() {
  if (key) return key
  if (!existsSync(keyFile)) {
    mkdirSync('.local', { recursive: true })
    // Another process must never read half a key.
    const draft = `${keyFile}.${process.pid}`
    writeFileSync(draft, randomBytes(32), { mode: 0o600 })
    renameSync(draft, keyFile)
  }
  key = readFileSync(keyFile)
  return key
}

/** What the pages must get back, but nobody may read in the database. */
export function seal(text: string): string {
  const start = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', ownKey(), start)
  const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([start, cipher.getAuthTag(), sealed]).toString('base64')
}

/** Seals what a form sent, unless it is what was sealed already. */
export const sealNew = (text: string, old: string | null | undefined) =>
  text === old ? text : seal(text)

export function unseal(sealed: string): string {
  const bytes = Buffer.from(sealed, 'base64')
  const cipher = createDecipheriv('aes-256-gcm', ownKey(), bytes.subarray(0, 12))
  cipher.setAuthTag(bytes.subarray(12, 28))
  return Buffer.concat([cipher.update(bytes.subarray(28)), cipher.final()]).toString('utf8')
}
