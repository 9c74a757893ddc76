/*
 * Tests the flashcard set form by using it as an admin would, against a local server that is
 * connected anew for each test. Most tests save through the form and then fetch the set again, so
 * they check what was stored and not just what the form shows. Some write to the server's store
 * directly or replace single responses, to reach states that the form can't produce itself. The
 * save button is disabled during a word search, which is why several tests wait for it.
 */
import { cleanup, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { newVocabulary, vocabularies } from '#server/language/vocabulary'
import { apiClient } from '@/api/client'
import { doubleClickInPlace } from '@/testing/doubleClick'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import { FlashcardSetForm } from './FlashcardSetForm'
import { createAdminFlashcardSet, fetchAdminFlashcardSet } from './service'
import type { AdminFlashcardSet } from './types'

let server: ReturnType<typeof connectLocalServer>
/**
 * Shared by all tests, so its calls are cleared before each one. Otherwise the call counts would
 * include the saves of earlier tests.
 */
const onSuccess = vi.fn<(set: AdminFlashcardSet) => void>()

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  onSuccess.mockClear()
})

/**
 * Without an id, the form creates a set. Returns the simulated user that the tests type and click
 * with.
 */
const openForm = (id?: number) =>
  renderAt(
    '/admin',
    <FlashcardSetForm
      id={id}
      onSuccess={onSuccess}
      errorText="Không thể lưu"
      onCancel={vi.fn<() => void>()}
    />,
  )
const findButton = (name: string | RegExp) => screen.findByRole('button', { name })
/**
 * Finds a chosen card by its `aria-label`. The search results are list items too, but have no such
 * label. The returned queries see only this card, which matters because each card has the same
 * field labels.
 */
const findCard = async (name: string) => within(await screen.findByRole('listitem', { name }))
const findSubmitButton = async () => screen.findByRole('button', { name: 'Gửi' })

/** Fetches a set as learners get it. */
async function fetchLearnerSet(id: number) {
  const { data } = await apiClient.get<{
    data: {
      flashcard_vocabularies: { context: string; vocabulary: { word: string } }[]
      flashcard_sentences: unknown[]
    }
  }>(`/flashcards/${id}`)
  return data.data
}
const fetchLearnerWords = async (id: number) =>
  (await fetchLearnerSet(id)).flashcard_vocabularies.map(({ vocabulary }) => vocabulary.word)

test('creates a set of words, which learners get in the entered order', async () => {
  const user = openForm()
  const search = screen.getByLabelText('Tìm kiếm từ vựng')
  // The Enter key must not submit the form. The search has to go on as if it had not been pressed.
  await user.type(search, 'tên{Enter}')
  await findButton('Thêm name')
  doubleClickInPlace(() => screen.getByRole('button', { name: 'Thêm name' }))
  await user.clear(search)
  await user.type(search, 'morning')
  await user.click(await findButton('Thêm morning'))
  // The double click on the first word must have added it once, without a second attempt that
  // triggers the warning.
  expect(screen.queryByText('Từ vựng này đã được thêm vào bộ thẻ')).toBeNull()
  const word = (await findButton('Thêm morning')).closest('li')!
  expect(within(word).getByRole('status')).toHaveTextContent('Đã thêm')
  // This time the word is already a card, so the click has to warn and add nothing.
  await user.click(await findButton('Thêm morning'))
  await waitForToast('Từ vựng này đã được thêm vào bộ thẻ')
  await user.type((await findCard('name')).getByLabelText('Ngữ cảnh'), 'My name is Lan.')
  // This element stays usable while the card changes its place, because the cards are keyed by id
  // and React moves their elements.
  const order = (await findCard('name')).getByLabelText('Thứ tự')
  await user.clear(order)
  await user.type(order, '0')
  // The order 0 is below the field's minimum of 1. The browser's own validation stops the
  // submission first, so the message about the missing name must not appear yet.
  await user.click(await findSubmitButton())
  expect(order).toBeInvalid()
  expect(screen.queryByText('Tên bộ thẻ là bắt buộc')).toBeNull()
  // The words were added as 1 and 2. With the order 3, "name" moves behind "morning", which is the
  // order expected at the end.
  await user.clear(order)
  await user.type(order, '3')

  await user.click(await findSubmitButton())
  await screen.findByText('Tên bộ thẻ là bắt buộc')
  expect(onSuccess).not.toHaveBeenCalled()
  // The translation editor has a field with the same label. The first match is the name field of
  // the form itself.
  await user.type(screen.getAllByLabelText('Tên Bộ Thẻ *')[0]!, 'Hai từ')
  await user.click(await findSubmitButton())
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  const { id } = onSuccess.mock.calls[0]![0]
  expect(await fetchLearnerWords(id)).toEqual(['morning', 'name'])
})

test('adds a sentence that was created in a dialog', async () => {
  const user = openForm()
  await user.selectOptions(screen.getByLabelText('Loại Flashcard *'), 'Câu')
  await user.click(await findButton('Tạo mới'))
  // The queries are limited to the dialog, because the button that opened it is also called "Tạo
  // mới".
  const dialog = within(screen.getByRole('dialog', { name: 'Tạo Câu Mới' }))
  // The star in the last pattern belongs to the required mark. It keeps the pattern from matching
  // the label of the English name as well.
  for (const label of [/^Tên câu tiếng Anh/, /IPA/, /^Tên câu \*/]) {
    await user.type(dialog.getByLabelText(label), 'snow')
  }
  await user.click(dialog.getByRole('button', { name: 'Tạo mới' }))
  await waitForToast('Câu đã được tạo thành công!')
  expect(screen.queryByRole('dialog')).toBeNull()
  // Creating the sentence only puts it into the search results, so it still has to be added.
  await user.click(await findButton('Thêm snow'))
  await findCard('snow')
})

test('keeps the order and context of cards that are not edited, and can remove all cards', async () => {
  // The orders have a gap and the list is not sorted, so a form that renumbered or mixed up the
  // cards could be noticed.
  const fields = {
    name: 'Chào',
    vocabularies: [
      { id: 2, order: 5, context: 'B' },
      { id: 1, order: 2, context: 'A' },
    ],
  }
  const { data: set } = await createAdminFlashcardSet(fields as unknown as FormData)
  const setBefore = await fetchLearnerSet(set.id)
  const user = openForm(set.id)
  await findCard('morning')
  // The button is disabled until the first word search has finished.
  await waitFor(async () => expect(await findSubmitButton()).toBeEnabled())
  await user.click(await findSubmitButton())
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  const describeCard = ({
    context,
    vocabulary,
  }: (typeof setBefore.flashcard_vocabularies)[number]) => `${vocabulary.word}: ${context}`
  // Nothing was edited, so the words must come back in the same order and with the same contexts
  // as before the save.
  expect((await fetchLearnerSet(set.id)).flashcard_vocabularies.map(describeCard)).toEqual(
    setBefore.flashcard_vocabularies.map(describeCard),
  )

  // Changing the type empties the set's cards, so the next save has to delete both words on the
  // server and store the sentence as the first card.
  await user.selectOptions(screen.getByLabelText('Loại Flashcard *'), 'Câu')
  await user.type(screen.getByLabelText('Tìm kiếm câu'), 'hanoi')
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Thêm / })).toHaveLength(1))
  await user.click(await findButton(/^Thêm /))
  await user.click(await findSubmitButton())
  await waitFor(() => expect(onSuccess).toHaveBeenCalledTimes(2))
  expect(await fetchLearnerSet(set.id)).toMatchObject({
    flashcard_vocabularies: [],
    flashcard_sentences: [{ order: 1 }],
  })
  // Removing the last card sends an empty list, which must delete the stored card rather than
  // leave it alone.
  await user.click(await findButton('Xóa'))
  await user.click(await findSubmitButton())
  await waitFor(() => expect(onSuccess).toHaveBeenCalledTimes(3))
  expect((await fetchAdminFlashcardSet(set.id)).data.sentences).toEqual([])
})

test('puts a card with an empty order last, and can save its set again', async () => {
  const fields = { name: 'Chào', vocabularies: [1, 2].map((id) => ({ id, order: id })) }
  const { data: set } = await createAdminFlashcardSet(fields as unknown as FormData)
  const [first, second] = await fetchLearnerWords(set.id)
  const user = openForm(set.id)
  // An empty order has to sort behind the 2 of the other card, so the two words swap places.
  await user.clear((await findCard(first!)).getByLabelText('Thứ tự'))
  await waitFor(async () => expect(await findSubmitButton()).toBeEnabled())
  await user.click(await findSubmitButton())
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  expect(await fetchLearnerWords(set.id)).toEqual([second, first])

  // Older sets may contain cards with the order 0.
  const cards = server.store.table<{ id: number; flashcard_id: number; order: number }>(
    'flashcard_vocabularies',
  )
  // Written directly into the store, because the form refuses an order below 1.
  cards.update(cards.find(({ flashcard_id }) => flashcard_id === set.id)!.id, { order: 0 })
  // Removes the first form from the page. Otherwise its cards and buttons would be found along
  // with those of the second one.
  cleanup()
  openForm(set.id)
  expect((await findCard(second!)).getByLabelText('Thứ tự')).toBeValid()
  const getRemoveButtons = () => screen.queryAllByRole('button', { name: 'Xóa' })
  // After the first removal, the button of the other card moves into first place, where the second
  // click could hit it. One card must be left.
  doubleClickInPlace(() => getRemoveButtons()[0]!)
  expect(getRemoveButtons()).toHaveLength(1)
})

test('also finds a word that is part of many others', async () => {
  // These words all contain "in" and are inserted after the word "in" itself, so they compete with
  // it for a place in the results.
  const newerWords = Array.from({ length: 50 }, (_, i) => `inside ${i}`)
  for (const word of ['in', ...newerWords]) {
    vocabularies(server.store).insert(newVocabulary({ word }))
  }
  const user = openForm()
  await user.type(screen.getByLabelText('Tìm kiếm từ vựng'), 'In')
  expect(await findButton('Thêm in')).toBeVisible()
  // The text is now "Ins", which still matches "inside 49" but no longer "in".
  await user.type(screen.getByLabelText('Tìm kiếm từ vựng'), 's') // no word is called "ins"
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Thêm in' })).toBeNull())
  expect(await findButton('Thêm inside 49')).toBeVisible()
})

test.each([
  ['can’t be loaded', 500, {}],
  ['doesn’t exist', 200, { data: null }],
])('shows the matches of a search if the word itself %s', async (_, status, body) => {
  const newestWords = Array.from({ length: 50 }, (_word, i) => `other ${i}`) // visible before the search
  for (const word of [...Array.from({ length: 25 }, () => 'inside'), ...newestWords]) {
    vocabularies(server.store).insert(newVocabulary({ word }))
  }
  // Only the lookup of the exact word is replaced. The general search still answers, and its 25
  // matches have to appear without an error message.
  server.replaceResponse('/vocabularies/word/in', status, body)
  const user = openForm()
  await user.type(screen.getByLabelText('Tìm kiếm từ vựng'), 'in')
  expect(await screen.findAllByRole('button', { name: 'Thêm inside' })).toHaveLength(25)
  expect(screen.queryByText('Không thể tải danh sách từ vựng')).toBeNull()
})

test('keeps the words of the last search when a search fails', async () => {
  const user = openForm()
  const search = screen.getByLabelText('Tìm kiếm từ vựng')
  await user.type(search, 'morning')
  await findButton('Thêm morning')
  // Replaced only after the first search has succeeded, so that there are results to keep. The
  // next letter starts the search that fails.
  server.replaceResponse('/admin/vocabularies', 500)
  await user.type(search, 's')
  await screen.findByText('Không thể tải danh sách từ vựng')
  expect(await findButton('Thêm morning')).toBeVisible()
})

test('shows no form when the set can’t be loaded, and keeps the entered values when a save fails', async () => {
  const refusal = server.replaceResponse('/admin/flashcards/1', 500)
  const user = openForm(1)
  await screen.findByText('Không thể tải thông tin bộ thẻ ghi nhớ')
  expect(screen.queryByRole('button', { name: 'Gửi' })).toBeNull()
  // Ends the replaced response, so that the second half of the test starts with a working server.
  refusal.mockRestore()

  openForm()
  await user.type((await screen.findAllByLabelText('Tên Bộ Thẻ *'))[0]!, 'Mới')
  await waitFor(async () => expect(await findSubmitButton()).toBeEnabled())
  // Replaced after the form is ready, so that only the save fails.
  server.replaceResponse('/admin/flashcards', 500)
  await user.click(await findSubmitButton())
  await waitForToast('Không thể lưu')
  expect(screen.getAllByLabelText('Tên Bộ Thẻ *')[0]).toHaveValue('Mới')
})
