/*
 * Edits a story or creates a new one, including its picture, translations and recordings. The
 * useRecordForm hook holds the values and runs validate, save and onSaved in turn. Saving takes up
 * to three steps on the server: voices of stored recordings, then the story with its new files,
 * then deletions and other updates of recordings. The last step may fail without undoing the
 * story, so its outcome is passed on to onSaved.
 */
import { FormButtons } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { AudioFilesEditor } from '@/admin/records/audio/AudioFilesEditor'
import { toAudioRows } from '@/admin/records/audio/audioRows'
import { OldAudios } from '@/admin/records/audio/OldAudio'
import { LevelSelect } from '@/admin/records/level/LevelSelect'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { createAdminStory, updateAdminStory } from './service'
import { createNewAudioFields, saveVoiceAssignments, deleteAndUpdateAudios } from './storyAudios'
import type { Story } from './types'

/**
 * In bytes, 2,097,152. A picture of exactly this size is still accepted.
 */
const maxPictureSize = 2 * 1024 * 1024

interface StoryFormProps {
  /**
   * Undefined when a new story is created; this decides the request, the button's text and the
   * success message.
   */
  story: Story | undefined
  /**
   * Receives the story as the server returned it, not the values that were entered.
   */
  onSaved: (saved: Story) => void
  onCancel: () => void
}

export function StoryForm({ story, onSaved, onCancel }: StoryFormProps) {
  const form = useRecordForm({
    // The level is kept as a string, with an empty one for no level. The picture starts undefined,
    // since only a newly chosen file is held here; the stored one is shown from its URL.
    initial: () => ({
      title: story?.title ?? '',
      content_en: story?.content_en ?? '',
      level_id: String(story?.level_id ?? ''),
      is_active: story?.is_active ?? true,
      thumbnail: undefined as File | undefined,
      audios: toAudioRows(story?.audios),
      translations: readTranslationsOrEmpty(story?.translations),
    }),
    // Each field gives either a message or a falsy value, which means no error. Texts are trimmed
    // for the check only, so one made of spaces is refused, while an accepted one is sent as it
    // was typed.
    validate: ({ title, content_en, thumbnail }) => ({
      title: !title.trim() && 'Tiêu đề không được để trống',
      content_en: !content_en.trim() && 'Nội dung tiếng Anh không được để trống',
      thumbnail:
        thumbnail && thumbnail.size > maxPictureSize && 'Ảnh thumbnail không được vượt quá 2MB',
    }),
    async save({ title, content_en, level_id, is_active, thumbnail, audios, translations }) {
      const body = toFormData([
        ['title', title],
        ['content_en', content_en],
        // The form has no field for this text, but the server would clear it if it were missing.
        ['content_vi', story?.content_vi ?? ''],
        ['level_id', level_id],
        ['is_active', is_active],
        ['thumbnail', thumbnail],
        ...createNewAudioFields(audios),
        ['translations', stringifyTranslations(translations)],
      ])
      // A new story has no stored recordings, so the two steps that compare against them start
      // from an empty list.
      const storedAudios = story?.audios ?? []
      // Must come before the upload, which replaces the stored recording of the same voice. If a
      // recording moves from voice 1 to 2 and a new file takes voice 1, the opposite order would
      // overwrite the old recording.
      await saveVoiceAssignments(storedAudios, audios)
      // If this request fails, the next line isn't reached, so recordings removed in the form
      // aren't deleted for a story that wasn't saved.
      const { data } = await (story ? updateAdminStory(story.id, body) : createAdminStory(body))
      return { data, areAudiosSaved: await deleteAndUpdateAudios(storedAudios, audios) }
    },
    onSaved({ data, areAudiosSaved }) {
      // Close the form even if some recordings failed: a second save would upload the new files again.
      if (!areAudiosSaved) toast.error('Đã lưu truyện, nhưng một số audio chưa được cập nhật')
      else toast.success(story ? 'Cập nhật câu truyện thành công' : 'Tạo câu truyện thành công')
      // Called in both cases, since the story itself has been saved by now.
      onSaved(data)
    },
    ...failureToasts,
  })
  const { values, errorsOf } = form

  // The translation editor looks for a field named content, so content_en is passed under that
  // name too. Only the translations are taken back from it, which keeps the other values
  // unchanged. Old recordings are played from their URL, or from the stored path when they have
  // none.
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tiêu đề"
        hasRequiredMark
        placeholder="Nhập tiêu đề câu truyện"
        {...form.field('title')}
      />
      <LevelSelect
        value={values.level_id}
        onChange={(id) => form.set('level_id', id)}
        error={errorsOf('level_id')?.join(' ')}
      />
      <FileField
        label="Ảnh thumbnail"
        kind="image"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        remove="Bỏ ảnh đã chọn"
        alt="Thumbnail preview"
        stored={story?.thumbnail_url}
        value={values.thumbnail}
        onChange={(file) => form.set('thumbnail', file ?? undefined)}
        errors={errorsOf('thumbnail')}
      />
      <TextArea
        label="Nội dung tiếng Anh"
        hasRequiredMark
        rows={2}
        placeholder="Nhập nội dung câu truyện bằng tiếng Anh"
        {...form.field('content_en')}
      />
      <TranslationFieldsEditor
        formData={{ ...values, content: values.content_en }}
        setFormData={({ translations }) => form.set('translations', translations)}
        fields={[
          { name: 'title', label: 'Tiêu đề', required: true },
          { name: 'content', label: 'Nội dung', type: 'textarea' },
        ]}
      />
      <AudioFilesEditor audios={values.audios} onChange={(audios) => form.set('audios', audios)} />
      <OldAudios
        audio={story?.audio_en && (story.audio_en_url || storageUrl(story.audio_en))}
        audio_vn={story?.audio_vi && (story.audio_vi_url || storageUrl(story.audio_vi))}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={story ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
