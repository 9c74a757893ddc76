import { screen, waitFor, within } from '@testing-library/react'
import type { ComponentType } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiStorageUrl, audioProxyUrl, storageUrl } from '@/api/media'
import { enterFilter, getFilterLabels } from '@/testing/filters'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import AdminAudioListPage from './audios/AdminAudioListPage'
import AdminConversationListPage from './conversations/AdminConversationListPage'
import AdminSentenceListPage from './sentences/AdminSentenceListPage'
import AdminStoryListPage from './stories/AdminStoryListPage'
import AdminVocabularyListPage from './vocabulary/AdminVocabularyListPage'
import AdminVocabularyCategoryListPage from './vocabulary-categories/AdminVocabularyCategoryListPage'
import AdminVoiceListPage from './voices/AdminVoiceListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

/** The filters of a list by the names under which the server gets them. */
interface Filters {
  [name: string]: [label: string, entered: string, sent?: string]
}
const perPage: Filters = { per_page: ['Số lượng', '25'] }
const search: Filters = { search: ['Tìm kiếm', 'moon'] }

test.each<[path: string, Page: ComponentType, filters: Filters]>([
  [
    'audios',
    AdminAudioListPage,
    {
      ...search,
      voice_id: ['Giọng đọc', 'Taylor', '20'],
      audioable_type: ['Loại đối tượng', 'Câu ví dụ', String.raw`App\Models\Sentence`],
      is_default: ['Trạng thái mặc định', 'Không mặc định', '0'],
      ...perPage,
    },
  ],
  [
    'sentences',
    AdminSentenceListPage,
    {
      ...search,
      display_option: ['Hiển thị', 'Chưa có ipa', 'no_ipa'],
      topic: ['Topic', 'Choice 99', '99'],
      level: ['Cấp độ', 'B1 - Intermediate', 'B1'],
    },
  ],
  [
    'stories',
    AdminStoryListPage,
    {
      ...search,
      level_id: ['Cấp độ', 'A2 - Elementary', '2'],
      active: ['Trạng thái', 'Đang hoạt động', '1'],
      ...perPage,
    },
  ],
  [
    'vocabularies',
    AdminVocabularyListPage,
    {
      keywords: ['Tìm kiếm', 'moon'],
      category_id: ['Danh mục', 'Choice 99', '99'],
      level: ['Cấp độ', 'A2 - Elementary', '2'],
      display_option: ['Hiển thị', 'Chưa có audio', 'no_audio'],
    },
  ],
  [
    'vocabulary-categories',
    AdminVocabularyCategoryListPage,
    { keyword: ['Tìm kiếm', 'moon'], is_active: ['Trạng thái', 'Kích hoạt', 'true'] },
  ],
  [
    'voices',
    AdminVoiceListPage,
    {
      ...search,
      gender: ['Giới tính', 'Trung tính', 'neutral'],
      active: ['Trạng thái', 'Đã tắt', '0'],
      ...perPage,
    },
  ],
])('sends each filter, and none after they were cleared: %s', async (path, Page, filters) => {
  const getLastQuery = () => {
    const loads = server.requests.filter((request) => request.path.startsWith(`/admin/${path}?`))
    return Object.fromEntries(new URLSearchParams(loads.at(-1)!.path.split('?')[1]))
  }
  // Add more choices than fit on a page of a list.
  for (const kind of ['topics', 'vocabulary_categories']) {
    const choices = server.store.table<{ id: number; name: string; is_active: boolean }>(kind)
    for (let id = 80; id < 100; id++) choices.insert({ id, name: `Choice ${id}`, is_active: true })
  }
  const user = renderAt('/admin', <Page />)
  await screen.findAllByRole('row')
  const firstQuery = getLastQuery()
  for (const [label, entered] of Object.values(filters)) await enterFilter(user, label, entered)
  const labels = Object.values(filters).map(([label]) => label)
  expect(getFilterLabels()).toEqual(labels.toSorted())
  const apply = screen.queryByRole('button', { name: /^(Lọc|Tìm kiếm)$/ })
  if (apply) await user.click(apply)
  const sent = Object.entries(filters).map(([name, [, text, value = text]]) => [name, value])
  await waitFor(() => expect(getLastQuery()).toMatchObject(Object.fromEntries(sent)))

  await user.click(screen.getByRole('button', { name: /^(Đặt lại|Xóa bộ lọc)$/ }))
  if (apply) await user.click(apply)
  await waitFor(() => expect(getLastQuery()).toEqual(firstQuery))
})

test.each<
  [path: string, Page: ComponentType, row: object, recordings: { [button: string]: string }]
>([
  [
    'sentences',
    AdminSentenceListPage,
    {
      name: 'Hi',
      audios: [{ audio_url: 'other' }, { audio_url: 'en', is_default: true }],
      audio_vn: 'vn',
    },
    { 'Phát (Tiếng Anh)': 'en', 'Phát (Tiếng Việt)': 'vn' },
  ],
  [
    'stories',
    AdminStoryListPage,
    { title: 'Moon', content_en: '', audio_en: 'en', audio_vi: 'vi' },
    { EN: 'en', VI: 'vi' },
  ],
  [
    'vocabularies',
    AdminVocabularyListPage,
    {
      word: 'fox',
      definition: 'An animal',
      example: 'A red fox',
      audio: 'word',
      definition_audio: 'definition',
      example_audio: 'example',
    },
    { 'Nghe "fox"': 'word', 'Nghe định nghĩa': 'definition', 'Nghe ví dụ': 'example' },
  ],
])('plays the recording of each text in a row: %s', async (path, Page, row, recordings) => {
  const { players } = stubSounds()
  server.replaceResponse(`/admin/${path}`, 200, { data: [{ id: 1, ...row }] })
  const user = renderAt('/admin', <Page />)
  for (const name of Object.keys(recordings)) {
    await user.click(await screen.findByRole('button', { name }))
  }
  expect(players.map(({ src }) => src)).toEqual(Object.values(recordings).map(audioProxyUrl))
})

const choices = {
  'cấp độ': '/levels',
  'danh mục': '/admin/vocabulary-categories',
  'giọng đọc': '/admin/voices',
  topic: '/admin/topics',
}

test.each<[Page: ComponentType, what: keyof typeof choices, ...openers: string[]]>([
  [AdminAudioListPage, 'giọng đọc'],
  [AdminSentenceListPage, 'topic'],
  [AdminStoryListPage, 'cấp độ'],
  [AdminVocabularyListPage, 'danh mục'],
  [AdminVocabularyListPage, 'cấp độ'],
  [AdminAudioListPage, 'giọng đọc', 'Thêm mới'],
  [AdminSentenceListPage, 'giọng đọc', 'Tạo mới', 'Add Audio'],
  [AdminStoryListPage, 'cấp độ', 'Thêm mới'],
  [AdminVocabularyListPage, 'danh mục', 'Tạo mới'],
  [AdminVocabularyListPage, 'giọng đọc', 'Tạo mới', 'Add Audio'],
])('says that choices can’t be loaded: %o, %s, %s', async (Page, what, ...openers) => {
  const refuseChoices = () => server.replaceResponse(choices[what], 500)
  if (!openers.length) refuseChoices()
  const user = renderAt('/admin', <Page />)
  for (const name of openers) {
    const opener = await screen.findByRole('button', { name })
    refuseChoices()
    await user.click(opener)
  }
  // The choices of the page's filters may fail, too.
  const place = openers.length ? within(screen.getByRole('dialog')) : screen
  expect(await place.findByText(new RegExp(`^Không thể tải danh sách ${what}`))).toBeVisible()
})

test.each<[Page: ComponentType, button: string, errorText: string]>([
  [AdminAudioListPage, 'Mặc định', 'Không thể cập nhật trạng thái mặc định'],
  [AdminSentenceListPage, 'Chuyển đổi văn bản thành giọng nói (Tiếng Việt)', 'Có lỗi xảy ra'],
  [AdminVocabularyListPage, 'Tạo âm thanh', 'Có lỗi xảy ra khi tạo audio'],
  [AdminVocabularyListPage, 'Xuất Excel', 'Không thể xuất danh sách từ vựng'],
  [AdminVoiceListPage, 'Hoạt động', 'Không thể cập nhật trạng thái'],
])('says that the action of a button has failed: %o, %s', async (Page, name, errorText) => {
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  const user = renderAt('/admin', <Page />)
  const [button] = await screen.findAllByRole('button', { name })
  vi.spyOn(server.app, 'fetch').mockImplementation(() => Response.json({}, { status: 422 }))
  await user.click(button!)
  await waitFor(() =>
    expect([document.body.textContent, ...alert.mock.calls].join()).toContain(errorText),
  )
})

const image = 'images/moon.png'

test.each<
  [path: string, Page: ComponentType, row: object, shown: string, ...picturesAndLinks: string[]]
>([
  [
    'audios',
    AdminAudioListPage,
    {
      audio_url: 'moon.mp3',
      voice_id: 2,
      audioable_type: String.raw`App\Models\Story`,
      audioable_id: 5,
    },
    'ID: 7moon.mp3EmmaCâu chuyệnID: 5ThườngKhông có audio',
  ],
  [
    'conversations',
    AdminConversationListPage,
    { thumbnail: image, title: 'At the zoo', lesson: { name: 'Animals' }, is_active: true },
    'At the zooAnimalsKích hoạt',
    storageUrl(image),
    apiStorageUrl(image),
    '/admin/conversations/7',
  ],
  [
    'sentences',
    AdminSentenceListPage,
    { image, name: 'Hi', translate_vn: 'Chào', ipa: 'haɪ', is_active: true },
    'HiChàoipa: haɪHoạt động',
    storageUrl(image),
  ],
  [
    'stories',
    AdminStoryListPage,
    {
      thumbnail_url: image,
      title: 'Moon',
      level_id: 2,
      content_en: 'It shines.',
      content_vi: 'Trăng sáng.',
    },
    'MoonID: 7A2 - ElementaryEN: It shines.VI: Trăng sáng.Không có audioĐã tắt',
    image,
    '/admin/stories/7',
  ],
  [
    'vocabularies',
    AdminVocabularyListPage,
    {
      image,
      word: 'fox',
      ipa: 'fɒks',
      word_type: 'noun',
      definition: 'An animal',
      example: 'A red fox',
      level: 'A1',
      categories: [{ id: 1, name: 'Animals' }],
    },
    'foxfɒksnounAn animalA red foxA1Animals',
    storageUrl(image),
  ],
  [
    'vocabulary-categories',
    AdminVocabularyCategoryListPage,
    {
      image,
      name: 'Weather',
      slug: 'weather',
      description: 'Rain',
      vocabularies: [{ id: 1 }, { id: 2 }],
    },
    'WeatherweatherRainVô hiệu hóa2',
    storageUrl(image),
  ],
  [
    'voices',
    AdminVoiceListPage,
    { name: 'Lan', gender: 'neutral', accent: 'Irish', audios_count: 3, is_active: true },
    '7LanTrung tínhIrish 3Hoạt động',
  ],
])(
  'shows the fields of a row after a failed load, and can edit and delete the row: %s',
  async (path, Page, row, shown, ...picturesAndLinks) => {
    server.replaceResponse(`/admin/${path}`, 500)
    const user = renderAt('/admin', <Page />)
    const retry = await screen.findByRole('button', { name: 'Thử lại' })
    server.replaceResponse(`/admin/${path}`, 200, { data: [{ id: 7, ...row }] })
    await user.click(retry)
    await waitFor(() => expect(screen.getAllByRole('row')[1]).toHaveTextContent(shown))
    const elements = document.querySelectorAll('td :is(img, a)')
    expect(
      Array.from(
        elements,
        (element) => element.getAttribute('src') ?? element.getAttribute('href'),
      ),
    ).toEqual(picturesAndLinks)

    const getDialog = () => within(screen.getByRole('dialog'))
    server.replaceResponse(`/admin/${path}/7`, 200, { data: { id: 7, ...row } })
    await user.click(screen.getByRole('button', { name: /^(Sửa|Chỉnh sửa)$/ }))
    await getDialog().findByRole('button', { name: 'Cập nhật' })
    await user.click(getDialog().getByRole('button', { name: 'Đóng' }))
    await user.click(screen.getByRole('button', { name: 'Xóa' }))
    await user.click(getDialog().getByRole('button', { name: /^(Xóa|Xác nhận xóa)$/ }))
    await waitFor(() =>
      expect(server.requests.find(({ method }) => method === 'DELETE')).toMatchObject({
        path: `/admin/${path}/7`,
      }),
    )
  },
)
