/*
 * Seeds the store with voices for each gender and gives administrators statistics and a managed
 * list of them. Seed and routes share the `voices` table. A voice's row doesn't hold its number of
 * recordings: the statistics, the responses and the check before deletion count them by `voice_id`
 * each time, so the number can't become outdated.
 */
import { type Feature, Refusal } from '../http'
import { addResource } from '../resource'
import { audios } from './recordings'
import type { Row } from '../store'

interface Voice extends Row {
  name: string
  gender: string
  accent: string
  is_active: boolean
}

const accents = ['American', 'British', 'Australian', 'Irish']
const names: Record<string, string[]> = {
  female: ['Anna', 'Emma', 'Grace', 'Hannah', 'Lily', 'Olivia', 'Ruby', 'Sophie'],
  male: ['Adam', 'Ben', 'Daniel', 'Henry', 'Jack', 'Liam', 'Oliver', 'Thomas'],
  neutral: ['Alex', 'Robin', 'Sam', 'Taylor'],
}

export const voices: Feature = {
  name: 'voices',

  seed(store) {
    const table = store.table<Voice>('voices')
    for (const [gender, people] of Object.entries(names)) {
      for (const [i, name] of people.entries()) {
        // Both values depend on the position within the gender, which restarts at 0. Accents
        // repeat after four, so Olivia at 5 is British. Position 4 is inactive: Lily and Jack, but
        // no neutral voice, because that list ends at 3.
        const accent = accents[i % accents.length]!
        table.insert({ name, gender, accent, is_active: i % 5 !== 4 })
      }
    }
  },

  routes({ admin }, store) {
    const table = store.table<Voice>('voices')
    const countRecordings = ({ id }: Voice) =>
      audios(store).filter((audio) => audio.voice_id === id).length

    // Registered before the resource, because Hono tries routes in order and a route for a single
    // voice could take `stats` as an id.
    admin.get('/voices/stats', (c) => {
      const count = (test: (voice: Voice) => boolean) => table.filter(test).length
      const countByGender = (gender: string) => count((voice) => voice.gender === gender)
      return c.json({
        total: table.all().length,
        active: count((voice) => voice.is_active),
        inactive: count((voice) => !voice.is_active),
        with_audios: count((voice) => countRecordings(voice) > 0),
        without_audios: count((voice) => countRecordings(voice) === 0),
        by_gender: {
          male: countByGender('male'),
          female: countByGender('female'),
          neutral: countByGender('neutral'),
        },
      })
    })
    addResource(admin, '/voices', table, {
      paging: 'top',
      perPage: 15,
      search: ['name'],
      filters: ['gender', ['is_active', 'active']],
      required: ['name', 'gender'],
      switches: ['is_active'],
      defaults: () => ({ accent: '' }),
      toResponse: (voice) => ({ ...voice, audios_count: countRecordings(voice) }),
      beforeDelete(voice) {
        if (countRecordings(voice)) throw new Refusal(422, 'Giọng đọc đang được sử dụng')
      },
    })
  },
}
