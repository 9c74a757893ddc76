import { waitFor } from '@testing-library/react'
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
  vi.spyOn(console, 'error').mockImplementation(() => {})
  toast.error('Không lưu được')
  toast.success('Đã lưu')
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled())
  isToasterUnavailable = false
  await new Promise((done) => setTimeout(done, 3000))
  await waitForToast('Không lưu được')
  await waitForToast('Đã lưu')
})

test('shows an equal text only once', async () => {
  for (let i = 0; i < 3; i += 1) toast.error('Không thể tải danh sách', 'Mất mạng')
  toast.success('Đã tải danh sách')
  await waitForToast('Đã tải danh sách')
  const findErrors = () =>
    [...document.querySelectorAll('[data-removed=false]')].filter(({ textContent }) =>
      textContent.startsWith('Không thể tải danh sách'),
    )
  // Wait for a shorter time than a toast is visible.
  await waitFor(() => expect(findErrors()).toHaveLength(1), { timeout: 1000 })
})
