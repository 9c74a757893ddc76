import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import { ConversationForm } from './ConversationForm'
import { createAdminConversation, fetchAdminConversation } from './service'
import type { Conversation } from './types'
import { toFormData } from '@/api/forms'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const openForm = (id: number | null) => {
  const props = {
    onSuccess: vi.fn<(conversation: Conversation) => void>(),
    onCancel: vi.fn<() => void>(),
    errorText: 'Không thể lưu',
  }
  return {
    props,
    user: renderAt('/admin/conversations', <ConversationForm id={id} {...props} />),
  }
}
const getButton = (name: string) => screen.getByRole('button', { name })

test('fills in both role names of a new conversation, and keeps the entered values when a save fails', async () => {
  const { props, user } = openForm(null)
  await user.type(await screen.findByLabelText(/^Tiêu đề \*/, { selector: '[name]' }), 'At the zoo')
  await user.type(screen.getByPlaceholderText('Tiêu đề'), 'Ở sở thú')
  const refusal = server.replaceResponse('/admin/conversations', 500)
  await user.click(getButton('Tạo mới'))
  await waitForToast('Không thể lưu')
  refusal.mockRestore()
  await user.click(getButton('Tạo mới'))
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  expect(props.onSuccess.mock.calls[0]![0]).toMatchObject({
    title: 'At the zoo',
    role_a_name: 'App',
    role_b_name: 'User',
    order: 0,
    is_active: true,
    thumbnail: null,
    translations: { vi: { title: 'Ở sở thú' } },
  })
})

test('keeps a conversation’s other fields when its description is edited', async () => {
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
  const { props, user } = openForm(stored.id)
  expect(await screen.findByAltText('Thumbnail preview')).toHaveAttribute(
    'src',
    `http://localhost:3000/api/storage/${stored.thumbnail}`,
  )
  await user.type(screen.getByLabelText('Mô tả', { selector: '[name]' }), 'Two friends')
  await user.click(getButton('Cập nhật'))
  await waitFor(() => expect(props.onSuccess).toHaveBeenCalledOnce())
  const { data: saved } = await fetchAdminConversation(stored.id, '')
  const updated_at: unknown = expect.any(String)
  expect(saved).toEqual({ ...stored, description: 'Two friends', updated_at })
})

test('shows an error instead of the form when the conversation can’t be loaded', async () => {
  openForm(999)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu')
  expect(screen.queryByRole('button', { name: 'Cập nhật' })).toBeNull()
})
