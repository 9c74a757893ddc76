import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { ConversationForm } from './ConversationForm'
import { createAdminConversation, fetchAdminConversation } from './service'
import type { Conversation } from './types'
import { toFormData } from '@/api/forms'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('admin')
})

const show = (id: number | null) => {
  const on = {
    onSuccess: vi.fn<(conversation: Conversation) => void>(),
    onError: vi.fn<(failure: unknown) => void>(),
    onCancel: vi.fn<() => void>(),
  }
  return { on, user: renderAt('/admin/conversations', <ConversationForm id={id} {...on} />) }
}
const press = (name: string) => screen.getByRole('button', { name })

test('a new conversation has names for both roles, and stays as typed when it is refused', async () => {
  const { on, user } = show(null)
  await user.type(await screen.findByLabelText(/^Tiêu đề \*/, { selector: '[name]' }), 'At the zoo')
  await user.type(screen.getByPlaceholderText('Tiêu đề'), 'Ở sở thú')
  const refusal = server.answer('/admin/conversations', 500)
  await user.click(press('Tạo mới'))
  await waitFor(() => expect(on.onError).toHaveBeenCalledOnce())
  refusal.mockRestore()
  await user.click(press('Tạo mới'))
  await waitFor(() => expect(on.onSuccess).toHaveBeenCalledOnce())
  expect(on.onSuccess.mock.calls[0]![0]).toMatchObject({
    title: 'At the zoo',
    role_a_name: 'App',
    role_b_name: 'User',
    order: 0,
    is_active: true,
    thumbnail: null,
    translations: { vi: { title: 'Ở sở thú' } },
  })
})

test('an edit changes only what was edited', async () => {
  const picture = new File(['picture'], 'zoo.png', { type: 'image/png' })
  const { data: stored } = await createAdminConversation(
    toFormData([
      ['title', 'At the zoo'],
      ['order', 7],
      ['is_active', false],
      ['thumbnail', picture],
      ['translations', '{"vi":{"title":"Ở sở thú"}}'],
    ]),
  )
  const { on, user } = show(stored.id)
  expect(await screen.findByAltText('Thumbnail preview')).toHaveAttribute(
    'src',
    `http://localhost:3000/api/storage/${stored.thumbnail}`,
  )
  await user.type(screen.getByLabelText('Mô tả', { selector: '[name]' }), 'Two friends')
  await user.click(press('Cập nhật'))
  await waitFor(() => expect(on.onSuccess).toHaveBeenCalledOnce())
  const { data: saved } = await fetchAdminConversation(stored.id, '')
  const updated_at: unknown = expect.any(String)
  expect(saved).toEqual({ ...stored, description: 'Two friends', updated_at })
})

test('one that can’t be loaded can’t be saved either', async () => {
  const { on } = show(999)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu')
  expect(on.onError).toHaveBeenCalledOnce()
  expect(screen.queryByRole('button', { name: 'Cập nhật' })).toBeNull()
})
