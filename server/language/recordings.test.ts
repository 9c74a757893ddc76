import { expect, test } from 'vitest'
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
