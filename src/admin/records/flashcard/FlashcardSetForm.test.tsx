import { cleanup, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { seeToast } from '@/testing/toasts'
import { FlashcardSetForm } from './FlashcardSetForm'
import { createAdminFlashcardSet, fetchAdminFlashcardSet } from './service'
import type { AdminFlashcardSet } from './types'

let server: ReturnType<typeof connectLocalServer>
const saved = vi.fn<(set: AdminFlashcardSet) => void>()
const failed = vi.fn<(failure: unknown) => void>()

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  saved.mockClear()
  failed.mockClear()
})

const open = (id?: number) =>
  renderAt(
    '/admin',
    <FlashcardSetForm id={id} onSuccess={saved} onError={failed} onCancel={vi.fn<() => void>()} />,
  )
const press = (name: string | RegExp) => screen.findByRole('button', { name })
const card = async (name: string) => within(await screen.findByRole('listitem', { name }))
const send = async () => screen.findByRole('button', { name: 'Gửi' })

/** What learners play. */
async function played(id: number) {
  const { data } = await apiClient.get<{
    data: {
      flashcard_vocabularies: { context: string; vocabulary: { word: string } }[]
      flashcard_sentences: unknown[]
    }
  }>(`/flashcards/${id}`)
  return data.data
}
const wordsOf = async (id: number) =>
  (await played(id)).flashcard_vocabularies.map(({ vocabulary }) => vocabulary.word)

test('learners get the words in their order, which a save without a change keeps', async () => {
  const user = open()
  const search = screen.getByLabelText('Tìm kiếm từ vựng')
  await user.type(search, 'tên{Enter}')
  await user.click(await press('Thêm name'))
  await user.clear(search)
  await user.type(search, 'morning')
  await user.click(await press('Thêm morning'))
  await user.click(await press('Thêm morning'))
  await seeToast('Từ vựng này đã được thêm vào bộ thẻ')
  await user.type((await card('name')).getByLabelText('Ngữ cảnh'), 'My name is Lan.')
  const order = (await card('name')).getByLabelText('Thứ tự')
  await user.clear(order)
  await user.type(order, '0')
  await user.click(await send())
  expect(order).toBeInvalid()
  expect(screen.queryByText('Tên bộ thẻ là bắt buộc')).toBeNull()
  await user.clear(order)
  await user.type(order, '3')

  await user.click(await send())
  await screen.findByText('Tên bộ thẻ là bắt buộc')
  expect(saved).not.toHaveBeenCalled()
  await user.type(screen.getAllByLabelText('Tên Bộ Thẻ *')[0]!, 'Hai từ')
  await user.click(await send())
  await waitFor(() => expect(saved).toHaveBeenCalledOnce())
  const { id } = saved.mock.calls[0]![0]
  expect(await wordsOf(id)).toEqual(['morning', 'name'])
})

test('a set keeps its order and contexts when it is saved untouched, and can be emptied', async () => {
  const fields = {
    name: 'Chào',
    vocabularies: [
      { id: 2, order: 5, context: 'B' },
      { id: 1, order: 2, context: 'A' },
    ],
  }
  const { data: set } = await createAdminFlashcardSet(fields as unknown as FormData)
  const before = await played(set.id)
  const user = open(set.id)
  await card('morning')
  await waitFor(async () => expect(await send()).toBeEnabled())
  await user.click(await send())
  await waitFor(() => expect(saved).toHaveBeenCalledOnce())
  const shown = ({ context, vocabulary }: (typeof before.flashcard_vocabularies)[number]) =>
    `${vocabulary.word}: ${context}`
  expect((await played(set.id)).flashcard_vocabularies.map(shown)).toEqual(
    before.flashcard_vocabularies.map(shown),
  )

  await user.selectOptions(screen.getByLabelText('Loại Flashcard *'), 'Câu')
  await user.click((await screen.findAllByRole('button', { name: /^Thêm / }))[0]!)
  await user.click(await send())
  await waitFor(() => expect(saved).toHaveBeenCalledTimes(2))
  expect(await played(set.id)).toMatchObject({
    flashcard_vocabularies: [],
    flashcard_sentences: [{ order: 1 }],
  })
  await user.click(await press('Xóa'))
  await user.click(await send())
  await waitFor(() => expect(saved).toHaveBeenCalledTimes(3))
  expect((await fetchAdminFlashcardSet(set.id)).data.sentences).toEqual([])
})

test('a card whose place was emptied comes last, and its set can be saved again', async () => {
  const fields = { name: 'Chào', vocabularies: [1, 2].map((id) => ({ id, order: id })) }
  const { data: set } = await createAdminFlashcardSet(fields as unknown as FormData)
  const [first, second] = await wordsOf(set.id)
  const user = open(set.id)
  await user.clear((await card(first!)).getByLabelText('Thứ tự'))
  await waitFor(async () => expect(await send()).toBeEnabled())
  await user.click(await send())
  await waitFor(() => expect(saved).toHaveBeenCalledOnce())
  expect(await wordsOf(set.id)).toEqual([second, first])

  // Older sets may have the place 0.
  const cards = server.store.table<{ id: number; flashcard_id: number; order: number }>(
    'flashcard_vocabularies',
  )
  cards.update(cards.find(({ flashcard_id }) => flashcard_id === set.id)!.id, { order: 0 })
  cleanup()
  open(set.id)
  expect((await card(second!)).getByLabelText('Thứ tự')).toBeValid()
})

test('what hasn’t loaded can’t be saved, and a refused save keeps what was entered', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const refusal = server.answer('/admin/flashcards/1', 500)
  const user = open(1)
  await screen.findByText('Không thể tải thông tin bộ thẻ ghi nhớ')
  expect(screen.queryByRole('button', { name: 'Gửi' })).toBeNull()
  refusal.mockRestore()

  open()
  await user.type((await screen.findAllByLabelText('Tên Bộ Thẻ *'))[0]!, 'Mới')
  await waitFor(async () => expect(await send()).toBeEnabled())
  server.answer('/admin/flashcards', 500)
  await user.click(await send())
  await waitFor(() => expect(failed).toHaveBeenCalledOnce())
  expect(screen.getAllByLabelText('Tên Bộ Thẻ *')[0]).toHaveValue('Mới')
})
