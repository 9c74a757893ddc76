/*
 * Holds smaller pieces of the file manager page: the notice shown while choosing a file for
 * another page, the breadcrumb, and the search results. They keep no state; their data comes from
 * `useFileSelector` and `useFileView`, from which two of the prop types are derived, so a change
 * to those hooks shows up here as a type error.
 */
import { ChevronRight, Folder } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/ui/Button'
import { EmptyState, Loading } from '@/ui/states'
import type { useFileSelector } from './fileSelector'
import { Cards, FileCards } from './fileViews'
import type { FileFolder, StoredFile } from './types'
import type { useFileView } from './useFileView'

/**
 * The hook returns undefined when no file is being chosen, so the parent must check that before
 * rendering the banner.
 */
type Selector = NonNullable<ReturnType<typeof useFileSelector>>

export const SelectorBanner = ({ isAudio, leave }: Selector) => (
  <div className="mb-5 flex items-center justify-between gap-4 rounded-xl border border-sky-300 bg-sky-50 p-4 text-sm text-sky-900">
    <div>
      <b>Chế độ chọn file</b>
      <p>
        Bạn đang ở chế độ chọn file{isAudio && ' âm thanh'}. Nhấn vào nút "Chọn" để chọn file và
        quay lại màn hình trước đó.
      </p>
    </div>
    <Button look="secondary" onClick={leave}>
      Hủy
    </Button>
  </div>
)

interface FolderTrailProps {
  /** The folders above the open folder, from the top down, and the open folder itself. */
  folders: Pick<FileFolder, 'id' | 'name'>[]
  /**
   * Gets an empty string for the root and the numeric id for other folders.
   */
  onOpen: (id: number | string) => void
}

/**
 * Puts the root in front of the given folders. With two folders there are three entries and two
 * arrows, as the first entry has none.
 */
export const FolderTrail = ({ folders, onOpen }: FolderTrailProps) => (
  <nav aria-label="Breadcrumb" className="mb-5 text-sm">
    <ol className="flex flex-wrap items-center">
      {[{ id: '', name: 'Thư mục gốc' }, ...folders].map(({ id, name }, i) => (
        <li key={id} className="flex items-center">
          {i > 0 && <ChevronRight aria-hidden className="size-4 text-slate-500" />}
          <button
            type="button"
            className="inline-flex min-h-9 items-center gap-1.5 rounded-lg px-2 hover:bg-slate-100"
            onClick={() => onOpen(id)}
          >
            <Folder aria-hidden className="size-4 text-brand-strong" />
            {name}
          </button>
        </li>
      ))}
    </ol>
  </nav>
)

interface SearchResultsProps {
  results: ReturnType<typeof useFileView>['results']
  actions: (file: StoredFile) => ReactNode
}

export function SearchResults({ results: { data, loading }, actions }: SearchResultsProps) {
  // Checks the data before `loading`, so earlier results stay visible during a reload. Without
  // data, the search is either still running or has failed.
  if (!data)
    return loading ? <Loading label="Đang tải..." /> : <EmptyState title="Lỗi khi tìm kiếm" />
  return (
    <>
      <p role="status" className="mb-4">
        Tìm thấy {data.files.length} kết quả cho "{data.text}"
      </p>
      {data.files.length > 0 ? (
        <Cards>
          <FileCards files={data.files} renderActions={actions} />
        </Cards>
      ) : (
        <EmptyState title="Không tìm thấy kết quả nào" />
      )}
    </>
  )
}
