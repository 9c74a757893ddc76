/*
 * Drives the rendered page through clicks, typing and uploads against a local server that is
 * connected again for each test, with a learner signed in. The tests share `server`, which records
 * requests and can replace or lose responses. Direct calls of `updateCurrentUser` and
 * `updateProfile` change data behind the open page, and `currentUser` then shows what survived.
 * Button and label texts are Vietnamese until a test changes the account's language.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { toFormData } from '@/api/forms'
import { updateProfile } from '@/session/profile'
import { updateCurrentUser, currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ProfilePage from './ProfilePage'

let server: ReturnType<typeof connectLocalServer>

// `ProfilePage` renders nothing without a user, so the sign-in must be finished before a test
// calls `open`.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const open = () => renderAt('/profile', <ProfilePage />)
const button = (name: string) => screen.findByRole('button', { name })
/**
 * Finds the button without clicking it. The button exists only while the form is closed, so
 * waiting for it also proves that the form has closed.
 */
const edit = () => button('Chỉnh sửa thông tin')

test('does not send an unchanged profile, and keeps the course fields when a change is saved', async () => {
  const user = open()
  await edit()
  expect(screen.getByText(currentUser()!.referral_code!)).toBeVisible()
  await user.click(await edit())
  await user.click(await button('Lưu thay đổi'))
  await screen.findByText(/Không có thay đổi nào để lưu/)
  // The message alone would not prove that nothing was sent, so the recorded requests are searched
  // too.
  expect(server.requests.some(({ method, path }) => method === 'POST' && path === '/profile')).toBe(
    false,
  )

  const lesson = { id: 7, name: 'Greetings' }
  const id = currentUser()!.id
  // These values are set while the form is open. A save that wrote back an older copy of the user
  // would lose the lesson or return `course_active` from 4 to 3.
  updateCurrentUser(id, { recently_accessed_lesson: lesson, course_active: 3 })
  const name = screen.getByLabelText('Họ tên')
  await user.clear(name)
  // The record must keep the outer spaces as typed: `findNameError` trims only its own copy.
  await user.type(name, ' Lan ')
  // The form must keep the typed name when the user's record changes.
  updateCurrentUser(id, { course_active: 4 })
  await user.selectOptions(screen.getByLabelText('Ngôn ngữ'), 'en')
  await user.click(await button('Lưu thay đổi'))

  await screen.findByText('Full Name')
  expect(currentUser()).toMatchObject({
    name: ' Lan ',
    native_language: 'en',
    course_active: 4,
    recently_accessed_lesson: lesson,
  })
  // The form that displayed messages is gone, but `onSaved` leaves the message in the page's
  // state. The dialog receives the same state, so the success text appears there.
  expect(screen.queryByRole('status')).toBeNull()
  await user.click(await button('Change Password'))
  expect(within(screen.getByRole('dialog')).getByRole('status')).toHaveTextContent(
    'Profile updated successfully!',
  )
})

test('keeps a name changed on another device when a picture is saved and the response is lost', async () => {
  const user = open()
  await user.click(await edit())
  await user.upload(
    screen.getByLabelText(/ảnh đại diện/),
    new File(['x'], 'me.png', { type: 'image/png' }),
  )
  // The form was opened with the older name. Saving the picture must not put that name back.
  await updateProfile(toFormData([['name', 'Tên Mới']]))
  // Comes after `updateProfile`, so that only the save from the form loses its response.
  server.loseResponses()
  await user.click(await button('Lưu thay đổi'))
  await edit()
  expect(currentUser()).toMatchObject({ name: 'Tên Mới', avatar: expect.any(String) })
})

test('shows a name changed on another device when the learner returns to the page', async () => {
  open()
  await edit()
  await updateProfile(toFormData([['name', 'Tên Mới']]))
  fireEvent(document, new Event('visibilitychange'))
  await screen.findByText('Tên Mới')
})

test('shows the reason and keeps the form open when the server refuses to save', async () => {
  const user = open()
  await user.click(await edit())
  await user.type(screen.getByLabelText('Họ tên'), ' Hai')
  server.replaceResponse('/profile', 422, { message: 'Tên đã có người dùng' })
  await user.click(await button('Lưu thay đổi'))
  expect(await screen.findByRole('alert')).toHaveTextContent(
    'Có lỗi xảy ra khi cập nhật: Tên đã có người dùng',
  )
  expect(screen.getByLabelText('Họ tên')).toHaveValue('Minh Anh Hai')

  // 2 ** 21 is 2,097,152 bytes, the largest size allowed, so one more byte is too large. The type
  // is a supported one, which leaves the size as the only reason for the error.
  const largePicture = new File([new Uint8Array(2 ** 21 + 1)], 'me.png', { type: 'image/png' })
  await user.upload(screen.getByLabelText(/ảnh đại diện/), largePicture)
  expect(screen.getByRole('alert')).toHaveTextContent('2MB')
  await user.click(await button('Hủy'))
  await user.click(await edit())
  expect(screen.getByLabelText('Họ tên')).toHaveValue('Minh Anh')
  expect(screen.queryByRole('alert')).toBeNull()
})

test('preselects Vietnamese when a user without a language first opens the form, and English after cancelling', async () => {
  const user = open()
  await edit()
  updateCurrentUser(currentUser()!.id, { native_language: null })
  // The first round finds "vi" and cancels, which sets the preset to "en" for the second round.
  for (const preset of ['vi', 'en']) {
    await user.click(
      await screen.findByRole('button', { name: /Chỉnh sửa thông tin|Edit Profile/ }),
    )
    expect(screen.getByRole('combobox')).toHaveValue(preset)
    await user.click(await screen.findByRole('button', { name: /^(Hủy|Cancel)$/ }))
  }
})

test('keeps the typed passwords when their dialog is closed, and clears them when it is cancelled', async () => {
  const user = open()
  const openDialog = async () => user.click(await button('Đổi mật khẩu'))
  const current = () => screen.getByLabelText('Mật khẩu hiện tại')
  await openDialog()
  await waitFor(() => expect(current()).toHaveFocus())
  // Password managers store the new password with its account.
  const { form } = current() as HTMLInputElement
  expect(form!.querySelector('[autocomplete=username]')).toHaveValue('learner@example.com')
  await user.type(current(), 'wrong')
  await user.type(screen.getByLabelText('Mật khẩu mới'), 'new password')
  // The new password passes every local check, so the request is sent and the refusal comes from
  // the server.
  await user.type(screen.getByLabelText('Xác nhận mật khẩu mới'), 'new password{Enter}')
  await waitFor(() =>
    expect(screen.getByRole('alert')).toHaveTextContent(
      'Đổi mật khẩu thất bại: Mật khẩu hiện tại không đúng',
    ),
  )
  await user.click(await button('Đóng'))
  await openDialog()
  expect(current()).toHaveValue('wrong')
  // `getByRole` throws if there is no alert, so this line checks that closing kept the message.
  screen.getByRole('alert')
  await user.click(await button('Hủy'))
  await openDialog()
  expect(current()).toHaveValue('')
  expect(screen.queryByRole('alert')).toBeNull()
})
