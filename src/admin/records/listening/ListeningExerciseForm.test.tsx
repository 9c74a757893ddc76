import { act, cleanup, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { exercises } from '#server/exercises/listening'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { ListeningExerciseForm } from './ListeningExerciseForm'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const createHandlers = () => ({ onSuccess: vi.fn(), onError: vi.fn(), onCancel: vi.fn() })

test('requires a title, and passes the new exercise to onSuccess', async () => {
  const handlers = createHandlers()
  const user = renderAt('/', <ListeningExerciseForm {...handlers} />)
  await user.type(screen.getByPlaceholderText('Tiêu Đề'), 'Buổi sáng')
  await user.click(screen.getByRole('button', { name: 'Tạo' }))
  expect(await screen.findByText('Tiêu đề là bắt buộc')).toBeVisible()
  await user.type(screen.getByLabelText('Tiêu Đề *', { selector: '[name=title]' }), 'Morning')
  await user.click(screen.getByRole('button', { name: 'Tạo' }))
  await waitFor(() => expect(handlers.onSuccess).toHaveBeenCalledOnce())
  const { id } = handlers.onSuccess.mock.calls[0]![0]
  expect(exercises(server.store).get(id)).toMatchObject({
    title: 'Morning',
    duration_seconds: 0,
    level_id: null,
    is_active: true,
    translations: { vi: { title: 'Buổi sáng' } },
  })
})

test('keeps an exercise that is saved without an edit, and reports only the first of several failed loads', async () => {
  const handlers = createHandlers()
  const storedExercise = exercises(server.store).get(1)
  const offline = server.goOffline()
  renderAt('/', <ListeningExerciseForm id="1" {...handlers} />)
  await waitFor(() => expect(handlers.onError).toHaveBeenCalledOnce())
  offline.mockClear()
  await act(async () => void window.dispatchEvent(new Event('online')))
  expect(offline).toHaveBeenCalled()
  expect(handlers.onError).toHaveBeenCalledOnce()
  expect(screen.queryByRole('textbox')).toBeNull()
  offline.mockRestore()
  cleanup()
  const user = renderAt('/', <ListeningExerciseForm id="1" {...handlers} />)
  await user.click(await screen.findByRole('button', { name: 'Sửa' }))
  await waitFor(() => expect(handlers.onSuccess).toHaveBeenCalledOnce())
  expect(exercises(server.store).get(1)).toEqual({
    ...storedExercise,
    updated_at: expect.any(String),
  })
})
