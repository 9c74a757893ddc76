import { screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { doNothing } from '@/testing/recordForms'
import { renderAt } from '@/testing/render'
import { AdminBlogGenerateModal } from './blog/AdminBlogGenerateModal'
import { AdminBlogPostForm } from './blog/AdminBlogPostForm'
import { AdminEmailCampaignForm } from './email-campaigns/AdminEmailCampaignForm'
import { AdminLeadForm } from './leads/AdminLeadForm'
import { AdminNotificationForm } from './notifications/AdminNotificationForm'

const campaignForm = (
  <AdminEmailCampaignForm campaign={undefined} onSubmit={async () => {}} onCancel={doNothing} />
)

/** For each kind of choice: its request, its form, and the control that makes it visible. */
test.each<[choices: string, path: string, form: ReactNode, control?: string]>([
  [
    'admin',
    '/leads/admins',
    <AdminLeadForm key="" lead={undefined} onSubmit={async () => {}} onCancel={doNothing} />,
  ],
  [
    'chủ đề',
    '/topics',
    <AdminBlogGenerateModal key="" onGenerate={doNothing} onClose={doNothing} isLoading={false} />,
    'Tạo cho tất cả chủ đề',
  ],
  [
    'danh mục',
    '/blog/categories',
    <AdminBlogPostForm key="" post={undefined} onSaved={doNothing} onCancel={doNothing} />,
  ],
  ['leads', '/email-campaigns/leads', campaignForm, 'Chọn từ danh sách leads'],
  [
    'người dùng',
    '/users',
    <AdminNotificationForm key="" onSubmit={doNothing} onCancel={doNothing} />,
  ],
  ['template', '/email-templates/active', campaignForm],
])('says that the choices of a form can’t be loaded: %s', async (choices, path, form, control) => {
  const server = connectLocalServer()
  await signInAs('admin')
  server.replaceResponse(`/admin${path}`, 500)
  const user = renderAt('/admin', form)
  if (control) await user.click(await screen.findByLabelText(control))
  expect(await screen.findByText(`Không thể tải danh sách ${choices}.`)).toBeVisible()
})
