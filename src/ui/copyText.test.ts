/*
 * Tests the fallback of `copyText`: `writeText` always rejects here, so the result of
 * `execCommand` decides whether the message appears.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { waitForToast } from '@/testing/toasts'
import { copyText } from './copyText'

test('copies in browsers that refuse the clipboard, and says so only if the text was copied', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new DOMException('Not allowed'))
  const setData = vi.fn()
  const execCommand = vi.fn(() => false)
  Object.assign(document, { execCommand })
  onTestFinished(() => void Reflect.deleteProperty(document, 'execCommand'))
  await copyText('tea', 'Refused')
  execCommand.mockImplementation(
    () =>
      // Browsers copy what a listener has set if the event is prevented.
      !document.dispatchEvent(
        Object.assign(new Event('copy', { cancelable: true }), { clipboardData: { setData } }),
      ),
  )
  await copyText('tea', 'Copied')
  // Both calls copy "tea", so only the count shows that the first call removed its listener.
  expect(setData).toHaveBeenCalledExactlyOnceWith('text/plain', 'tea')
  await waitForToast('Copied')
  expect(document.body).not.toHaveTextContent('Refused')
})
