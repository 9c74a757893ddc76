import '@testing-library/jest-dom/vitest'
import 'fake-indexeddb/auto'
import { cleanup, configure } from '@testing-library/react'
import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest'
import { changeLanguage, loadAllTexts, startTranslations } from '@/i18n'
import { useSession } from '@/session/user'

// The test's document has neither; tests that expect one spy on it.
window.alert = () => {}
window.confirm = () => true

// What is waited for comes sooner or later; a busy machine only takes longer.
configure({ asyncUtilTimeout: 10_000 })

beforeAll(startTranslations)
beforeAll(loadAllTexts)

beforeEach(async () => {
  localStorage.clear()
  useSession.setState({ user: null, loading: false })
  window.history.replaceState(null, '', '/')
  await changeLanguage('vi')
})

afterEach(cleanup)

// A late answer may still raise a toast, which would reach for a document that is gone.
afterAll(async () => {
  const { endToaster } = await import('@/ui/Toaster')
  endToaster()
})
