import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ExerciseDetails } from './ExerciseDetails'

test('shows the level, length and status of an exercise', () => {
  const exercise = { level: { name: 'B1' }, audio_type: 'dialogue', duration_seconds: 65 }
  const { container } = render(<ExerciseDetails exercise={{ ...exercise, is_active: true }} />)
  expect(container).toHaveTextContent(
    'Mô tả:Không có mô tảCấp độ:B1Loại âm thanh:DialogueThời lượng:1:05Trạng thái:Đang hoạt động',
  )
})
