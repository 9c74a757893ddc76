import {
  ChevronDown,
  ChevronUp,
  Image,
  ListChecks,
  Pencil,
  NotebookPen,
  Trash2,
  Volume2,
  X,
} from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { adminAddressOf } from '@/admin/addresses'
import type { EditableList } from '@/admin/kit/editableList'
import { Badge } from '@/admin/kit/parts'
import { FormContext } from '@/admin/kit/formContext'
import { scrollIfNew } from '@/admin/kit/newRows'
import { type ExamQuestionOption, questionKind } from '@/records/exam'
import { IconButton, IconLink } from '@/ui/Button'
import { OptionContent } from '../options/OptionContent'
import { isMatchingQuestionType } from '../options/optionRules'
import { QuestionMedia } from '../QuestionMedia'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionOptionsInlineEditor, getOptionLetter } from './ExamQuestionOptionsInlineEditor'

interface ExamQuestionCardProps {
  examId: string
  question: AdminExamQuestion
  index: number
  onEdit: (question: AdminExamQuestion) => void
  onDelete: (question: AdminExamQuestion) => void
  optionList: EditableList<ExamQuestionOption>
}

const shorten = (text: string) => (text.length > 120 ? `${text.slice(0, 120)}...` : text)

export function ExamQuestionCard({
  examId,
  question,
  index,
  onEdit,
  onDelete,
  optionList,
}: ExamQuestionCardProps) {
  const [isExpanded, setIsExpanded] = useState(false)
  const [isManagingOptions, setIsManagingOptions] = useState(false)
  // While an option is being saved, its form can't be closed.
  const [isSaving, setSaving] = useState(false)
  const { type, points, sentence_id, metadata } = question
  const routeParams = { examId, questionId: question.id }
  const kind = questionKind(type)
  const hasOptions = kind?.task !== 'speak'
  const content = question.content ?? ''
  const options = question.options ?? []
  const correctCount = options.filter((option) => option.is_correct).length
  return (
    <li ref={scrollIfNew(question)} className="rounded-xl border border-line bg-white p-3 md:p-4">
      <div className="flex flex-wrap items-start gap-x-3 gap-y-1">
        <span className="grid size-8 shrink-0 place-items-center rounded-full bg-slate-200 font-semibold">
          {index + 1}
        </span>
        <div className="min-w-0 grow basis-56 space-y-1.5">
          <p className="flex min-h-8 flex-wrap items-center gap-2 text-sm">
            <Badge tone={kind?.tone ?? 'grey'}>{kind?.names.list ?? type}</Badge>
            {points || 1} điểm
          </p>
          <p className="font-medium wrap-anywhere">{isExpanded ? content : shorten(content)}</p>
          <p className="flex flex-wrap items-center gap-x-3 text-sm text-slate-600">
            {sentence_id && <span>Sentence #{sentence_id}</span>}
            {options.length > 0 && (
              <span>
                {options.length} lựa chọn{correctCount > 0 && ` (${correctCount} đúng)`}
              </span>
            )}
            {question.image_path && (
              <span title="Có hình ảnh">
                <Image aria-label="Có hình ảnh" className="size-4" />
              </span>
            )}
            {question.audio_path && (
              <span title="Có âm thanh">
                <Volume2 aria-label="Có âm thanh" className="size-4" />
              </span>
            )}
          </p>
        </div>
        <div className="ml-auto flex">
          <IconButton
            icon={isExpanded ? ChevronUp : ChevronDown}
            label={isExpanded ? 'Thu gọn' : 'Mở rộng'}
            aria-expanded={isExpanded}
            onClick={() => setIsExpanded(!isExpanded)}
          />
          {hasOptions && (
            <IconButton
              icon={ListChecks}
              label="Quản lý lựa chọn"
              aria-expanded={isManagingOptions}
              disabled={isSaving}
              onClick={() => setIsManagingOptions(!isManagingOptions)}
            />
          )}
          <IconLink
            icon={NotebookPen}
            label="Soạn câu hỏi và đáp án"
            to={adminAddressOf('examQuestionEdit', routeParams)}
          />
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => onEdit(question)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => onDelete(question)} />
        </div>
      </div>

      {isExpanded && (
        <div className="mt-3 space-y-3 border-t border-line pt-3">
          <QuestionMedia question={question} labels={{ image: 'Hình ảnh:', audio: 'Âm thanh:' }} />
          {options.length > 0 && !isManagingOptions && (
            <section>
              <h3 className="mb-2 font-medium">Lựa chọn ({options.length}):</h3>
              <ul className="grid gap-2 md:grid-cols-2">
                {options.map((option, i) => (
                  <li
                    key={option.id}
                    className={`flex items-center gap-2 rounded-xl border px-3 py-2 ${option.is_correct ? 'border-green-300 bg-green-50' : 'border-line'}`}
                  >
                    {getOptionLetter(i)}
                    <span className="min-w-0 grow wrap-anywhere">
                      <OptionContent option={option} />
                    </span>
                    {option.is_correct && (
                      <span
                        role="img"
                        aria-label="Đúng"
                        className="size-2.5 shrink-0 rounded-full bg-green-600"
                      />
                    )}
                  </li>
                ))}
              </ul>
            </section>
          )}
          {Object.keys(metadata ?? {}).length > 0 && (
            <section>
              <h3 className="mb-1 font-medium">Metadata:</h3>
              <pre className="rounded-xl bg-slate-50 p-3 text-sm whitespace-pre-wrap wrap-anywhere">
                {JSON.stringify(metadata, null, 2)}
              </pre>
            </section>
          )}
        </div>
      )}

      {isManagingOptions && hasOptions && (
        <section className="mt-3 border-t border-line pt-3">
          <div className="mb-2 flex items-center justify-between gap-3">
            <h3 className="grow font-semibold">Quản lý lựa chọn</h3>
            <Link
              to={adminAddressOf('examQuestionOptions', routeParams)}
              className="text-link underline"
            >
              Nâng cao
            </Link>
            <IconButton
              icon={X}
              label="Đóng"
              disabled={isSaving}
              onClick={() => setIsManagingOptions(false)}
            />
          </div>
          <FormContext value={{ setSaving }}>
            <ExamQuestionOptionsInlineEditor
              questionId={question.id}
              options={options}
              optionList={optionList}
              addPageAddress={
                isMatchingQuestionType(type)
                  ? adminAddressOf('examQuestionEdit', routeParams)
                  : undefined
              }
            />
          </FormContext>
        </section>
      )}
    </li>
  )
}
