import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { trackSave } from '@/api/runningSaves'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import { wait } from '@/ui/action'
import { tasks } from '#server/exercises/tasks'
import { fetchAdminTask } from './service'
import { TaskForm } from './TaskForm'
import type { Task } from './types'

let server: ReturnType<typeof connectLocalServer>
const props = {
  onSuccess: vi.fn<(task: Task) => void>(),
  onCancel: vi.fn(),
  errorText: 'Không thể lưu',
}

beforeEach(async () => {
  vi.clearAllMocks()
  server = connectLocalServer()
  await signInAs('admin')
})

test('requires only a name for a new task, and keeps the entered values when a save fails', async () => {
  const user = renderAt('/', <TaskForm {...props} />)
  const save = screen.getByRole('button', { name: 'Gửi' })
  expect(save).toBeDisabled()
  await user.type(screen.getByLabelText('Tên *'), 'At the zoo')
  const refusal = server.replaceResponse('/admin/tasks', 500)
  await user.click(save)
  await waitForToast('Không thể lưu')
  refusal.mockRestore()
  await user.click(save)
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  expect(props.onSuccess.mock.calls[0]![0]).toMatchObject({
    name: 'At the zoo',
    description: '',
    order: 0,
    is_active: true,
    lesson_id: null,
    thumbnail: null,
  })
})

test('keeps a task’s other fields when its description is edited', async () => {
  const changes = { lesson_id: 5, order: 7, is_active: false, thumbnail: 'images/topic-1.webp' }
  tasks(server.store).update(1, changes)
  const { data: stored } = await fetchAdminTask(1)
  const user = renderAt('/', <TaskForm id={1} {...props} />)
  expect(await screen.findByAltText('Xem trước hình thu nhỏ')).toHaveAttribute(
    'src',
    expect.stringMatching(/topic-1\.webp$/),
  )
  await user.type(screen.getByPlaceholderText('Mô tả nhiệm vụ'), 'Two friends')
  await user.click(screen.getByRole('button', { name: 'Gửi' }))
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  const { data: saved } = await fetchAdminTask(1)
  const updated_at: unknown = expect.any(String)
  expect(saved).toEqual({ ...stored, description: 'Two friends', updated_at })
})

test('keeps what somebody else changes while the form is open, also after a save', async () => {
  const user = renderAt('/', <TaskForm id={1} {...props} />)
  const description = await screen.findByPlaceholderText('Mô tả nhiệm vụ')
  const save = screen.getByRole('button', { name: 'Gửi' })
  await user.clear(description)
  await user.type(description, 'Two friends')
  tasks(server.store).update(1, { name: 'At the zoo' })
  await user.click(save)
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  const saved = { name: 'At the zoo', description: 'Two friends' }
  expect(tasks(server.store).get(1)).toMatchObject(saved)

  tasks(server.store).update(1, { description: 'Three friends' })
  await user.click(save)
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledTimes(2))
  expect(tasks(server.store).get(1)).toMatchObject({ ...saved, description: 'Three friends' })
})

test('loads a task that is still being saved only after the save', async () => {
  const runningSave = createDeferred()
  trackSave(runningSave.promise, '/admin/tasks/1')
  renderAt('/', <TaskForm id={1} {...props} />)
  await wait(50)
  expect(screen.queryByLabelText('Tên *')).toBeNull()
  tasks(server.store).update(1, { name: 'At the zoo' })
  runningSave.resolve()
  expect(await screen.findByLabelText('Tên *')).toHaveValue('At the zoo')
})

test('shows an error instead of the form when the task can’t be loaded', async () => {
  renderAt('/', <TaskForm id={999} {...props} />)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải nhiệm vụ')
  expect(screen.queryByRole('button', { name: 'Gửi' })).toBeNull()
})
