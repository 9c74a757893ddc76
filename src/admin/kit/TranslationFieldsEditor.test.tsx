import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { Form } from '@/ui/Form'
import { FormButtons } from './parts'
import { TranslationFieldsEditor } from './TranslationFieldsEditor'
import type { StoredTranslations } from './translations'

let server: ReturnType<typeof connectLocalServer>
let alert: ReturnType<typeof vi.spyOn>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  server.requests.length = 0
  alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  onSubmit.mockReset()
})

const fields = [
  { name: 'name', label: 'Tên', required: true },
  { name: 'description', label: 'Mô tả', type: 'textarea' },
]

interface Course {
  name: string
  description: string
  translations?: StoredTranslations
}

const onSubmit = vi.fn()

function Owner({ course }: { course: Course }) {
  const [formData, setFormData] = useState(course)
  return (
    <Form onSubmit={onSubmit}>
      <TranslationFieldsEditor formData={formData} setFormData={setFormData} fields={fields} />
      <output>{JSON.stringify(formData.translations)}</output>
      <FormButtons form={{ busy: false }} save="Lưu" />
    </Form>
  )
}

const translations = () => JSON.parse(screen.getByRole('status').textContent)

function edit(course: Course) {
  render(<Owner course={course} />)
  return userEvent.setup()
}

const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))
const choose = (name: RegExp) => userEvent.click(screen.getByRole('checkbox', { name }))

test('shows translations that are stored as JSON text, and returns edited ones as an object', async () => {
  const user = edit({ name: 'Hi', description: '', translations: '{"vi":{"name":"Chào"}}' })
  expect(screen.getByLabelText('Tên *')).toHaveValue('Chào')
  await user.click(screen.getByRole('tab', { name: 'Japanese' }))
  await user.type(screen.getByLabelText('Tên *'), 'や')
  expect(translations()).toEqual({ vi: { name: 'Chào' }, ja: { name: 'や' } })
  expect(onSubmit).not.toHaveBeenCalled()
})

test('allows editing when the stored translations are unreadable, but refuses to translate automatically', async () => {
  const user = edit({ name: 'Hi', description: '', translations: '{"vi":' })
  await choose(/Tên \(Có nội dung\)/)
  await press('Dịch tất cả (1)')
  expect(alert).toHaveBeenCalledWith('Failed to translate text. Please try again.')
  expect(server.requests).toEqual([])
  await user.type(screen.getByLabelText('Mô tả'), 'x')
  expect(translations()).toEqual({ vi: { description: 'x' } })
})

test('translates the chosen fields, but keeps a translation that was entered during the request', async () => {
  const user = edit({
    name: ' Hi ',
    description: 'There',
    translations: { vi: { description: 'Kia' } },
  })
  await choose(/Mô tả/)
  await choose(/Tên/)
  await press('Dịch chọn lọc')
  await choose(/Japanese/)
  await choose(/Vietnamese/)

  const wait = createDeferred()
  const { fetch } = server.app
  vi.spyOn(server.app, 'fetch').mockImplementation(async (...args) => {
    await wait.promise
    return fetch(...args)
  })
  await press('Dịch (2 ngôn ngữ)')
  expect(screen.queryByRole('button', { name: 'Lưu' })).toBeNull() // it says "Đang dịch..."
  await user.type(screen.getByLabelText('Tên *'), 'Chào{Enter}')
  expect(onSubmit).not.toHaveBeenCalled()
  wait.resolve()

  await waitFor(() => expect(screen.queryByText('Chọn ngôn ngữ dịch:')).toBeNull())
  expect(translations()).toEqual({
    vi: { name: 'Chào', description: 'Kia' },
    ja: { name: '[ja]  Hi ', description: '[ja] There' },
  })
  const request = { languages: ['ja', 'vi'], provider: 'gemini', source_language: 'en' }
  expect(server.requests.map(({ body }) => body)).toEqual([
    { text: 'There', ...request },
    { text: ' Hi ', ...request },
  ])
  await userEvent.click(await screen.findByRole('button', { name: 'Lưu' }))
  expect(onSubmit).toHaveBeenCalledOnce()
})

test('keeps the fields that were translated before a failure', async () => {
  edit({ name: 'Hi', description: 'There' })
  await choose(/Tên/)
  await choose(/Mô tả/)
  const { fetch } = server.app
  vi.spyOn(server.app, 'fetch')
    .mockImplementationOnce(fetch)
    .mockRejectedValue(new Error('The line is down'))
  await press('Dịch tất cả (2)')
  await waitFor(() => expect(alert).toHaveBeenCalledOnce())
  expect(translations().vi).toEqual({ name: '[vi] Hi' })
})

test('shows an alert when there is nothing to translate, or when translating fails', async () => {
  edit({ name: 'Hi', description: '  ' })
  expect(screen.getByRole('button', { name: 'Dịch tất cả (0)' })).toBeDisabled()
  await choose(/Mô tả \(Có nội dung\)/)
  await press('Dịch tất cả (1)')
  expect(alert).toHaveBeenCalledWith('Các trường đã chọn không có nội dung để dịch')

  server.goOffline()
  await choose(/Tên/)
  await press('Dịch tất cả (2)')
  await waitFor(() =>
    expect(alert).toHaveBeenCalledWith('Failed to translate text. Please try again.'),
  )
  expect(screen.getByRole('status')).toBeEmptyDOMElement()
  expect(screen.getByRole('button', { name: 'Dịch tất cả (2)' })).toBeEnabled()
})
