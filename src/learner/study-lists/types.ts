/** How a list's card looks. The texts may be anything that its owner typed. */
export interface StudyListStyle {
  font: { family: string; size: string; weight: string }
  colors: { text: string; background: string }
}

export const DEFAULT_STUDY_LIST_STYLE: StudyListStyle = {
  font: { family: 'Arial', size: '16px', weight: 'normal' },
  colors: { text: '#333333', background: '#ffffff' },
}

/** As it is stored, where anything may be missing. */
export type StoredStyle = {
  [Part in keyof StudyListStyle]?: Partial<StudyListStyle[Part]> | null
}

/** What a form starts from: what the stored style lacks is the default's. */
export function wholeStyle(style: StoredStyle | null | undefined): StudyListStyle {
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
  /** Full addresses: `image` of the learner's own lists, `avatar` of the public ones. */
  image?: string | null
  avatar?: string | null
  is_public: boolean
  style?: StoredStyle | null
  items_count: number
  created_at?: string | null
  user?: { name: string } | null
  /** Whether whoever asked may change it. */
  can_edit?: boolean | null
  /** In their order; only in the answer for one list. */
  items?: StudyListItem[] | null
}

export interface StudyListItem {
  /** Below 0 for a new item until the list has been loaded again: it can only be moved before. */
  id: number
  name?: string | null
  ipa?: string | null
  meaning?: string | null
  note?: string | null
  /** A full address, or the data URL of what was just chosen. */
  image?: string | null
  /** A stored path, or the data URL of what was just chosen or recorded. */
  audio?: string | null
  style?: StoredStyle | null
  /** What the item was made from. */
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
  /** A newly chosen picture; without one the list keeps its own. */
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

/** The fields of a list. Its picture is not among them: a form only holds a new one. */
export const listFields = (list?: Partial<StudyList> | null): StudyListForm => ({
  title: list?.title ?? '',
  description: list?.description ?? '',
  is_public: list?.is_public ?? false,
  image: null,
  style: wholeStyle(list?.style),
})

/** The fields of an item; what is empty comes from the word or sentence that it was made from. */
export function itemFields(item?: StudyListItem | null): StudyListItemForm {
  const { vocabulary, sentence } = item ?? {}
  return {
    name: item?.name || vocabulary?.word || sentence?.content || '',
    ipa: item?.ipa || vocabulary?.ipa || '',
    meaning: item?.meaning || vocabulary?.definition || sentence?.translate_vn || '',
    note: item?.note || '',
    image: item?.image || vocabulary?.image_url || sentence?.image_url || null,
    audio: item?.audio || vocabulary?.audio_url || sentence?.audio_url || null,
    style: wholeStyle(item?.style),
  }
}

export interface StudyListImportResult {
  imported_count: number
  skipped_count: number
  /** Some rows could not be taken. */
  errors?: unknown[] | null
}
