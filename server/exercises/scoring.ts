import { randomUUID } from 'node:crypto'
import { gzipSync } from 'node:zlib'
import { upgradeWebSocket } from '@hono/node-server'
import { cors } from 'hono/cors'
import { findUserByToken } from '../accounts/accounts'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  invalidFieldsError,
  notFound,
} from '../http'
import type { Store } from '../store'

/**
 * A result of the simulated speech recognition. For any recording with sound, the recognized text is the expected one,
 * unless a test has set another result. Results are kept only in memory.
 */
interface Job {
  job_id: string
  status: 'queued' | 'processing' | 'completed' | 'failed'
  hypothesis: string
  score: number | null
  message?: string
}

/** A result that a test sets for all recordings of a learner, or only for those of one text. */
interface PresetResult {
  user_id: number
  reference_text?: string
  result: Partial<Job>
}

const basePath = '/scoring'

/**
 * Detects silence by compressing the file: silence compresses well in every format, but speech doesn't. Checks short
 * parts one by one, because most recordings end in silence.
 */
async function isSilent(file: File) {
  const clip = Buffer.from(await file.arrayBuffer())
  const partLength = 2048
  for (let start = 0; start === 0 || start + partLength <= clip.length; start += partLength) {
    const part = clip.subarray(start, start + partLength)
    if (gzipSync(part).length >= 0.7 * part.length) return false
  }
  return true
}

const presetResults = new WeakMap<Store, PresetResult[]>()

/** Returns the simulated result for a learner's recording of a text. */
export async function recognizeSpeech(store: Store, userId: number, text: string, file: File) {
  const preset = presetResults
    .get(store)
    ?.find(({ user_id, reference_text = text }) => user_id === userId && reference_text === text)
  const defaultResult = (await isSilent(file))
    ? { hypothesis: '', score: 0 }
    : { hypothesis: text, score: 90 }
  return { ...defaultResult, ...preset?.result } satisfies Partial<Job>
}

export const scoring: Feature = {
  name: 'scoring',

  routes({ site }, store) {
    const jobs = new Map<string, Job>()

    const requireUser = (c: Context) => {
      const user = findUserByToken(store, c.req.header('Authorization'))
      if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
      return user
    }

    site.post('/local/scores', async (c) => {
      const { id: user_id } = requireUser(c)
      const preset = { ...((await readBody(c)) as unknown as PresetResult), user_id }
      presetResults.set(store, [preset, ...(presetResults.get(store) ?? [])])
      return c.json({ message: 'ok' })
    })

    site.use(`${basePath}/api/*`, cors())

    site.post(`${basePath}/api/v1/score`, async (c) => {
      const { id } = requireUser(c)
      const { file, reference_text } = await readBody(c)
      if (!(file instanceof File) || !file.size)
        throw invalidFieldsError({ file: ['Thiếu bản ghi âm'] })
      const job: Job = {
        job_id: randomUUID(),
        status: 'completed',
        ...(await recognizeSpeech(store, id, String(reference_text ?? ''), file)),
      }
      jobs.set(job.job_id, job)
      return c.json(job)
    })

    site.get(`${basePath}/api/v1/transcribe/:id`, (c) => {
      requireUser(c)
      const job = jobs.get(c.req.param('id'))
      if (!job) throw notFound()
      return c.json({ ...job, text: job.hypothesis })
    })

    // Browsers can't send a token with a WebSocket request. The id is enough protection, because nobody can guess it.
    site.get(
      `${basePath}/ws/transcribe/:id`,
      upgradeWebSocket((c) => ({
        onOpen(_, socket) {
          const job = jobs.get(c.req.param('id')!)
          if (job) socket.send(JSON.stringify(job))
          else socket.close()
        },
      })),
    )
  },
}
