import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { Breadcrumb } from './Breadcrumb'
import { AiProviderSelect, TaskProgressTypeSelect } from './selects'

test('the select of engines hands on the event, the others the value', async () => {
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

test('the way to a page links what has an address', () => {
  render(
    <Breadcrumb items={[{ label: 'Khóa học', link: '/admin/courses' }, { label: 'Bài 1' }]} />,
    { wrapper: MemoryRouter },
  )
  const items = screen.getAllByRole('listitem').map((item) => item.textContent)
  expect(items).toEqual(['Khóa học', 'Bài 1'])
  expect(screen.getAllByRole('link')).toHaveLength(1)
  expect(screen.getByRole('link')).toHaveAttribute('href', '/admin/courses')
})
