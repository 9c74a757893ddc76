export interface FileFolder {
  id: number
  name: string
  /** Null for folders in the root. */
  parent_id?: number | null
  updated_at?: string | null
}

export interface FileTag {
  id: number
  name: string
  color?: string | null
}

export interface StoredFile {
  id: number
  name: string
  size?: number | null
  mime_type?: string | null
  url: string
  folder_id?: number | null
  /** Null for files in the root. */
  folder?: Pick<FileFolder, 'name'> | null
  visibility?: string | null
  tags?: FileTag[] | null
  updated_at?: string | null
}
