import { useState } from 'react'
import { FormButtons, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LessonTreePicker } from '@/admin/records/course/LessonTreePicker'
import { LEVEL_OPTIONS } from '@/admin/records/level/options'
import type { AdminLesson } from '@/admin/records/course/types'
import { Button } from '@/ui/Button'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { SentencePatterns } from './SentencePatterns'

const initial = {
  aiProvider: 'chatgpt' as AiProvider,
  prompt: '',
  level: 'A1',
  count: '1',
  /** In minutes. */
  study_time: '15',
  /** Ids of the chosen sentences. */
  sentences: [] as number[],
}

export type TaskGenerationFormValues = typeof initial & { lesson_id: number }

interface AiTaskGenerationModalProps {
  /** If it rejects, the dialog stays open. */
  onSubmit: (values: TaskGenerationFormValues) => Promise<void>
  onError: (failure: unknown) => void
  onCancel: () => void
}

/** The content of the dialog that generates tasks with AI. */
export function AiTaskGenerationModal({ onSubmit, onError, onCancel }: AiTaskGenerationModalProps) {
  const [lesson, setLesson] = useState<AdminLesson | null>(null)
  const form = useRecordForm({
    initial,
    save: (values) => onSubmit({ ...values, lesson_id: lesson!.id }),
    onSaved() {},
    onRefused: (failure) => onError(failure),
  })
  const { values, busy } = form
  return (
    <div className="grid gap-6 lg:grid-cols-2">
      <section className="min-w-0">
        <h3 className="mb-2 font-semibold">Chọn Bài học</h3>
        {lesson && (
          <p className="mb-2 flex flex-wrap items-center gap-2 rounded-xl bg-orange-50 px-3 py-1">
            <span>
              Đã chọn: <b>{lesson.name}</b>
            </span>
            <Button look="quiet" onClick={() => setLesson(null)}>
              Thay đổi
            </Button>
          </p>
        )}
        <LessonTreePicker selectedLessonId={lesson?.id} onLessonClick={setLesson} />
      </section>
      <Form onSubmit={form.submit} className="min-w-0 space-y-4">
        <AiProviderSelect
          value={values.aiProvider}
          onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
          helpText="Chọn AI engine để tạo nhiệm vụ"
          disabled={busy}
        />
        <TextArea
          label="Tên nhiệm vụ"
          hasRequiredMark
          rows={1}
          placeholder="Mô tả chi tiết về nhiệm vụ bạn muốn tạo..."
          {...form.field('prompt')}
        />
        <SelectField label="Cấp độ" {...form.field('level')}>
          <Options of={LEVEL_OPTIONS} />
        </SelectField>
        <div>
          <TextField
            label="Số lượng"
            type="number"
            required
            min={1}
            max={40}
            {...form.field('count')}
          />
          <p className="mt-1 text-sm text-slate-600">Số lượng nhiệm vụ sẽ được tạo (tối đa 40)</p>
        </div>
        <div>
          <TextField
            label="Thời gian học (phút)"
            type="number"
            required
            min={5}
            max={120}
            {...form.field('study_time')}
          />
          <p className="mt-1 text-sm text-slate-600">
            Thời gian dự kiến để hoàn thành nhiệm vụ (từ 5 đến 120 phút)
          </p>
        </div>
        <SentencePatterns
          level={values.level}
          chosenIds={values.sentences}
          onChange={(sentences) => form.set('sentences', sentences)}
        />
        <FormButtons
          onCancel={onCancel}
          save="Tạo nhiệm vụ"
          saving="Đang xử lý..."
          // Don't pass `lostResponse`: it shows a warning about duplicates, which the error toast already contains.
          form={{ busy }}
          disabled={!lesson}
        />
      </Form>
    </div>
  )
}
