import './timers'
import './sound'
import '@testing-library/jest-dom/vitest'
import { toBeDisabled, toBeEnabled } from '@testing-library/jest-dom/matchers'
import 'fake-indexeddb/auto'
import { cleanup, configure } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect } from 'vitest'
import { changeLanguage, loadAllTexts, startTranslations } from '@/i18n'
import { files as textFiles } from '@/i18n/files'
import { useSession } from '@/session/user'

// Our buttons use `aria-disabled` instead of `disabled` while they have the focus, so the matchers
// must check both attributes.
const isAriaDisabled = (element: Element) => element.getAttribute('aria-disabled') === 'true'
expect.extend({
  toBeDisabled(element: Element) {
    const result = toBeDisabled.call(this, element)
    return isAriaDisabled(element) ? { ...result, pass: true } : result
  },
  toBeEnabled(element: Element) {
    const result = toBeEnabled.call(this, element)
    return isAriaDisabled(element) ? { ...result, pass: false } : result
  },
})

// The test's DOM lacks both functions. Tests that expect a call replace them with a spy.
window.alert = () => {}
window.confirm = () => true

// A busy machine can need longer than the default timeout.
configure({ asyncUtilTimeout: 10_000 })

beforeAll(() => startTranslations(textFiles))
beforeAll(loadAllTexts)

beforeEach(async () => {
  localStorage.clear()
  useSession.setState({ user: null, loading: false })
  window.history.replaceState(null, '', '/')
  await changeLanguage('vi')
})

afterEach(async () => {
  cleanup()
  // Toasts stay when their page unmounts, so remove them after each test.
  if (document.querySelector('[data-sonner-toast]')) {
    const { removeToaster } = await import('@/ui/Toaster')
    removeToaster()
  }
})
