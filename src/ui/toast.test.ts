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

test('keeps a visible toast instead of showing an equal one', async () => {
  const showError = () => toast.error('Không thể tải danh sách', 'Mất mạng')
  showError()
  await waitForToast('Không thể tải danh sách')
  const findErrors = () =>
    [...document.querySelectorAll('[data-removed=false]')].filter(({ textContent }) =>
      textContent.startsWith('Không thể tải danh sách'),
    )
  const [firstError] = findErrors()
  showError()
  showError()
  toast.success('Đã tải danh sách')
  await waitForToast('Đã tải danh sách')
  expect(findErrors()).toHaveLength(1)
  expect(findErrors()[0]).toBe(firstError)
})
