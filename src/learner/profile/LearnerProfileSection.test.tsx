import { fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { saveLearnerProfile } from '@/session/learnerProfile'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { LearnerProfileSection } from './LearnerProfileSection'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const open = () => renderAt('/profile', <LearnerProfileSection />)
const button = (name: string) => screen.findByRole('button', { name })
const getSavedBodies = () =>
  server.requests.filter(({ path }) => path === '/learner-profile').map(({ body }) => body)
const myProfile = '/learner-profile/my-profile'

test('saves and changes a new profile, and discards changes on cancel', async () => {
  const user = open()
  await user.click(await button('Chỉnh sửa'))
  expect(screen.getByRole('slider', { name: '3 giờ' })).toHaveValue('3')
  await user.click(await button('Lưu'))
  await screen.findByText('Tùy chọn học tập của bạn đã được cập nhật thành công.')
  screen.getByText('Chưa chọn mục tiêu học tập nào')
  screen.getByText('3 giờ mỗi tuần')
  screen.getByText('Mới bắt đầu')

  await user.click(await button('Chỉnh sửa'))
  for (const goal of ['Thi chứng chỉ', 'Công việc', 'Du học', 'Công việc']) {
    await user.click(screen.getByLabelText(goal))
  }
  await user.click(screen.getByLabelText(/Thính giác/))
  await user.click(await button('Lưu'))
  await screen.findByText('Thính giác')

  await user.click(await button('Chỉnh sửa'))
  await user.click(screen.getByLabelText('Du học'))
  fireEvent.change(screen.getByRole('slider'), { target: { value: 20 } })
  await user.click(await button('Hủy bỏ'))
  await user.click(await button('Chỉnh sửa'))
  expect(screen.getByLabelText('Du học')).toBeChecked()
  await user.click(await button('Lưu'))
  await button('Chỉnh sửa')

  const first = { style_id: null, level_id: 1, weekly_hours: 3.5, goals: '', interests: '' }
  const second = { ...first, style_id: 2, goals: '4,5' }
  expect(getSavedBodies()).toEqual([first, second, second])
})

test('keeps choices from another device, and shows the saved profile even if reloading fails', async () => {
  const saveOnOtherDevice = (goals: string) =>
    saveLearnerProfile({ style_id: 2, level_id: 1, weekly_hours: 3, goals, interests: '2' })
  await saveOnOtherDevice('4')
  const user = open()
  await screen.findByText('Thi chứng chỉ')
  expect(screen.getByText('Công nghệ')).toBeVisible()
  await saveOnOtherDevice('5')
  fireEvent(document, new Event('visibilitychange'))
  await screen.findByText('Du học')
  const { data: oldResponse } = await apiClient.get(myProfile)

  await user.click(await button('Chỉnh sửa'))
  fireEvent.change(screen.getByRole('slider'), { target: { value: 20 } })
  await saveOnOtherDevice('4,5')
  const { fetch } = server.app
  vi.spyOn(server.app, 'fetch').mockImplementation(async (request, ...rest) =>
    request.method === 'GET' && getSavedBodies().length > 3
      ? Response.json(oldResponse, { headers: { [cachedResponseHeader]: 'true' } })
      : fetch(request, ...rest),
  )
  await user.click(await button('Lưu'))
  await screen.findByText('Tùy chọn học tập của bạn đã được cập nhật thành công.')
  expect(getSavedBodies().at(-1)).toEqual({
    style_id: 2,
    level_id: 1,
    weekly_hours: 20,
    goals: '4,5',
    interests: '2',
  })
  for (const shown of ['Du học', 'Thi chứng chỉ', '20 giờ mỗi tuần']) screen.getByText(shown)
})

test('disables editing when the profile cannot be loaded, until the learner loads it again', async () => {
  const refusal = server.replaceResponse(myProfile, 500)
  const user = open()
  await screen.findByText('Không thể tải dữ liệu. Vui lòng thử lại.')
  expect(await button('Chỉnh sửa')).toBeDisabled()
  refusal.mockRestore()
  await user.click(await button('Làm mới'))
  await waitFor(async () => expect(await button('Chỉnh sửa')).toBeEnabled())
})

test('offers the default choices when the server responds with null', async () => {
  server.replaceResponse(myProfile, 200, null)
  const user = open()
  await user.click(await button('Chỉnh sửa'))
  expect(screen.getByRole('slider', { name: '3 giờ' })).toHaveValue('3')
})

test('saves the lowest level and hours for a profile without them, and skips a goal that was deleted', async () => {
  const learner_goals = [{ goal_id: 99, goal: null }]
  server.replaceResponse(myProfile, 200, {
    learner_profile: { reason_text: 'Work' },
    learner_goals,
  })
  const user = open()
  await user.click(await button('Chỉnh sửa'))
  await user.click(await button('Lưu'))
  await waitFor(() =>
    expect(getSavedBodies()).toEqual([
      { style_id: null, level_id: 1, weekly_hours: 1, goals: '', interests: '' },
    ]),
  )
})

test.each([500, 200])(
  'offers built-in learning styles after a response with status %i and no data, and keeps the choices if saving fails',
  async (status) => {
    server.replaceResponse('/learning-styles', status)
    const user = open()
    await user.click(await button('Chỉnh sửa'))
    const style = screen.getByLabelText(/^Vận động.*đóng vai và bài tập tương tác/)
    await user.click(style)
    server.replaceResponse('/learner-profile', 500)
    await user.click(await button('Lưu'))
    await screen.findByText('Không thể lưu tùy chọn của bạn. Vui lòng thử lại.')
    expect(screen.getByLabelText(/^Vận động/)).toBeChecked()
  },
)
