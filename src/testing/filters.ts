import { fireEvent, screen, within } from '@testing-library/react'
import type { UserEvent } from '@testing-library/user-event'

/** Enters a text into the filter with this label, or chooses the option with this text. */
export async function enterFilter(user: UserEvent, label: string, value: string) {
  const control = await screen.findByLabelText(label, {
    selector: 'input, select, [role=combobox]',
  })
  if (control.matches('select')) {
    await user.selectOptions(control, await within(control).findByText(value))
  } else if (control.role === 'combobox') {
    await user.click(control)
    await user.click((await screen.findAllByRole('option', { name: value }))[0]!)
  } else fireEvent.change(control, { target: { value } })
}
