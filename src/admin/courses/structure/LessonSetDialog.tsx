import { useState } from 'react'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import type { AdminTopic } from '@/admin/records/course/types'
import { useAction } from '@/ui/action'
import { CheckboxField } from '@/ui/fields'
import { Form } from '@/ui/Form'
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

interface TopicDialogProps {
  topic: AdminTopic
  /** The server has made lessons that the page hasn't seen. */
  onDone: () => Promise<void>
  close: () => void
}

/** Has a lesson of each chosen kind made from what the topic teaches. */
export function LessonSetDialog({ topic, onDone, close }: TopicDialogProps) {
  const [chosen, setChosen] = useState<Record<string, boolean>>({})
  const [submit, busy] = useAction(async () => {
    const request = kinds.flatMap(([kind]) => (chosen[kind] ? [[kind, 1] as const] : []))
    if (!request.length) return window.alert('Vui lòng chọn ít nhất một loại bài học')
    try {
      await generateTopicLessonSet(topic.id, Object.fromEntries(request))
    } catch (failure) {
      console.error('Error generating lessons:', failure)
      return window.alert('Có lỗi xảy ra khi tạo bộ bài học')
    }
    await onDone()
    close()
  })
  return (
    <Modal isOpen title="Tạo bộ bài học" isBusy={busy} onClose={close}>
      <Form onSubmit={submit} className="space-y-2">
        {kinds.map(([kind, label]) => (
          <CheckboxField
            key={kind}
            label={label}
            disabled={busy}
            checked={Boolean(chosen[kind])}
            onChange={(isOn) => setChosen((old) => ({ ...old, [kind]: isOn }))}
          />
        ))}
        <FormButtons
          onCancel={close}
          save="Tạo bài học"
          saving="Đang tạo..."
          form={{ busy: busy }}
        />
      </Form>
    </Modal>
  )
}
