import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { tasks } from '#server/exercises/tasks'
import { fetchAdminTask } from './service'
import { TaskForm } from './TaskForm'
import type { Task } from './types'

let server: ReturnType<typeof connectLocalServer>
const host = { onSuccess: vi.fn<(task: Task) => void>(), onError: vi.fn(), onCancel: vi.fn() }

beforeEach(async () => {
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('admin')
})

test('a new task needs nothing but a name, and stays as typed when it is refused', async () => {
  const user = renderAt('/', <TaskForm {...host} />)
  const save = screen.getByRole('button', { name: 'Gửi' })
  expect(save).toBeDisabled()
  await user.type(screen.getByLabelText('Tên *'), 'At the zoo')
  const refusal = server.answer('/admin/tasks', 500)
  await user.click(save)
  await waitFor(() => expect(host.onError).toHaveBeenCalledOnce())
  refusal.mockRestore()
  await user.click(save)
  await waitFor(() => expect(host.onSuccess).toHaveBeenCalledOnce())
  expect(host.onSuccess.mock.calls[0]![0]).toMatchObject({
    name: 'At the zoo',
    description: '',
    order: 0,
    is_active: true,
    lesson_id: null,
    thumbnail: null,
  })
})

test('an edit changes only what was edited', async () => {
  const changes = { lesson_id: 5, order: 7, is_active: false, thumbnail: 'images/topic-1.webp' }
  tasks(server.store).update(1, changes)
  const { data: stored } = await fetchAdminTask(1)
  const user = renderAt('/', <TaskForm id={1} {...host} />)
  expect(await screen.findByAltText('Xem trước hình thu nhỏ')).toHaveAttribute(
    'src',
    expect.stringMatching(/topic-1\.webp$/),
  )
  await user.type(screen.getByPlaceholderText('Mô tả nhiệm vụ'), 'Two friends')
  await user.click(screen.getByRole('button', { name: 'Gửi' }))
  await waitFor(() => expect(host.onSuccess).toHaveBeenCalledOnce())
  const { data: saved } = await fetchAdminTask(1)
  const updated_at: unknown = expect.any(String)
  expect(saved).toEqual({ ...stored, description: 'Two friends', updated_at })
})

test('a task that can’t be loaded can’t be saved either', async () => {
  renderAt('/', <TaskForm id={999} {...host} />)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải nhiệm vụ')
  expect(screen.queryByRole('button', { name: 'Gửi' })).toBeNull()
})
