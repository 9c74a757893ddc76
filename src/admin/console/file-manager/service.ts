/*
 * Wraps the admin requests for folders, files and tags, one function per request, so that
 * components and hooks need no addresses. Each call also passes an English message for the error
 * case to the request helper. Creating and updating both use POST and differ in whether the
 * address contains an id. Nothing is cached here, so callers must update their own lists after a
 * change.
 */
import { toFormData } from '@/api/forms'
import { omitEmpty } from '@/api/query'
import { del, get, getFile, getList, path, post } from '@/api/request'
import type { FileFolder, FileTag, StoredFile } from './types'

const ADMIN_FOLDERS_API = path`/admin/folders`
const ADMIN_FILES_API = path`/admin/files`
const ADMIN_FILE_TAGS_API = path`/admin/tags`

export const fetchAdminFolders = () =>
  getList<FileFolder>(ADMIN_FOLDERS_API, 'Error fetching folders:')

/**
 * Either list may be null or absent, so callers have to turn it into an array before use.
 */
export const fetchAdminFolderContents = (id: string) =>
  get<{ subfolders?: FileFolder[] | null; files?: StoredFile[] | null }>(
    path`${ADMIN_FOLDERS_API}/${id}/contents`,
    'Error fetching folder contents:',
  )

/** Loads the path from the root to the folder, including the folder itself. */
export const fetchAdminFolderBreadcrumb = (id: string) =>
  get<{ breadcrumb?: Pick<FileFolder, 'id' | 'name'>[] | null }>(
    path`${ADMIN_FOLDERS_API}/${id}/breadcrumb`,
    'Error fetching breadcrumb:',
  )

/** `parent_id` is text, because the id of the open folder comes from the URL. It is empty for the root. */
export interface FolderFields {
  name: string
  parent_id: string
}

/**
 * Takes the same fields as an update; without an id in the address, the server creates a folder.
 */
export const createAdminFolder = (fields: FolderFields) =>
  post(ADMIN_FOLDERS_API, 'Error submitting folder:', fields)

/**
 * `fields` includes the parent folder, so even a mere renaming has to send the right `parent_id`.
 */
export const updateAdminFolder = (id: number, fields: FolderFields) =>
  post(path`${ADMIN_FOLDERS_API}/${id}`, 'Error submitting folder:', fields)

export const deleteAdminFolder = (id: number) =>
  del(path`${ADMIN_FOLDERS_API}/${id}`, 'Error deleting folder:')

/** Without filters, loads the files of the root. The tag filter finds files in all folders. */
export const fetchAdminFiles = (
  filters: { folder_id?: number; tag_id?: number; search?: string } = {},
) => getList<StoredFile>(ADMIN_FILES_API, 'Error fetching files:', omitEmpty(filters))

/**
 * Takes no folder or tag, unlike the filters of `fetchAdminFiles`.
 */
export const searchAdminFiles = (query: string) =>
  getList<StoredFile>(path`${ADMIN_FILES_API}/search/full`, 'Error searching files:', { query })

export const downloadAdminFile = (id: number) =>
  getFile(path`${ADMIN_FILES_API}/${id}/download`, 'Error downloading file:')

export interface FileFields {
  name: string
  /**
   * Id of the folder as text, empty for the root.
   */
  folder_id: string
  visibility: string
  /** Tag names. The server creates the tags that don't exist yet. */
  tags: string[]
}

/**
 * Sent as form data, because a `File` can't be part of JSON. Tags are taken out of the fields to
 * give each its own numbered entry: ['a', 'b'] becomes `tags[0]` = a and `tags[1]` = b. An empty
 * `folder_id`, meaning the root, is turned into null.
 */
export const uploadAdminFile = (file: File, { tags, ...fields }: FileFields) =>
  post(
    ADMIN_FILES_API,
    'Error submitting file:',
    toFormData([
      ['file', file],
      ['name', fields.name],
      ['folder_id', fields.folder_id || null],
      ['visibility', fields.visibility],
      ...tags.map((tag, i) => [`tags[${i}]`, tag] as const),
    ]),
  )

/**
 * Sends only the fields, so the stored content can't be replaced this way. `folder_id` is among
 * them, so callers must pass the file's own folder to leave it in place.
 */
export const updateAdminFile = (id: number, fields: FileFields) =>
  post(path`${ADMIN_FILES_API}/${id}`, 'Error submitting file:', fields)

export const deleteAdminFile = (id: number) =>
  del(path`${ADMIN_FILES_API}/${id}`, 'Error deleting file:')

export const fetchAdminFileTags = () =>
  getList<FileTag>(ADMIN_FILE_TAGS_API, 'Error fetching tags:')

/**
 * Only the name is sent, although a `FileTag` may also have a color.
 */
export const createAdminFileTag = (fields: { name: string }) =>
  post(ADMIN_FILE_TAGS_API, 'Error submitting tag:', fields)

export const updateAdminFileTag = (id: number, fields: { name: string }) =>
  post(path`${ADMIN_FILE_TAGS_API}/${id}`, 'Error submitting tag:', fields)

export const deleteAdminFileTag = (id: number) =>
  del(path`${ADMIN_FILE_TAGS_API}/${id}`, 'Error deleting tag:')
