import { FileField } from '@/ui/FileField'
import { FormButtons } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { alertReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { CheckboxField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { AudioFilesEditor } from '../audio/AudioFilesEditor'
import { toAudioFields, toAudioRows } from '../audio/audioRows'
import { OldAudios } from '../audio/OldAudio'
import { createAdminSentence, updateAdminSentence } from './service'
import type { Sentence } from './types'

interface SentenceFormProps {
  sentence: Sentence | undefined
  onSuccess: (sentence: Sentence) => void
}

/** Creates or edits a sentence. If the open form can switch to another, use the sentence's id as `key`. */
export function SentenceForm({ sentence, onSuccess }: SentenceFormProps) {
  const form = useRecordForm({
    initial: () => ({
      name: sentence?.name ?? '',
      ipa: sentence?.ipa ?? '',
      image: undefined as File | null | undefined,
      audios: toAudioRows(sentence?.audios),
      is_active: sentence?.is_active ?? true,
      translations: readTranslationsOrEmpty(sentence?.translations),
    }),
    save: ({ name, ipa, is_active, image, audios, translations }) => {
      const body = toFormData([
        ['name', name],
        ['ipa', ipa],
        ['is_active', is_active],
        ['image', image],
        ...toAudioFields(audios),
        ['translations', stringifyTranslations(translations)],
      ])
      return sentence?.id ? updateAdminSentence(sentence.id, body) : createAdminSentence(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: (failure) => alertNotSaved(failure),
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tên câu tiếng Anh" hasRequiredMark required {...form.field('name')} />
      <TextField label="Phiên âm tiếng Anh (IPA)" hasRequiredMark required {...form.field('ipa')} />
      <FileField
        label="Ảnh minh họa"
        kind="image"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        stored={sentence?.image && storageUrl(sentence.image)}
        value={form.values.image}
        onChange={(image) => form.set('image', image)}
      />
      <AudioFilesEditor
        audios={form.values.audios}
        onChange={(audios) => form.set('audios', audios)}
      />
      <OldAudios
        audio={sentence?.audio && storageUrl(sentence.audio)}
        audio_vn={sentence?.audio_vn && storageUrl(sentence.audio_vn)}
      />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[{ name: 'name', label: 'Tên câu', required: true }]}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons form={form} save={sentence?.id ? 'Cập nhật' : 'Tạo mới'} />
    </Form>
  )
}

const alertNotSaved = alertReason('Có lỗi xảy ra khi lưu câu')
