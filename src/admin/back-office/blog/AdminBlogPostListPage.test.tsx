/*
 * Tests the post list page together with its form and dialogs, and the HTML handling of the editor
 * on its own. The page tests start with `openPage`, which connects a local server, signs in and
 * renders the page, and they check the screen, the rows in the server's store or the requests
 * sent. The other tests build elements directly, pass them to `toStoredHtml` or `openEditor`, and
 * compare the resulting HTML.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminBlogPostListPage from './AdminBlogPostListPage'
import { openEditor } from './editor'
import { toStoredHtml } from './storedHtml'

interface Post {
  id: number
  title: string
  content: string
  category_id: number
}

/**
 * Signing in comes before rendering because the page wraps its content in `AdminOnly`. The
 * returned `press` looks the button up at once and fails if it is not there yet, so tests wait for
 * the content first.
 */
async function openPage(address = '/admin/blogs/posts') {
  const server = connectLocalServer()
  await signInAs('admin')
  const user = renderAt(address, <AdminBlogPostListPage />)
  const press = (name: string) => user.click(screen.getByRole('button', { name }))
  const edit = async (title: string) => {
    const row = await findRow(title)
    await user.click(row.getByRole('button', { name: 'Chỉnh sửa' }))
    // Waiting for the content field means that the form and its editor are open before the caller
    // touches other fields.
    await screen.findByRole('textbox', { name: 'Nội dung *' })
  }
  const posts = server.store.table<Post>('blog_posts')
  return { server, user, press, edit, posts }
}

test('keeps the exact content and an inactive category when only the title changes', async () => {
  const { server, user, press, edit, posts } = await openPage()
  // The div, the inline handler and the final line break are details that an editor could rewrite,
  // so they show whether untouched content is sent back exactly.
  const content = '<div>Viết ở nơi khác <i onclick="x()">khác</i></div>\n'
  posts.update(1, { content })
  server.store.table<{ id: number; is_active: boolean }>('blog_categories').update(1, {
    is_active: false,
  })
  // The rows on screen may have been loaded before the store was changed above. Waiting for them
  // and then pressing "Lọc" loads the list again, so the form opens with the changed content.
  await screen.findByText('Thì hiện tại đơn trong năm phút')
  await press('Lọc')
  await edit('Thì hiện tại đơn trong năm phút')
  // Category 1 is inactive by now, so this option can only come from the post itself.
  expect(screen.getByLabelText('Danh mục *')).toHaveDisplayValue('Ngữ pháp')
  const title = screen.getByLabelText(/^Tiêu đề \*/)
  await user.clear(title)
  await user.type(title, 'Thì hiện tại')
  await press('Cập nhật')
  await waitFor(() => expect(posts.get(1)?.title).toBe('Thì hiện tại'))
  // The slug still matches the old title, because the form derives it only for new posts.
  expect(posts.get(1)).toMatchObject({
    content,
    category_id: 1,
    slug: 'thi-hien-tai-don-trong-nam-phut',
  })
})

test('deletes the selected posts', async () => {
  const { user, press, posts } = await openPage()
  await user.click(await screen.findByLabelText('Chọn Thì hiện tại đơn trong năm phút'))
  // Clearing the first choice before picking two others proves that a deselected post is not
  // deleted: only id 1 remains at the end.
  await press('Bỏ chọn')
  await user.click(screen.getByLabelText('Chọn Nghe tiếng Anh khi nấu ăn'))
  await user.click(screen.getByLabelText('Chọn Học mười từ mới mỗi ngày'))
  // The rows have their own "Xóa" buttons, so the search is limited to the bulk bar.
  const selected = within(screen.getByRole('region', { name: 'Thao tác hàng loạt' }))
  await user.click(selected.getByRole('button', { name: 'Xóa' }))
  await waitFor(() => expect(posts.all().map(({ id }) => id)).toEqual([1]))
})

test('offers to load the categories again without losing the typed post', async () => {
  const { server, user, press } = await openPage()
  await screen.findByText('Thì hiện tại đơn trong năm phút')
  // Refusing starts after the list has loaded, so the failure hits the categories that the form
  // requests.
  const failingLoads = server.refuseLoads()
  await press('Thêm bài viết')
  const title = await screen.findByLabelText(/^Tiêu đề \*/)
  await user.type(title, 'Mới')
  await screen.findByText(/^Không thể tải danh sách danh mục/)
  failingLoads.mockRestore()
  await press('Thử lại')
  const category = screen.getByLabelText('Danh mục *')
  await within(category).findByRole('option', { name: 'Ngữ pháp' })
  expect(screen.queryByText(/^Không thể tải danh sách danh mục/)).toBeNull()
  // `title` is the element found before the retry, so this also shows that the typed text stayed
  // in place while the categories loaded again.
  expect(title).toHaveValue('Mới')
})

test('starts with the filters from the URL, and lists generated posts', async () => {
  const { server, user, press } = await openPage('/admin/blogs/posts?status=draft')
  await screen.findByText('Nghe tiếng Anh khi nấu ăn')
  expect(screen.getByLabelText('Trạng thái')).toHaveValue('draft')
  expect(screen.getByText('Tổng cộng 1 bài viết')).toBeVisible()

  await press('Tạo bài viết tự động')
  await user.click(screen.getByRole('radio', { name: /Tạo bằng AI/ }))
  await user.selectOptions(screen.getByLabelText('Nhà cung cấp AI'), 'Gemini')
  await user.dblClick(screen.getByRole('switch')) // each click counts
  // With the double click this makes three clicks, so the switch ends opposite to its starting
  // state. The request below then carries `all: false` with a single topic.
  await user.click(screen.getByRole('switch'))
  const topics = await screen.findByLabelText(/^Chọn chủ đề/)
  await waitFor(() => expect(topics).toBeEnabled())
  await user.selectOptions(topics, '2')
  // Searching must not drop the chosen topic: the list shrinks to two options and the value stays
  // 2.
  await user.type(screen.getByLabelText('Tìm chủ đề'), 'xyz')
  await waitFor(() => expect(within(topics).getAllByRole('option')).toHaveLength(2))
  expect(topics).toHaveValue('2')
  // The first attempt is refused and the second one goes through without filling in the dialog
  // again, so the entries must survive a failure.
  const refusal = server.replaceResponse('/admin/blog/posts/generate/from-topics', 422)
  await press('Bắt đầu tạo')
  await waitForToast('Không thể tạo bài viết tự động')
  refusal.mockRestore()
  await press('Bắt đầu tạo')
  expect(await screen.findByText('Tổng cộng 2 bài viết')).toBeVisible()
  // The select holds the text '2', but the body must carry the number 2.
  expect(server.requests.find(({ path }) => path.endsWith('from-topics'))?.body).toEqual({
    use_ai: true,
    ai_provider: 'gemini',
    all: false,
    topic_id: 2,
  })
})

test('removes the cursor element from the stored HTML, but keeps the text typed in it', () => {
  const root = document.createElement('div')
  root.innerHTML =
    '<p>a<b><span class="ql-cursor">\uFEFF</span></b></p><p><span class="ql-cursor">b\uFEFF</span></p>'
  expect(toStoredHtml(root)).toBe('<p>a<b></b></p><p>b</p>')
})

test('stores the addresses of pictures unchanged, also with special characters', () => {
  const root = document.createElement('div')
  // These addresses break careless text replacement: `$$` means a single `$` in a replacement
  // string, and `&amp;` must not be decoded or escaped twice. The text before each picture
  // imitates a `src` attribute and must stay as it is.
  const addresses = [
    'data:image/png;base64,A$$A',
    'data:image/svg+xml,a&amp;b',
    '/c?d&amp;e',
    'data:,f',
  ]
  root.innerHTML = addresses.map((address) => `<p> src="data:,"<img src="${address}"></p>`).join('')
  const html = root.innerHTML
  expect(toStoredHtml(root)).toBe(html)
  // The function must work without changing the element that it is given.
  expect(root.innerHTML).toBe(html)
})

/**
 * Builds an item as the editor holds it: the list type and the level sit on the item itself, so
 * nested items are not nested elements.
 */
const item = (list: string, level: number, text: string) =>
  `<li data-list="${list}" class="ql-indent-${level}"><span class="ql-ui"></span>${text}</li>`

// In the first case the bullet moves inside item "a", so "c" is simply the second item of the same
// list. In the second case the bullet splits the list, and `start="2"` lets "c" continue after
// "a".
test.each([
  [
    'an indented item',
    [item('ordered', 0, 'a'), item('bullet', 1, 'b'), item('ordered', 0, 'c')],
    '<ol><li>a<ul><li>b</li></ul></li><li>c</li></ol>',
  ],
  [
    'an item with a bullet',
    [item('ordered', 0, 'a'), item('bullet', 0, 'b'), item('ordered', 0, 'c')],
    '<ol><li>a</li></ol><ul><li>b</li></ul><ol start="2"><li>c</li></ol>',
  ],
])('continues the numbers of a stored list after %s', (_, items, html) => {
  const root = document.createElement('div')
  root.innerHTML = `<ol>${items.join('')}</ol>`
  expect(toStoredHtml(root)).toBe(html)
})

test('removes scripts from the HTML that opens in the editor', async () => {
  const host = document.body.appendChild(document.createElement('div'))
  const onChange = vi.fn<(text: string) => void>()
  const html = '<p>a<img src="x" onerror="alert(1)"><a href="javascript:alert(1)">b</a></p>'
  const close = openEditor(host, { labelledBy: '', placeholder: '', html, onChange })
  expect(host.innerHTML).not.toMatch(/onerror|javascript/)
  // Opening alone must not report a change, even though the HTML was altered by the removal.
  expect(onChange).not.toHaveBeenCalled()
  // Adding an element directly stands in for an edit. The report arrives later, hence the
  // `waitFor`.
  host.querySelector('[role=textbox]')!.append(document.createElement('p'))
  await waitFor(() => expect(onChange).toHaveBeenCalled())
  close()
  expect(host).toBeEmptyDOMElement()
})

test('marks the places of pictures that are missing in a pasted text', async () => {
  const host = document.body.appendChild(document.createElement('div'))
  const onChange = vi.fn<(text: string) => void>()
  const html = '<p>Tea<img src="//:0"></p>'
  // `openEditor` returns its closing function, which runs here even if an expectation fails.
  onTestFinished(openEditor(host, { labelledBy: '', placeholder: '', html, onChange }))
  const pasted =
    '<p>Cup<img src="file:///C:/Temp/clip_image001.png"><img src="https://a.b/c.png"></p>'
  const clipboardData = { getData: (type: string) => (type === 'text/html' ? pasted : '') }
  fireEvent.paste(host.querySelector('[role=textbox]')!, { clipboardData })
  // The pasted picture with a file: address becomes a text marker, while the one with a web
  // address stays. The picture that was already in the text keeps its odd address, so only pasted
  // ones are marked.
  await waitFor(() =>
    expect(onChange).toHaveBeenLastCalledWith(
      '<p>Cup[Hãy chèn lại hình ảnh này]<img src="https://a.b/c.png">Tea<img src="//:0"></p>',
    ),
  )
})
