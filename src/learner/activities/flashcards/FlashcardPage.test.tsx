/*
 * Runs the flashcard page against a local server, with stubbed sounds, and drives it as a learner
 * would, by buttons and keys. The first test turns one card and switches its favorite; the second
 * goes through a whole lesson whose result is refused once. Both put their own set behind
 * `/flashcards/2` before they open the page, because the page loads its set when it renders. What
 * the server received or stored is checked at the end.
 */
import { act, screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { renderAt } from '@/testing/render'
import { stubSockets } from '@/testing/sockets'
import { stubSounds } from '@/testing/sound'
import { waitForToast } from '@/testing/toasts'
import type { StudiedItem } from '@/offline/lessonProgress'
import FlashcardPage from './FlashcardPage'

interface Progress {
  id: number
  lesson_id: number
  studied_items?: StudiedItem[]
}

const openSet = (address: string) =>
  renderAt(
    address,
    <Routes>
      <Route path="/flashcard/:flashcardId" element={<FlashcardPage />} />
    </Routes>,
  )

beforeEach(() => {
  // A response body can be read just once, so every call gets a new Response.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
})

/**
 * The card starts as a favorite, so the first press in the test is a removal.
 */
const card = { id: 7, is_favorite: true }
const word = {
  ...card,
  word: 'tea',
  word_vn: 'trà',
  example_vn: 'Tôi uống trà.',
  translations: { word: '茶', example: '我喝茶。' },
}
/**
 * Has the same titles as the word, so both rows can look for the buttons 'tea' and '茶'.
 */
const sentence = { ...card, name: 'tea', translate_vn: 'trà', translations: { name: '茶' } }
// The first item of each set is a deleted record.
test.each([
  ['vocabulary', '/favorite-vocabularies', { flashcard_vocabularies: [{}, { vocabulary: word }] }],
  ['sentence', '/favorite-sentences', { flashcard_sentences: [{}, { sentence }] }],
])(
  'turns a %s card to the learner’s language, and removes and adds the favorite',
  async (type, favoritesPath, items) => {
    const { replaceResponse, requests } = connectLocalServer()
    stubSounds()
    await signInAs('learner')
    replaceResponse('/flashcards/2', 200, { data: { id: 2, type, ...items } })
    const user = openSet('/flashcard/2')
    const press = async (name: string) => user.click(await screen.findByRole('button', { name }))
    const front = await screen.findByRole('button', { name: 'tea' })
    // One row turns the card with the space key, the other with a click, so both ways are covered.
    await (type === 'sentence' ? user.keyboard(' ') : user.click(front))
    await screen.findByRole('button', { name: '茶' })
    if (type === 'vocabulary') expect(screen.getByText('我喝茶。')).toBeVisible()

    const refusal = replaceResponse(favoritesPath, 422)
    await press('Bỏ yêu thích')
    // Wait until the refusal has been handled. Restoring the response earlier could let the first
    // removal succeed.
    await waitFor(() => expect(console.error).toHaveBeenCalled())
    refusal.mockRestore()
    await press('Bỏ yêu thích')
    await press('Thêm vào yêu thích')
    await screen.findByRole('button', { name: 'Bỏ yêu thích' })
    const favoriteRequests = requests.filter(({ path }) => path.startsWith(favoritesPath))
    expect(favoriteRequests.map(({ method }) => method)).toEqual(['DELETE', 'DELETE', 'POST'])
  },
)

test('keeps the lesson open if the server refuses its result, and sends all answers again after the next one', async () => {
  const { store, replaceResponse, requests } = connectLocalServer()
  const { players, spoken } = stubSounds()
  const microphone = connectMicrophone()
  stubSockets()
  await signInAs('learner')
  // These sentences have no audio, so their text is spoken instead of played from a file. The
  // empty `players` at the end confirms it.
  const flashcard_sentences = [7, 8].map((id) => ({ sentence: { id, name: `Sentence ${id}` } }))
  replaceResponse('/flashcards/2', 200, {
    data: { id: 2, name: 'Two', type: 'sentence', flashcard_sentences },
  })
  const user = openSet('/flashcard/2?lesson=11')
  const countProgressRequests = () =>
    requests.filter(({ path }) => path === '/lessons-progress').length

  await screen.findByRole('button', { name: 'Sentence 7' })
  act(() => void spoken[0]!.dispatchEvent(new Event('end')))
  const recordButton = screen.getByRole('button', { name: 'Bắt đầu ghi âm' })
  await waitFor(() => expect(recordButton).toBeEnabled())
  await user.click(recordButton)
  await waitFor(() => expect(microphone.isOpen).toBe(true))
  await user.click(recordButton)
  await waitFor(() => expect(recordButton.querySelector('.animate-spin')).not.toBeNull())
  expect(recordButton).toHaveAccessibleName('Dừng ghi âm')
  await user.click(screen.getByRole('button', { name: 'Thêm vào yêu thích' }))
  await screen.findByRole('button', { name: 'Bỏ yêu thích' })
  const refusal = replaceResponse('/lessons-progress', 422, { message: 'Bài học đã đóng' })
  await user.keyboard('1')
  await screen.findByRole('button', { name: 'Sentence 8' })
  expect(screen.getByRole('button', { name: 'Thêm vào yêu thích' })).toBeVisible()
  // The deck ignores an answer while it moves between cards, so let the move end before the next
  // key.
  await act(() => new Promise((resolve) => setTimeout(resolve, 600)))
  await user.keyboard('2')
  await waitForToast('Bài học đã đóng')
  // One request for two answers: the first answer alone sends nothing.
  expect(countProgressRequests()).toBe(1)
  expect(screen.getByRole('button', { pressed: true })).toHaveTextContent('Đã biết')
  refusal.mockRestore()
  // After an answer, the deck ignores further ones for 600 ms.
  await act(() => new Promise((resolve) => setTimeout(resolve, 700)))
  await user.keyboard('2')
  // The message counts the 2 cards, not the 3 answers.
  await screen.findByText('Bạn đã hoàn thành tất cả 2 thẻ ghi nhớ!')
  const recorded = store.table<Progress>('lesson_progresses').find((row) => row.lesson_id === 11)
  // The two answers of the refused result are kept, and the repeated answer to card 8 is added as
  // a third.
  expect(recorded?.studied_items?.map(({ id, status, type }) => `${type} ${id} ${status}`)).toEqual(
    ['sentence 7 unknown', 'sentence 8 known', 'sentence 8 known'],
  )
  expect(players).toEqual([])
})
