/*
 * Renders the sentence dialog with one completed and one current sentence, then rerenders it with
 * hidden texts and with an empty list.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { SubtitleListModal } from './SentenceList'

const line = { start_time: 0, end_time: 1 }
const subtitles = [
  { ...line, id: 11, order: 1, text_en: 'Good morning.', text_vi: 'Chào buổi sáng.' },
  { ...line, id: 12, order: 2, text_en: 'Good night.', ipa: 'ɡʊd naɪt', text_vi: 'Chúc ngủ ngon.' },
]

test('masks the sentences that are not completed, lets the learner choose any, and opens at the current one', async () => {
  const select = vi.fn()
  const list = (props: object) => (
    <SubtitleListModal
      isOpen
      onClose={() => {}}
      subtitles={subtitles}
      currentIndex={1}
      onSelectSubtitle={select}
      completedSubtitles={new Set([0])}
      {...props}
    />
  )
  const { rerender } = render(list({}))
  // The pattern leaves out the toggles and the close button, whose names don't start with "Câu".
  const [done, current] = screen.getAllByRole('button', { name: /^Câu/ })
  expect(done).toHaveTextContent('Câu 1 ✓Good morning.Chào buổi sáng.')
  // The mask covers punctuation too: "night." becomes six underscores. The pronunciation and the
  // meaning stay readable.
  expect(current).toHaveTextContent('Câu 2____ ______ɡʊd naɪtChúc ngủ ngon.')
  expect(current).toHaveAttribute('aria-current')
  await waitFor(() => expect(current).toHaveFocus()) // so the browser scrolls to it
  expect(screen.getByText('Good morning.')).toHaveAttribute('lang', 'en')
  expect(screen.getByText('Chào buổi sáng.')).toHaveAttribute('lang', 'vi')
  await userEvent.click(done!)
  // The callback gets the position in the list, 0, and not the subtitle's id, 11.
  expect(select).toHaveBeenCalledWith(0)

  rerender(list({ showIPA: false, showTextVi: false }))
  // The anchors prove that nothing follows the masked text.
  expect(current).toHaveTextContent(/^Câu 2____ ______$/)
  rerender(list({ subtitles: [] }))
  expect(screen.getByText('Không có câu nào')).toBeVisible()
})
