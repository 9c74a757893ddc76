import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import IdiomDictionaryPage, { getIdiomPageNumbers } from './idioms/IdiomDictionaryPage'
import IpaPronunciationPage from './ipa/IpaPronunciationPage'
import { getScoreColors } from './pronunciation/analysis'
import PronunciationTrainerPage from './pronunciation/PronunciationTrainerPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(() => {
  server = connectLocalServer()
})

test('plays a sound when its button is pressed, from a recording or with the device’s voice', async () => {
  const { players, spoken } = stubSounds()
  const user = renderAt('/utility/ipa-pronunciation', <IpaPronunciationPage />)
  await user.click(screen.getByRole('button', { name: '/iː/ see' }))
  const dialog = await screen.findByRole('dialog', { name: 'Chi tiết âm /iː/' })
  expect(dialog).toHaveTextContent('I can see you clearly.')
  await waitFor(() => expect(players).toHaveLength(1))
  await user.click(within(dialog).getByRole('button', { name: /Nghe âm mẫu/ }))
  await waitFor(() => expect(players).toHaveLength(2))

  await user.click(within(dialog).getByRole('button', { name: 'Đóng' }))
  await user.click(screen.getByRole('button', { name: '/z/ zoo' }))
  await waitFor(() => expect(spoken.map(({ text }) => text)).toEqual(['zoo']))
  const nextDialog = screen.getByRole('dialog')
  expect(nextDialog).toHaveTextContent('I can hear you clearly.')

  await user.click(within(nextDialog).getByRole('button', { name: 'Đóng' }))
  await user.click(screen.getByRole('tab', { name: /So sánh/ }))
  await user.click(screen.getAllByRole('button', { name: /Nghe âm mẫu/ })[1]!)
  await waitFor(() => expect(server.requests.at(-1)!.path).toBe('/vocabularies/word/ship'))
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('speaks the examples of pronunciation rules, and stays silent when a word can’t be loaded', async () => {
  const { players, spoken } = stubSounds()
  const user = renderAt('/utility/ipa-pronunciation', <IpaPronunciationPage />)
  await user.click(screen.getByRole('tab', { name: /Quy tắc/ }))
  await user.click(screen.getByRole('button', { name: /some money/ }))
  await waitFor(() => expect(spoken.map(({ text }) => text)).toEqual(['some money']))
  expect(server.requests.map(({ path }) => path)).toContain('/vocabularies/word/some-money')
  server.replaceResponse('/vocabularies/word/cats', 200, { data: { audio: 'broken.mp3' } })
  await user.click(screen.getByRole('button', { name: /cats/ }))
  await waitFor(() => expect(players).toHaveLength(1))
  players[0]!.report('error')
  expect(spoken.at(-1)!.text).toBe('cats')

  server.replaceResponse('/vocabularies/word/dogs', 500)
  const dogs = screen.getByRole('button', { name: /dogs/ })
  await user.click(dogs)
  expect(dogs).toHaveTextContent('♪')
  await waitFor(() => expect(dogs).not.toHaveTextContent('♪'))
  expect(spoken).toHaveLength(2)
})

test('plays an idiom without opening its details, and searches for the typed text even if the user only changes the page', async () => {
  const { players, spoken } = stubSounds()
  const user = renderAt('/utility/idiom-dictionary', <IdiomDictionaryPage />)
  await user.click(await screen.findByRole('button', { name: 'Phát: a piece of cake' }))
  await user.click(screen.getByRole('button', { name: 'Phát: better late than never' }))
  expect(players).toHaveLength(1)
  expect(spoken).toMatchObject([{ text: 'better late than never', rate: 0.8, lang: 'en-US' }])
  expect(screen.queryByRole('dialog')).toBeNull()

  await user.type(screen.getByRole('searchbox'), 'the')
  await user.click(screen.getByRole('button', { name: '2' }))
  await screen.findByRole('button', { name: 'Phát: under the weather' })
  await user.type(screen.getByRole('searchbox'), ' ice{Enter}')
  await user.click(await screen.findByRole('button', { name: 'Xem chi tiết → break the ice' }))
  const dialog = await screen.findByRole('dialog', { name: 'break the ice' })
  expect(dialog).toHaveTextContent('"He told a joke to break the ice.""Anh ấy kể chuyện cười')
  await user.click(within(dialog).getByRole('button', { name: 'Phát' }))
  await waitFor(() => expect(players.length + spoken.length).toBe(3))
  expect(dialog.querySelector('img')?.src).toMatch('/api/storage/images/topic-1.webp')
  fireEvent.error(dialog.querySelector('img')!)
  expect(dialog.querySelector('img')).toBeNull()
  await user.click(within(dialog).getByRole('button', { name: 'Đóng' }))
  await user.clear(screen.getByRole('searchbox'))
  await screen.findByRole('button', { name: 'Phát: a piece of cake' })

  await user.click(screen.getByRole('button', { name: '2' }))
  await waitFor(() => expect(screen.queryByText('a piece of cake')).toBeNull())
  await user.type(screen.getByRole('searchbox'), 'a{Enter}')
  await screen.findByRole('button', { name: 'Phát: a piece of cake' })
  const listRequests = server.requests.filter(({ path }) => path.startsWith('/vocabularies'))
  expect(listRequests.map(({ path }) => path)).toEqual([
    '/vocabularies?word_type=idiom&page=1&per_page=12',
    '/vocabularies?keywords=the&word_type=idiom&page=2&per_page=12',
    '/vocabularies?keywords=the&word_type=idiom&page=1&per_page=12',
    '/vocabularies?keywords=the+ice&word_type=idiom&page=1&per_page=12',
    '/vocabularies?word_type=idiom&page=1&per_page=12',
    '/vocabularies?word_type=idiom&page=2&per_page=12',
    '/vocabularies?keywords=a&word_type=idiom&page=1&per_page=12',
  ])
})

test('shows an error when the idioms can’t be loaded, and doesn’t wait for the previous search when the text changes', async () => {
  const refusal = server.replaceResponse('/vocabularies', 500)
  const user = renderAt('/utility/idiom-dictionary', <IdiomDictionaryPage />)
  await screen.findByText('Không thể tải thành ngữ')
  refusal.mockRestore()
  await user.click(screen.getByRole('button', { name: 'Làm mới' }))
  await screen.findByRole('button', { name: 'Phát: a piece of cake' })

  const release = server.holdResponses('keywords=the&')
  await user.type(screen.getByRole('searchbox'), 'the{Enter}')
  expect(screen.getByRole('button', { name: 'Đang tìm...' })).toBeDisabled()
  await user.type(screen.getByRole('searchbox'), ' ice{Enter}')
  await screen.findByRole('button', { name: 'Phát: break the ice' })
  await release()
  expect(screen.getAllByRole('button', { name: /^Phát/ })).toHaveLength(1)
  await user.type(screen.getByRole('searchbox'), ' zz{Enter}')
  expect(await screen.findByText('Không tìm thấy thành ngữ')).toBeVisible()
})

test.each([
  [1, 2, [1, 2]],
  [3, 10, [1, 2, 3, 4, 5]],
  [10, 10, [8, 9, 10]],
])('shows on page %i of %i the page numbers %j', (current, last, pages) => {
  expect(getIdiomPageNumbers(current, last)).toEqual(pages)
})

test('records the learner reading a text, and labels the analysis as an example', async () => {
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  connectMicrophone()
  const user = renderAt('/utility/pronunciation-trainer', <PronunciationTrainerPage />)
  const record = screen.getByRole('button', { name: 'Bắt đầu ghi âm' })
  expect(record).toBeDisabled()
  await user.click(screen.getByRole('button', { name: /The weather is beautiful/ }))
  expect(screen.getByText(/^"The weather is beautiful/)).toBeVisible()
  await user.click(screen.getByRole('tab', { name: 'Tự nhập' }))
  expect(record).toBeEnabled()
  const field = screen.getByRole('textbox')
  await user.type(field, 'Hi')
  await user.click(record)
  await screen.findByText('Đang ghi âm...')
  await user.clear(field)
  await user.click(record)
  const listen = await screen.findByRole('button', { name: 'Nghe lại' })
  for (const stop of [fireEvent.pause, fireEvent.error, fireEvent.emptied]) {
    await user.click(listen)
    expect(listen).toHaveTextContent('Đang phát')
    stop(document.querySelector('audio')!)
    expect(listen).toHaveTextContent('Nghe lại')
  }
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(new Error('Refused'))
  await user.click(listen)
  await waitFor(() => expect(listen).toHaveTextContent('Nghe lại'))
  const analyze = screen.getByRole('button', { name: 'Phân tích' })
  await user.click(analyze)
  expect(alert.mock.lastCall).toEqual([expect.stringContaining('Tối đa 200 ký tự')])

  await user.type(field, 'Hi')
  await user.click(analyze)
  expect(await screen.findByText(/^Kết quả minh họa/)).toBeVisible()
  expect(screen.getByText('Âm /h/ cần rõ ràng hơn')).toBeVisible()

  connectMicrophone({ isRefused: true })
  await user.click(record)
  await waitFor(() => expect(alert).toHaveBeenLastCalledWith('Không thể truy cập microphone!'))
})

test('changes the colour of a score at 90, 80 and 70', () => {
  const textColors = [99, 90, 89, 80, 79, 70, 69].map((score) => getScoreColors(score).text)
  expect(
    textColors.map(
      (textColor) => new Set(textColors.slice(0, textColors.indexOf(textColor) + 1)).size,
    ),
  ).toEqual([1, 1, 2, 2, 3, 3, 4])
})
