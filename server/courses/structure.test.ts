import { beforeAll, expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'

const app = createApp(openStore(':memory:'))
const tokens: Record<string, string> = {}

async function call(as: 'admin' | 'learner', method: string, path: string, body?: object) {
  const answer = await app.request(`/api${path}`, {
    method,
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${tokens[as]}` },
    ...(body && { body: JSON.stringify(body) }),
  })
  return answer.json()
}

beforeAll(async () => {
  for (const role of ['admin', 'learner'] as const) {
    const account = { email: `${role}@example.com`, password: 'password' }
    tokens[role] = (await call(role, 'POST', '/login', account)).token
  }
})

const add = async (path: string, fields: object) =>
  (await call('admin', 'POST', `/admin/${path}`, { order: '0', ...fields })).data

test('learners meet what administrators made, in its order and with the content of each lesson', async () => {
  const unit = await add('units', { course_id: 1, name: 'New unit' })
  const topic = await add('topics', { unit_id: unit.id, name: 'New topic' })
  const made = []
  for (const [type, content_id] of [
    ['task', 2],
    ['exam', ''],
    ['writing', 3],
  ]) {
    made.push(await add('lessons', { topic_id: topic.id, name: type, type, content_id }))
  }
  expect(made[2]).toMatchObject({
    order: 3,
    listening_exercise: { id: 3, title: 'Food and drinks' },
  })

  const lessons = async () => {
    const { data } = await call('learner', 'GET', '/courses/1')
    expect(data.units.at(-1)).toMatchObject({ name: 'New unit' })
    return data.units.at(-1).topics[0].lessons
  }
  expect(await lessons()).toMatchObject([{ task: { id: 2 } }, { name: 'exam' }, { order: 3 }])

  const order = made.toReversed().map(({ id }, i) => ({ id, order: i + 1 }))
  await call('admin', 'POST', `/admin/lessons/${topic.id}/reorder`, { lessons: order })
  await call('admin', 'POST', `/admin/lessons/${made[1].id}/active`, { is_active: false })
  expect(await lessons()).toMatchObject([{ type: 'writing' }, { type: 'task' }])

  await call('admin', 'DELETE', `/admin/units/${unit.id}`)
  expect((await call('admin', 'GET', `/admin/lessons?topic_id=${topic.id}`)).data).toEqual([])
})

test('a topic teaches what is attached to it', async () => {
  const topic = await add('topics', { unit_id: 1, name: 'Words' })
  const attach = (ids: number[]) =>
    call('admin', 'POST', `/admin/topics/${topic.id}/vocabularies`, { vocabulary_ids: ids })
  await attach([3, 5])
  await attach([5])
  await call('admin', 'DELETE', `/admin/topics/${topic.id}/vocabularies/3`)
  const taught = await call('learner', 'GET', `/topics/${topic.id}/study-list`)
  expect(taught.data.items).toMatchObject([{ type: 'vocabulary', data: { id: 5 } }])
})
