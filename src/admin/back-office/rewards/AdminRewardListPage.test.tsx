/*
 * Runs the reward list page against the local test server and checks what reaches that server when
 * an admin toggles or edits a reward.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import AdminRewardListPage from './AdminRewardListPage'

test('switches a reward on with one request, even if learners still can’t buy it', async () => {
  const server = connectLocalServer()
  await signInAs('admin')
  // The toggle's answer changes is_active but leaves is_available false, so a page that judged
  // success by availability would take the switch for a failure.
  const reward = { id: 1, name: 'Pháo hoa', is_active: false, is_available: false }
  server.replaceResponse('/admin/rewards', 200, { data: [reward] })
  server.replaceResponse('/admin/rewards/1/toggle-active', 200, {
    data: { ...reward, is_active: true },
  })
  const user = renderAt('/admin/gamification/rewards', <AdminRewardListPage />)
  const button = await screen.findByRole('button', { name: 'Tạm dừng' })
  // Forgets the sign-in and the first load, so that the check below sees just what the click
  // causes: one POST, then one GET that reloads the list.
  server.requests.length = 0
  await user.click(button)
  await waitFor(() => expect(server.requests.map(({ method }) => method)).toEqual(['POST', 'GET']))
})

test('deletes the metadata of a reward when their field is emptied', async () => {
  const server = connectLocalServer()
  await signInAs('admin')
  const rewards = server.store.table<{ id: number; metadata: unknown }>('rewards')
  // Stores metadata first, since the form asks for deletion only if the reward had some.
  rewards.update(3, { metadata: { rarity: 'rare' } })
  const user = renderAt('/admin/gamification/rewards', <AdminRewardListPage />)
  const row = await findRow('Pháo hoa')
  await user.click(row.getByRole('button', { name: 'Sửa' }))
  fireEvent.change(screen.getByLabelText('Metadata (JSON)'), { target: { value: '' } })
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await waitFor(() => expect(rewards.get(3)!.metadata).toBeNull())
})
