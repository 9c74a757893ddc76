import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { ChoiceField, ChoicesField } from './ChoiceField'
import { Form } from './Form'

const options = ['Anna', 'Ben', 'Bella'].map((label) => ({
  value: label[0]! + label.length,
  label,
}))

test('keeps the choice until another option is chosen, and doesn’t submit the form meanwhile', async () => {
  const submit = vi.fn()
  const changes = vi.fn()
  function Page() {
    const [value, setValue] = useState('A4')
    const change = (next: string) => {
      changes(next)
      setValue(next)
    }
    return (
      <Form onSubmit={submit}>
        <ChoiceField label="Giọng" options={options} value={value} onChange={change} />
        <button type="submit">Lưu</button>
      </Form>
    )
  }
  const user = userEvent.setup()
  render(<Page />)
  const field = screen.getByRole('combobox', { name: 'Giọng' })
  expect(field).toHaveValue('Anna')
  await user.click(field)
  await user.keyboard('{Escape}{Escape}')
  expect(field).toHaveValue('Anna')
  expect(changes).not.toHaveBeenCalled()

  // Clear the text to start a search, then leave the field without choosing.
  await user.clear(field)
  expect(screen.getAllByRole('option')).toHaveLength(3)
  await user.tab()
  expect(field).toHaveValue('Anna')
  await user.click(field)
  await user.keyboard('xyz{Enter}')
  expect(field).toHaveValue('xyz')
  await user.tab()
  expect(field).toHaveValue('Anna')
  expect(submit).not.toHaveBeenCalled()
  expect(changes).not.toHaveBeenCalled()

  await user.click(field)
  await user.keyboard('be')
  await screen.findByRole('option', { name: 'Bella' })
  expect(screen.getAllByRole('option')).toHaveLength(2)
  await user.keyboard('{ArrowDown}{Enter}')
  expect(changes).toHaveBeenLastCalledWith('B3')
  expect(field).toHaveValue('Ben')
  expect(submit).not.toHaveBeenCalled()
  await user.keyboard('{Enter}')
  expect(await screen.findAllByRole('option')).toHaveLength(3)
  expect(submit).not.toHaveBeenCalled()
})

test('starts the search with Enter in a form that searches, once the menu is closed', async () => {
  const submit = vi.fn()
  render(
    <Form role="search" onSubmit={submit}>
      <ChoiceField label="Giọng" options={options} value="" onChange={() => {}} />
      <button type="submit">Tìm</button>
    </Form>,
  )
  await userEvent.type(screen.getByLabelText('Giọng'), 'be{ArrowDown}{Enter}')
  expect(submit).not.toHaveBeenCalled()
  await userEvent.keyboard('{Enter}')
  expect(submit).toHaveBeenCalledOnce()
})

test('replaces the chosen text when the user types, even if each search returns new options', async () => {
  const search = vi.fn()
  function Page() {
    const [text, setText] = useState<string | null>(null)
    const [value, setValue] = useState('A4')
    search(text)
    const found = options.filter(
      ({ label, value: optionValue }) => optionValue === value || label.includes(text ?? ''),
    )
    return (
      <ChoiceField
        label="Câu"
        options={found.map((option) => ({ ...option }))}
        value={value}
        onChange={setValue}
        onSearch={setText}
      />
    )
  }
  const user = userEvent.setup()
  render(<Page />)
  const field = screen.getByRole('combobox', { name: 'Câu' })
  await user.clear(field)
  expect(field).toHaveValue('')
  await user.keyboard('Be')
  expect(field).toHaveValue('Be')
  await user.click(await screen.findByRole('option', { name: 'Bella' }))
  expect(field).toHaveValue('Bella')
  // The next time the menu opens, it shows all options.
  expect(search).toHaveBeenLastCalledWith(null)
})

test('keeps chosen values that aren’t among the options until the field is cleared', async () => {
  const change = vi.fn()
  const user = userEvent.setup()
  render(<ChoicesField label="Mục" options={options} value={['Z9', 'A4']} onChange={change} />)
  await user.click(screen.getByRole('combobox', { name: 'Mục' }))
  await user.click(await screen.findByRole('option', { name: 'Ben' }))
  expect(change).toHaveBeenLastCalledWith(['Z9', 'A4', 'B3'])
  await user.keyboard('{Escape}')
  await user.click(screen.getByRole('button', { name: 'Xóa lựa chọn' }))
  expect(change).toHaveBeenLastCalledWith([])
})
