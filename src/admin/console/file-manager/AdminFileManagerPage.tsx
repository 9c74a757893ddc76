import {
  ArrowLeft,
  Download,
  FolderPlus,
  LayoutGrid,
  List,
  type LucideIcon,
  Pencil,
  Trash2,
  Upload,
} from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { useOpening } from '@/admin/kit/opening'
import { useRecordAction } from '@/admin/kit/rowActions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { Button, IconButton } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { saveFile } from '@/ui/saveFile'
import { EmptyState, Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { FileForm } from './FileForm'
import { FileSearchBox } from './FileSearchBox'
import { useFileSelector } from './fileSelector'
import { Cards, FileCards, FileTable, FolderCard } from './fileViews'
import { FolderForm } from './nameForms'
import {
  createAdminFolder,
  deleteAdminFile,
  deleteAdminFolder,
  downloadAdminFile,
  updateAdminFolder,
} from './service'
import { FolderTrail, SearchResults, SelectorBanner } from './parts'
import { FolderTree, TagList } from './SideColumn'
import type { FileFolder, StoredFile } from './types'
import { useFileView } from './useFileView'

const AdminFileManagerPage = () => (
  <AdminOnly>
    <FileManager />
  </AdminOnly>
)
export default AdminFileManagerPage

function FileManager() {
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const folder = params.get('folder') ?? ''
  const selector = useFileSelector(params.get('selector') === 'true')
  const view = useFileView(folder)
  const [searchText, setSearchText] = useState('')
  const [isGrid, setIsGrid] = useState(true)

  const openFolder = (id: number | string) => {
    const query = new URLSearchParams()
    if (id) query.set('folder', String(id))
    if (selector) query.set('selector', 'true')
    void navigate({ pathname: adminAddresses.fileManager, search: String(query) })
  }
  const parent = view.trail.at(-2)

  const [editingFolder, editFolder] = useOpening<FileFolder | undefined>()
  const [deletingFolder, askToDeleteFolder] = useOpening<FileFolder>()
  const [editingFile, editFile] = useOpening<StoredFile | undefined>()
  const [deletingFile, askToDeleteFile] = useOpening<StoredFile>()
  const [download, isDownloading] = useRecordAction(
    async ({ id, name }: StoredFile) => saveFile(name, await downloadAdminFile(id)),
    () => toast.error('Không thể tải xuống file'),
  )
  const renderViewButton = (icon: LucideIcon, label: string, showsGrid: boolean) => (
    <IconButton
      icon={icon}
      label={label}
      aria-pressed={isGrid === showsGrid}
      className="aria-pressed:bg-orange-100 aria-pressed:text-link"
      onClick={() => setIsGrid(showsGrid)}
    />
  )
  const actions = (file: StoredFile) =>
    selector ? (
      <Button title="Chọn file này" onClick={() => selector.choose(file)}>
        Chọn
      </Button>
    ) : (
      <>
        <IconButton
          icon={Download}
          label="Tải xuống"
          disabled={isDownloading(file)}
          onClick={() => download(file)}
        />
        <IconButton icon={Pencil} label="Sửa" onClick={() => editFile(file)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => askToDeleteFile(file)} />
      </>
    )

  return (
    <>
      {selector && <SelectorBanner {...selector} />}
      <PageTitle title="Quản lý File">
        <div className="flex grow items-center gap-2 sm:grow-0">
          <IconButton
            icon={ArrowLeft}
            label="Quay lại"
            disabled={!parent}
            onClick={() => openFolder(parent!.id)}
          />
          <FileSearchBox value={searchText} onChange={setSearchText} onSearch={view.search} />
        </div>
      </PageTitle>
      <FolderTrail folders={view.trail} onOpen={openFolder} />

      <div className="grid gap-6 lg:grid-cols-[15rem_1fr]">
        <div className="space-y-5 max-lg:max-h-96 max-lg:overflow-y-auto lg:border-r lg:border-line lg:pr-4">
          <FolderTree folders={view.tree} current={folder} onOpen={openFolder} />
          <TagList
            tags={view.tags}
            selected={view.selectedTag}
            onToggle={view.toggleTag}
            list={view.tagList}
          />
        </div>
        <div className="min-w-0">
          <div className="mb-4 flex flex-wrap items-center gap-2">
            <Button look="secondary" onClick={() => editFolder(undefined)}>
              <FolderPlus aria-hidden className="size-5" /> Thư mục mới
            </Button>
            <Button onClick={() => editFile(undefined)}>
              <Upload aria-hidden className="size-5" /> Tải file lên
            </Button>
            <div className="ml-auto flex">
              {renderViewButton(LayoutGrid, 'Xem dạng lưới', true)}
              {renderViewButton(List, 'Xem dạng danh sách', false)}
            </div>
          </div>
          {view.isSearching ? (
            <SearchResults results={view.results} actions={actions} />
          ) : !view.contents ? (
            view.load.failure ? (
              <IfLoadFailed of={view.load}>Không thể tải dữ liệu</IfLoadFailed>
            ) : (
              <Loading label="Đang tải..." />
            )
          ) : !view.contents.folders.length && !view.contents.files.length ? (
            <EmptyState title={folder ? 'Thư mục này trống' : 'Chưa có thư mục hoặc file nào'} />
          ) : isGrid ? (
            <Cards>
              {view.contents.folders.map((record) => (
                <FolderCard
                  key={record.id}
                  folder={record}
                  onOpen={() => openFolder(record.id)}
                  onEdit={() => editFolder(record)}
                  onDelete={() => askToDeleteFolder(record)}
                />
              ))}
              <FileCards files={view.contents.files} renderActions={actions} />
            </Cards>
          ) : (
            <FileTable files={view.contents.files} renderActions={actions} />
          )}
        </div>
      </div>

      <EditDialog
        opening={editingFolder}
        list={view.folderList}
        title={(record) => (record ? 'Chỉnh sửa thư mục' : 'Thêm thư mục mới')}
      >
        {({ record, close, onSaved }) => {
          // Read the parent from the record: the open folder may have changed since the form opened.
          const parent_id = record ? String(record.parent_id ?? '') : folder
          return (
            <FolderForm
              folder={record}
              currentFolderId={parent_id}
              onCancel={close}
              onSubmit={async (name) => {
                const fields = { name, parent_id }
                await (record ? updateAdminFolder(record.id, fields) : createAdminFolder(fields))
                if (!record) view.showFolder()
                onSaved({ name })
              }}
            />
          )
        }}
      </EditDialog>
      <DeleteDialog
        opening={deletingFolder}
        list={view.folderList}
        title="Xóa thư mục"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa thư mục "${name}"? Tất cả file và thư mục con sẽ bị xóa.`
        }
        remove={({ id }) => deleteAdminFolder(id)}
        errorText="Không thể xóa thư mục"
        onDeleted={() => toast.success('Xóa thư mục thành công')}
      />
      <EditDialog
        opening={editingFile}
        list={view.fileList}
        title={(file) => (file ? 'Chỉnh sửa file' : 'Tải file lên')}
      >
        {({ record, close, onSaved }) => (
          <FileForm
            file={record}
            tags={view.tags}
            currentFolderId={folder}
            onCancel={close}
            onSaved={onSaved}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deletingFile}
        list={view.fileList}
        title="Xóa file"
        message={({ name }) => `Bạn có chắc chắn muốn xóa file "${name}"?`}
        remove={({ id }) => deleteAdminFile(id)}
        errorText="Không thể xóa file"
        onDeleted={() => toast.success('Xóa file thành công')}
      />
    </>
  )
}
