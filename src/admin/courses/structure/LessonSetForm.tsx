import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminTopic } from '@/admin/records/course/types'
import { CheckboxField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { generateTopicLessonSet } from './service'

const kinds = [
  ['task', 'Bài học chính (Task)'],
  ['flashcard', 'Từ vựng (Flashcard)'],
  ['conversation', 'Nhập vai (Conversation)'],
  ['listening', 'Bài nghe (Listening)'],
  ['writing', 'Luyện nghe (Listening & Writing)'],
  ['speaking', 'Luyện nói (Speaking)'],
  ['exam', 'Kiểm tra (Exam)'],
] as const

const noneChosenText = 'Vui lòng chọn ít nhất một loại bài học'

interface LessonSetFormProps {
  topic: AdminTopic
  /** Reloads the course. */
  onDone: () => void
  close: () => void
}

/** Generates one lesson of each chosen kind from the topic's sentences and words. */
export function LessonSetForm({ topic, onDone, close }: LessonSetFormProps) {
  const form = useRecordForm({
    initial: { chosen: [] as string[] },
    validate: ({ chosen }) => ({ chosen: !chosen.length && noneChosenText }),
    onInvalid: () => window.alert(noneChosenText),
    save({ chosen }) {
      const chosenKinds = kinds.filter(([kind]) => chosen.includes(kind)) // in the form's order
      return generateTopicLessonSet(
        topic.id,
        Object.fromEntries(chosenKinds.map(([kind]) => [kind, 1])),
      )
    },
    onSaved() {
      toast.success('Đã tạo bộ bài học')
      close()
      onDone()
    },
    onRefused(failure) {
      console.error('Error generating lessons:', failure)
      window.alert('Có lỗi xảy ra khi tạo bộ bài học')
    },
  })
  const { chosen } = form.values
  return (
    <Form onSubmit={form.submit} className="space-y-2">
      {kinds.map(([kind, label]) => (
        <CheckboxField
          key={kind}
          label={label}
          disabled={form.busy}
          checked={chosen.includes(kind)}
          onChange={(isOn) =>
            form.set('chosen', isOn ? [...chosen, kind] : chosen.filter((other) => other !== kind))
          }
        />
      ))}
      <FormButtons form={form} save="Tạo bài học" saving="Đang tạo..." onCancel={close} />
    </Form>
  )
}
