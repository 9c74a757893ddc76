/*
 * Runs the set-up page against a local server and checks what the learner sees and what is finally
 * sent. Each test starts with a new server connection and a signed-in learner, and then walks
 * through the questions by their Vietnamese labels. Replacing a response with a 500 stands for an
 * outage, and restoring it lets the same page recover.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import LearnerProfileSetupPage from './LearnerProfileSetupPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const open = () => renderAt('/profile-setup', <LearnerProfileSetupPage />)
const button = (name: string) => screen.getByRole('button', { name })
/**
 * Compares the path alone and takes the latest match. Before any such request the result is
 * undefined, so the expectations inside waitFor simply try again.
 */
const getLastSavedBody = () =>
  server.requests.findLast(({ path }) => path === '/learner-profile')?.body

test('preselects the first option of each question, and sends the choices in the order of choosing', async () => {
  const user = open()
  // The first goal is already chosen, so this click removes it and leaves the question without an
  // answer.
  await user.click(await screen.findByLabelText(/Giao tiếp hằng ngày/))
  expect(button('Tiếp tục')).toBeDisabled()
  await user.click(screen.getByLabelText(/Thi chứng chỉ/))
  await user.click(screen.getByLabelText(/Công việc/))
  await user.click(button('Tiếp tục'))
  expect(screen.getByRole('link')).toHaveAttribute('href', '/') // skips the remaining questions
  await user.click(screen.getByLabelText(/Ẩm thực/))
  expect(button('Tiếp tục')).toBeDisabled()
  await user.click(screen.getByLabelText(/Thể thao/))
  await user.click(screen.getByLabelText(/Công nghệ/))
  // Leads from the interests past style and level to the hours. Both keep their preselected first
  // option, hence the ids 1 in the body.
  for (let i = 0; i < 3; i++) await user.click(button('Tiếp tục'))
  fireEvent.change(screen.getByRole('slider', { name: /3 giờ/ }), { target: { value: 40 } })

  // Going back to the first question and forward again shows that the answers outlive the change
  // of questions.
  for (let i = 0; i < 4; i++) await user.click(button('Quay lại'))
  expect(screen.getByLabelText(/Công việc/)).toBeChecked()
  for (let i = 0; i < 4; i++) await user.click(button('Tiếp tục'))
  screen.getByRole('slider', { name: /40 giờ/ })

  // The failed save must leave the page open with its answers, so that the same button can send
  // them again.
  const refused = server.replaceResponse('/learner-profile', 500)
  await user.click(button('Hoàn tất'))
  await screen.findByText('Không thể lưu tùy chọn của bạn. Vui lòng thử lại.')
  refused.mockRestore()
  await user.click(button('Hoàn tất'))
  await waitFor(() => expect(currentAddress()).toBe('/courses'))
  // Goal 1 was removed, then 4 and 2 were chosen, which gives "4,2" and not the sorted "2,4".
  expect(getLastSavedBody()).toEqual({
    goals: '4,2',
    interests: '3,2',
    style_id: 1,
    level_id: 1,
    weekly_hours: 40,
  })
})

test('goes back by one question for a double tap, and stays open', async () => {
  const user = open()
  await screen.findByLabelText(/Công việc/)
  // Opens the third question, so that there are two steps to go back.
  for (let i = 0; i < 2; i++) await user.click(button('Tiếp tục'))
  // Some phones report a double tap as two single clicks.
  const tapTwice = (names: [string, string]) => {
    fireEvent.pointerDown(screen.getByText(names[0]), { pointerType: 'touch' })
    // Each name is looked up just before its click, so the second click hits what the first one
    // has brought to the screen.
    for (const name of names) fireEvent.click(screen.getByText(name), { detail: 1, clientX: 50 })
  }
  tapTwice(['Quay lại', 'Quay lại'])
  expect(screen.getByLabelText(/Ẩm thực/)).toBeVisible()
  // Separates the two double taps, so that the next tap counts as a new one.
  await new Promise((resolve) => setTimeout(resolve, 400))
  // Back on the first question, the link for skipping stands where the "back" button was. The
  // second click must not follow it.
  tapTwice(['Quay lại', 'Bỏ qua'])
  expect(screen.getByLabelText(/Công việc/)).toBeVisible()
  expect(currentAddress()).toBe('/profile-setup')
})

test('offers the learning styles only after a second try if they can’t be loaded at first', async () => {
  const refusal = server.replaceResponse('/learning-styles', 500)
  const user = open()
  await user.click(await screen.findByLabelText(/Thi chứng chỉ/))
  for (let i = 0; i < 2; i++) await user.click(button('Tiếp tục'))
  expect(button('Tiếp tục')).toBeDisabled()
  refusal.mockRestore()
  await user.click(button('Làm mới'))
  // The first style is preselected even though its list arrived long after the page had opened.
  expect(await screen.findByLabelText(/Thị giác/)).toBeChecked()
  for (let i = 0; i < 2; i++) await user.click(button('Tiếp tục'))
  await user.click(button('Hoàn tất'))
  await waitFor(() => expect(getLastSavedBody()).toMatchObject({ goals: '1,4', style_id: 1 }))
})

test.each([
  { paths: ['/goals'] },
  { paths: ['/interest-areas'] },
  { paths: ['/goals', '/interest-areas'] },
])(
  'offers only to skip the set-up or to try again when $paths can’t be loaded',
  async ({ paths }) => {
    const refusals = paths.map((path) => server.replaceResponse(path, 500))
    const user = open()
    await screen.findByText('Không thể tải dữ liệu. Vui lòng thử lại.')
    // Even if only the interests are missing, no goals are offered.
    expect(screen.queryAllByRole('checkbox')).toEqual([])
    expect(button('Tiếp tục')).toBeDisabled()
    expect(screen.getByRole('link', { name: 'Bỏ qua' })).toHaveAttribute('href', '/')
    for (const refusal of refusals) refusal.mockRestore()
    // One click has to reload all missing lists, also in the case where both were refused.
    await user.click(button('Làm mới'))
    expect(await screen.findByLabelText(/Công việc/)).toBeVisible()
    await user.click(button('Tiếp tục'))
    expect(screen.getByLabelText(/Ẩm thực/)).toBeChecked()
  },
)

test('saves the lowest level when the levels cannot be loaded', async () => {
  server.replaceResponse('/levels', 500)
  const user = open()
  await screen.findByLabelText(/Công việc/)
  // The fourth click leaves the level question, which lets the learner continue without any
  // choice.
  for (let i = 0; i < 4; i++) await user.click(button('Tiếp tục'))
  await user.click(button('Hoàn tất'))
  await waitFor(() => expect(getLastSavedBody()).toMatchObject({ level_id: 1, weekly_hours: 3 }))
})
