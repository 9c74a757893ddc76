import { screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { waitForToast } from '@/testing/toasts'
import { toast } from './toast'

let isToasterUnavailable = true
vi.mock('./Toaster', async (load) => {
  const original = await load<typeof import('./Toaster')>()
  return {
    ...original,
    showToaster(place: 'top-right') {
      if (isToasterUnavailable) throw new Error('Failed to fetch dynamically imported module')
      return original.showToaster(place)
    },
  }
})

test('shows toasts later if their code can’t be loaded at first', async () => {
  toast.error('Không lưu được')
  toast.success('Đã lưu')
  await waitFor(() => expect(console.error).toHaveBeenCalled())
  isToasterUnavailable = false
  await new Promise((done) => setTimeout(done, 3000))
  await waitForToast('Không lưu được')
  await waitForToast('Đã lưu')
})

test('shows an equal text again, but keeps its toast still while errors follow each other quickly', async () => {
  const text = 'Không thể tải danh sách'
  const time = vi.spyOn(performance, 'now').mockReturnValue(0)
  toast.error(text)
  await waitForToast(text)
  const firstToast = screen.getByText(text).closest('li')
  for (const milliseconds of [900, 1800]) {
    time.mockReturnValue(milliseconds)
    toast.error(text)
  }
  toast.success('Đã tải danh sách')
  await waitForToast('Đã tải danh sách')
  expect(firstToast).toHaveAttribute('data-removed', 'false')
  expect(screen.getAllByText(text)).toHaveLength(1)

  time.mockReturnValue(2800)
  toast.error(text)
  await waitFor(() => expect(firstToast).toHaveAttribute('data-removed', 'true'))
  await waitForToast(text)
})
