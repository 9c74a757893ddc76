import { expect, test } from 'vitest'
import { openStore } from '../store'
import { audiosOf, keepAudios, soundOf } from './recordings'

test('keeps, changes and removes a record’s recordings as its form sends them', () => {
  const store = openStore(':memory:')
  const record = { id: 7, audio: 'own.ogg' }
  const keep = keepAudios(store, 'Sentence')
  keep(record, [
    { voice_id: '1', is_default: '0', file: 'uploads/a.ogg' },
    { voice_id: '2', is_default: '1', file: 'uploads/b.ogg' },
    { is_default: '0' },
  ])
  const files = () => audiosOf(store, 'Sentence', 7).map(({ audio_url }) => audio_url)
  expect(files()).toEqual(['uploads/a.ogg', 'uploads/b.ogg'])
  expect(soundOf(store, 'Sentence', record)).toBe('uploads/b.ogg')

  const [first] = audiosOf(store, 'Sentence', 7)
  keep(record, [{ id: String(first!.id), voice_id: '3', is_default: '0' }])
  expect(audiosOf(store, 'Sentence', 7)).toMatchObject([
    { voice_id: 3, audio_url: 'uploads/a.ogg' },
  ])
  expect(soundOf(store, 'Sentence', record)).toBe('own.ogg')
  expect(soundOf(store, 'Sentence', { id: 7, audio: null })).toBe('uploads/a.ogg')
  keep(record, [])
  expect(files()).toEqual([])
})
