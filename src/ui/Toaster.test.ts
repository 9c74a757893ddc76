import { waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { waitForToast } from '@/testing/toasts'
import { toast } from './toast'

test('moves a toast off a bar that appears later, also if the phone was slow to show the toast', async () => {
  const schedule = setTimeout
  // The library shows a toast in a timer without a delay. Here, this timer fires 200 ms late, as on a slow phone.
  vi.spyOn(window, 'setTimeout').mockImplementation((act, delay = 200) => schedule(act, delay))
  toast.success('Đã lưu')
  await waitForToast('Đã lưu')

  const bar = document.body.appendChild(document.createElement('nav'))
  bar.getBoundingClientRect = () => new DOMRect(0, innerHeight - 64, innerWidth, 64)
  document.elementFromPoint = () => bar
  const toaster = document.querySelector<HTMLElement>('[data-sonner-toaster]')!
  await waitFor(() => expect(toaster.style.getPropertyValue('--offset-bottom')).toBe('80px'))
})
