/*
 * Renders a small word list with its edit and delete dialogs, and checks how they behave while the
 * server's data changes, fails or arrives late. `load` plays the server: many tests change its
 * answer between two presses. The arguments of `save` then show which version of each field the
 * form would send.
 */
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { ApiFailure } from '@/api/client'
import { trackSave } from '@/api/runningSaves'
import { createDeferred } from '@/testing/deferred'
import { waitForToast } from '@/testing/toasts'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { usePagedList } from '@/ui/usePagedList'
import { useOpening } from './opening'
import { DeleteDialog, EditDialog } from './overlays'
import { FormButtons } from './parts'
import { useRecordForm } from './useRecordForm'

interface Word {
  id: number
  name: string
  level: string
  recordings?: { id: number; voice?: string }[]
}

/**
 * The parent passes a new `word` when the latest row arrives, and unedited fields take it over
 * through `initial`. “Thêm” adds a recording with an id that the server doesn't know, while “Đổi
 * giọng” edits the first recording.
 */
function WordForm({ word, save }: { word: Word; save: (word: Word) => Promise<unknown> }) {
  const form = useRecordForm({ initial: word, save, onSaved() {}, onRefused() {} })
  const { recordings = [] } = form.values
  return (
    <Form onSubmit={form.submit}>
      <TextField label="Tên" {...form.field('name')} />
      <TextField label="Cấp độ" {...form.field('level')} />
      <button
        type="button"
        onClick={() => form.set('recordings', [...recordings, { id: Date.now() }])}
      >
        Thêm
      </button>
      <button
        type="button"
        onClick={() => form.set('recordings', [{ ...recordings[0]!, voice: 'Anna' }])}
      >
        Đổi giọng
      </button>
      <FormButtons form={form} save="Lưu" saving="Đang lưu..." />
    </Form>
  )
}

interface WordListProps {
  load: (query: { page: number }) => Promise<{ data: Word[]; last_page?: number }>
  save?: (word: Word) => Promise<unknown>
  remove?: () => Promise<unknown>
  closesAnyway?: boolean
}

const succeed = async () => {}

function WordList({ load, save = succeed, remove = succeed, closesAnyway }: WordListProps) {
  const list = usePagedList({ query: { page: 1 }, load, goToPage() {} })
  const [editing, edit] = useOpening<Word>()
  const [deleting, askToDelete] = useOpening<Word>()
  return (
    <>
      {list.rows.map((word) => (
        <p key={word.id}>
          {word.name}
          <button type="button" onClick={() => edit(word)}>
            Sửa
          </button>
          <button type="button" onClick={() => askToDelete(word)}>
            Xóa
          </button>
        </p>
      ))}
      <EditDialog opening={editing} list={list} title="Sửa từ">
        {({ record }) => <WordForm word={record} save={save} />}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xóa từ"
        message={({ name }) => name}
        remove={remove}
        errorText="Không thể xóa từ"
        closesAnyway={closesAnyway}
      />
    </>
  )
}

/**
 * A string name has to match the whole accessible name, so “Xóa” doesn't find “Xác nhận xóa”.
 * Several matches would throw.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
/**
 * Both versions have the same id but differ in name and level, so the saved values show which
 * version each field came from.
 */
const oldList = { data: [{ id: 1, name: 'cat', level: 'A1' }] }
const newList = { data: [{ id: 1, name: 'dog', level: 'A2' }] }

test('updates the unedited fields of an open form when the latest row has loaded, and doesn’t save before', async () => {
  const load = vi.fn<WordListProps['load']>().mockResolvedValueOnce(oldList)
  const save = vi.fn(succeed)
  render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  const response = createDeferred<typeof newList>()
  load.mockReturnValue(response.promise)
  await press('Sửa')
  expect(screen.getByLabelText('Tên')).toHaveValue('cat')
  // Leaves the text at “A1” but marks the field as edited. Therefore the level stays “A1” when the
  // latest row brings “A2”, while the untouched name changes to “dog”.
  await userEvent.type(screen.getByLabelText('Cấp độ'), '+{Backspace}')
  await press('Lưu')
  expect(save).not.toHaveBeenCalled()
  await act(async () => response.resolve(newList))
  await waitFor(() => expect(save).toHaveBeenCalledWith({ id: 1, name: 'dog', level: 'A1' }))
  expect(screen.getByLabelText('Tên')).toHaveValue('dog')
})

// Once the row has loaded after the form opened, a reload that fails or never ends doesn't hold up
// the save: the form sends the values it has, without a warning.
test.each([
  ['with what somebody else has changed since the form was opened', async () => newList, newList],
  ['if the list can’t be reloaded', () => Promise.reject(new ApiFailure('Failed')), oldList],
  ['if the list takes too long to reload', () => new Promise<never>(() => {}), oldList],
])('saves a row %s', async (_, reload, savedList) => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const load = vi.fn<WordListProps['load']>().mockResolvedValue(oldList)
  const save = vi.fn(succeed)
  render(<WordList load={load} save={save} />)
  fireEvent.click(await screen.findByRole('button', { name: 'Sửa' }))
  // Lets the load at opening finish before `load` changes. Otherwise the form would count as never
  // loaded, and the press would give a warning in the two failing cases.
  await act(() => vi.advanceTimersByTimeAsync(1000))
  load.mockImplementation(reload)
  fireEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(save).toHaveBeenCalledWith(savedList.data[0])
})

test('waits for a running save of the same row before it loads the latest version', async () => {
  const load = vi.fn<WordListProps['load']>().mockResolvedValueOnce(oldList)
  const save = vi.fn(succeed)
  const earlierSave = createDeferred()
  // The path contains the id 1, which `LatestRow` also passes to `waitForSavesOf`. Until this save
  // ends, the list's first load must stay the only one.
  trackSave(earlierSave.promise, '/words/1')
  render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  load.mockResolvedValue(newList)
  await press('Sửa')
  await press('Lưu')
  expect(load).toHaveBeenCalledOnce()
  await act(async () => earlierSave.resolve())
  await waitFor(() => expect(save).toHaveBeenCalledWith(newList.data[0]))
})

/**
 * Opens a form whose first reload fails, so its row still counts as not loaded. Waiting for the
 * second call makes sure that a test changes `load` after that reload has started.
 */
async function openFormBeforeFailedReload() {
  const load = vi.fn<WordListProps['load']>().mockResolvedValueOnce(oldList)
  load.mockRejectedValue(new ApiFailure('Failed'))
  const save = vi.fn(succeed)
  render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  await press('Sửa')
  await waitFor(() => expect(load).toHaveBeenCalledTimes(2))
  return { load, save }
}

test('loads the latest row before a save if the first load has failed', async () => {
  const { load, save } = await openFormBeforeFailedReload()
  load.mockResolvedValue(newList)
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledWith(newList.data[0]))
})

/**
 * Carries a response, so the server has refused the save. Failures without one, such as “Network
 * Error” below, count as lost responses.
 */
const refusal = new ApiFailure('Refused', { status: 422, data: { message: 'Tên đã có' } })

// The first press warns, and the second one confirms and saves “cat” without another load. This
// uses up the confirmation, so the third press loads again and sends “dog”.
test('warns before it saves a row that can’t be reloaded, but loads the row again after a refused save', async () => {
  const { load, save } = await openFormBeforeFailedReload()
  save.mockRejectedValueOnce(refusal)
  await press('Lưu')
  await screen.findByText(/^Chưa tải được phiên bản mới nhất/)
  expect(save).not.toHaveBeenCalled()
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledWith(oldList.data[0]))
  await screen.findByText('Tên đã có')
  load.mockResolvedValue(newList)
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledWith(newList.data[0]))
})

async function openFormOfMissingRow() {
  const load = vi.fn<WordListProps['load']>().mockResolvedValueOnce(oldList)
  const save = vi.fn(succeed)
  const { unmount } = render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  load.mockResolvedValue({ data: [] })
  await press('Sửa')
  await screen.findByText(/^Mục này không còn trong danh sách/)
  return { save, unmount }
}

// The third press loads again and meets the problem that the warning has already named.
// `adoptLatestRow` compares the two texts and lets the save through, so no fourth press is needed.
test('warns once before it saves a row that is no longer in the list', async () => {
  const { save } = await openFormOfMissingRow()
  save.mockRejectedValueOnce(refusal)
  await press('Lưu')
  await screen.findByText(/Nhấn lần nữa để vẫn lưu/)
  expect(save).not.toHaveBeenCalled()
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledWith(oldList.data[0]))
  await screen.findByText('Tên đã có')
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2))
})

test('saves a row that is no longer in the list if the user leaves the page instead of reading the warning', async () => {
  const { save, unmount } = await openFormOfMissingRow()
  // `fireEvent` returns before the reload can answer, so the page is gone when the warning would
  // appear. Nobody could confirm it then, so the save has to go ahead.
  fireEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  unmount()
  await waitFor(() => expect(save).toHaveBeenCalledWith(oldList.data[0]))
})

test('shows the saved values on the page that the user opens right after pressing “Lưu”', async () => {
  let storedList = oldList
  const load = async () => storedList
  const { rerender } = render(
    <WordList
      key="left page"
      load={load}
      save={(word) => {
        // Changes the stored list a microtask after the save has started. A load that ran before
        // would still return “cat”, so the new page has to show what comes after the save.
        const saving = Promise.resolve().then(() => {
          storedList = { data: [word] }
        })
        trackSave(saving)
        return saving
      }}
    />,
  )
  await screen.findByText('cat')
  await press('Sửa')
  await userEvent.type(screen.getByLabelText('Tên'), 's')
  fireEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  rerender(<WordList key="opened page" load={load} />)
  await screen.findByText('cats')
})

test('finds the latest version of a row that has moved to the next page', async () => {
  const load = vi.fn<WordListProps['load']>().mockResolvedValueOnce(oldList)
  const save = vi.fn(succeed)
  render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  const addedWord = { id: 2, name: 'bird', level: 'A1' }
  // Page 1 now holds just the added word, and any other page returns “dog”. The reload misses id
  // 1, so the form finds it through `loadNearbyRows` and saves without a warning.
  load.mockImplementation(async ({ page }) => ({
    data: page === 1 ? [addedWord] : newList.data,
    last_page: 2,
  }))
  await press('Sửa')
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledWith(newList.data[0]))
})

// In the first case, 7 is the added recording under the server's id. Merging would send three
// recordings, so the form keeps its own two after a lost response. In the second case nothing was
// added, so the lists are merged: 1 with the new voice, then 7.
test.each([
  ['does not send an added recording twice', 'Thêm', [{ id: 1 }, { id: expect.any(Number) }]],
  ['keeps what somebody else has added', 'Đổi giọng', [{ id: 1, voice: 'Anna' }, { id: 7 }]],
])('%s at the next try after a lost response', async (_, button, recordings) => {
  const load = vi.fn<WordListProps['load']>().mockResolvedValue({
    data: [{ ...oldList.data[0]!, recordings: [{ id: 1 }] }],
  })
  const listAfterSave = { data: [{ ...newList.data[0]!, recordings: [{ id: 1 }, { id: 7 }] }] }
  const save = vi.fn(succeed).mockImplementationOnce(async () => {
    // The server has stored the change although the request fails, so the following reload returns
    // both recordings. The new name “dog” shows when the form has adopted them.
    load.mockResolvedValue(listAfterSave)
    throw new ApiFailure('Network Error')
  })
  render(<WordList load={load} save={save} />)
  await screen.findByText('cat')
  await press('Sửa')
  await press(button)
  await press('Lưu')
  await waitFor(() => expect(screen.getByLabelText('Tên')).toHaveValue('dog'))
  await press('Lưu')
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  expect(save).toHaveBeenLastCalledWith(expect.objectContaining({ recordings }))
})

test('keeps the deletion dialog open until the row is deleted', async () => {
  const deletion = createDeferred()
  render(<WordList load={async () => oldList} remove={() => deletion.promise} />)
  await screen.findByText('cat')
  await press('Xóa')
  await press('Xác nhận xóa')
  for (const name of ['Hủy', 'Đóng', 'Xác nhận xóa']) {
    expect(screen.getByRole('button', { name })).toBeDisabled()
  }
  await userEvent.keyboard('{Escape}')
  expect(screen.getByRole('dialog', { name: 'Xóa từ' })).toBeVisible()
  await act(async () => deletion.resolve())
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

test('says in the dialog that the deletion has failed, and counts the row as deleted if it is gone at the next try', async () => {
  const remove = vi.fn(succeed).mockRejectedValueOnce(new ApiFailure('Network Error'))
  remove.mockRejectedValueOnce(new ApiFailure('Not found', { status: 404, data: {} }))
  // The spy still calls the real `toast.error`, so the toast appears. The count at the end proves
  // that the 404 raised no second error.
  const showError = vi.spyOn(toast, 'error')
  render(<WordList load={async () => oldList} remove={remove} />)
  await screen.findByText('cat')
  await press('Xóa')
  await press('Xác nhận xóa')
  await waitForToast('Không thể xóa từ')
  within(screen.getByRole('dialog')).getByText('Có thể thay đổi vừa rồi đã được lưu.')
  await press('Xác nhận xóa')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(showError).toHaveBeenCalledOnce()
})

// With `closesAnyway`, the dialog closes even after a failure, so the reason has to appear in the
// toast. A failure without a response gives the warning instead.
test.each([
  ['the server’s reason', { status: 422, data: { message: 'Đang được dùng ở nơi khác' } }, /^Đang/],
  ['a warning after a lost response', undefined, /^Có thể thay đổi vừa rồi đã được lưu/],
])('gives %s in the toast if the dialog closes', async (_, response, reason) => {
  const remove = () => Promise.reject(new ApiFailure('Failed', response))
  render(<WordList load={async () => oldList} remove={remove} closesAnyway />)
  await screen.findByText('cat')
  await press('Xóa')
  await press('Xác nhận xóa')
  await waitForToast(reason)
  expect(screen.queryByRole('dialog')).toBeNull()
})
