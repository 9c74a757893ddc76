import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { doubleClickInPlace } from '@/testing/doubleClick'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { fetchAdminSentences } from './service'
import { SentenceForm } from './SentenceForm'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const getButton = (name: string) => screen.getByRole('button', { name })

test('creates a sentence with its translation and recordings', async () => {
  const onSuccess = vi.fn<(sentence: object) => void>()
  const user = renderAt(
    '/admin/sentences',
    <SentenceForm sentence={undefined} onSuccess={onSuccess} />,
  )
  await user.type(await screen.findByLabelText('Tên câu tiếng Anh *'), 'It rains.')
  await user.type(screen.getByLabelText(/IPA/), 'ɪt reɪnz')
  for (const name of ['wrong.ogg', 'one.ogg', 'two.ogg']) {
    await user.click(getButton('Add Audio'))
    await user.upload(
      screen.getAllByLabelText('File').at(-1)!,
      new File([name], name, { type: 'audio/ogg' }),
    )
  }
  doubleClickInPlace(() => getButton('Xóa audio 1'))
  await user.click(screen.getAllByLabelText('Default')[0]!)
  await user.click(screen.getAllByLabelText('Default')[1]!)
  await user.click(screen.getAllByLabelText('Voice')[0]!)
  await user.click(await screen.findByRole('option', { name: 'Taylor (neutral)' }))
  await user.type(screen.getByLabelText(/^Tên câu \*/), 'Trời mưa.')
  await user.click(getButton('Tạo mới'))

  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  const [sentence] = (await fetchAdminSentences()).data
  expect(onSuccess).toHaveBeenCalledWith(sentence)
  expect(sentence).toMatchObject({
    name: 'It rains.',
    translate_vn: 'Trời mưa.',
    is_active: true,
    audios: [
      { voice_id: 20, is_default: false },
      { voice_id: null, is_default: true },
    ],
  })
})

test('keeps fields that the form doesn’t show, and shows why the server refused a save', async () => {
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  const onSuccess = vi.fn<(sentence: object) => void>()
  const sentence = (await fetchAdminSentences({ search: 'Are you hungry' })).data[0]!
  const user = renderAt(
    '/admin/sentences',
    <SentenceForm sentence={{ ...sentence, is_active: false }} onSuccess={onSuccess} />,
  )
  const oldRecordings = within((await screen.findByText('Audio cũ:')).parentElement!)
  expect(oldRecordings.queryByText('Vietnamese:')).toBeNull()
  expect(screen.getByLabelText('Kích hoạt')).not.toBeChecked()

  const errors = { name: ['Đã có câu này'], ipa: 'Sai' }
  const refusal = server.replaceResponse(`/admin/sentences/${sentence.id}`, 422, { errors })
  await user.click(getButton('Cập nhật'))
  await waitFor(() => expect(alert).toHaveBeenLastCalledWith('Đã có câu này\nSai'))
  refusal.mockRestore()
  await user.click(getButton('Cập nhật'))
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  const { updated_at, ...savedFields } = onSuccess.mock.calls[0]![0] as Record<string, unknown>
  expect(updated_at).toBeTruthy()
  expect(savedFields).toEqual({ ...sentence, is_active: false })
})
