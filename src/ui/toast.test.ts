import { expect, test, vi } from 'vitest'
import { seeToast } from '@/testing/toasts'
import { toast } from './toast'

let isLost = true
vi.mock('./Toaster', async (load) => {
  const real = await load<typeof import('./Toaster')>()
  return {
    ...real,
    showToaster(place: 'top-right') {
      if (isLost) throw new Error('Failed to fetch dynamically imported module')
      return real.showToaster(place)
    },
  }
})

test('messages that come before their code wait for it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  toast.error('Không lưu được')
  toast.success('Đã lưu')
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled())
  isLost = false
  await new Promise((done) => setTimeout(done, 3000))
  await seeToast('Không lưu được')
  await seeToast('Đã lưu')
})
