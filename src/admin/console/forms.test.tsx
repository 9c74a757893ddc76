import type { AdminUser } from '@/admin/records/user/types'
import {
  setUpRecordFormTests,
  doNothing,
  picture,
  testNewRecord,
  testRecordForm,
  testStoredRecord,
} from '@/testing/recordForms'
import { ApiKeyForm } from './api-keys/ApiKeyForm'
import { createAdminApiKey, updateAdminApiKey } from './api-keys/service'
import type { ApiKey } from './api-keys/types'
import { ApiProviderForm } from './api-providers/ApiProviderForm'
import { createAdminApiProvider, updateAdminApiProvider } from './api-providers/service'
import type { ApiProvider } from './api-providers/types'
import { AddConfigForm, newConfig } from './configs/AddConfigForm'
import type { SystemConfigFields } from './configs/service'
import { FileForm } from './file-manager/FileForm'
import { FileTagForm, FolderForm } from './file-manager/nameForms'
import {
  createAdminFileTag,
  createAdminFolder,
  updateAdminFileTag,
  updateAdminFolder,
} from './file-manager/service'
import type { StoredFile } from './file-manager/types'
import { IssueReportDetails } from './issue-reports/IssueReportDetails'
import type { IssueReport } from './issue-reports/types'
import { AdminUserForm } from './users/AdminUserForm'
import { PasswordForm } from './users/PasswordForm'

setUpRecordFormTests()

testRecordForm<AdminUser>('user', {
  record: {
    id: 77,
    name: 'Lan',
    email: 'lan@example.com',
    role: 'admin',
    is_active: false,
    avatar: 'https://example.com/lan.png',
  },
  form: (user) => <AdminUserForm user={user} onClose={doNothing} onSuccess={doNothing} />,
  entered: { 'Ảnh đại diện': picture, password: 'secret' },
  sentNew: { avatar: picture, password: 'secret' },
})

testNewRecord('password', {
  record: { new_password: 'secret' },
  form: () => (
    <PasswordForm
      user={{ id: 77, email: 'lan@example.com', role: 'user', is_active: true }}
      onClose={doNothing}
    />
  ),
  sent: { current_password: '' },
})

const provider: ApiProvider = {
  id: 77,
  name: 'Speech',
  slug: 'speech',
  category: 'text-to-speech',
  description: 'Reads texts out',
  website_url: 'https://example.com',
  documentation_url: 'https://docs.example.com',
  is_active: false,
}

testRecordForm('API provider', {
  record: provider,
  form: (stored) => (
    <ApiProviderForm
      provider={stored}
      onSubmit={(fields) =>
        stored ? updateAdminApiProvider(stored.id, fields) : createAdminApiProvider(fields)
      }
      onCancel={doNothing}
    />
  ),
  sent: { slug: undefined },
})

testRecordForm<ApiKey>('API key', {
  record: {
    id: 78,
    api_provider_id: provider.id,
    name: 'Second key',
    credentials: 'secret',
    config: { region: 'asia' },
    is_default: true,
    is_active: false,
    expires_at: '2030-05-06',
    request_limit: 1000,
    quota_reset_period: 'daily',
    rate_limit_per_minute: 10,
    rate_limit_per_hour: 200,
    rate_limit_per_day: 3000,
    priority: 7,
    key_type: 'paid',
    cost_per_request: 0.0025,
  },
  form: (apiKey) => (
    <ApiKeyForm
      apiKey={apiKey}
      providers={[{ ...provider, id: 1 }, provider]}
      onSubmit={(fields) =>
        apiKey ? updateAdminApiKey(apiKey.id, fields) : createAdminApiKey(fields)
      }
      onCancel={doNothing}
    />
  ),
  // The form sends the JSON as it was typed, and the server parses it.
  entered: { config: '{"region":"asia"}' },
  sent: { config: '{\n  "region": "asia"\n}' },
  sentNew: { config: '{"region":"asia"}' },
})

testNewRecord<SystemConfigFields>('setting', {
  record: {
    type: 'number',
    key: 'lessons_per_day',
    name: 'Lessons per day',
    value: '5',
    description: 'How many a learner is shown',
    group: 'learning',
    is_public: true,
    is_system: true,
  },
  form: () => (
    <AddConfigForm
      draft={newConfig}
      onType={doNothing}
      groups={[]}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  entered: { type: 'number', Value: '5' },
})

const fileForm = {
  record: {
    id: 77,
    name: 'Menu.pdf',
    url: 'https://example.com/menu.pdf',
    folder_id: 4,
    visibility: 'public',
    tags: [{ id: 1, name: 'food' }],
  },
  form: (file?: StoredFile) => (
    <FileForm file={file} tags={[]} currentFolderId="3" onSaved={doNothing} onCancel={doNothing} />
  ),
  sent: { url: undefined, folder_id: '4', tags: ['food'] },
}
testStoredRecord<StoredFile>('file', fileForm) // the form can't replace a stored file
testNewRecord<StoredFile>('file', {
  ...fileForm,
  entered: { 'File *': picture, Tags: 'food' },
  sentNew: { file: picture, folder_id: '3', tags: undefined, 'tags[0]': 'food' },
})

testRecordForm('folder', {
  record: { id: 77, name: 'Recipes' },
  form: (folder) => (
    <FolderForm
      folder={folder}
      currentFolderId="3"
      onSubmit={(name) => {
        const fields = { name, parent_id: '3' }
        return folder ? updateAdminFolder(folder.id, fields) : createAdminFolder(fields)
      }}
      onCancel={doNothing}
    />
  ),
  sent: { parent_id: '3' },
})

testRecordForm('file tag', {
  record: { id: 77, name: 'food' },
  form: (tag) => (
    <FileTagForm
      tag={tag}
      onSubmit={(name) =>
        tag ? updateAdminFileTag(tag.id, { name }) : createAdminFileTag({ name })
      }
      onCancel={doNothing}
    />
  ),
})

const report: IssueReport = {
  id: 77,
  status: 'resolved',
  admin_notes: 'Thank you',
  content: 'No sound',
  created_at: '2026-01-02T03:04:05Z',
}

testRecordForm('issue report', {
  record: report,
  form: (answered: IssueReport = { ...report, status: 'pending', admin_notes: '' }) => (
    <IssueReportDetails isAdmin report={answered} onUpdated={doNothing} onClose={doNothing} />
  ),
  sent: { content: undefined, created_at: undefined },
})
