import { useRef, useState } from 'react'
import { useLocation } from 'react-router'
import type { EditableList } from '@/admin/kit/editableList'
import { ignoreNotFound } from '@/api/request'
import { toArray } from '@/api/responses'
import { useLoaded, useLoadedWithReset } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import {
  fetchAdminFileTags,
  fetchAdminFiles,
  fetchAdminFolderBreadcrumb,
  fetchAdminFolderContents,
  fetchAdminFolders,
  searchAdminFiles,
} from './service'
import type { FileFolder, FileTag, StoredFile } from './types'

async function loadTree() {
  const [folders, tags] = await Promise.all([fetchAdminFolders(), fetchAdminFileTags()])
  return { folders: folders.data, tags: tags.data }
}

interface Place {
  /** Id of the folder. Empty for the root. */
  folder: string
  tag: number | undefined
}

interface Contents {
  /** Undefined for the root, whose folders come from the folder tree. */
  folders?: FileFolder[]
  files: StoredFile[]
}

async function loadContents({ folder, tag }: Place): Promise<Contents> {
  if (tag) return { folders: [], files: (await fetchAdminFiles({ tag_id: tag })).data }
  if (folder) {
    const { subfolders, files } = await fetchAdminFolderContents(folder)
    return { folders: toArray(subfolders), files: toArray(files) }
  }
  return { files: (await fetchAdminFiles()).data }
}

interface Search {
  text: string
  /** Increases with each search, which tells a new search from a reload. */
  count: number
}

type SearchResults = Search & { files: StoredFile[] }

/**
 * A reload keeps the files that were found, although they may have been renamed and no longer match. The
 * latest versions of these files come from their folders.
 */
async function findFiles(search: Search, shownResults?: SearchResults) {
  if (!search.text) return undefined
  const shownFiles = shownResults?.count === search.count ? shownResults.files : []
  const found = (await searchAdminFiles(search.text)).data
  const renamed = shownFiles.filter(({ id }) => !found.some((file) => file.id === id))
  const folders = [...new Set(renamed.map(({ folder_id }) => folder_id ?? undefined))]
  const lists = await Promise.all(
    folders.map((folder_id) =>
      fetchAdminFiles({ folder_id }).catch(ignoreNotFound({ data: [] as StoredFile[] })),
    ),
  )
  const latestFiles = [...found, ...lists.flatMap(({ data }) => data)]
  const ids = new Set([...shownFiles, ...found].map(({ id }) => id))
  const files = [...ids].flatMap((id) => latestFiles.find((file) => file.id === id) ?? [])
  return { ...search, files }
}

const getLoadError = ({ folder, tag }: Place) =>
  tag
    ? 'Không thể tải file theo tag'
    : folder
      ? 'Không thể tải nội dung thư mục'
      : 'Không thể tải file trong thư mục gốc'

/** Loads what the file manager shows: a folder, the files with a tag, or search results. */
export function useFileView(folder: string) {
  const locationKey = useLocation().key
  // Opening another folder keeps the tag selected, but shows all files of that folder.
  const [tagFilter, setTagFilter] = useState<{ tag: number; locationKey: string }>()
  const tag = tagFilter?.locationKey === locationKey ? tagFilter.tag : undefined

  const tree = useLoaded(folder, loadTree, () => toast.error('Không thể tải dữ liệu'))
  const contents = useLoadedWithReset({ folder, tag }, loadContents, () =>
    toast.error(getLoadError({ folder, tag })),
  )
  const trail = useLoadedWithReset(folder, async (id: string) =>
    id ? toArray((await fetchAdminFolderBreadcrumb(id)).breadcrumb) : [],
  )
  const [search, setSearch] = useState<Search>({ text: '', count: 0 })
  const shownResults = useRef<SearchResults>(undefined)
  const results = useLoaded(
    search,
    (wanted) => findFiles(wanted, shownResults.current),
    () => toast.error('Lỗi khi tìm kiếm'),
  )
  shownResults.current = results.data

  const loaders = [tree, contents, trail, results]
  const reload = () => loaders.forEach((part) => part.reload())
  const refreshSilently = () => loaders.forEach((part) => part.refreshSilently())
  // Update a changed record in every list that contains it.
  const fileList: EditableList<StoredFile> = {
    rows: (results.data ?? contents.data)?.files ?? [],
    setRows(change) {
      contents.setData((old) => ({ ...old, files: change(old.files) }))
      results.setData((old) => old && { ...old, files: change(old.files) })
    },
    reload,
    refreshSilently,
    waitUntilLoaded: results.data ? results.waitUntilLoaded : contents.waitUntilLoaded,
  }
  const folderList: EditableList<FileFolder> = {
    rows: contents.data?.folders ?? tree.data?.folders ?? [],
    setRows(change) {
      contents.setData((old) => ({ ...old, folders: old.folders && change(old.folders) }))
      tree.setData((old) => old && { ...old, folders: change(old.folders) })
    },
    reload,
    refreshSilently,
    waitUntilLoaded: folder ? contents.waitUntilLoaded : tree.waitUntilLoaded,
  }
  // Update the tags of files, too: saving a file with a tag's old name would create that tag again.
  const tagList: EditableList<FileTag> = {
    rows: tree.data?.tags ?? [],
    setRows(change) {
      fileList.setRows((old) =>
        old.map((file) => ({ ...file, tags: file.tags && change(file.tags) })),
      )
      tree.setData((old) => old && { ...old, tags: change(old.tags) })
    },
    reload,
    refreshSilently,
    waitUntilLoaded: tree.waitUntilLoaded,
  }

  const folders = tree.data?.folders ?? []
  const isReady = contents.data && (contents.data.folders || tree.data || !tree.loading)
  return {
    tree: folders,
    tags: tree.data?.tags ?? [],
    trail: trail.data ?? [],
    contents: isReady && {
      folders: contents.data!.folders ?? folders.filter(({ parent_id }) => !parent_id),
      files: contents.data!.files,
    },
    load: { ...contents, reload },
    reload,
    fileList,
    folderList,
    tagList,
    /** Shows the folder again instead of the files with a tag. */
    showFolder: () => setTagFilter(undefined),

    selectedTag: tagFilter?.tag,
    toggleTag({ id }: FileTag) {
      setTagFilter(id === tagFilter?.tag ? undefined : { tag: id, locationKey })
    },

    isSearching: search.text !== '',
    results,
    search: (text: string) => setSearch(({ count }) => ({ text, count: count + 1 })),
  }
}
