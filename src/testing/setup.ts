import { format } from 'node:util'
import './timers'
import './sound'
import '@testing-library/jest-dom/vitest'
import { toBeDisabled, toBeEnabled } from '@testing-library/jest-dom/matchers'
import 'fake-indexeddb/auto'
import { cleanup, configure } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect, vi } from 'vitest'
import { changeLanguage, loadAllTexts, startTranslations } from '@/i18n'
import { files as textFiles } from '@/i18n/files'
import { fallbackLanguage } from '@/i18n/languages'
import { onMissingText } from '@/i18n/translate'
import { useSession } from '@/session/user'
import { ignoreDoublePresses } from '@/ui/doublePress'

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

ignoreDoublePresses()

// A busy machine can need longer than the default timeout.
configure({ asyncUtilTimeout: 30_000 })

/** Failures that the client handles without a sign that a test would notice. */
const hiddenFailures = new Set<string>()

onMissingText((language, key) => {
  if (language === fallbackLanguage) hiddenFailures.add(`There is no text for "${key}"`)
})

/**
 * Messages that some tests expect: an error page was shown (these begin with "%o"), or the test's DOM
 * can't draw a chart.
 */
const expectedErrors = /^%o|^Failed to create chart/

// React logs a warning as one text, which may contain "%s". The client logs a failure after its text.
const { error } = console
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation((message, ...details) => {
    const isReactWarning = details.length === 0 || /%s/.test(message)
    if (isReactWarning && !expectedErrors.test(message))
      hiddenFailures.add(format(message, ...details))
    error(message, ...details)
  })
})

// Requests to a real server would make the result depend on what is running on this machine. Tests
// use `connectLocalServer` or `respondWith`, or replace `fetch`.
function refuseRequest(url: string): never {
  hiddenFailures.add(`The test sent a real request to ${url}`)
  throw new TypeError('Failed to fetch')
}
XMLHttpRequest.prototype.open = (_method: string, url: string | URL) => refuseRequest(String(url))
globalThis.fetch = async (request) =>
  refuseRequest(request instanceof Request ? request.url : String(request))

afterEach(() => {
  const failures = [...hiddenFailures]
  hiddenFailures.clear()
  expect(failures).toEqual([])
})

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
