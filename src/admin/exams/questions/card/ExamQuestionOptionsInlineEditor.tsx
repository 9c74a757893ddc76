import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Badge } from '@/admin/kit/parts'
import { serverMessage } from '@/api/request'
import type { ExamQuestionOption } from '@/records/exam'
import { useAction } from '@/ui/action'
import { Button, IconButton, buttonClass } from '@/ui/Button'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { useFocusAfter } from '../options/focusAfter'
import { isFile, optionBody } from '../options/optionBody'
import { OptionContent } from '../options/OptionContent'
import {
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  updateAdminExamQuestionOption,
} from '../service'
import { type ChangeOptions, withOption, withoutOption } from '../types'

interface InlineEditorProps {
  questionId: number
  options: ExamQuestionOption[]
  onOptionsChange: ChangeOptions
  /** The page that adds options instead, to questions whose options belong together. */
  addAt?: string
}

export const letter = (place: number) => `${String.fromCharCode(65 + place)}.`

const addText = (
  <>
    <Plus aria-hidden className="size-5" /> Thêm
  </>
)

/** Writes a question's options on its card, one request for each. */
export function ExamQuestionOptionsInlineEditor({
  questionId,
  options,
  onOptionsChange,
  addAt,
}: InlineEditorProps) {
  /** The id of the option under edit; a new one has none yet. */
  const [edited, setEdited] = useState<number | 'new' | null>(null)
  const [error, setError] = useState('')
  const addButton = useFocusAfter(edited !== null)
  const edit = (option: typeof edited) => {
    setEdited(option)
    setError('')
  }
  const fail = (log: string, other: string) => (failure: unknown) => {
    console.error(log, failure)
    setError(serverMessage(failure) ?? other)
  }

  const [save, saving] = useAction(async (body: FormData, id?: number) => {
    setError('')
    await (
      id
        ? updateAdminExamQuestionOption(questionId, id, body)
        : createAdminExamQuestionOption(questionId, body)
    ).then(
      ({ data }) => {
        onOptionsChange(withOption(data))
        setEdited(null)
      },
      fail('Error saving option:', 'Không thể lưu lựa chọn. Vui lòng thử lại.'),
    )
  })
  const [remove, removing] = useAction(async (option: ExamQuestionOption) => {
    if (!window.confirm('Bạn có chắc chắn muốn xóa lựa chọn này?')) return
    await deleteAdminExamQuestionOption(questionId, option.id).then(
      () => {
        onOptionsChange(withoutOption(option))
        setError('')
        if (edited === option.id) setEdited(null)
      },
      fail('Error deleting option:', 'Không thể xóa lựa chọn. Vui lòng thử lại.'),
    )
  })
  const busy = saving || removing

  const row = (place: number, option?: ExamQuestionOption) => (
    <OptionRow
      key={`edit ${option?.id}`}
      place={letter(place)}
      option={option}
      busy={busy}
      onSave={(body) => save(body, option?.id)}
      onIncomplete={setError}
      onCancel={() => edit(null)}
    />
  )
  return (
    <div className="space-y-3">
      <div className="flex items-center justify-between gap-3">
        <h4 className="font-medium">Lựa chọn ({options.length})</h4>
        {addAt ? (
          <Link to={addAt} className={buttonClass('secondary')}>
            {addText}
          </Link>
        ) : (
          <Button
            ref={addButton}
            look="secondary"
            disabled={busy || edited !== null}
            onClick={() => edit('new')}
          >
            {addText}
          </Button>
        )}
      </div>
      {error && <Notice kind="error">{error}</Notice>}
      <ul className="space-y-2">
        {options.map((option, i) =>
          option.id === edited ? (
            row(i, option)
          ) : (
            <li
              key={option.id}
              className={`flex items-center gap-2 rounded-xl border py-1 pr-1 pl-3 ${option.is_correct ? 'border-green-300 bg-green-50' : 'border-line'}`}
            >
              <span className="font-medium">{letter(i)}</span>
              <span className="min-w-0 grow wrap-anywhere">
                <OptionContent option={option} />
              </span>
              {option.is_correct && <Badge tone="green">Đúng</Badge>}
              <IconButton
                icon={Pencil}
                label="Chỉnh sửa"
                disabled={busy}
                onClick={() => edit(option.id)}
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
        {edited === 'new' && row(options.length)}
      </ul>
      {!options.length && edited === null && (
        <p className="text-slate-600">
          Chưa có lựa chọn nào. Nhấn "Thêm" để tạo lựa chọn đầu tiên.
        </p>
      )}
    </div>
  )
}

interface OptionRowProps {
  place: string
  /** None for a new one. */
  option?: ExamQuestionOption
  busy: boolean
  onSave: (body: FormData) => void
  onIncomplete: (problem: string) => void
  onCancel: () => void
}

function OptionRow({ place, option, busy, onSave, onIncomplete, onCancel }: OptionRowProps) {
  const [content, setContent] = useState(option?.content ?? '')
  const [isCorrect, setIsCorrect] = useState(option?.is_correct ?? false)
  const [type, setType] = useState<string>(option?.content_type ?? 'text')
  const [files, setFiles] = useState<Record<string, File | null | undefined>>({})
  const save = () => {
    const file = files[type]
    if (!content.trim()) return onIncomplete('Nội dung lựa chọn không được để trống')
    const isStored = option?.content_type === type
    if (isFile(type) && !file && !isStored) return onIncomplete('Vui lòng chọn file')
    onSave(optionBody({ content_type: type, is_correct: isCorrect, text: content, file }))
  }
  return (
    <li>
      <Form onSubmit={save} className="space-y-3 rounded-xl border-2 border-brand p-3">
        <div className="grid gap-3 sm:grid-cols-[1fr_10rem]">
          <TextField
            label={`${place} Nội dung lựa chọn`}
            placeholder="Nội dung lựa chọn"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- opened by the press of a button
            autoFocus
            value={content}
            onChange={setContent}
          />
          <SelectField label="Loại nội dung" value={type} onChange={setType}>
            {!['text', 'audio', 'image'].includes(type) && <option>{type}</option>}
            <option value="text">Text</option>
            <option value="audio">Audio</option>
            <option value="image">Image</option>
          </SelectField>
        </div>
        {type === 'image' && (
          <FileField
            label="Hình ảnh"
            kind="image"
            choose="Upload Image"
            value={files.image ?? undefined}
            onChange={(image) => setFiles({ ...files, image })}
            hint={files.image ? `📷 ${files.image.name}` : undefined}
          />
        )}
        {type === 'audio' && (
          <FileField
            label="Âm thanh"
            kind="audio"
            choose="Upload Audio"
            value={files.audio ?? undefined}
            onChange={(audio) => setFiles({ ...files, audio })}
            hint={files.audio ? `🔊 ${files.audio.name}` : undefined}
          />
        )}
        <div className="flex flex-wrap items-center gap-3">
          <CheckboxField
            label="Đáp án đúng"
            checked={isCorrect}
            onChange={setIsCorrect}
            className="grow"
          />
          <Button look="secondary" disabled={busy} onClick={onCancel}>
            Hủy
          </Button>
          <Button type="submit" disabled={busy}>
            Lưu
          </Button>
        </div>
      </Form>
    </li>
  )
}
