/*
 * Tests the form hook through small rendered forms, by what a user notices: error texts, focus,
 * locked buttons and toasts. Most forms get a `save` that the test settles itself, either at once
 * or through a deferred promise that keeps the request open while the user closes the dialog or
 * moves the focus. The last test sends a real `post` to a simulated server instead, and runs on a
 * fake clock.
 */
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { ApiFailure } from '@/api/client'
import { path, post } from '@/api/request'
import { createDeferred } from '@/testing/deferred'
import { respondWith } from '@/testing/responses'
import { waitForToast } from '@/testing/toasts'
import { CheckboxField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { useOpening } from './opening'
import { RecordDialog } from './overlays'
import { FormButtons } from './parts'
import { failureToasts } from './failures'
import { useRecordForm } from './useRecordForm'

// Runs after a failed test too, so the fake clock of the last test can't leak into another one.
afterEach(() => void vi.useRealTimers())

/**
 * One error for each route: `slug` has no field in `Campaign`, so it appears above the buttons;
 * "recipients.1" has no field of its own and moves to "recipients"; `name` has two texts, which
 * its field shows together.
 */
const errors = {
  slug: ['Slug đã có'],
  'recipients.1': ['Địa chỉ thứ hai sai'],
  name: ['Tên quá dài', 'Tên đã có'],
}

function Campaign() {
  const form = useRecordForm({
    initial: { name: 'A', recipients: 'a@example.com' },
    save: () => Promise.reject(new ApiFailure('Refused', { status: 422, data: { errors } })),
    onSaved() {},
    ...failureToasts,
  })
  return (
    <Form onSubmit={form.submit}>
      <TextField label="Người nhận" {...form.field('recipients')} />
      <TextField label="Tên" {...form.field('name')} />
      <FormButtons form={form} save="Gửi" />
    </Form>
  )
}

test('shows each of the server’s errors once, beside its field or above the buttons, and focuses the first invalid field', async () => {
  render(<Campaign />)
  await userEvent.click(screen.getByRole('button', { name: 'Gửi' }))
  await waitForToast('Vui lòng kiểm tra lại thông tin')
  // The toast gives only a general text, so this one match is the line above the buttons.
  expect(screen.getAllByText(/Slug đã có/)).toHaveLength(1)
  const recipients = screen.getByLabelText('Người nhận')
  expect(recipients).toHaveAccessibleDescription('Địa chỉ thứ hai sai')
  // Both fields are invalid, and "recipients" comes first in the page.
  expect(recipients).toHaveFocus()
  expect(screen.getByLabelText('Tên')).toHaveAccessibleDescription('Tên quá dài Tên đã có')
})

function Switches() {
  const form = useRecordForm({
    initial: { isActive: false, isPopular: false },
    save: () => Promise.resolve(),
    onSaved() {},
  })
  return (
    <Form onSubmit={form.submit}>
      <CheckboxField label="Kích hoạt" {...form.checkbox('isActive')} />
      <CheckboxField label="Phổ biến" {...form.checkbox('isPopular')} />
      <FormButtons form={form} save="Lưu" />
    </Form>
  )
}

// Changing a field sets its error to undefined, but keeps the key. Checkboxes don't register as
// visible fields, so both keys reach `joinHiddenErrors`. Unfiltered, two undefined entries would
// join to a line break, which counts as a text; a single one would give an empty string and prove
// nothing.
test('shows no empty error after two checkboxes have been changed', async () => {
  render(<Switches />)
  for (const checkbox of screen.getAllByRole('checkbox')) await userEvent.click(checkbox)
  expect(screen.queryByRole('alert')).toBeNull()
})

// The fields differ only in `step`: without one it counts as 1, a whole number, so the point is
// refused. "any" converts to NaN, which fails that check, so 1.125 passes although it also has
// three digits after the point.
test('refuses a point in whole numbers, which separates thousands in Vietnamese, but not in decimal numbers', async () => {
  const save = vi.fn(async () => {})
  function Numbers() {
    const form = useRecordForm({ initial: { coins: '', cost: '1.125' }, save, onSaved() {} })
    return (
      <Form onSubmit={form.submit}>
        <TextField label="Coins" type="number" {...form.field('coins')} />
        <TextField label="Chi phí" type="number" step="any" {...form.field('cost')} />
        <FormButtons form={form} save="Lưu" />
      </Form>
    )
  }
  render(<Numbers />)
  const coins = screen.getByLabelText('Coins')
  await userEvent.type(coins, '5.000')
  await userEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  expect(coins).toHaveAccessibleDescription('Hãy viết 5000, không có dấu chấm')
  expect(save).not.toHaveBeenCalled()
  // Replaces the whole value in one step, which also clears the field's error.
  fireEvent.change(coins, { target: { value: '5000' } })
  await userEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  await waitFor(() => expect(save).toHaveBeenCalledWith({ coins: '5000', cost: '1.125' }))
})

/**
 * Has no fields, so a server error can't appear beside one and the reason has to be shown
 * elsewhere.
 */
function SlowForm({ save, onCancel }: { save: () => Promise<unknown>; onCancel: () => void }) {
  const form = useRecordForm({ initial: {}, save, onSaved() {}, ...failureToasts })
  return (
    <Form onSubmit={form.submit}>
      <FormButtons form={form} save="Lưu" onCancel={onCancel} />
    </Form>
  )
}

function SlowDialog({ canLeave, save }: { canLeave?: boolean; save: () => Promise<unknown> }) {
  const [opening, open] = useOpening<null>()
  return (
    <>
      <button type="button" onClick={() => open(null)}>
        Mở
      </button>
      <RecordDialog opening={opening} canLeave={canLeave} title="Từ mới">
        {({ close }) => <SlowForm save={save} onCancel={close} />}
      </RecordDialog>
    </>
  )
}

test('allows closing a dialog during a save only with canLeave, and then reports a failure in a toast', async () => {
  const refusal = new ApiFailure('Refused', { status: 422, data: { message: 'Từ đã có' } })
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
  const findCloseButtons = () =>
    within(screen.getByRole('dialog')).getAllByRole('button', { name: /Đóng|Hủy/ })
  const response = createDeferred()
  const { rerender } = render(<SlowDialog save={() => response.promise} />)
  await press('Mở')
  await press('Lưu')
  // The query throws if it finds no button, so this loop can't pass without checking anything.
  for (const button of findCloseButtons()) expect(button).toBeDisabled()
  response.reject(refusal)
  await screen.findByText('Từ đã có')
  await waitFor(() => findCloseButtons().forEach((button) => expect(button).toBeEnabled()))

  const slowResponse = createDeferred()
  // The dialog stays open and the form stays mounted; only the props change. The next press must
  // use the new `save`.
  rerender(<SlowDialog canLeave save={() => slowResponse.promise} />)
  await press('Lưu')
  await press('Hủy')
  expect(screen.queryByRole('dialog')).toBeNull()
  slowResponse.reject(new ApiFailure('Refused', { status: 422, data: { message: 'Hết lượt' } }))
  // The form has no `failureTitle`, so the toast takes the dialog's title, with the server's
  // message as the reason.
  await waitForToast('Từ mới')
  await waitForToast('Hết lượt')
})

test('leaves the focus on “Đóng” if the request fails after the user has gone there', async () => {
  const response = createDeferred()
  render(<SlowDialog canLeave save={() => response.promise} />)
  await userEvent.click(screen.getByRole('button', { name: 'Mở' }))
  await userEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  const closeButton = screen.getByRole('button', { name: 'Đóng' })
  // A click would close the dialog, so the focus is set directly. This needs `canLeave`, because a
  // disabled button can't receive the focus.
  act(() => closeButton.focus())
  response.reject(new ApiFailure('Refused', { status: 422, data: { message: 'Hết lượt' } }))
  await screen.findByText('Hết lượt')
  expect(closeButton).toHaveFocus()
})

const recording = new File(['sound'], 'a.mp3')
const changedRecording = new File(['sound'], 'b.mp3')
/**
 * Imitates a file that has changed on disk since the user chose it: the `File` object still
 * exists, but reading a part of it fails with `NotReadableError`.
 */
const unreadable = new Blob()
unreadable.arrayBuffer = () => Promise.reject(new DOMException('Changed', 'NotReadableError'))
changedRecording.slice = () => unreadable

// The two cases fail at different points. The intact file passes the check, and `save` is refused.
// The changed file fails the check before `save` is called. Both must end in the same kind of
// toast.
test.each([
  ['the server’s reason', recording, 'Trùng giờ'],
  ['what is wrong with a file', changedRecording, /^File đã thay đổi/],
])(
  'shows a toast with `failureTitle` and %s if the user leaves the page during a save',
  async (_, file, reason) => {
    const refusal = new ApiFailure('Refused', { status: 422, data: { message: 'Trùng giờ' } })
    const onRefused = vi.fn<() => void>()
    // Rendered without a dialog, so the toast's title has to come from `failureTitle`.
    function PageForm() {
      const form = useRecordForm({
        initial: { file },
        save: () => Promise.reject(refusal),
        onSaved() {},
        onRefused,
        failureTitle: 'Không thể tạo phụ đề',
      })
      return (
        <Form onSubmit={form.submit}>
          <FormButtons form={form} save="Lưu" />
        </Form>
      )
    }
    const { unmount } = render(<PageForm />)
    // `fireEvent` is synchronous, so the form is removed before the pending file check can
    // continue. With an awaited click, the failure could arrive while the form is still open.
    fireEvent.click(screen.getByRole('button', { name: 'Lưu' }))
    unmount()
    await waitForToast('Không thể tạo phụ đề')
    await waitForToast(reason)
    // `onRefused` is only for a form that is still on the page.
    expect(onRefused).not.toHaveBeenCalled()
  },
)

function SentenceForm() {
  const form = useRecordForm({
    initial: { text: '' },
    save: (sentence) => post(path`/sentences`, null, sentence),
    onSaved: () => 'Đã lưu',
  })
  return (
    <Form onSubmit={form.submit}>
      <TextField label="Câu" {...form.field('text')} />
      <FormButtons form={form} save="Lưu" />
    </Form>
  )
}

// Two phases: first only the POST hangs while GET requests are answered, and the form has to keep
// waiting. Then nothing is answered, and the form must give up after more than one minute, but
// within one and a half.
test('waits for a slow save while the server responds to other requests, and unlocks the form when it is silent', async () => {
  // `shouldAdvanceTime` lets the fake clock also move with real time, so that the polling of
  // `findByText` doesn't stall.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const response = createDeferred<Response>()
  respondWith(({ method }) => (method === 'GET' ? Response.json({}) : response.promise))
  render(<SentenceForm />)
  fireEvent.change(screen.getByLabelText('Câu'), { target: { value: 'Good morning' } })
  const saveButton = screen.getByRole('button', { name: 'Lưu' })
  fireEvent.click(saveButton)
  // The async variant lets promises settle between timers, and `act` applies the resulting React
  // updates. For example, 0.5 advances the clock by 30,000 ms.
  const waitMinutes = (count: number) => act(() => vi.advanceTimersByTimeAsync(count * 60_000))
  await waitMinutes(5)
  expect(saveButton).toBeDisabled()
  await act(async () => response.resolve(Response.json({})))
  await screen.findByText('Đã lưu')

  // Leaves requests of every method unanswered from here on.
  respondWith(() => new Promise(() => {}))
  fireEvent.click(saveButton)
  await waitMinutes(1)
  expect(saveButton).toBeDisabled()
  await waitMinutes(0.5)
  await screen.findByText(/Không thể kết nối đến server/)
  expect(saveButton).toBeEnabled()
  // The entered text must survive the failure, so that the user can send it again.
  expect(screen.getByLabelText('Câu')).toHaveValue('Good morning')
})
