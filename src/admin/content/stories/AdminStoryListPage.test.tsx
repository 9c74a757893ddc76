/*
 * Tests the story list page together with its forms for editing and importing, against a local
 * server that keeps what is saved. Most tests prepare stories through the service or replace a
 * single answer, work through the page as a user would, and then read the result from the screen
 * or back from the server. The recording tests depend on the order of rows in the form, since its
 * fields are addressed by their position.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { get, path } from '@/api/request'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { stubSounds } from '@/testing/sound'
import { waitForToast } from '@/testing/toasts'
import AdminStoryListPage from './AdminStoryListPage'
import { createAdminStory, fetchAdminStories } from './service'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  // Drops the requests made by signing in. Setting the length empties the same array that the
  // server holds, where assigning a new one would have to replace it.
  server.requests.length = 0
})

const getButton = (name: string) => screen.getByRole('button', { name })
/**
 * Looks the dialog up again on each call, so it must be open at that moment, and it can't return
 * one that was closed and reopened.
 */
const getDialog = () => within(screen.getByRole('dialog'))
/**
 * Reads the saved state from the server instead of the page. The first match is taken, so the
 * search text has to fit a story that exists.
 */
const findStory = async (search: string) =>
  (await fetchAdminStories({ search, active: '' })).data[0]!
/**
 * The name doubles as the file's content, so recordings with different names also differ in their
 * bytes.
 */
const sound = (name: string) => new File([name], `${name}.ogg`, { type: 'audio/ogg' })

test('shortens long texts and the list of page numbers, and applies filters when the page changes', async () => {
  // With 81 characters the text is one over the limit of 80, so it is cut and gets dots. No level
  // has the id 99, which makes the level column show "N/A".
  const row = { id: 1, title: 'The Moon', content_en: 'x'.repeat(81), level_id: 99 }
  // With 15 rows a page, page 5 begins at row 4 × 15 + 1 = 61 and ends at 5 × 15 = 75. The bar
  // shows the first and last page and two neighbours on each side of page 5.
  const answer = { data: [row], current_page: 5, last_page: 9, total: 130 }
  const paged = server.replaceResponse('/admin/stories', 200, answer)
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  expect(await screen.findByText(`EN: ${'x'.repeat(80)}...`)).toBeVisible()
  expect(screen.getByText('N/A')).toBeVisible()
  expect(screen.getByRole('navigation')).toHaveTextContent(
    'Hiển thị 61 đến 75 trong tổng số 130 kết quảTrướcTrước1...34567...9SauSau',
  )
  // Ends the fixed answer, so that the following requests are handled by the local server itself.
  paged.mockRestore()
  // The filter is chosen but never submitted by a button. Changing the page has to send it along,
  // which the last recorded request proves with active=0.
  await user.selectOptions(screen.getByLabelText('Trạng thái'), 'Đã tắt')
  await user.click(getButton('9'))
  await screen.findByText('Không tìm thấy câu truyện nào')
  expect(
    server.requests.filter((request) => request.path.startsWith('/admin/stories')).at(-1)!.path,
  ).toMatch(/active=0/)
})

test('refuses a story without texts, and pictures of more than 2 MB', async () => {
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  await user.click(await screen.findByRole('button', { name: 'Thêm mới' }))
  const choosePicture = (size: number) =>
    user.upload(
      screen.getByLabelText('Ảnh thumbnail', { selector: 'input' }),
      new File([new Uint8Array(size)], 'moon.png', { type: 'image/png' }),
    )
  // This is 2,097,152 bytes. One byte more is refused, while exactly this size is accepted,
  // because the form compares with "greater than".
  const maxSize = 2 * 1024 * 1024
  await choosePicture(maxSize + 1)
  // This exact placeholder belongs to the translated title. Filling it must not satisfy the
  // required main title, whose error is expected below.
  await user.type(getDialog().getByPlaceholderText('Tiêu đề'), 'Mặt trăng')
  await user.click(getButton('Tạo mới'))
  screen.getByText('Tiêu đề không được để trống')
  screen.getByText('Nội dung tiếng Anh không được để trống')
  screen.getByText('Ảnh thumbnail không được vượt quá 2MB')
  await choosePicture(maxSize)
  // The texts are still missing, so this attempt is refused as well and no story is created. Only
  // the picture's error has to disappear.
  await user.click(getButton('Tạo mới'))
  expect(screen.queryByText('Ảnh thumbnail không được vượt quá 2MB')).toBeNull()
})

test('keeps, replaces and deletes stored recordings when a story is edited', async () => {
  // Stores three recordings, for the voices 1, 2 and 3, with the first as the default. The indexes
  // skip 1, so the fields are sent with a gap.
  await createAdminStory(
    toFormData([
      ['title', 'The Moon'],
      ['content_en', 'It shines.'],
      ['audios[0][file]', sound('anna')],
      ['audios[0][voice_id]', 1],
      ['audios[0][is_default]', '1'],
      ['audios[2][file]', sound('emma')],
      ['audios[2][voice_id]', 2],
      ['audios[3][file]', sound('grace')],
      ['audios[3][voice_id]', 3],
    ]),
  )
  // Taken before editing. Its ids and URLs show later which recordings were kept and which got a
  // new file.
  const stored = (await findStory('The Moon')).audios!
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  const row = await findRow('The Moon')
  row.getByTitle('Phát audio tiếng Anh')
  await user.click(row.getByRole('button', { name: 'Chỉnh sửa' }))
  // Replace Anna's recording, make Emma the default voice and delete Grace's recording.
  await user.click(getButton('Xóa audio 1'))
  // The rows are renumbered after the first removal: Emma is now 1 and Grace 2.
  await user.click(getButton('Xóa audio 2'))
  await user.click(getButton('Add Audio'))
  // The added row comes last. After the removals it is the second one, which is why its voice is
  // chosen at index 1 below, while index 0 for the default is Emma.
  await user.upload(getDialog().getAllByLabelText('File').at(-1)!, sound('anna again'))
  await user.click(getDialog().getAllByLabelText('Voice')[1]!)
  await user.click(await screen.findByRole('option', { name: 'Anna (female)' }))
  await user.click(getDialog().getAllByLabelText('Default')[0]!)
  await user.type(getDialog().getByPlaceholderText('Nội dung'), 'Trăng sáng.')
  await user.type(getDialog().getByPlaceholderText('Tiêu đề'), 'Mặt trăng')
  await user.click(getButton('Cập nhật'))
  await waitForToast('Cập nhật câu truyện thành công')

  const { id, audios, content_vi } = await findStory('The Moon')
  expect(content_vi).toBe('Trăng sáng.')
  // Anna's recording keeps its stored id although its row was removed, because the new file is for
  // the same voice. Emma's keeps its URL too, and only its default flag changes. Grace's is gone.
  expect(audios).toMatchObject([
    { id: stored[0]!.id, voice_id: 1, is_default: false },
    { id: stored[1]!.id, voice_id: 2, is_default: true, audio_url: stored[1]!.audio_url },
  ])
  // The new file must have been stored under a different URL, though the record is the same.
  expect(audios![0]!.audio_url).not.toBe(stored[0]!.audio_url)
  // Reads the story outside the admin addresses, where the default recording, now Emma's, is
  // expected as its audio.
  expect(await get(path`/stories/${id}`, null)).toMatchObject({
    data: { audio: stored[1]!.audio_url, content_vi: 'Trăng sáng.' },
  })

  // The story is saved even if updating one of its recordings fails.
  await user.click((await screen.findAllByRole('button', { name: 'Chỉnh sửa' }))[0]!)
  // Row 2 is Emma's recording, so the failing answer set up next meets the request for exactly
  // that recording.
  await user.click(getButton('Xóa audio 2'))
  server.replaceResponse(`/admin/audios/${stored[1]!.id}`, 500)
  await user.click(getButton('Cập nhật'))
  await waitForToast(/một số audio chưa được cập nhật/)
  // The dialog closes in spite of the failure, so that saving again can't upload the same files
  // twice.
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('keeps a recording whose voice was changed when a new recording is added for the previous voice', async () => {
  await createAdminStory(
    toFormData([
      ['title', 'The Moon'],
      ['content_en', 'It shines.'],
      ['audios[0][file]', sound('anna')],
      ['audios[0][voice_id]', 1],
    ]),
  )
  // The only stored recording, with voice 1. Its id and URL must survive the edit below.
  const [stored] = (await findStory('The Moon')).audios!
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  await user.click((await screen.findAllByRole('button', { name: 'Chỉnh sửa' }))[0]!)
  const chooseVoice = async (row: number, name: string) => {
    await user.click(getDialog().getAllByLabelText('Voice')[row]!)
    await user.click(await screen.findByRole('option', { name }))
  }
  // Voice 1 becomes free here and is then given to a new file. If the upload were handled before
  // this change, it would replace the stored recording, as a new file for the same voice does.
  await chooseVoice(0, 'Emma (female)')
  await user.click(getButton('Add Audio'))
  await user.upload(getDialog().getAllByLabelText('File')[1]!, sound('anna again'))
  await chooseVoice(1, 'Anna (female)')
  await user.type(getDialog().getByPlaceholderText('Nội dung'), 'Trăng sáng.')
  await user.type(getDialog().getByPlaceholderText('Tiêu đề'), 'Mặt trăng')
  await user.click(getButton('Cập nhật'))
  await waitForToast('Cập nhật câu truyện thành công')
  // Two records are expected: the stored one with its old file under voice 2, and a new one for
  // voice 1.
  expect((await findStory('The Moon')).audios).toMatchObject([
    { id: stored!.id, voice_id: 2, audio_url: stored!.audio_url },
    { voice_id: 1 },
  ])
})

test('keeps the entered JSON when the import creates no story, and lists the stories of a partial import', async () => {
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  await user.click(await screen.findByRole('button', { name: 'Import JSON' }))
  const field = getDialog().getByLabelText(/^Dữ liệu JSON/)
  // Each key is an entered text and each value its error: a blank text, a syntax error by the
  // trailing comma, and valid JSON that isn't an array.
  const faults = {
    ' ': 'Vui lòng nhập dữ liệu JSON',
    '[1,]': 'Dữ liệu JSON không hợp lệ',
    '{}': 'Dữ liệu phải là một mảng các câu truyện',
  }
  // Pastes the text because user.type would read brackets and braces as key descriptions. Clearing
  // first keeps the attempts from running together.
  const importText = async (text: string) => {
    await user.clear(field)
    await user.click(field)
    await user.paste(text)
    await user.click(getButton('Import'))
  }
  for (const [text, reason] of Object.entries(faults)) {
    await importText(text)
    expect(await getDialog().findByText(reason)).toBeVisible()
  }
  // The only entry lacks content_en, so nothing is created. The dialog must stay open with its
  // text, ready to be corrected.
  await importText('[{"title":"No text"}]')
  await waitForToast('Có 1 lỗi trong quá trình import')
  await waitForToast('Câu truyện 1 (No text): thiếu title hoặc content_en')
  expect(field).toHaveValue('[{"title":"No text"}]')
  // One of the two entries is valid. A single created story is enough to close the dialog and load
  // the list again.
  await importText('[{"title":"No text"},{"title":"Sun","content_en":"It rises."}]')
  await waitForToast('Đã import thành công 1/2 câu truyện')
  await screen.findByText('Sun')
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('shows each error of a refused import once', async () => {
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  await user.click(await screen.findByRole('button', { name: 'Import JSON' }))
  // Fills the field with valid sample data. Without it the form's own checks would stop the import
  // before the refused answer is reached.
  await user.click(getButton('Chèn dữ liệu mẫu'))
  const errors = { title: ['Tiêu đề trống', 'Tiêu đề trùng'] }
  server.replaceResponse('/admin/stories/import/json', 422, { errors })
  await user.click(getButton('Import'))
  // findByText fails when several elements match, so this also proves that the error appears once.
  const notice = await getDialog().findByText(/^title:/)
  expect(notice).toHaveTextContent(/^title: Tiêu đề trống, Tiêu đề trùng$/)
})

test('stops the current recording when another one is played', async () => {
  // The stub collects the players in the order they are created: index 0 is the English recording,
  // index 1 the Vietnamese one.
  const { players } = stubSounds()
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  const english = (await screen.findAllByRole('button', { name: 'EN' }))[0]!
  const vietnamese = screen.getAllByRole('button', { name: 'VI' })[0]!
  await user.click(english)
  await user.click(vietnamese)
  expect(players[0]!.pause).toHaveBeenCalledOnce()
  expect(english).toHaveAttribute('aria-pressed', 'false')
  expect(vietnamese).toHaveAttribute('aria-pressed', 'true')
  // Pressing the button of the recording that is playing stops it. The double click after it
  // therefore starts the recording and stops it again.
  await user.click(vietnamese)
  await waitFor(() => expect(players[1]!.pause).toHaveBeenCalledOnce())
  await user.dblClick(vietnamese) // each click counts
  expect(vietnamese).toHaveAttribute('aria-pressed', 'false')
})

test('plays old recordings from their URL, or from their stored path when they have no URL', async () => {
  // The English recording has a URL besides its path, the Vietnamese one only a path, so the two
  // cases are covered by one story.
  const story = { id: 1, title: 'Sun', audio_en: 'a.mp3', audio_en_url: '/kept/a.mp3' }
  server.replaceResponse('/admin/stories', 200, { data: [{ ...story, audio_vi: 'b.mp3' }] })
  const user = renderAt('/admin/stories', <AdminStoryListPage />)
  await user.click(await screen.findByRole('button', { name: 'Chỉnh sửa' }))
  expect(screen.getByLabelText('Zaravav:')).toHaveAttribute('src', '/kept/a.mp3')
  expect(screen.getByLabelText('Vietnamese:')).toHaveAttribute('src', storageUrl('b.mp3'))
})
