/*
 * Shows administrators the paged system settings and lets them add, edit and delete them, one by
 * one or several values at once in bulk mode. Typed values don't go into the list but into a store
 * of pending values keyed by id, from which both the table cells and the saves read. Before a
 * save, the current page is fetched again, so that fields the user didn't touch are sent as they
 * are now. After a successful save, the sent value is written into the loaded row and the pending
 * one is dropped.
 */
import { Pencil, Plus, Save, Settings, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { withSilentReload } from '@/admin/kit/editableList'
import { applyRowChange } from '@/admin/kit/listChanges'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { handleRowChangeFailure, useRecordAction, useRemoval } from '@/admin/kit/rowActions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { EditDialog } from '@/admin/kit/overlays'
import { PagedTable } from '@/admin/kit/PagedTable'
import { Badge, PageTitle } from '@/admin/kit/parts'
import { useSelection } from '@/admin/kit/useSelection'
import { preferLatestRecord, serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { CheckboxField } from '@/ui/fields'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { AddConfigForm, newConfig } from './AddConfigForm'
import { ConfigFilters, type Filters, noFilters } from './ConfigFilters'
import { ConfigValue } from './ConfigValue'
import { ConfigValueField } from './ConfigValueField'
import {
  bulkUpdateAdminConfigs,
  configsPerPage,
  deleteAdminConfig,
  fetchAdminConfigs,
  updateAdminConfig,
} from './service'
import type { SystemConfig } from './types'
import { usePendingValues } from './usePendingValues'

const AdminSystemConfigListPage = () => (
  <AdminOnly>
    <SystemConfigs />
  </AdminOnly>
)
export default AdminSystemConfigListPage

function SystemConfigs() {
  const { query, filter, goToPage } = useListQuery(noFilters)
  const list = usePagedList({
    query,
    load: loadConfigs,
    onFailure: () => toast.error(listFailed),
    goToPage,
    perPage: configsPerPage,
  })
  const { rows, currentPage, total } = list
  // Only the groups on the loaded page are known here. Rows with the groups `general`, an empty
  // one and `general` again yield just `general`.
  const groups = [...new Set(rows.map(({ group }) => group))].filter(Boolean)
  const pendingValues = usePendingValues()
  const [isForced, setIsForced] = useState(false)
  // When not forced, the key is absent from the request instead of being `false`. Spreading the
  // empty object adds nothing.
  const forceFields = isForced ? { force_system_update: true as const } : {}

  // Reload the list, so that the edited row shows what somebody else has changed.
  const edit = ({ id }: SystemConfig) => {
    list.refreshSilently()
    pendingValues.start(id)
  }
  /**
   * Fetches the latest version of the rows before a save. A save sends all fields of a setting, and the
   * list may not have reloaded yet.
   */
  const fetchLatest = async (shownRows: SystemConfig[]) => {
    // Uses the same filters and page as the table, so the shown rows can normally be found in the
    // result.
    const loadRows = async () => (await loadConfigs(query)).data
    const latestRows = await preferLatestRecord(loadRows(), shownRows, 15_000)
    // Keeps the number and order of the shown rows. A row that is no longer on this page, for
    // example because it has been moved or deleted, falls back to the shown version.
    return shownRows.map((shown) => latestRows.find(({ id }) => id === shown.id) ?? shown)
  }
  const [isBulk, setIsBulk] = useState(false)
  const startBulk = () => {
    list.refreshSilently()
    setIsBulk(true)
  }
  const selection = useSelection({ list, label: ({ name }: SystemConfig) => name })
  // Touches only the chosen rows. A row whose editing began before bulk mode and that isn't
  // selected keeps its typed value.
  const leaveBulk = () => {
    pendingValues.drop(selection.chosen)
    setIsBulk(false)
    selection.deselect(selection.chosen)
  }
  const [saveBulk, isSavingBulk] = useAction(async () => {
    const notSaved = 'Failed to update configurations'
    // Follows the order of selection, not that of the table, and leaves out ids without a loaded
    // row. If 4, 9 and 2 are chosen and 9 is on another page, two rows remain for three ids, and
    // the check below stops the whole save.
    const chosen = selection.chosen.flatMap((id) => rows.find((row) => row.id === id) ?? [])
    // Settings that were selected on another page aren't loaded, so their values can't be sent.
    if (chosen.length < selection.chosen.length) return toast.error(notSaved)
    const latestRows = await fetchLatest(chosen)
    // Chosen rows that weren't edited are sent too. Their value comes from the latest row, so a
    // change by somebody else isn't overwritten with an outdated one.
    const configs = latestRows.map((row) => ({ key: row.key, value: pendingValues.valueOf(row) }))
    try {
      await bulkUpdateAdminConfigs({ configs, ...forceFields })
    } catch (failure) {
      toast.error(notSaved, serverMessage(failure))
      // Returning here skips the cleanup below: bulk mode stays on and the typed values remain
      // pending for another attempt.
      return selection.handleRefusal(failure, list.refreshSilently)
    }
    toast.success('Configurations updated successfully')
    // Each row gets its own value, hence one change per row. The table then shows the saved values
    // even if the next reload fails.
    for (const row of latestRows)
      applyRowChange(list, [row.id], { value: pendingValues.valueOf(row) })
    leaveBulk()
    setIsForced(false)
  })

  const [save, isSaving] = useRecordAction(
    async (shownRow: SystemConfig) => {
      // `fetchLatest` returns exactly one row for each row it is given, so the first element
      // exists.
      const row = (await fetchLatest([shownRow]))[0]!
      // Lists the fields by name so that nothing else in the record is sent. The id goes into the
      // path.
      const { id, key, name, type, description, group, is_public, is_system } = row
      const fields = { key, name, type, description, group, is_public, is_system }
      // Read once and kept, because the row change at the end still needs it after the pending
      // value has been dropped.
      const value = pendingValues.valueOf(row)
      await updateAdminConfig(id, { ...fields, value, ...forceFields })
      toast.success('Configuration updated successfully')
      pendingValues.drop([id])
      applyRowChange(withSilentReload(list), [id], { value })
    },
    (failure) => {
      // A failed request never reaches the lines that drop the pending value, so the row stays in
      // editing with what was typed.
      toastFailure('Failed to update configuration')(failure)
      return handleRowChangeFailure(failure, list)
    },
  )
  const [remove, isRemoving] = useRemoval<SystemConfig>({
    list: withSilentReload(list),
    question: 'Are you sure you want to delete this configuration?',
    remove: ({ id }) => deleteAdminConfig(id),
    // The id must also leave the selection: a chosen id without a row would make `saveBulk` refuse
    // to save. Its pending value has no row to belong to any more.
    onDone(row) {
      toast.success('Configuration deleted successfully')
      selection.deselect([row.id])
      pendingValues.drop([row.id])
    },
    onFailure: toastFailure('Failed to delete configuration'),
  })

  // The dialog only adds settings, so there is no record to pass and `null` takes its place.
  const [adding, add] = useOpening<null>()
  /** Keeps the typed values while the dialog is closed. */
  const [draft, setDraft] = useState(newConfig)

  const columns: Column<SystemConfig>[] = [
    { header: 'Key', cell: ({ key }) => <b className="font-semibold break-words">{key}</b> },
    { header: 'Name', cell: ({ name }) => name },
    {
      header: 'Value',
      // A value is editable if its row is being edited or is selected in bulk mode. A selected row
      // without a typed value shows its own stored value in the field. The field is locked during
      // a save, so that the input can't drift away from what is being sent.
      cell: (row) => (
        <div className="min-w-[min(10rem,50vw)]">
          {pendingValues.isEdited(row) || (isBulk && selection.chosen.includes(row.id)) ? (
            <ConfigValueField
              label={`Value of ${row.name}`}
              className="[&>label]:sr-only"
              type={row.type}
              disabled={isSaving(row) || isSavingBulk}
              value={pendingValues.valueOf(row)}
              onChange={(value) => pendingValues.set(row.id, value)}
            />
          ) : (
            <ConfigValue type={row.type} value={row.value} />
          )}
        </div>
      ),
    },
    { header: 'Type', cell: ({ type }) => <Badge tone="blue">{type}</Badge> },
    { header: 'Group', cell: ({ group }) => <Badge tone="grey">{group}</Badge> },
    { header: 'Public', cell: ({ is_public }) => <YesNo is={is_public} tone="green" /> },
    { header: 'System', cell: ({ is_system }) => <YesNo is={is_system} tone="purple" /> },
    {
      header: 'Actions',
      align: 'right',
      // In bulk mode this yields `false`, which renders nothing, so single saves can't mix with a
      // bulk save. System settings can be edited like others but have no button for deletion.
      cell: (row) =>
        !isBulk &&
        (pendingValues.isEdited(row) ? (
          <>
            <IconButton
              icon={Save}
              label="Save"
              disabled={isSaving(row)}
              onClick={() => save(row)}
            />
            <IconButton
              icon={X}
              label="Cancel"
              disabled={isSaving(row)}
              onClick={() => pendingValues.drop([row.id])}
            />
          </>
        ) : (
          <>
            <IconButton icon={Pencil} label="Edit" onClick={() => edit(row)} />
            {!row.is_system && (
              <IconButton
                icon={Trash2}
                label="Delete"
                disabled={isRemoving(row)}
                onClick={() => remove(row)}
              />
            )}
          </>
        )),
    },
  ]

  // The selection column exists only in bulk mode. Below the table, the range is calculated from
  // the page number, and `Math.min` cuts it off on the last page: with 15 per page and 20
  // settings, page 2 shows 16 to 20.
  return (
    <>
      <PageTitle icon={Settings} title="System Configurations">
        <div className="flex flex-wrap gap-2">
          {isBulk ? (
            <>
              <Button disabled={!selection.chosen.length || isSavingBulk} onClick={saveBulk}>
                <Save aria-hidden className="size-5" /> Save Changes
              </Button>
              <Button look="secondary" disabled={isSavingBulk} onClick={leaveBulk}>
                <X aria-hidden className="size-5" /> Cancel
              </Button>
            </>
          ) : (
            <>
              <Button look="secondary" onClick={startBulk}>
                <Pencil aria-hidden className="size-5" /> Bulk Edit
              </Button>
              <Button onClick={() => add(null)}>
                <Plus aria-hidden className="size-5" /> Add Configuration
              </Button>
            </>
          )}
        </div>
      </PageTitle>
      <ConfigFilters query={query} visibleGroups={groups} onChange={filter}>
        {isBulk && (
          <CheckboxField
            label="Force System Update"
            className="mb-2"
            checked={isForced}
            onChange={setIsForced}
          />
        )}
      </ConfigFilters>
      <PagedTable
        label="System Configurations"
        columns={isBulk ? [selection.column, ...columns] : columns}
        list={list}
        loading={<Loading label="Loading configurations..." className="py-6" />}
        loadErrorText={listFailed}
        empty="No configurations found"
      />
      <PageBar
        currentPage={list.pagination.currentPage}
        lastPage={list.lastPage}
        pages={getNearbyPages(currentPage, list.lastPage, list.lastPage)}
        onPageChange={list.pagination.onPageChange}
        back={{ wide: '←', narrow: 'Previous' }}
        forward={{ wide: '→', narrow: 'Next' }}
      >
        Showing {(currentPage - 1) * configsPerPage + 1} to{' '}
        {Math.min(currentPage * configsPerPage, total)} of {total} results
      </PageBar>

      <EditDialog opening={adding} list={list} title="Add New Configuration">
        {({ close, onSaved }) => (
          <AddConfigForm
            draft={draft}
            onType={setDraft}
            groups={groups}
            onCancel={close}
            onSaved={() => {
              // Runs only after a successful save. Cancelling skips it, so the next opening starts
              // with the values typed before.
              setDraft(newConfig)
              onSaved(null)
            }}
          />
        )}
      </EditDialog>
    </>
  )
}

const listFailed = 'Failed to fetch configurations'

/**
 * Stands outside the component, so it stays the same function across renders. The table and
 * `fetchLatest` both load through it.
 */
const loadConfigs = (query: Filters & { page: number }) => fetchAdminConfigs({ ...query })

/**
 * Only a "Yes" gets the colour of its column; a "No" is grey in both.
 */
const YesNo = ({ is, tone }: { is: boolean; tone: 'green' | 'purple' }) => (
  <Badge tone={is ? tone : 'grey'}>{is ? 'Yes' : 'No'}</Badge>
)
