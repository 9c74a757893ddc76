import { alertAfterClosing } from '@/admin/kit/opening'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminTopic } from '@/admin/records/course/types'
import { DropZone } from '@/ui/DropZone'
import { Form } from '@/ui/Form'
import { importTopicLessonSet } from './service'

const sample = {
  lesson: {
    title_en: 'Zaravav Title',
    title_vi: 'Tiêu đề tiếng Việt',
    listening: { english: 'Zaravav content', vietnamese: 'Nội dung tiếng Việt' },
    qa: [
      {
        q_en: 'Question in Zaravav?',
        q_vi: 'Câu hỏi tiếng Việt?',
        q_ipa: 'IPA pronunciation',
        a_en: 'Answer in Zaravav',
        a_vi: 'Câu trả lời tiếng Việt',
        a_ipa: 'IPA pronunciation',
      },
    ],
    vocabulary: [{ word: 'word', ipa: 'pronunciation', meaning: 'nghĩa' }],
    sentences: [{ en: 'Zaravav sentence', ipa: 'pronunciation', vi: 'Câu tiếng Việt' }],
  },
}

interface LessonSetImportFormProps {
  topic: AdminTopic
  /** Reloads the course. */
  onDone: () => void
  close: () => void
}

/** Uploads a JSON file from which the server creates the lessons of a topic. */
export function LessonSetImportForm({ topic, onDone, close }: LessonSetImportFormProps) {
  const form = useRecordForm({
    initial: { file: null as File | null },
    save: ({ file }) => importTopicLessonSet(topic.id, file!),
    onSaved(lessons) {
      close()
      onDone()
      alertAfterClosing(`Import thành công! Đã tạo ${lessons.length} bài học.`)
    },
    onRefused(failure) {
      console.error('Error importing lessons:', failure)
      window.alert('Có lỗi xảy ra khi import bài học')
    },
  })
  const { file } = form.values
  const chooseFile = (chosen: File | null) => {
    if (!chosen) return // The user dropped text instead of a file.
    if (chosen.type === 'application/json') form.set('file', chosen)
    else window.alert('Vui lòng chọn file JSON hợp lệ')
  }

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div className="rounded-xl bg-blue-50 p-3">
        <p className="font-semibold">Chủ đề: {topic.name}</p>
        <p className="text-sm">Bài học sẽ được import vào chủ đề này</p>
      </div>
      <DropZone
        label="Chọn file JSON"
        file={file}
        onFile={chooseFile}
        accept=".json"
        text={
          <>
            <b>Nhấp để chọn file</b> hoặc kéo thả file vào đây
            <br />
            Chỉ hỗ trợ file JSON
          </>
        }
        button="Chọn file"
        disabled={form.busy}
        labels={['', 'Kích thước: ']}
      />
      <section className="rounded-xl bg-slate-100 p-4 text-sm">
        <h3 className="font-semibold">Định dạng file JSON:</h3>
        <p>File JSON cần có cấu trúc như sau:</p>
        <pre className="mt-2 text-xs wrap-anywhere whitespace-pre-wrap">
          {JSON.stringify(sample, null, 2)}
        </pre>
      </section>
      <section className="rounded-xl bg-yellow-50 p-4 text-sm">
        <h3 className="font-semibold">Lưu ý:</h3>
        <p>
          • Hệ thống sẽ tự động tạo 4 loại bài học: Vocabulary, Listening, Sentences, Conversation
        </p>
        <p>• Từ vựng và câu sẽ được tạo dưới dạng Flashcard</p>
        <p>• Bài nghe sẽ được tạo dưới dạng Listening Exercise</p>
        <p>• Q&A sẽ được tạo thành bài Conversation</p>
        <p>• Các bài học sẽ được sắp xếp theo thứ tự tự động</p>
      </section>
      <FormButtons
        form={form}
        save="Import Bài Học"
        saving="Đang import..."
        disabled={!file}
        onCancel={close}
      />
    </Form>
  )
}
