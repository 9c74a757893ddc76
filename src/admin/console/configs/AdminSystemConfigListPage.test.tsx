/*
 * Tests the page of system settings against a local server that is connected anew and signed in to
 * as an administrator before each test. The tests operate the page like a user, then compare the
 * logged POST requests, the stored records and the visible rows. Several of them refuse loads or
 * replace a response, to tell what the page does by itself from what a reload would show, and to
 * check that typed values survive a failed save.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminSystemConfigListPage from './AdminSystemConfigListPage'
import type { SystemConfig } from './types'

let server: ReturnType<typeof connectLocalServer>
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  // Drops what was logged so far, so that the tests see only requests made after the sign-in.
  server.requests.length = 0
})

const getTable = () => server.store.table<SystemConfig>('configs')
const findStored = (key: string) => getTable().find((config) => config.key === key)
/**
 * Leaves out list loads, which also happen in the background, so the indexes and counts below
 * refer to saves alone.
 */
const sent = () => server.requests.filter(({ method }) => method === 'POST')
const press = async (user: ReturnType<typeof renderAt>, key: string, name: string) =>
  user.click((await findRow(key)).getByRole('button', { name }))

test('sends a boolean as a boolean, and shows a setting that is stored as the text "false" as switched off', async () => {
  // Makes the two flags of this setting differ, so the check of the cells below would notice
  // swapped columns.
  getTable().update(findStored('registration')!.id, { is_public: false })
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  expect((await findRow('hints')).getByText('False')).toBeVisible()
  expect((await findRow('maintenance')).queryByRole('button', { name: 'Delete' })).toBeNull()
  const cells = (await findRow('registration')).getAllByRole('cell')
  // Counting from 0, the cells 5 and 6 are "Public" and "System", after key, name, value, type and
  // group.
  expect(cells.slice(5, 7).map(({ textContent }) => textContent)).toEqual(['No', 'Yes'])
  await press(user, 'registration', 'Edit')
  const choice = (await findRow('registration')).getByLabelText('Value of Open registration')
  expect(choice).toHaveValue('true')
  await user.selectOptions(choice, 'False')
  // From here on, a reload can't deliver the new value. The row can show "False" only if the page
  // changes it after the save, and the save itself has to manage with the row that is already
  // loaded.
  const refusal = server.refuseLoads()
  await press(user, 'registration', 'Save')
  await waitFor(() => expect(sent()).toHaveLength(1))
  // `toEqual` also fails on additional keys, so this proves that `force_system_update` is left out
  // when it wasn't chosen.
  expect(sent()[0]!.body).toEqual({
    key: 'registration',
    name: 'Open registration',
    value: false,
    type: 'boolean',
    description: '',
    group: 'general',
    is_public: false,
    is_system: true,
  })
  await waitFor(async () =>
    expect((await findRow('registration')).getByText('False')).toBeVisible(),
  )
  refusal.mockRestore()
})

test('saves several settings in the order of selection, with edited values but without cancelled ones', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  const edit = async (key: string, label: string, text: string) => {
    await press(user, key, 'Edit')
    const field = (await findRow(key)).getByLabelText(label)
    await user.clear(field)
    // With an empty text, the field just stays cleared.
    if (text) await user.type(field, text)
  }
  await edit('daily_goal', 'Value of Daily goal in minutes', '0')
  // An empty value is falsy, so it would get lost if the page took "empty" for "not edited".
  await edit('site_name', 'Value of Site name', '')
  // Neither this 99 nor the 5 typed later in bulk mode may be sent, as both edits are cancelled.
  // The request at the end must contain the stored 20.
  await edit('review_size', 'Value of Cards in a review', '99')
  await press(user, 'review_size', 'Cancel')

  const bulkEdit = () => user.click(screen.getByRole('button', { name: 'Bulk Edit' }))
  await bulkEdit()
  await user.click(screen.getByLabelText('Chọn Cards in a review'))
  await user.type(screen.getByLabelText('Value of Cards in a review'), '5')
  await user.click(screen.getByRole('button', { name: 'Cancel' }))
  await bulkEdit()
  // Cancelling has also cleared the selection, and without one there is nothing to save.
  expect(screen.getByRole('button', { name: 'Save Changes' })).toBeDisabled()
  // Differs on purpose from the order of the edits above, so the expected request can only match
  // the order of selection.
  for (const name of ['Cards in a review', 'Daily goal in minutes', 'Site name']) {
    await user.click(screen.getByLabelText(`Chọn ${name}`))
  }
  await user.click(screen.getByLabelText('Force System Update'))

  // On another page, nothing is sent, so there must be no warning about a lost response.
  await user.click(screen.getByRole('button', { name: 'Next' }))
  await waitFor(() => expect(screen.queryByText('site_name')).toBeNull())
  // With 15 settings per page, the second page starts at (2 - 1) * 15 + 1 = 16.
  expect(screen.getByText(/^Showing 16 to/)).toBeVisible()
  await user.click(screen.getByRole('button', { name: 'Save Changes' }))
  await waitForToast('Failed to update configurations')
  expect(sent()).toEqual([])
  expect(screen.queryByText(/Hãy xem danh sách/)).toBeNull()
  await user.click(screen.getByRole('button', { name: 'Previous' }))
  await findRow('site_name')
  const refusal = server.replaceResponse('/admin/configs/bulk', 500)
  await user.click(screen.getByRole('button', { name: 'Save Changes' }))
  await waitFor(() => expect(sent()).toHaveLength(1))
  // The button is enabled only while something is selected and no save is running, so this shows
  // that the selection has survived the failure.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save Changes' })).toBeEnabled())
  refusal.mockRestore()
  // As loads fail during the second attempt, the values in the rows afterwards must come from the
  // page itself.
  server.refuseLoads()
  await user.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByRole('button', { name: 'Bulk Edit' })
  // The untouched setting keeps its stored number 20, whereas the edited one is sent as the typed
  // text "0".
  expect(sent()[1]!.body).toEqual({
    configs: [
      { key: 'review_size', value: 20 },
      { key: 'daily_goal', value: '0' },
      { key: 'site_name', value: '' },
    ],
    force_system_update: true,
  })
  expect((await findRow('daily_goal')).getByText('0')).toBeVisible()
  // The string matches the whole name, so "Save Changes" wouldn't count. No row may still be in
  // editing once its value has been saved.
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull()
  await bulkEdit()
  expect(screen.getByLabelText('Force System Update')).not.toBeChecked()
})

test('deletes a setting, but only if the server does', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  // The second attempt below needs the row, so it also proves that the refused deletion left the
  // row in the table.
  const refusal = server.replaceResponse(`/admin/configs/${findStored('hints')!.id}`, 500)
  await press(user, 'hints', 'Delete')
  await waitForToast('Failed to delete configuration')
  refusal.mockRestore()
  await press(user, 'hints', 'Delete')
  await waitFor(() => expect(screen.queryByText('hints')).toBeNull())
  expect(findStored('hints')).toBeUndefined()
})

test('sends the chosen group and visibility', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  await findRow('site_name')
  await user.selectOptions(screen.getByLabelText('Group'), 'general')
  await user.selectOptions(screen.getByLabelText('Visibility:'), 'Private')
  // The second choice must not replace the first: the latest request has to contain both.
  expect(server.requests.at(-1)!.path).toMatch(/group=general&is_public=false/)
})

test('keeps typed JSON unchanged until the field loses focus', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  await press(user, 'streak_rewards', 'Edit')
  const field = (await findRow('streak_rewards')).getByLabelText('Value of Streak rewards')
  await user.clear(field)
  // `user.type` treats `{` as special, so it is doubled to type a single one. A closing brace
  // needs no doubling.
  await user.type(field, '{{"7":{{"xp":1.05}}')
  // The last brace completes valid JSON, yet the text must not be reformatted while the user is
  // still in the field.
  expect(field).toHaveValue('{"7":{"xp":1.05}}')
  await user.tab()
  expect(field).toHaveValue('{\n  "7": {\n    "xp": 1.05\n  }\n}')
  const path = `/admin/configs/${findStored('streak_rewards')!.id}`
  const refusal = server.replaceResponse(path, 422)
  await press(user, 'streak_rewards', 'Save')
  await waitForToast('Failed to update configuration')
  refusal.mockRestore()
  // Nothing is typed again after the refusal, so this save succeeds only if the row is still being
  // edited with its value intact.
  await press(user, 'streak_rewards', 'Save')
  await waitFor(() => expect(sent()[1]?.body).toMatchObject({ value: { 7: { xp: 1.05 } } }))
  // The numeric key must not turn the object into a list.
  await screen.findByText(/"7": \{/, { selector: ':not(textarea)' })
})

test('shows the JSON that somebody else has saved since the list was loaded', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  await findRow('streak_rewards')
  // Changes the stored value behind the back of the page, which has already loaded the old one.
  // Only the silent reload at the start of editing can bring it in.
  getTable().update(findStored('streak_rewards')!.id, { value: [1] })
  await press(user, 'streak_rewards', 'Edit')
  const field = (await findRow('streak_rewards')).getByLabelText('Value of Streak rewards')
  // The field may appear before that reload has finished, hence the wait.
  await waitFor(() => expect(field).toHaveValue('[\n  1\n]'))
})

test('keeps the typed values of a new setting until the setting is saved', async () => {
  const user = renderAt('/admin/configs', <AdminSystemConfigListPage />)
  await findRow('site_name')
  const open = () => user.click(screen.getByRole('button', { name: 'Add Configuration' }))
  const dialog = () => within(screen.getByRole('dialog'))
  await open()
  expect(dialog().getByLabelText<HTMLInputElement>('Group').list).toHaveTextContent(/general/)
  // This key already exists, so the first attempt to save must be refused and the field marked as
  // invalid.
  await user.type(dialog().getByLabelText('Key'), 'site_name')
  await user.type(dialog().getByLabelText('Name'), 'Beta')
  await user.selectOptions(dialog().getByLabelText('Type'), 'Boolean')
  await user.click(dialog().getByRole('button', { name: 'Cancel' }))
  await open()
  // Submits without typing anything again: the values have to come from the draft that outlived
  // the cancelled dialog.
  await user.click(dialog().getByRole('button', { name: 'Add Configuration' }))
  await waitFor(() => expect(dialog().getByLabelText('Key')).toBeInvalid())
  // Is appended to the kept text, which makes the unused key `site_name_2`.
  await user.type(dialog().getByLabelText('Key'), '_2')
  await user.selectOptions(dialog().getByLabelText('Value'), 'True')
  await user.click(dialog().getByLabelText('Public'))
  await user.click(dialog().getByRole('button', { name: 'Add Configuration' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // The first body belongs to the refused attempt, before a value was chosen. The second contains
  // "true" as text, unlike the edit of an existing setting, which sends a real boolean.
  expect(sent().map(({ body }) => body)).toMatchObject([
    { value: '', is_public: false },
    { value: 'true', is_public: true, is_system: false },
  ])
  await open()
  expect(dialog().getByLabelText('Key')).toHaveValue('')
})
