import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { createAdminVocabulary, fetchAdminVocabularies } from './service'
import { VocabularyForm } from './VocabularyForm'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const getButton = (name: string) => screen.getByRole('button', { name })

test('creates a word with its recordings, which learners can then look up', async () => {
  const onSuccess = vi.fn<(word: object) => void>()
  const user = renderAt(
    '/admin',
    <VocabularyForm vocabulary={undefined} onClose={vi.fn<() => void>()} onSuccess={onSuccess} />,
  )
  const [word, translation] = screen.getAllByLabelText(/^Từ vựng \*/)
  await user.type(word!, 'umbrella')
  await user.type(translation!, 'cái ô')
  await user.click(screen.getByLabelText('Danh mục'))
  await user.click(await screen.findByRole('option', { name: 'Family' }))
  await user.keyboard('{Escape}')
  for (const name of ['one.ogg', 'two.ogg']) {
    await user.click(getButton('Add Audio'))
    const file = new File([name], name, { type: 'audio/ogg' })
    await user.upload(screen.getAllByLabelText('File').at(-1)!, file)
  }
  await user.click(screen.getAllByLabelText('Default')[1]!)

  const refusal = server.replaceResponse('/admin/vocabularies', 500)
  await user.click(getButton('Tạo mới'))
  await screen.findByText('Có lỗi xảy ra khi lưu từ vựng')
  refusal.mockRestore()
  await user.click(getButton('Tạo mới'))
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())

  const [stored] = (await fetchAdminVocabularies()).data
  expect(onSuccess).toHaveBeenCalledWith(stored)
  expect(stored).toMatchObject({
    word: 'umbrella',
    word_vn: 'cái ô',
    word_type: '',
    level_id: null,
    categories: [{ name: 'Family' }],
    audios: [{ is_default: false }, { is_default: true }],
  })
  const { data } = await apiClient.get('/vocabularies/word/umbrella')
  expect(data).toMatchObject({ data: { word_vn: 'cái ô', audio: stored!.audios![1]!.audio_url } })
})

test('keeps fields that the form doesn’t show when a word is edited', async () => {
  const hiddenFields = { word_type: 'article', notes: 'Ghi chú', example_vn: 'Đây là quả táo.' }
  const fields = Object.entries({
    word: 'an',
    'categories[0]': '1',
    'categories[1]': '2',
    ...hiddenFields,
  })
  const body = new FormData()
  for (const [name, value] of fields) body.append(name, value)
  const { data: word } = await createAdminVocabulary(body)
  server.replaceResponse('/admin/vocabulary-categories', 200, { data: [{ id: 2, name: 'Family' }] })

  const onSuccess = vi.fn<(word: object) => void>()
  const user = renderAt(
    '/admin',
    <VocabularyForm vocabulary={word} onClose={vi.fn<() => void>()} onSuccess={onSuccess} />,
  )
  await screen.findByRole('button', { name: 'Bỏ Family' })
  expect(screen.getByLabelText('Loại từ')).toHaveDisplayValue('Chọn loại từ...')
  await user.type(screen.getAllByLabelText(/^Từ vựng \*/)[1]!, 'một')
  await user.click(getButton('Cập nhật'))
  await waitFor(() => expect(onSuccess).toHaveBeenCalledOnce())
  expect(onSuccess.mock.calls[0]![0]).toMatchObject({
    ...hiddenFields,
    word_vn: 'một',
    categories: [{ id: 1 }, { id: 2 }],
  })
})
