/*
 * Runs the listening exercise form against a local server and compares the outcome with the
 * server's store. One test creates an exercise after a refused attempt. The other opens a stored
 * exercise during an outage, then saves it unchanged once the connection works again.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { exercises } from '#server/exercises/listening'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { toast } from '@/ui/toast'
import { ListeningExerciseForm } from './ListeningExerciseForm'

let server: ReturnType<typeof connectLocalServer>

// Each test gets its own server, so an exercise that one test saves doesn't reach the next.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const createProps = () => ({ onSuccess: vi.fn(), onCancel: vi.fn(), errorText: 'Có lỗi' })

test('requires a title, and passes the new exercise to onSuccess', async () => {
  const props = createProps()
  const user = renderAt('/', <ListeningExerciseForm {...props} />)
  // This placeholder belongs to the Vietnamese translation of the title. Filling it in doesn't
  // satisfy the required title, so the first submit is refused.
  await user.type(screen.getByPlaceholderText('Tiêu Đề'), 'Buổi sáng')
  await user.click(screen.getByRole('button', { name: 'Tạo' }))
  expect(await screen.findByText('Tiêu đề là bắt buộc')).toBeVisible()
  await user.type(screen.getByLabelText('Tiêu Đề *', { selector: '[name=title]' }), 'Morning')
  await user.click(screen.getByRole('button', { name: 'Tạo' }))
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  // The id comes from the exercise that `onSuccess` received. The duration was left empty and is
  // stored as 0, and the unselected level as null.
  const { id } = props.onSuccess.mock.calls[0]![0]
  expect(exercises(server.store).get(id)).toMatchObject({
    title: 'Morning',
    duration_seconds: 0,
    level_id: null,
    is_active: true,
    translations: { vi: { title: 'Buổi sáng' } },
  })
})

test('keeps an exercise that is saved without an edit, and reports only the first of several failed loads', async () => {
  const props = createProps()
  const showError = vi.spyOn(toast, 'error')
  const storedExercise = exercises(server.store).get(1)
  const offline = server.goOffline()
  renderAt('/', <ListeningExerciseForm id="1" {...props} />)
  await waitFor(() => expect(showError).toHaveBeenCalledOnce())
  // Forgets the earlier requests, so that the next check proves that the `online` event caused a
  // new one. The toast spy isn't cleared, because its count must stay at one.
  offline.mockClear()
  await act(async () => void window.dispatchEvent(new Event('online')))
  expect(offline).toHaveBeenCalled()
  expect(showError).toHaveBeenCalledOnce()
  expect(screen.queryByRole('textbox')).toBeNull()
  offline.mockRestore()
  // Removes the failed form, so that the next render loads the exercise from the start.
  cleanup()
  const user = renderAt('/', <ListeningExerciseForm id="1" {...props} />)
  await user.click(await screen.findByRole('button', { name: 'Sửa' }))
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  expect(exercises(server.store).get(1)).toEqual({
    ...storedExercise,
    updated_at: expect.any(String),
  })
})
