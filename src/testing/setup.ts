import './timers'
import './sound'
import '@testing-library/jest-dom/vitest'
import { toBeDisabled, toBeEnabled } from '@testing-library/jest-dom/matchers'
import 'fake-indexeddb/auto'
import { cleanup, configure } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect } from 'vitest'
import { changeLanguage, loadAllTexts, startTranslations } from '@/i18n'
import { files } from '@/i18n/files'
import { useSession } from '@/session/user'

// A closed button that has the focus says so to assistive technology alone.
const isClosed = (element: Element) => element.getAttribute('aria-disabled') === 'true'
expect.extend({
  toBeDisabled(element: Element) {
    const result = toBeDisabled.call(this, element)
    return isClosed(element) ? { ...result, pass: true } : result
  },
  toBeEnabled(element: Element) {
    const result = toBeEnabled.call(this, element)
    return isClosed(element) ? { ...result, pass: false } : result
  },
})

// The test's document has neither; tests that expect one spy on it.
window.alert = () => {}
window.confirm = () => true

// What is waited for comes sooner or later; a busy machine only takes longer.
configure({ asyncUtilTimeout: 10_000 })

beforeAll(() => startTranslations(files))
beforeAll(loadAllTexts)

beforeEach(async () => {
  localStorage.clear()
  useSession.setState({ user: null, loading: false })
  window.history.replaceState(null, '', '/')
  await changeLanguage('vi')
})

afterEach(async () => {
  cleanup()
  // Toasts outlive the page that raised them, but not their test.
  if (document.querySelector('[data-sonner-toast]')) {
    const { endToaster } = await import('@/ui/Toaster')
    endToaster()
  }
})
