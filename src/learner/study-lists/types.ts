import type { ImportError } from '@/api/importErrors'

/** Owners can type any text into these fields, so a value may not be valid CSS. */
export interface StudyListStyle {
  font: { family: string; size: string; weight: string }
  colors: { text: string; background: string }
}

export const DEFAULT_STUDY_LIST_STYLE: StudyListStyle = {
  font: { family: 'Arial', size: '16px', weight: 'normal' },
  colors: { text: '#333333', background: '#ffffff' },
}

/** The style as the server stores it. Any part can be missing. */
export type StoredStyle = {
  [Part in keyof StudyListStyle]?: Partial<StudyListStyle[Part]> | null
}

export function fillStyleDefaults(style: StoredStyle | null | undefined): StudyListStyle {
  const { font, colors } = DEFAULT_STUDY_LIST_STYLE
  return {
    font: {
      family: style?.font?.family ?? font.family,
      size: style?.font?.size ?? font.size,
      weight: style?.font?.weight ?? font.weight,
    },
    colors: {
      text: style?.colors?.text ?? colors.text,
      background: style?.colors?.background ?? colors.background,
    },
  }
}

export interface StudyList {
  id: number
  slug: string
  title?: string | null
  description?: string | null
  /** The learner's own lists have `image`, public lists have `avatar`. Both are full URLs. */
  image?: string | null
  avatar?: string | null
  is_public: boolean
  style?: StoredStyle | null
  items_count: number
  created_at?: string | null
  user?: { name: string } | null
  can_edit?: boolean | null
  /** Sorted by position. Only the response for a single list contains them. */
  items?: StudyListItem[] | null
}

export interface StudyListItem {
  /** Negative for a new item until the list is reloaded. Until then, the item can only be moved. */
  id: number
  name?: string | null
  ipa?: string | null
  meaning?: string | null
  note?: string | null
  /** A full URL, or the data URL of a newly chosen picture. */
  image?: string | null
  /** A path on the server, or the data URL of a new recording or file. */
  audio?: string | null
  style?: StoredStyle | null
  /** The favorite word or sentence from which the item was created. */
  vocabulary?: {
    word?: string | null
    ipa?: string | null
    definition?: string | null
    image_url?: string | null
    audio_url?: string | null
  } | null
  sentence?: {
    content?: string | null
    translate_vn?: string | null
    image_url?: string | null
    audio_url?: string | null
  } | null
}

export interface StudyListForm {
  title: string
  description: string
  is_public: boolean
  /** A newly chosen picture. With null, the list keeps its current picture. */
  image: Blob | null
  style: StudyListStyle
}

export interface StudyListItemForm {
  name: string
  ipa: string
  meaning: string
  note: string
  image: string | null
  audio: string | null
  style: StudyListStyle
}

/** Returns the form values of a list. `image` starts as null, because a form only holds a new picture. */
export const toListForm = (list?: Partial<StudyList> | null): StudyListForm => ({
  title: list?.title ?? '',
  description: list?.description ?? '',
  is_public: list?.is_public ?? false,
  image: null,
  style: fillStyleDefaults(list?.style),
})

/** Returns the form values of an item. Values that the item lacks come from its word or sentence. */
export function toItemForm(item?: StudyListItem | null): StudyListItemForm {
  const { vocabulary, sentence } = item ?? {}
  return {
    name: item?.name || vocabulary?.word || sentence?.content || '',
    ipa: item?.ipa || vocabulary?.ipa || '',
    meaning: item?.meaning || vocabulary?.definition || sentence?.translate_vn || '',
    note: item?.note || '',
    image: item?.image || vocabulary?.image_url || sentence?.image_url || null,
    audio: item?.audio || vocabulary?.audio_url || sentence?.audio_url || null,
    style: fillStyleDefaults(item?.style),
  }
}

export interface StudyListImportResult {
  imported_count: number
  skipped_count: number
  /** Describes the rows that the server couldn't import. */
  errors?: ImportError[] | null
}
