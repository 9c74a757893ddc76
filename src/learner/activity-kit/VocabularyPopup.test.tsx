import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import type { User } from '@/records/user'
import { stubSounds } from '@/testing/sound'
import { waitForToast } from '@/testing/toasts'
import { VocabularyPopup } from './VocabularyPopup'

const word = {
  id: 1,
  word: 'green tea',
  word_vn: 'trà xanh',
  word_type: 'noun',
  example: 'I like it.',
}
const learner = { id: 1 } as User

test('shows only the fields that the word has', () => {
  const { rerender } = render(<VocabularyPopup isVisible vocabulary={null} onClose={() => {}} />)
  expect(screen.queryByRole('dialog')).toBeNull()

  rerender(<VocabularyPopup isVisible vocabulary={word} onClose={() => {}} />)
  // The word type is shown only beside a pronunciation.
  expect(screen.getByRole('dialog')).toHaveTextContent(/^green teatrà xanhVí dụ"I like it."$/)

  const vocabulary = {
    ...word,
    ipa: '/ɡriːn tiː/',
    image: 'words/tea.png',
    definition: 'A drink.',
    definition_vn: 'Đồ uống.',
    example_vn: 'Tôi thích nó.',
  }
  rerender(<VocabularyPopup isVisible vocabulary={vocabulary} onClose={() => {}} />)
  expect(screen.getByRole('dialog')).toHaveTextContent(
    '/ɡriːn tiː/nountrà xanhĐịnh nghĩaA drink.Đồ uống.Ví dụ"I like it.""Tôi thích nó."',
  )
  expect(screen.getByText('"I like it."')).toHaveAttribute('lang', 'en')
  expect(screen.getByText('trà xanh')).toHaveAttribute('lang', 'vi')
  const picture = screen.getByRole('img')
  expect(picture).toHaveAttribute('src', expect.stringMatching(/\/storage\/words/))
  fireEvent.error(picture)
  expect(picture).toHaveAttribute('src', '/images/buffalo-01-01.png')
})

test('says that the recording of a word can’t be played', async () => {
  const { players } = stubSounds()
  const vocabulary = { ...word, audio: 'tea.ogg' }
  render(<VocabularyPopup isVisible vocabulary={vocabulary} onClose={() => {}} />)
  await userEvent.click(screen.getByRole('button', { name: 'Phát âm' }))
  expect(players[0]!.src).toContain('tea.ogg')
  players[0]!.report('error')
  await waitForToast('Không thể phát âm thanh cho từ này!')
})

test('enables the favorite button only for a signed-in user', async () => {
  const toggle = vi.fn()
  const popup = (user: User | null) => (
    <VocabularyPopup
      isVisible
      vocabulary={word}
      onClose={() => {}}
      user={user}
      onToggleFavorite={toggle}
    />
  )
  const { rerender } = render(popup(null))
  expect(screen.getByRole('button', { name: /Vui lòng đăng nhập/ })).toBeDisabled()
  rerender(popup(learner))
  await userEvent.click(screen.getByRole('button', { name: 'Thêm vào yêu thích' }))
  expect(toggle).toHaveBeenCalledWith(word)
})
