import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminLesson } from '@/admin/records/course/types'
import { fetchAdminTopicSentences } from '@/admin/records/topic/service'
import { serverMessage } from '@/api/request'
import { getLessonContentId } from '@/records/lessons'
import { Button } from '@/ui/Button'
import { CheckboxField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useLoaded } from '@/ui/useLoaded'
import { generateContent, generators } from './generators'

interface AiLessonContentFormProps {
  lesson: AdminLesson
  topicId: number
  /** Reloads the course. */
  onSuccess: () => void
  onClose: () => void
}

/** Generates a lesson's content with AI from sentences of its topic. */
export function AiLessonContentForm({
  lesson,
  topicId,
  onSuccess,
  onClose,
}: AiLessonContentFormProps) {
  const generator = generators[lesson.type]
  const loadedSentences = useLoaded(topicId, async (id) =>
    generator ? fetchAdminTopicSentences(id) : null,
  )
  const { data, loading, failure } = loadedSentences
  const sentences = data?.data ?? []
  const form = useRecordForm({
    initial: () => ({
      // Counts stay text until they are sent, so that a field can be empty while a new number is typed.
      counts: Object.fromEntries(
        generator?.counts.map(({ name, initialCount }) => [name, String(initialCount)]) ?? [],
      ) as Record<string, string>,
      chosen: [] as number[],
    }),
    save: ({ counts, chosen }) =>
      generateContent(generator!, lesson.id, getLessonContentId(lesson), {
        sentence_ids: chosen,
        ...Object.fromEntries(Object.entries(counts).map(([name, text]) => [name, Number(text)])),
      }),
    onSaved() {
      toast.success('Đã tạo nội dung cho bài học')
      onClose()
      onSuccess()
    },
    onRefused(failure) {
      console.error('Error generating content:', failure)
      return serverMessage(failure) ?? 'Có lỗi xảy ra khi tạo nội dung'
    },
  })
  const { counts, chosen } = form.values
  const setChosen = (ids: number[]) => form.set('chosen', ids)

  const hasEnoughSentences = generator && (!generator.needsSentences || chosen.length > 0)
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      {generator ? (
        <>
          {generator.counts.map(({ name, label, min, max, hint }) => (
            <div key={name}>
              <TextField
                label={label}
                type="number"
                required
                min={min}
                max={max}
                value={counts[name]}
                onChange={(text) => form.set('counts', { ...counts, [name]: text })}
              />
              <p className="mt-1 text-sm text-slate-600">{hint}</p>
            </div>
          ))}
          <fieldset>
            <legend className="text-sm font-medium text-slate-700">
              {generator.sentencesLabel}
            </legend>
            {sentences.length > 0 && (
              <div className="flex flex-wrap">
                <Button look="quiet" onClick={() => setChosen(sentences.map(({ id }) => id))}>
                  Chọn tất cả
                </Button>
                <Button look="quiet" onClick={() => setChosen([])}>
                  Bỏ chọn tất cả
                </Button>
              </div>
            )}
            <div className="max-h-72 overflow-y-auto rounded-xl border border-line p-3">
              {failure ? (
                <IfLoadFailed of={loadedSentences}>
                  Không thể lấy danh sách câu từ chủ đề
                </IfLoadFailed>
              ) : loading ? (
                <Loading className="py-4" />
              ) : sentences.length ? (
                sentences.map(({ id, name, translate_vn }) => (
                  <CheckboxField
                    key={id}
                    label={
                      <span className="py-1">
                        {name}
                        <span className="block text-sm text-slate-600">{translate_vn}</span>
                      </span>
                    }
                    checked={chosen.includes(id)}
                    onChange={(isOn) =>
                      setChosen(
                        isOn ? [...chosen, id] : chosen.filter((chosenId) => chosenId !== id),
                      )
                    }
                  />
                ))
              ) : (
                <p className="text-sm text-slate-600">Không có câu nào trong chủ đề này</p>
              )}
            </div>
          </fieldset>
        </>
      ) : (
        <p>Vui lòng chọn loại bài học để xem các tùy chọn</p>
      )}
      <FormButtons
        onCancel={onClose}
        save="Tạo nội dung"
        saving="Đang xử lý..."
        form={form}
        disabled={!hasEnoughSentences || loading}
      />
    </Form>
  )
}
