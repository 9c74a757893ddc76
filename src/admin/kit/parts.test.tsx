import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { Breadcrumb } from './Breadcrumb'
import { Tile } from './figures'
import { AiProviderSelect, TaskProgressTypeSelect } from './selects'

test('passes the event to onChange in the AI provider select, and only the value in other selects', async () => {
  const onProvider = vi.fn()
  const onType = vi.fn()
  render(
    <>
      <AiProviderSelect
        value="chatgpt"
        onChange={({ target }) => onProvider(target.name, target.value)}
      />
      <TaskProgressTypeSelect label="Loại" value="" errors={['Sai']} onChange={onType} />
    </>,
  )
  const provider = screen.getByLabelText('AI Provider *')
  expect(provider).toBeRequired()
  expect(provider).toHaveAccessibleDescription('Chọn AI engine để thực hiện tác vụ')
  await userEvent.selectOptions(provider, 'Google Gemini')
  expect(onProvider).toHaveBeenCalledWith('aiProvider', 'gemini')

  const type = screen.getByLabelText('Loại')
  expect(type).toHaveDisplayValue('Chọn loại Task')
  expect(type).toHaveAccessibleDescription('Sai')
  await userEvent.selectOptions(type, 'Nói với câu ẩn')
  expect(onType).toHaveBeenCalledWith('speak_hidden')
})

test('shows links for the breadcrumb items that have an address, and text for the others', () => {
  render(
    <Breadcrumb items={[{ label: 'Khóa học', link: '/admin/courses' }, { label: 'Bài 1' }]} />,
    { wrapper: MemoryRouter },
  )
  const items = screen.getAllByRole('listitem').map((item) => item.textContent)
  expect(items).toEqual(['Khóa học', 'Bài 1'])
  expect(screen.getAllByRole('link')).toHaveLength(1)
  expect(screen.getByRole('link')).toHaveAttribute('href', '/admin/courses')
})

test('groups the digits of a number in a tile, but not those of a text', () => {
  render(
    <>
      <Tile label="Lượt xem" value={12345} />
      <Tile label="Requests" value="12345" />
    </>,
  )
  const figures = screen.getAllByText(/^12/).map((figure) => figure.textContent)
  expect(figures).toEqual([(12345).toLocaleString(), '12345'])
  expect(figures[0]).toMatch(/^12\D345$/)
})
