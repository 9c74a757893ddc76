/*
 * Shows administrators a table of API providers and lets them add, edit and delete entries.
 * Category and status are filters sent with the request, whereas the search text only narrows the
 * rows that are already loaded. The filter choices exist twice, as picked in the form and as
 * applied, and a load reads just the applied ones. One dialog serves both adding and editing, a
 * second one confirms a deletion, and both work on the loaded list that also feeds the table.
 */
import { ExternalLink, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PagedTable } from '@/admin/kit/PagedTable'
import { ActiveBadge, Badge, FilterBar, Options, PageTitle } from '@/admin/kit/parts'
import { FilterButtons } from '@/admin/kit/filterForm'
import { Button, IconButton } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { matchesSearch } from '@/ui/matchesSearch'
import { useLoaded } from '@/ui/useLoaded'
import { SafeLink } from '@/ui/SafeLink'
import { toast } from '@/ui/toast'
import { ApiProviderForm } from './ApiProviderForm'
import {
  createAdminApiProvider,
  deleteAdminApiProvider,
  fetchAdminApiProviders,
  updateAdminApiProvider,
} from './service'
import { API_PROVIDER_CATEGORIES, type ApiProvider } from './types'

const AdminApiProviderListPage = () => (
  <AdminOnly>
    <ApiProviders />
  </AdminOnly>
)
export default AdminApiProviderListPage

/**
 * Empty strings match the "all" options of the two selects. The same object serves as the initial
 * state and as the state after a reset.
 */
const noFilters = { category: '', is_active: '' }

function ApiProviders() {
  const [search, setSearch] = useState('')
  // What the selects show. Picking an option changes only this copy, so the table keeps its rows
  // until the form is submitted.
  const [filters, setFilters] = useState(noFilters)
  const [appliedFilters, applyFilters] = useState(noFilters)
  // The request is built from `appliedFilters`, so a reload after a save or deletion doesn't pick
  // up choices that the user hasn't submitted yet.
  const list = useLoaded(
    null,
    () => fetchAdminApiProviders(appliedFilters),
    () => toast.error(listFailed),
  )
  // Computed on each render, so typing in the search field takes effect at once and without a
  // request. It can't reach beyond the loaded rows: after loading the category `translation`,
  // searching for a provider of the category `other` finds nothing. Before the first load has
  // finished, there are no rows.
  const rows = (list.data?.data ?? []).filter(({ name, category, description, slug }) =>
    matchesSearch(search, [name, category, description, slug]),
  )
  // `undefined` is a valid record here: it opens the dialog for a new provider, while a provider
  // opens it for editing.
  const [editing, edit] = useOpening<ApiProvider | undefined>()
  const [deleting, askToDelete] = useOpening<ApiProvider>()

  const columns: Column<ApiProvider>[] = [
    {
      header: 'Tên',
      cell: ({ name, slug }) => (
        <>
          <b className="font-semibold break-words">{name}</b>
          <span className="block text-xs break-words text-slate-600">{slug}</span>
        </>
      ),
    },
    { header: 'Danh mục', cell: ({ category }) => <Badge tone="blue">{category}</Badge> },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) => <ActiveBadge isActive={is_active} off="Đã tắt" />,
    },
    {
      header: 'Liên kết',
      cell: ({ website_url, documentation_url }) => (
        <div className="flex flex-wrap gap-x-3">
          <OutsideLink href={website_url}>Website</OutsideLink>
          <OutsideLink href={documentation_url}>Docs</OutsideLink>
        </div>
      ),
    },
    {
      header: 'Thao tác',
      align: 'right',
      // The id travels in the query string, so the provider with id 7 links to the API key page
      // with `?provider=7`.
      cell: (provider) => (
        <>
          <Link
            to={`${adminAddresses.apiKeys}?provider=${provider.id}`}
            className="inline-flex min-h-10 items-center px-2 font-medium text-link hover:underline"
          >
            API Keys
          </Link>
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(provider)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(provider)} />
        </>
      ),
    },
  ]

  return (
    <>
      <PageTitle title="Quản lý nhà cung cấp API">
        <Button onClick={() => edit(undefined)}>
          <Plus aria-hidden className="size-5" /> Thêm mới
        </Button>
      </PageTitle>
      <Form
        onSubmit={() => {
          // The load function doesn't see `filters`, so a choice has no effect on the request
          // until it is copied here.
          applyFilters(filters)
          list.reload()
        }}
      >
        <FilterBar>
          <TextField
            label="Tìm kiếm"
            type="search"
            placeholder="Tìm theo tên, danh mục..."
            value={search}
            onChange={setSearch}
          />
          <SelectField
            label="Danh mục"
            value={filters.category}
            onChange={(category) => setFilters({ ...filters, category })}
          >
            <option value="">Tất cả danh mục</option>
            <Options of={API_PROVIDER_CATEGORIES} />
          </SelectField>
          <SelectField
            label="Trạng thái"
            value={filters.is_active}
            onChange={(is_active) => setFilters({ ...filters, is_active })}
          >
            <option value="">Tất cả trạng thái</option>
            <option value="1">Đang hoạt động</option>
            <option value="0">Đã tắt</option>
          </SelectField>
          <FilterButtons
            onReset={() => {
              // Both copies are reset together. If only `filters` were cleared, the selects would
              // show no choice while the next load would still send the old one.
              setFilters(noFilters)
              applyFilters(noFilters) // without a request: the list shows more rows when it loads next
              setSearch('')
            }}
          />
        </FilterBar>
      </Form>
      <PagedTable
        label="Nhà cung cấp API"
        columns={columns}
        list={{ ...list, rows }}
        loading="Đang tải..."
        loadErrorText={listFailed}
        empty="Không tìm thấy nhà cung cấp API nào"
      />

      <EditDialog
        opening={editing}
        // The current filters may exclude a new provider, so don't add it to the list before reloading.
        list={{ ...toEditableList(list, 'data'), reload: list.reload, hasAllRows: false }}
        title={(provider) =>
          provider ? 'Chỉnh sửa nhà cung cấp API' : 'Thêm nhà cung cấp API mới'
        }
      >
        {({ record: provider, close, onSaved }) => (
          <ApiProviderForm
            provider={provider}
            onCancel={close}
            onSubmit={async (fields) => {
              // Only an existing provider has an id, so the presence of the record decides between
              // an update and a creation.
              const request = provider
                ? updateAdminApiProvider(provider.id, fields)
                : createAdminApiProvider(fields)
              // If the request fails, the `await` throws before `onSaved` is called, and the form
              // that called this function receives the error. On success, the record from the
              // response is passed on instead of the typed fields, because those lack the id and
              // the slug.
              onSaved((await request).data)
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={toEditableList(list, 'data')}
        title="Xóa nhà cung cấp API"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa nhà cung cấp API "${name}"? Hành động này không thể hoàn tác và sẽ xóa tất cả API keys liên quan.`
        }
        remove={({ id }) => deleteAdminApiProvider(id)}
        errorText="Không thể xóa nhà cung cấp API"
        onDeleted={() => toast.success('Xóa nhà cung cấp API thành công')}
      />
    </>
  )
}

/**
 * Used for the toast and for the error text of the table. It can stand below the component because
 * it is read only when the component runs, after the whole module has been evaluated.
 */
const listFailed = 'Không thể tải danh sách nhà cung cấp API'

/**
 * Without an address, the result is the empty `href` itself. React renders nothing for `null`,
 * `undefined` or an empty string, so a provider without links gets an empty container.
 */
const OutsideLink = ({ href, children }: { href?: string | null; children: string }) =>
  href && (
    <SafeLink
      href={href}
      className="inline-flex min-h-8 items-center gap-1 text-link hover:underline"
    >
      {children} <ExternalLink aria-hidden className="size-4" />
    </SafeLink>
  )
