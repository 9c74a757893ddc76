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

it('refuses a second account whose email address differs only in capitals or spaces', async () => {
  const { token } = await signIn('admin@example.com')
  const save = (path: string, email: string) =>
    send('POST', path, { name: 'A', email, password: 'password', is_active: '1' }, token)
  const { id } = (await save('/admin/users', 'New@example.com ')).body.data
  expect((await signIn('new@example.com')).user.id).toBe(id)

  expect((await save('/admin/users', 'NEW@example.com')).body.errors).toHaveProperty('email')
  expect((await save(`/admin/users/${id}`, 'Learner@example.com')).status).toBe(422)
  expect((await save(`/admin/users/${id}`, 'new@example.com')).status).toBe(200)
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

it('no longer counts a deleted account as a learner of its courses', async () => {
  const admin = await signIn('admin@example.com')
  const countLearners = async () => {
    const { body } = await send('GET', '/admin/courses/2/enrollment-stats', undefined, admin.token)
    return body.total_students
  }
  const account = { name: 'A', email: 'three@example.com', password: 'password' }
  const { token, user } = (await send('POST', '/register', account)).body
  await send('POST', '/courses/2/enroll', {}, token)
  expect(await countLearners()).toBe(1)
  await send('DELETE', `/admin/users/${user.id}`, undefined, admin.token)
  expect(await countLearners()).toBe(0)
})

it('creates only one account when two requests with the same address arrive together', async () => {
  const { token } = await signIn('admin@example.com')
  const create = async () => {
    const form = new FormData()
    const avatar = new File([new Uint8Array(100_000)], 'a.png')
    const account = { name: 'A', email: 'twice@example.com', password: 'password', avatar }
    for (const [name, value] of Object.entries(account)) form.set(name, value)
    const headers = { Authorization: `Bearer ${token}` }
    return (await app.request('/api/admin/users', { method: 'POST', headers, body: form })).status
  }
  expect(new Set(await Promise.all([create(), create()]))).toEqual(new Set([201, 422]))
})

it('finds a user by a complete address, but no other address that ends with it', async () => {
  const { token } = await signIn('admin@example.com')
  const search = async (text: string) => {
    const path = `/admin/coins/wallets?search=${encodeURIComponent(text)}`
    const { data } = (await send('GET', path, undefined, token)).body
    return data.map(({ user }: { user: { email: string } }) => user.email)
  }
  expect(await search('r1@example.com ')).toEqual([])
  expect(await search('learner1@example.com ')).toEqual(['learner1@example.com'])
  expect(await search('Nguyễn An ')).toEqual(['learner1@example.com'])
})
