/*
 * Describes the metadata an answer option can have: the presets, the form fields with their labels
 * and choices, and the order for display. The form panel filters `METADATA_FIELDS` by preset and
 * content type, while the options table walks through `METADATA_ORDER` and looks up the labels in
 * `METADATA_FIELDS`. The two lists therefore have to contain the same names. `isScoreWithMessage`
 * lets both places handle scores that are stored as objects.
 */
import type { Option } from '@/admin/kit/parts'

/** A set of metadata fields that the option form can show. The user's choice isn't stored. */
export type Preset = 'standard' | 'reordering' | 'matching' | 'phonetic'

/**
 * The values are compared with `onlyFor` of the fields, so renaming one here means renaming it
 * there as well. No field is tied to "standard", which therefore shows just the general fields and
 * those for the content type.
 */
export const presets: { value: Preset; label: string }[] = [
  { value: 'standard', label: 'Tiêu chuẩn' },
  { value: 'reordering', label: 'Sắp xếp câu' },
  { value: 'matching', label: 'Ghép đôi' },
  { value: 'phonetic', label: 'Phiên âm' },
]

/**
 * One row of the table from which the panel builds its inputs. `options` is checked first and
 * gives a select, then `isLong` gives a text area, and what remains becomes a text field.
 */
interface MetadataField {
  /**
   * The key in the metadata object. It also serves as the React key in the lists, so it must be
   * unique.
   */
  name: string
  /**
   * Used by the form and by the details in the options table.
   */
  label: string
  /** Show the field only for this preset or this content type. */
  onlyFor?: Preset | 'audio' | 'image'
  /**
   * Has an effect on typed fields. The selects carry their prompt as a first choice with an empty
   * value.
   */
  placeholder?: string
  /**
   * Shown permanently below the input, unlike the placeholder, which disappears while typing.
   */
  hint?: string
  /**
   * The first choice has the value '' in the lists below, which is what the panel passes for a
   * field without a value.
   */
  options?: Option[]
  /**
   * Makes the text field a number input with a minimum of 1, which suits positions counted from 1
   * but not scores such as 0.85.
   */
  isNumber?: true
  /**
   * Gives two rows of text and the full width of the two-column grid.
   */
  isLong?: true
}

/**
 * Kept apart from its field because the options table also needs these labels for its badges. The
 * values must match the keys of the tones there, or the badge turns grey.
 */
export const DIFFICULTIES = [
  { value: 'easy', label: 'Dễ' },
  { value: 'medium', label: 'Trung bình' },
  { value: 'hard', label: 'Khó' },
]

/** The metadata fields, in the order in which the form shows them. */
export const METADATA_FIELDS: MetadataField[] = [
  {
    name: 'explanation',
    label: 'Giải thích',
    placeholder: 'Giải thích tại sao lựa chọn này đúng/sai',
    isLong: true,
  },
  { name: 'hint', label: 'Gợi ý', placeholder: 'Gợi ý về lựa chọn' },
  { name: 'secondary_info', label: 'Thông tin phụ', placeholder: 'Thông tin bổ sung' },
  { name: 'phonetic', label: 'Phiên âm', onlyFor: 'phonetic', placeholder: 'Ví dụ: /ˈwɛðər/' },
  {
    name: 'pronunciation_score',
    label: 'Điểm phát âm',
    onlyFor: 'phonetic',
    placeholder: 'Ví dụ: 0.85',
    hint: 'Điểm từ 0 đến 1 cho độ chính xác phát âm',
  },
  {
    name: 'position_in_sentence',
    label: 'Vị trí trong câu',
    onlyFor: 'reordering',
    placeholder: 'Dành cho câu hỏi sắp xếp câu',
    isNumber: true,
  },
  {
    name: 'type',
    label: 'Loại ghép',
    onlyFor: 'matching',
    options: [
      { value: '', label: '-- Chọn loại --' },
      { value: 'word', label: 'Từ' },
      { value: 'definition', label: 'Định nghĩa' },
    ],
  },
  {
    name: 'matches_with',
    label: 'Ghép với',
    onlyFor: 'matching',
    placeholder: 'Ví dụ: definition1',
  },
  { name: 'id', label: 'ID định nghĩa', onlyFor: 'matching', placeholder: 'Ví dụ: definition1' },
  {
    name: 'difficulty',
    label: 'Độ khó',
    options: [{ value: '', label: '-- Chọn độ khó --' }, ...DIFFICULTIES],
  },
  {
    name: 'distractor_type',
    label: 'Loại nhiễu',
    options: [
      { value: '', label: '-- Chọn loại --' },
      { value: 'similar_sound', label: 'Âm thanh tương tự' },
      { value: 'similar_meaning', label: 'Nghĩa tương tự' },
      { value: 'opposite_meaning', label: 'Nghĩa trái ngược' },
      { value: 'common_mistake', label: 'Lỗi phổ biến' },
      { value: 'related_concept', label: 'Khái niệm liên quan' },
      { value: 'related_emotion', label: 'Cảm xúc liên quan' },
      { value: 'secondary_issue', label: 'Vấn đề phụ' },
      { value: 'plausible_but_wrong', label: 'Có vẻ đúng nhưng sai' },
      { value: 'unrelated', label: 'Không liên quan' },
    ],
  },
  {
    name: 'similarity_score',
    label: 'Điểm tương đồng',
    placeholder: 'Ví dụ: 0.75',
    hint: 'Điểm từ 0 đến 1 cho độ tương đồng văn bản',
  },
  {
    name: 'confidence_score',
    label: 'Điểm tin cậy',
    placeholder: 'Ví dụ: 0.85',
    hint: 'Điểm từ 0 đến 1 cho độ tin cậy của câu trả lời',
  },
  {
    name: 'audio_speaker',
    label: 'Người nói',
    onlyFor: 'audio',
    options: [
      { value: '', label: '-- Chọn người nói --' },
      { value: 'male', label: 'Nam' },
      { value: 'female', label: 'Nữ' },
      { value: 'child', label: 'Trẻ em' },
      { value: 'elderly', label: 'Người cao tuổi' },
      { value: 'group', label: 'Nhóm' },
    ],
  },
  {
    name: 'audio_accent',
    label: 'Giọng',
    onlyFor: 'audio',
    options: [
      { value: '', label: '-- Chọn giọng --' },
      { value: 'british', label: 'Anh' },
      { value: 'american', label: 'Mỹ' },
      { value: 'australian', label: 'Úc' },
      { value: 'canadian', label: 'Canada' },
      { value: 'irish', label: 'Ireland' },
      { value: 'scottish', label: 'Scotland' },
      { value: 'indian', label: 'Ấn Độ' },
    ],
  },
  {
    name: 'image_alt_text',
    label: 'Mô tả hình ảnh',
    onlyFor: 'image',
    placeholder: 'Mô tả hình ảnh cho accessibility',
  },
]

/** The order in which metadata is displayed and sent. */
export const METADATA_ORDER = [
  'explanation',
  'hint',
  'difficulty',
  'distractor_type',
  'audio_speaker',
  'audio_accent',
  'image_alt_text',
  'secondary_info',
  'phonetic',
  'position_in_sentence',
  'type',
  'matches_with',
  'id',
  'similarity_score',
  'confidence_score',
  'pronunciation_score',
]

/** A score that is stored together with a message. Other scores are plain numbers. */
export interface ScoreWithMessage {
  /**
   * May be missing even when there is a message; the table then shows "N/A".
   */
  similarity?: number | string | null
  message?: string | null
}

/**
 * Accepts objects of any shape, even `{}`, so both properties have to be treated as optional
 * afterwards. The null check is needed because `typeof null` is also 'object'. A score such as
 * 0.75 or "0.75" fails the test and is shown directly.
 */
export const isScoreWithMessage = (value: unknown): value is ScoreWithMessage =>
  typeof value === 'object' && value !== null
