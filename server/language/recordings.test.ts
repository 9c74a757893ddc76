import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import { listAudios, replaceAudios, findAudioUrl } from './recordings'

test('adds, changes and deletes recordings as the form sends them', () => {
  const store = openStore(':memory:')
  const record = { id: 7, audio: 'own.ogg' }
  const keep = replaceAudios(store, 'Sentence')
  keep(record, [
    { voice_id: '1', is_default: '0', file: 'uploads/a.ogg' },
    { voice_id: '2', is_default: '1', file: 'uploads/b.ogg' },
    { is_default: '0' },
  ])
  const files = () => listAudios(store, 'Sentence', 7).map(({ audio_url }) => audio_url)
  expect(files()).toEqual(['uploads/a.ogg', 'uploads/b.ogg'])
  expect(findAudioUrl(store, 'Sentence', record)).toBe('uploads/b.ogg')

  const [first] = listAudios(store, 'Sentence', 7)
  keep(record, [{ id: String(first!.id), voice_id: '3', is_default: '0' }])
  expect(listAudios(store, 'Sentence', 7)).toMatchObject([
    { voice_id: 3, audio_url: 'uploads/a.ogg' },
  ])
  expect(findAudioUrl(store, 'Sentence', record)).toBe('own.ogg')
  expect(findAudioUrl(store, 'Sentence', { id: 7, audio: null })).toBe('uploads/a.ogg')
  keep(record, [])
  expect(files()).toEqual([])
})

test.each([
  ['sentences', 'name', 'sentences?search=Snow'],
  ['vocabularies', 'word', 'vocabularies?keywords=Snow'],
])('generates no recording for %s that have an uploaded one', async (kind, field, list) => {
  const app = createApp(openStore(':memory:'))
  const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
  const signedIn = await app.request('/api/login', { method: 'POST', body: account })
  const { token } = await signedIn.json()
  const send = async (path: string, method = 'GET', body?: FormData) => {
    const headers = { Authorization: `Bearer ${token}` }
    return (await app.request(`/api/${path}`, { method, headers, body })).json()
  }
  const form = new FormData()
  form.set(field, 'Snow')
  form.set('audios[0][file]', new File(['sound'], 'a.mp3'))
  await send(`admin/${kind}`, 'POST', form)
  await send(`admin/${kind}/generate/all-${kind}`, 'POST')
  const [{ id, audio }] = (await send(list)).data
  expect(audio).toMatch(/^uploads/)
  form.delete('audios[0][file]')
  await send(`admin/${kind}/${id}`, 'POST', form)
  expect((await send(list)).data[0].audio).toBeNull()
})
