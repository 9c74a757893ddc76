import { Pencil, Plus, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening, useRowsWithForm } from '@/admin/kit/opening'
import { useRemoval } from '@/admin/kit/rowActions'
import { EditPlace } from '@/admin/kit/overlays'
import { Badge, FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { serverMessage } from '@/api/request'
import type { ExamQuestionOption } from '@/records/exam'
import { Button, IconButton, buttonClass } from '@/ui/Button'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { useFocusAfterClosing } from '@/ui/useFocusAfterClosing'
import { isFileContent, createOptionBody } from '../options/optionBody'
import { OptionContent } from '../options/OptionContent'
import {
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  updateAdminExamQuestionOption,
} from '../service'

interface InlineEditorProps {
  questionId: number
  options: ExamQuestionOption[]
  optionList: EditableList<ExamQuestionOption>
  /** Address of the page on which options are added. Only for matching questions, because their options form pairs. */
  addPageAddress?: string
}

export const getOptionLetter = (place: number) => `${String.fromCharCode(65 + place)}.`

const addButtonContent = (
  <>
    <Plus aria-hidden className="size-5" /> Thêm
  </>
)

/** Edits a question's options on its card. Each option is saved with its own request. */
export function ExamQuestionOptionsInlineEditor({
  questionId,
  options,
  optionList,
  addPageAddress,
}: InlineEditorProps) {
  const [editing, edit] = useOpening<ExamQuestionOption | undefined>()
  const rows = useRowsWithForm(options, editing)
  const addButton = useFocusAfterClosing(Boolean(editing))
  const [remove, isRemoving] = useRemoval<ExamQuestionOption>({
    list: optionList,
    question: 'Bạn có chắc chắn muốn xóa lựa chọn này?',
    remove: ({ id }) => deleteAdminExamQuestionOption(questionId, id),
    onDone({ id }) {
      if (editing?.record?.id === id) editing.close()
    },
    onFailure: (failure) =>
      toast.error(serverMessage(failure) ?? 'Không thể xóa lựa chọn. Vui lòng thử lại.'),
  })

  const isDeleting = options.some(isRemoving)
  const busy = isDeleting || editing?.isSaving

  const renderEditedRow = (place: number) => (
    <EditPlace key="edited" opening={editing} list={optionList} title="Lưu lựa chọn">
      {({ record, close, onSaved }) => (
        <OptionRow
          questionId={questionId}
          place={getOptionLetter(place)}
          option={record}
          isDeleting={isDeleting}
          onSaved={onSaved}
          onCancel={close}
        />
      )}
    </EditPlace>
  )
  return (
    <div className="space-y-3">
      <div className="flex items-center justify-between gap-3">
        <h4 className="font-medium">Lựa chọn ({options.length})</h4>
        {addPageAddress ? (
          <Link to={addPageAddress} className={buttonClass('secondary')}>
            {addButtonContent}
          </Link>
        ) : (
          <Button
            ref={addButton}
            look="secondary"
            disabled={busy || Boolean(editing)}
            onClick={() => edit(undefined)}
          >
            {addButtonContent}
          </Button>
        )}
      </div>
      <ul className="space-y-2">
        {rows.map((option, i) =>
          option.id === editing?.record?.id ? (
            renderEditedRow(i)
          ) : (
            <li
              key={option.id}
              className={`flex items-center gap-2 rounded-xl border py-1 pr-1 pl-3 ${option.is_correct ? 'border-green-300 bg-green-50' : 'border-line'}`}
            >
              <span className="font-medium">{getOptionLetter(i)}</span>
              <span className="min-w-0 grow wrap-anywhere">
                <OptionContent option={option} />
              </span>
              {option.is_correct && <Badge tone="green">Đúng</Badge>}
              <IconButton
                icon={Pencil}
                label="Chỉnh sửa"
                disabled={busy}
                onClick={() => edit(option)}
              />
              <IconButton
                icon={Trash2}
                label="Xóa"
                disabled={busy}
                onClick={() => remove(option)}
              />
            </li>
          ),
        )}
        {editing && !editing.record && renderEditedRow(options.length)}
      </ul>
      {!options.length && !editing && (
        <p className="text-slate-600">
          Chưa có lựa chọn nào. Nhấn "Thêm" để tạo lựa chọn đầu tiên.
        </p>
      )}
    </div>
  )
}

const fileTexts = {
  image: { label: 'Hình ảnh', choose: 'Upload Image', symbol: '📷' },
  audio: { label: 'Âm thanh', choose: 'Upload Audio', symbol: '🔊' },
}

interface OptionRowProps {
  questionId: number
  place: string
  option: ExamQuestionOption | undefined
  /** Whether another option is being deleted. */
  isDeleting: boolean
  onSaved: (saved: ExamQuestionOption) => void
  onCancel: () => void
}

function OptionRow({ questionId, place, option, isDeleting, onSaved, onCancel }: OptionRowProps) {
  const form = useRecordForm({
    initial: () => ({
      content: option?.content ?? '',
      is_correct: option?.is_correct ?? false,
      type: (option?.content_type ?? 'text') as string,
      file: null as File | null,
    }),
    validate: ({ content, type, file }) => ({
      content: !content.trim() && 'Nội dung lựa chọn không được để trống',
      file: isFileContent(type) && !file && option?.content_type !== type && 'Vui lòng chọn file',
    }),
    save({ content, is_correct, type, file }) {
      const body = createOptionBody({
        content_type: type,
        is_correct,
        text: content,
        file,
      })
      return option
        ? updateAdminExamQuestionOption(questionId, option.id, body)
        : createAdminExamQuestionOption(questionId, body)
    },
    onSaved: ({ data }) => onSaved(data),
    onRefused(failure) {
      console.error('Error saving option:', failure)
      return serverMessage(failure) ?? 'Không thể lưu lựa chọn. Vui lòng thử lại.'
    },
  })
  const { type, file } = form.values
  return (
    <li>
      <Form onSubmit={form.submit} className="space-y-3 rounded-xl border-2 border-brand p-3">
        <div className="grid gap-3 sm:grid-cols-[1fr_10rem]">
          <TextField
            label={`${place} Nội dung lựa chọn`}
            placeholder="Nội dung lựa chọn"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the row opens when a button is pressed
            autoFocus
            {...form.field('content')}
          />
          <SelectField
            label="Loại nội dung"
            {...form.field('type')}
            onChange={(newType) => {
              form.set('type', newType)
              form.set('file', null)
            }}
          >
            {!['text', 'audio', 'image'].includes(type) && <option>{type}</option>}
            <option value="text">Text</option>
            <option value="audio">Audio</option>
            <option value="image">Image</option>
          </SelectField>
        </div>
        {isFileContent(type) && (
          <FileField
            key={type}
            kind={type}
            label={fileTexts[type].label}
            choose={fileTexts[type].choose}
            value={file}
            onChange={(chosenFile) => form.set('file', chosenFile)}
            errors={form.errorsOf('file')}
            hint={file ? `${fileTexts[type].symbol} ${file.name}` : undefined}
          />
        )}
        <div className="flex flex-wrap items-center gap-3">
          <CheckboxField label="Đáp án đúng" className="grow" {...form.checkbox('is_correct')} />
          <FormButtons
            form={{ ...form, busy: form.busy || isDeleting }}
            save="Lưu"
            onCancel={onCancel}
          />
        </div>
      </Form>
    </li>
  )
}
