/*
 * Tests the whole page against a local server, from choosing a mode to the summary. Sounds, toasts
 * and `window.fetch` are replaced before each test, and a learner is signed in. The tests then
 * change single server responses and check what the learner sees, which toasts appear and which
 * requests the server received. They cover scoring, playback and recording, failed loading and the
 * ways out of the page.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { stubBackButton } from '@/testing/backButton'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { currentAddress, renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import { toast } from '@/ui/toast'
import QuickLearningPage from './QuickLearningPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  stubSounds()
  vi.spyOn(toast, 'info').mockImplementation(() => {})
  vi.spyOn(toast, 'warning').mockImplementation(() => {})
  // Stands in for downloads of recordings. Each call creates a new `Response`, because a response
  // body can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
  await signInAs('learner')
})

/**
 * The address names a lesson, which the page needs for recording a result. Without it, finishing a
 * batch would send no progress.
 */
const openPage = () =>
  renderAt(
    '/quick-learning/1?lesson=9',
    <Routes>
      <Route path="/quick-learning/:topicId" element={<QuickLearningPage />} />
    </Routes>,
  )
const studyListPath = '/topics/1/study-list'

test('leaves skipped items out of the accuracy, and records each batch', async () => {
  const words = ['tea', 'milk', 'rice', 'soup'].map((word, id) => ({
    type: 'vocabulary',
    data: { id, word },
  }))
  server.replaceResponse(studyListPath, 200, { data: { items: words } })
  const user = openPage()
  // The study time is measured with this clock. It stands at 0 when the batch starts and moves
  // only when the test sets it.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0)
  const chooseWords = async () =>
    user.click(await screen.findByRole('button', { name: /^Từ vựng/ }))
  await chooseWords()
  /** Types without clicking first: the field of each new item has the focus. */
  const answerItem = async (text: string) => {
    const field = screen.getByRole('textbox')
    await user.keyboard(`${text}{Enter}`)
    expect(field).toBeDisabled()
    await user.keyboard('{Enter}')
  }
  // The first Enter is pressed in an empty field. It must show the message and leave the item
  // open, so that "tea" can still be answered.
  await user.click(await screen.findByRole('textbox'))
  await user.keyboard('{Enter}')
  expect(toast.info).toHaveBeenCalledWith('Vui lòng nhập câu trả lời')
  // Case, outer spaces and the final full stop must not matter, so " Tea." counts as correct for
  // "tea".
  await answerItem(' Tea.')
  await answerItem('water')
  // The third item, "rice", is skipped.
  await user.click(screen.getByRole('button', { name: 'Bỏ qua' }))
  // This is 65 seconds in milliseconds: the summary shows it as 01:05, and the server stores 65.
  clock.mockReturnValue(65_000)
  await answerItem('soup')
  // Two of three answers are correct: "tea" and "soup", but not "water" for "milk". If the skipped
  // item counted, the result would be 50%.
  expect(await screen.findByText('67%')).toBeVisible()
  expect(screen.getByText(/Thời gian/)).toHaveTextContent('01:05')
  const getRequests = (text: string) => server.requests.filter(({ path }) => path.includes(text))
  await waitFor(() => expect(getRequests('/lessons-progress')).toHaveLength(1))
  const results = server.store.table<{ id: number; study_time: number }>('lesson_progresses')
  expect(results.all().at(-1)?.study_time).toBe(65)

  await user.click(screen.getByRole('button', { name: 'Bài tiếp theo' }))
  await chooseWords()
  // The second batch is skipped completely. With no answers, the accuracy must be 0%, and the
  // batch is still recorded.
  for (const _ of words) await user.click(await screen.findByRole('button', { name: 'Bỏ qua' }))
  await screen.findByText('0%')
  expect(getRequests('/study-list?method=vocabulary')).toHaveLength(2)
  await waitFor(() => expect(getRequests('/lessons-progress')).toHaveLength(2))
})

test('plays a recording from its own URL if the audio proxy doesn’t have it, until the learner speaks', async () => {
  const { players } = stubSounds()
  // The 404 makes the player fall back to the recording's own URL.
  vi.mocked(window.fetch).mockImplementation(async () => new Response('', { status: 404 }))
  const full_url = 'https://media.example/tea.mp3'
  const data = { id: 1, word: 'tea', audios: [{ full_url }] }
  server.replaceResponse(studyListPath, 200, { data: { items: [{ type: 'vocabulary', data }] } })
  const user = openPage()
  await user.click(await screen.findByRole('button', { name: /^Từ vựng/ }))
  await waitFor(() => expect(players.map(({ src }) => src)).toEqual([full_url]))
  await user.keyboard('{Control>} {/Control}') // stops the sound
  expect(players.map(({ isSilenced }) => isSilenced)).toEqual([true])
  // Starts the sound again with a second player, so that there is something to silence when
  // recording begins.
  await user.keyboard('{Control>} {/Control}')
  const microphone = connectMicrophone()
  // A double click must still end with an open microphone.
  await user.dblClick(screen.getByRole('button', { name: 'Record (Alt + R)' }))
  // Otherwise, the microphone would record the answer.
  expect(players.map(({ isSilenced }) => isSilenced)).toEqual([true, true])
  await waitFor(() => expect(microphone.isOpen).toBe(true))
  // Playing the sound while recording closes the microphone and creates the third player.
  await user.keyboard('{Control>} {/Control}')
  expect([microphone.isOpen, players.length]).toEqual([false, 3])
})

test('keeps showing the topic’s name when an automatic reload fails', async () => {
  // Marks the response as a cached copy, so the page shows the topic's name from it and a later
  // reload can fail.
  const cachedTopic = vi
    .spyOn(server.app, 'fetch')
    .mockImplementation(() =>
      Response.json(
        { data: { id: 1, name: 'Bữa sáng' } },
        { headers: { [cachedResponseHeader]: 'true' } },
      ),
    )
  const user = openPage()
  expect(await screen.findByText('Bữa sáng')).toBeInTheDocument()
  cachedTopic.mockRestore()
  server.goOffline()
  fireEvent(window, new Event('online'))
  // Gives the reload that the "online" event triggers time to fail. The checks below would
  // otherwise pass before anything had happened.
  await act(() => new Promise((done) => setTimeout(done, 50)))
  expect(screen.getByText('Bữa sáng')).toBeInTheDocument()
  expect(toast.info).not.toHaveBeenCalled()

  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Đóng' }))
  expect(currentAddress()).toBe('/lessons')
})

test('shows a demo topic and demo items only when loading fails, and never records their results', async () => {
  // An empty list is a valid response: it leads to a warning and back to the mode dialog, not to
  // demo items.
  const emptyList = server.replaceResponse(studyListPath, 200, { data: { items: [] } })
  server.replaceResponse('/topics/1', 500)
  const user = openPage()
  await waitFor(() => expect(toast.info).toHaveBeenCalledWith('Sử dụng dữ liệu mẫu để demo!'))
  expect(screen.getByText('Weather - Thời tiết')).toBeVisible()
  const chooseMode = async () => user.click(await screen.findByRole('button', { name: /^Kết hợp/ }))
  await chooseMode()
  await screen.findByText('Chọn cách học')
  expect(toast.warning).toHaveBeenCalledTimes(1)
  emptyList.mockRestore()
  // Now the request itself fails, so the same choice starts a batch of five demo items.
  server.replaceResponse(studyListPath, 500, {})
  await chooseMode()
  await screen.findByText('1/5')
  expect(screen.getByText('Trời ẩm.')).toBeVisible()
  for (const itemNumber of [1, 2, 3, 4, 5]) {
    await screen.findByText(`${itemNumber}/5`)
    await user.click(screen.getByRole('button', { name: 'Bỏ qua' }))
  }
  await screen.findByText('Tuyệt vời!')
  // Reaching the summary normally sends the progress, so this shows that a demo batch is treated
  // differently.
  expect(server.requests.filter(({ path }) => path === '/lessons-progress')).toEqual([])
})

test('Android’s back button leaves the lesson while the learner chooses a mode', async () => {
  const pressBack = stubBackButton()
  openPage()
  await screen.findByRole('dialog')
  // No mode has been chosen, so there is no batch and nothing is loading, which is when the page
  // handles the button itself.
  expect(pressBack()).toBe(true)
  expect(currentAddress()).toBe('/lessons')
})
