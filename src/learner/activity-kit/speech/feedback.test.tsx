/*
 * Renders the score ring and the record button with fixed props, and checks the text, name and
 * icon that a learner gets, and whether presses reach `onToggle`. The expected texts are the
 * Vietnamese translations.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { PronunciationScoreRing } from './PronunciationScoreRing'
import { RecordButton } from './RecordButton'

// 59, 60 and 80 lie at the limits of the ratings. The parts are joined without spaces because they
// are separate elements.
test.each([
  [0, '0%Điểm phát âmCần cải thiện'],
  [59, '59%Điểm phát âmCần cải thiện'],
  [60, '60%Điểm phát âmTốt'],
  [80, '80%Điểm phát âmXuất sắc'],
])('shows the rating for a score of %i', (score, text) => {
  render(<PronunciationScoreRing score={score} />)
  expect(screen.getByRole('status')).toHaveTextContent(text)
})

test('renders nothing without a score', () => {
  const { container } = render(<PronunciationScoreRing score={null} />)
  expect(container).toBeEmptyDOMElement()
})

test('shows a spinner until the microphone is open, and can be pressed meanwhile', async () => {
  const onToggle = vi.fn()
  // `isListening` is true as well, but `isStarting` takes precedence for both name and icon.
  render(<RecordButton isStarting isListening isAnalyzing={false} onToggle={onToggle} />)
  const button = screen.getByRole('button', { name: 'Đang chuẩn bị ghi âm...' })
  expect(button.querySelector('.animate-spin')).not.toBeNull()
  await userEvent.click(button)
  expect(onToggle).toHaveBeenCalledOnce()
})

// In the first row both flags are true: the name stays that of recording, while the icon and the
// blocked press follow `isAnalyzing`.
test.each([
  [true, true, 'Dừng ghi âm', 0],
  [false, true, 'Đang phân tích...', 0],
  [true, false, 'Dừng ghi âm', 1],
  [false, false, 'Bắt đầu ghi âm', 1],
])(
  'names the button for isListening=%s and isAnalyzing=%s: "%s"',
  async (isListening, isAnalyzing, title, presses) => {
    const onToggle = vi.fn()
    render(<RecordButton {...{ isListening, isAnalyzing, onToggle }} />)
    const button = screen.getByRole('button', { name: title })
    expect(button.querySelector('.animate-spin') !== null).toBe(isAnalyzing)
    // Both clicks of a double click count as one press, so the second can't undo the first.
    await userEvent.dblClick(button)
    expect(onToggle).toHaveBeenCalledTimes(presses)
  },
)
