import { useOpening } from '@/admin/kit/opening'
import { RecordDialog } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import {
  createAdminConversationMessage,
  updateAdminConversationMessage,
} from '@/admin/records/conversation/service'
import type { ConversationMessage } from '@/admin/records/conversation/types'
import { SentenceForm } from '@/admin/records/sentence/SentenceForm'
import { SentencePicker } from '@/admin/records/sentence/SentencePicker'
import type { Sentence } from '@/admin/records/sentence/types'
import { fetchAdminVoices } from '@/admin/records/voice/service'
import { toFormData } from '@/api/forms'
import { Button } from '@/ui/Button'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { VoiceOptions } from './VoiceOptions'

interface ConversationMessageFormProps {
  conversationId: string
  message: ConversationMessage | undefined
  /** Order of a new message. It must be unique: learners see only one of two messages with equal order and role. */
  nextOrder: number
  onSuccess: (message: ConversationMessage) => void
  onCancel: () => void
}

/** The form for a message. Its text comes from a stored sentence, which can also be created here. */
export function ConversationMessageForm({
  conversationId,
  message,
  nextOrder,
  onSuccess,
  onCancel,
}: ConversationMessageFormProps) {
  const [sentenceCreation, openSentenceCreation] = useOpening<null>()
  const voices = useLoaded(null, () => fetchAdminVoices({ paginate: false }))
  const form = useRecordForm({
    initial: () => ({
      role: message?.role ?? 'a',
      message: message?.message ?? '',
      expected_response: message?.expected_response ?? '',
      sentence: message?.sentence ?? null,
      sentence_id: message?.sentence_id ?? null,
      order: String(message ? (message.order ?? 0) : nextOrder),
      is_active: message?.is_active ?? true,
      /** Id of the voice. If it is null, the field isn't sent; an empty text clears the stored voice. */
      voice_id: message?.voice_id ? String(message.voice_id) : null,
    }),
    save(values) {
      const body = toFormData([
        ['role', values.role],
        ['message', values.message],
        ['expected_response', values.expected_response],
        ['sentence_id', values.sentence_id],
        ['order', values.order],
        ['is_active', values.is_active],
        ['voice_id', values.voice_id],
        ['translations', stringifyTranslations(readTranslationsOrEmpty(message?.translations))],
      ])
      return message
        ? updateAdminConversationMessage(conversationId, message.id, body)
        : createAdminConversationMessage(conversationId, body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: (_, { errorSummary }) => errorSummary ?? 'Có lỗi xảy ra khi lưu tin nhắn',
  })
  const { values } = form
  const chooseSentence = (sentence: Sentence) =>
    form.setValues((old) => ({
      ...old,
      sentence,
      sentence_id: sentence.id,
      message: sentence.name || old.message,
    }))

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField label="Vai trò" hasRequiredMark required {...form.field('role')}>
          <option value="a">Vai trò A (Ứng dụng)</option>
          <option value="b">Vai trò B (Người dùng)</option>
        </SelectField>
        <SelectField
          label="Giọng đọc (Voice)"
          value={values.voice_id ?? ''}
          onChange={(id) => form.set('voice_id', id)}
        >
          <option value="">-- Mặc định --</option>
          <VoiceOptions voices={voices.data?.data} />
        </SelectField>
      </div>
      <IfLoadFailed of={voices}>Không thể tải danh sách giọng đọc.</IfLoadFailed>
      <div>
        <div className="flex items-end gap-2">
          <div className="min-w-0 grow">
            <SentencePicker
              label="Câu từ ngân hàng câu"
              value={values.sentence_id}
              sentence={values.sentence}
              onChange={(_, sentence) => chooseSentence(sentence)}
            />
          </div>
          <Button
            look="secondary"
            title="Thêm câu mới"
            className="min-h-12 shrink-0"
            onClick={() => openSentenceCreation(null)}
          >
            + Thêm câu
          </Button>
        </div>
        <p className="mt-1 text-sm text-slate-600">
          Nếu chọn câu từ ngân hàng, nội dung và audio sẽ được lấy từ câu đó
        </p>
      </div>
      <div>
        <TextArea label="Câu trả lời mong đợi" rows={1} {...form.field('expected_response')} />
        <p className="mt-1 text-sm text-slate-600">
          Chỉ áp dụng cho tin nhắn của vai trò A (Ứng dụng)
        </p>
      </div>
      <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={message ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang lưu..."
        onCancel={onCancel}
      />
      <RecordDialog opening={sentenceCreation} title="Thêm câu mới">
        {({ close }) => (
          <SentenceForm
            sentence={undefined}
            onSuccess={(sentence) => {
              chooseSentence(sentence)
              close()
            }}
          />
        )}
      </RecordDialog>
    </Form>
  )
}
