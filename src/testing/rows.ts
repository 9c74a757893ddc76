import { screen, within } from '@testing-library/react'

/** Waits for the table row with a cell that shows this text, and returns the queries for this row. */
export async function findRow(text: string | RegExp) {
  const cell = await screen.findByText(text, { selector: 'td, td *' })
  return within(cell.closest('tr')!)
}
