import { expect, it } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'

const app = createApp(openStore(':memory:'))

async function send(method: string, path: string, body?: object, token = '') {
  const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
  const response = await app.request(`/api${path}`, { method, headers, body: JSON.stringify(body) })
  return { status: response.status, body: await response.json() }
}
const signIn = async (email: string) =>
  (await send('POST', '/login', { email, password: 'password' })).body

it('stops administrators from deleting, disabling or demoting their own account', async () => {
  const { token, user } = await signIn('admin@example.com')
  const own = `/admin/users/${user.id}`
  const { name, email } = user
  const refused = [
    await send('DELETE', own, undefined, token),
    await send('POST', `${own}/toggle-active`, undefined, token),
    await send('POST', own, { name, email, role: 'user', is_active: '1' }, token),
  ]
  expect(refused.map(({ status }) => status)).toEqual([422, 422, 422])
  const renamed = { name: 'New', email, role: 'admin', is_active: '1' }
  expect((await send('POST', own, renamed, token)).status).toBe(200)
})

it('never reuses the id of a deleted account, and keeps the pages of its followers working', async () => {
  const admin = await signIn('admin@example.com')
  const register = (email: string) =>
    send('POST', '/register', { name: 'A', email, password: 'password' })
  const { token, user } = (await register('one@example.com')).body
  await send('POST', `/social/follow/${user.id}`, undefined, admin.token)
  await send('POST', '/courses/1/enroll', {}, token)
  await send('DELETE', `/admin/users/${user.id}`, undefined, admin.token)
  for (const page of ['following', 'feed']) {
    expect((await send('GET', `/social/${page}`, undefined, admin.token)).status, page).toBe(200)
  }
  expect((await register('two@example.com')).body.user.id).not.toBe(user.id)
  expect((await send('GET', '/user', undefined, token)).status).toBe(401)
})
