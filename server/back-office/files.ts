/*
 * Keeps an admin file library: a tree of folders, tags, and rows that describe uploaded files.
 * Rows hold the path of the upload and the ids of folder and tags, and responses turn these into a
 * URL and full records. The folder tree must have no loops, because paths are found by walking up
 * through the parents. Removing a file's row also deletes its upload.
 */
import {
  type Body,
  type Feature,
  type Context,
  readBody,
  invalidFieldsError,
  notFound,
  rowFromPath,
} from '../http'
import { normalizeText } from '../lists'
import { deleteUpload, fileUrl, storeFile, readUpload } from '../media'
import { addResource } from '../resource'
import type { Row } from '../store'

interface Folder extends Row {
  name: string
  /** Null for a folder at the top level. */
  parent_id: number | null
  updated_at: string
}

/**
 * Describes one upload. The size is in bytes, and folder_id is null for a file at the top level.
 */
interface StoredFile extends Row {
  name: string
  /** The path of the uploaded file on the server. */
  path: string
  size: number
  mime_type: string
  folder_id: number | null
  visibility: string
  tag_ids: number[]
  updated_at: string
}

interface Tag extends Row {
  name: string
  color?: string
}

export const files: Feature = {
  name: 'files',

  seed(store) {
    const folders = store.table<Folder>('folders')
    const updated_at = new Date().toISOString()
    // The id of this first folder is needed right away, as the next folder goes inside it.
    const { id } = folders.insert({ name: 'Bài giảng', parent_id: null, updated_at })
    folders.insert({ name: 'Âm thanh', parent_id: id, updated_at })
    folders.insert({ name: 'Hình ảnh', parent_id: null, updated_at })
    store.table<Tag>('file_tags').insert({ name: 'quan trọng', color: '#dc2626' })
  },

  routes({ admin }, store) {
    const folders = store.table<Folder>('folders')
    const storedFiles = store.table<StoredFile>('files')
    const tags = store.table<Tag>('file_tags')
    // The deletion hangs on the table and not on a route, so code that removes rows needn't delete
    // the upload itself.
    storedFiles.onRemove(({ path }) => deleteUpload(path))

    // Turns tag names into ids and creates tags that don't exist yet. With "quan trọng" stored,
    // the names "quan trọng" and "mới" give the old id and a new one. No names give an empty list.
    const findOrAddTags = (names: unknown) =>
      ((names ?? []) as string[]).map(
        (name) => (tags.find((tag) => tag.name === name) ?? tags.insert({ name })).id,
      )
    // Leaves out the server path and the raw tag ids. Ids of deleted tags are skipped, so a file
    // may still hold them.
    const toResponse = (c: Context, { path, tag_ids, ...file }: StoredFile) => ({
      ...file,
      url: fileUrl(c, path),
      folder: folders.get(file.folder_id ?? 0),
      tags: tag_ids.flatMap((id) => tags.get(id) ?? []),
    })

    /** Returns the folders from the top level down to this one. */
    function pathTo(folder: Folder): Folder[] {
      // The walk ends at a folder whose parent isn't found. A loop in the tree would make it
      // recurse without end, which the check on saving below prevents.
      const parent = folders.get(folder.parent_id ?? 0)
      return [...(parent ? pathTo(parent) : []), folder]
    }
    addResource(admin, '/folders', folders, {
      paging: 'none',
      parent: { table: folders, key: 'parent_id' },
      required: ['name'],
      // Refuses to move a folder into itself or below itself. With "Âm thanh" inside "Bài giảng",
      // moving "Bài giảng" into "Âm thanh" fails, as the path to the new parent already contains
      // it. includes compares objects by identity, so old must be the very object that the table
      // returns.
      deriveFields({ parent_id }, old) {
        const parent = folders.get(parent_id ?? 0)
        if (old && parent && pathTo(parent).includes(old)) {
          throw invalidFieldsError({ parent_id: ['Không thể chuyển thư mục vào chính nó'] })
        }
        return {}
      },
    })
    // Lists direct children only; deeper levels need a request for each subfolder.
    admin.get('/folders/:id{[0-9]+}/contents', (c) => {
      const folder = rowFromPath(c, folders)
      return c.json({
        folder,
        subfolders: folders.filter(({ parent_id }) => parent_id === folder.id),
        files: storedFiles
          .filter(({ folder_id }) => folder_id === folder.id)
          .map((file) => toResponse(c, file)),
      })
    })
    admin.get('/folders/:id{[0-9]+}/breadcrumb', (c) => {
      const breadcrumb = pathTo(rowFromPath(c, folders)).map(({ id, name }) => ({ id, name }))
      return c.json({ breadcrumb })
    })

    addResource(admin, '/tags', tags, { paging: 'none', required: ['name'] })

    admin.post('/files', async (c) => {
      const { file, name, folder_id, visibility = 'private', tags: names }: Body = await readBody(c)
      // The file and folder checks come before the upload is stored, so a refused request leaves
      // no file behind.
      if (!(file instanceof File)) throw invalidFieldsError({ file: ['Vui lòng chọn file'] })
      // A missing, empty, zero or non-numeric folder_id means the top level.
      const folder = Number(folder_id) || null
      if (folder && !folders.get(folder)) throw notFound()
      // The row is inserted after storeFile has finished, so a failed upload leaves no row. An
      // upload without a name takes the file's own.
      const row = storedFiles.insert({
        name: String(name || file.name),
        path: await storeFile(file, 'files'),
        size: file.size,
        mime_type: file.type,
        folder_id: folder,
        visibility: String(visibility),
        tag_ids: findOrAddTags(names),
        updated_at: new Date().toISOString(),
      })
      return c.json({ data: toResponse(c, row) }, 201)
    })
    admin.get('/files/search/full', (c) => {
      const searchText = normalizeText(c.req.query('query'))
      // A file matches if its name or one of its tag names contains the text. All folders are
      // searched, and both sides are normalized alike.
      const data = storedFiles.filter(({ name, tag_ids }) =>
        [name, ...tag_ids.map((id) => tags.get(id)?.name)].some((text) =>
          normalizeText(text).includes(searchText),
        ),
      )
      return c.json({ data: data.map((file) => toResponse(c, file)) })
    })
    admin.get('/files/:id{[0-9]+}/download', (c) => {
      const file = rowFromPath(c, storedFiles)
      // The general binary type makes browsers save the file rather than show it, whatever its
      // stored mime_type is.
      return c.body(readUpload(file.path), 200, { 'Content-Type': 'application/octet-stream' })
    })
    addResource(admin, '/files', storedFiles, {
      paging: 'none',
      parent: { table: folders, key: 'folder_id' },
      search: ['name'],
      required: ['name'],
      // If the query contains a tag, list the files with this tag from all folders. Without a tag or a folder, list the
      // files at the top level.
      where: ({ folder_id, tag_ids }, query) =>
        query.tag_id
          ? tag_ids.includes(Number(query.tag_id))
          : folder_id === (Number(query.folder_id) || null),
      saveSeparately: {
        // The form sends tag names, but the record stores ids, so the names are converted and
        // written in a separate update.
        tags: ({ id }, names) => storedFiles.update(id, { tag_ids: findOrAddTags(names) }),
      },
      toResponse: (file, c) => toResponse(c, file),
    })
  },
}
