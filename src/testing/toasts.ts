import { screen, waitFor } from '@testing-library/react'
import { expect } from 'vitest'

/** Waits until the newest toast with this text is visible. */
export const waitForToast = (text: string | RegExp) =>
  waitFor(() => {
    const [newest] = screen.getAllByText(text, { selector: '[data-sonner-toast] *' })
    expect(newest).toBeVisible()
  })
