/*
 * Stores system settings as rows of key, type and value, and lets admins edit them one at a time
 * or many at once. Both ways look settings up by key, so a key must stay unique. The bulk route
 * changes values only; names, groups and switches go through the resource routes. Settings marked
 * as system can't be deleted.
 */
import { type Feature, Refusal, readBody, invalidFieldsError } from '../http'
import { addResource } from '../resource'
import type { Row } from '../store'

/**
 * The value has no fixed shape: the initial rows hold texts, numbers, booleans, a list and an
 * object. Code that reads a value must check it by itself.
 */
interface SystemConfig extends Row {
  key: string
  name: string
  value: unknown
  type: string
  description: string
  group: string
  is_public: boolean
  is_system: boolean
}

const initialConfigs: [group: string, key: string, name: string, type: string, value: unknown][] = [
  ['general', 'site_name', 'Site name', 'text', 'Ovelta Zaravav'],
  ['general', 'contact_email', 'Contact email', 'email', 'hello@example.com'],
  ['general', 'support_url', 'Support page', 'url', 'https://example.com/support'],
  ['general', 'maintenance', 'Maintenance mode', 'boolean', false],
  ['general', 'registration', 'Open registration', 'boolean', true],
  ['appearance', 'theme_color', 'Theme color', 'color', '#F5A046'],
  ['appearance', 'accent_color', 'Accent color', 'color', '#b45309'],
  ['appearance', 'logo', 'Logo', 'file', 'images/logo.png'],
  ['learning', 'daily_goal', 'Daily goal in minutes', 'number', 15],
  ['learning', 'review_size', 'Cards in a review', 'number', 20],
  ['learning', 'streak_rewards', 'Streak rewards', 'json', { 7: 10, 30: 50 }],
  ['learning', 'hints', 'Show hints', 'boolean', 'false'],
  ['ai', 'engine', 'Preferred engine', 'text', 'gemini'],
  ['ai', 'temperature', 'Temperature', 'number', 0.7],
  ['ai', 'retries', 'Retries', 'number', 0],
  ['ai', 'languages', 'Languages', 'json', ['vi', 'hi', 'id', 'th', 'ja', 'zh']],
  ['notifications', 'reminders', 'Daily reminders', 'boolean', true],
]

export const configs: Feature = {
  name: 'configs',

  seed(store) {
    const table = store.table<SystemConfig>('configs')
    for (const [group, key, name, type, value] of initialConfigs) {
      // Only the general group starts as system settings, and the same flag makes them public. The
      // other groups start private and can be deleted.
      const is_system = group === 'general'
      table.insert({
        group,
        key,
        name,
        type,
        value,
        description: '',
        is_public: is_system,
        is_system,
      })
    }
  },

  routes({ admin }, store) {
    const table = store.table<SystemConfig>('configs')
    const findByKey = (key: string) => table.find((config) => config.key === key)

    admin.post('/configs/bulk', async (c) => {
      const sent = (await readBody(c)).configs as Pick<SystemConfig, 'key' | 'value'>[]
      // Finds the ids of all keys before anything is written. An unknown key gets an undefined id,
      // and the check below then refuses the whole request, so a list with one wrong key changes
      // nothing.
      const changes = sent.map(({ key, value }) => ({ id: findByKey(key)?.id, value }))
      if (changes.some(({ id }) => !id))
        throw invalidFieldsError({ configs: ['Cấu hình không tồn tại'] })
      for (const { id, value } of changes) table.update(id!, { value })
      return c.json({ message: 'Đã lưu' })
    })
    addResource(admin, '/configs', table, {
      perPage: 15,
      search: ['key', 'name', 'description'],
      filters: ['group', 'is_public'],
      required: ['key', 'name'],
      switches: ['is_public', 'is_system'],
      // A new record has no old key, so its key is always checked. An edit that keeps
      // "theme_color" skips the check, since the lookup would find the record itself; changing it
      // to "logo" is refused while another setting has that key.
      deriveFields({ key }, old) {
        if (key !== old?.key && findByKey(key))
          throw invalidFieldsError({ key: ['Khóa này đã được sử dụng'] })
        return {}
      },
      // The form also sends this option, but the option isn't part of the record and mustn't be stored.
      saveSeparately: { force_system_update: () => {} },
      beforeDelete({ is_system }) {
        if (is_system) throw new Refusal(422, 'Không thể xóa cấu hình hệ thống')
      },
    })
  },
}
