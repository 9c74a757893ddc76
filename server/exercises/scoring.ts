import { randomUUID } from 'node:crypto'
import { gzipSync } from 'node:zlib'
import { upgradeWebSocket } from '@hono/node-server'
import { cors } from 'hono/cors'
import { findUserByToken } from '../accounts/accounts'
import { type Feature, Refusal, type Request, readBody, invalidFields, notFound } from '../http'
import type { Store } from '../store'

/**
 * Stands in for the service that transcribes and scores what learners say: it hears the reference text in
 * every sound and nothing in silence, unless a test has set another result. Nothing of it is stored.
 */
interface Job {
  job_id: string
  status: 'queued' | 'processing' | 'completed' | 'failed'
  hypothesis: string
  score: number | null
  message?: string
}

/** A result for whatever one learner says, or for one reference text alone. */
interface Script {
  user_id: number
  reference_text?: string
  result: Partial<Job>
}

const base = '/scoring'

/**
 * Recorded silence repeats itself, whatever its format; a voice leaves nothing to compress. A clip mostly ends in
 * silence, so each part of it is heard by itself.
 */
async function isSilent(file: File) {
  const clip = Buffer.from(await file.arrayBuffer())
  const length = 2048
  for (let start = 0; start === 0 || start + length <= clip.length; start += length) {
    const part = clip.subarray(start, start + length)
    if (gzipSync(part).length >= 0.7 * part.length) return false
  }
  return true
}

const scripts = new WeakMap<Store, Script[]>()

/** How one learner's recording of a text turns out. */
export async function scoreSpeech(store: Store, userId: number, text: string, file: File) {
  const script = scripts
    .get(store)
    ?.find(({ user_id, reference_text = text }) => user_id === userId && reference_text === text)
  const heard = (await isSilent(file))
    ? { hypothesis: '', score: 0 }
    : { hypothesis: text, score: 90 }
  return { ...heard, ...script?.result } satisfies Partial<Job>
}

export const scoring: Feature = {
  name: 'scoring',

  routes({ site }, store) {
    const jobs = new Map<string, Job>()

    const speakerOf = (c: Request) => {
      const user = findUserByToken(store, c.req.header('Authorization'))
      if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
      return user
    }

    site.post('/local/scores', async (c) => {
      const { id: user_id } = speakerOf(c)
      const script = { ...((await readBody(c)) as unknown as Script), user_id }
      scripts.set(store, [script, ...(scripts.get(store) ?? [])])
      return c.json({ message: 'ok' })
    })

    site.use(`${base}/api/*`, cors())

    site.post(`${base}/api/v1/score`, async (c) => {
      const { id } = speakerOf(c)
      const { file, reference_text } = await readBody(c)
      if (!(file instanceof File) || !file.size) throw invalidFields({ file: ['Thiếu bản ghi âm'] })
      const job: Job = {
        job_id: randomUUID(),
        status: 'completed',
        ...(await scoreSpeech(store, id, String(reference_text ?? ''), file)),
      }
      jobs.set(job.job_id, job)
      return c.json(job)
    })

    site.get(`${base}/api/v1/transcribe/:id`, (c) => {
      speakerOf(c)
      const job = jobs.get(c.req.param('id'))
      if (!job) throw notFound()
      return c.json({ ...job, text: job.hypothesis })
    })

    // A browser's socket carries no token; the job's id can't be guessed.
    site.get(
      `${base}/ws/transcribe/:id`,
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
