import { FileField } from '@/ui/FileField'
import { FormButtons, Options } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { type FormValue, toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { ChoicesField } from '@/ui/ChoiceField'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { AudioFilesEditor } from '../audio/AudioFilesEditor'
import { toAudioFields, toAudioRows } from '../audio/audioRows'
import { OldAudio } from '../audio/OldAudio'
import { fetchAdminVocabularyCategories } from '../category/service'
import { LevelSelect } from '../level/LevelSelect'
import { createAdminVocabulary, updateAdminVocabulary } from './service'
import { type Vocabulary, WORD_TYPES } from './types'

interface VocabularyFormProps {
  vocabulary: Vocabulary | undefined
  onClose: () => void
  onSuccess: (vocabulary: Vocabulary) => void
}

/** Creates or edits a word. If the open form can switch to another, use the word's id as `key`. */
export function VocabularyForm({ vocabulary, onClose, onSuccess }: VocabularyFormProps) {
  // Only the first 15 categories, on purpose.
  const categories = useLoaded(null, () => fetchAdminVocabularyCategories())
  const form = useRecordForm({
    initial: () => ({
      word: vocabulary?.word ?? '',
      ipa: vocabulary?.ipa ?? '',
      word_type: vocabulary?.word_type ?? '',
      level_id: String(vocabulary?.level_id ?? ''),
      categories: vocabulary?.categories?.map(({ id }) => String(id)) ?? [],
      image: undefined as File | null | undefined,
      definition: vocabulary?.definition ?? '',
      example: vocabulary?.example ?? '',
      audios: toAudioRows(vocabulary?.audios),
      translations: readTranslationsOrEmpty(vocabulary?.translations),
    }),
    save({ categories: chosen, image, audios, translations, ...texts }) {
      const body = toFormData([
        ...Object.entries(texts),
        // The form has no fields for these values. Send the stored ones, because the server would
        // clear missing values.
        ['word_vn', vocabulary?.word_vn ?? ''],
        ['definition_vn', vocabulary?.definition_vn ?? ''],
        ['example_vn', vocabulary?.example_vn ?? ''],
        ['notes', vocabulary?.notes ?? ''],
        ...chosen.map((id, i): [string, FormValue] => [`categories[${i}]`, id]),
        ...toAudioFields(audios),
        ['translations', stringifyTranslations(translations)],
        ['image', image],
      ])
      return vocabulary?.id
        ? updateAdminVocabulary(vocabulary.id, body)
        : createAdminVocabulary(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => 'Có lỗi xảy ra khi lưu từ vựng',
  })
  const { values } = form
  const type = form.field('word_type')

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label="Từ vựng" hasRequiredMark required {...form.field('word')} />
        <TextField label="Phiên âm" placeholder="Ví dụ: /ˈvəʊˌkæbjʊləri/" {...form.field('ipa')} />
        <SelectField
          label="Loại từ"
          {...type}
          // Without this check, the field would show "Noun" for a stored type that isn't among the options.
          value={WORD_TYPES.some(({ value }) => value === type.value) ? type.value : ''}
        >
          <option value="" disabled>
            Chọn loại từ...
          </option>
          <Options of={WORD_TYPES} />
        </SelectField>
        <LevelSelect value={values.level_id} onChange={(id) => form.set('level_id', id)} />
      </div>
      <ChoicesField
        label="Danh mục"
        placeholder="Chọn danh mục..."
        load={categories}
        options={(categories.data?.data ?? []).map(({ id, name }) => ({
          value: String(id),
          label: name,
        }))}
        value={values.categories}
        onChange={(ids) => form.set('categories', ids)}
      />
      <IfLoadFailed of={categories}>Không thể tải danh sách danh mục</IfLoadFailed>
      <FileField
        label="Ảnh minh họa"
        kind="image"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        value={values.image}
        onChange={(image) => form.set('image', image)}
      />
      <TextArea label="Định nghĩa" rows={1} {...form.field('definition')} />
      <TextArea label="Ví dụ" rows={1} {...form.field('example')} />
      <AudioFilesEditor audios={values.audios} onChange={(audios) => form.set('audios', audios)} />
      {vocabulary?.audio && (
        <div className="rounded-xl border border-line p-4 text-sm">
          <OldAudio label="Audio cũ (Main):" src={storageUrl(vocabulary.audio)} />
        </div>
      )}
      <TranslationFieldsEditor
        formData={values}
        setFormData={form.setValues}
        fields={[
          { name: 'word', label: 'Từ vựng', required: true },
          { name: 'definition', label: 'Định nghĩa', type: 'textarea' },
          { name: 'example', label: 'Ví dụ', type: 'textarea' },
        ]}
      />
      <FormButtons
        form={form}
        save={vocabulary?.id ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang lưu..."
        onCancel={onClose}
      />
    </Form>
  )
}
