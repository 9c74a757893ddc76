import type { Opening } from '@/admin/kit/actions'
import { ConfirmDialog, Modal } from '@/admin/kit/overlays'
import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'
import { AiLessonContentForm } from './AiLessonContentForm'
import { BranchForm } from './BranchForm'
import { missingContent } from './contentLinks'
import { LessonForm } from './LessonForm'
import { LessonSetForm } from './LessonSetForm'
import { LessonSetImportForm } from './LessonSetImportForm'
import { type BranchKind, deleteBranch } from './service'
import { TopicItemsManager } from './TopicItemsManager'
import { changeLessons, changeTopic, changeTopics, changeUnits, withSaved, without } from './tree'
import type { Structure } from './useStructure'

/** Which dialog is open, and what it works on. */
export type DialogAbout =
  | { dialog: 'unit'; unit?: AdminUnit }
  | { dialog: 'topic'; unitId: number; topic?: AdminTopic }
  | { dialog: 'lesson'; topicId: number; lesson?: AdminLesson }
  | { dialog: 'delete'; kind: BranchKind; record: AdminUnit | AdminTopic | AdminLesson }
  | { dialog: 'lesson-set' | 'import'; topic: AdminTopic }
  | { dialog: 'items'; kind: 'sentence' | 'vocabulary'; topic: AdminTopic }
  | { dialog: 'generate'; topicId: number; lesson: AdminLesson }

export type OpenDialog = (about: DialogAbout) => void

interface StructureDialogsProps {
  opening: Opening<DialogAbout> | null
  course: AdminCourse
  structure: Structure
}

export function StructureDialogs({ opening, course, structure }: StructureDialogsProps) {
  if (!opening) return null
  const { key, record: about, close } = opening
  const { change, reload, refreshSilently } = structure
  const frame = { isOpen: true, onClose: close, reload: refreshSilently }

  switch (about.dialog) {
    case 'unit':
      return (
        <Modal
          key={key}
          {...frame}
          isEdit={Boolean(about.unit)}
          title={about.unit ? 'Chỉnh sửa Unit' : 'Tạo Unit mới'}
        >
          <BranchForm
            kind="unit"
            record={about.unit}
            parent={['course_id', course.id]}
            onCancel={close}
            onSaved={(saved) => {
              change((old) => changeUnits(old, (units) => withSaved(units, saved)))
              close()
            }}
          />
        </Modal>
      )
    case 'topic':
      return (
        <Modal
          key={key}
          {...frame}
          isEdit={Boolean(about.topic)}
          title={about.topic ? 'Chỉnh sửa Topic' : 'Tạo Topic mới'}
        >
          <BranchForm
            kind="topic"
            record={about.topic}
            parent={['unit_id', about.unitId]}
            onCancel={close}
            onSaved={(saved) => {
              change((old) => changeTopics(old, about.unitId, (topics) => withSaved(topics, saved)))
              close()
            }}
          />
        </Modal>
      )
    case 'lesson':
      return (
        <Modal
          key={key}
          {...frame}
          isEdit={Boolean(about.lesson)}
          title={about.lesson ? 'Chỉnh sửa Lesson' : 'Tạo Lesson mới'}
        >
          <LessonForm
            lesson={about.lesson}
            topicId={about.topicId}
            onCancel={close}
            onSaved={(saved, contentId) => {
              // The next edit would otherwise write the old content back, or none.
              const missing = missingContent({ ...about.lesson, ...saved }, contentId)
              change((old) =>
                changeLessons(old, about.topicId, (lessons) =>
                  withSaved(lessons, { ...saved, ...missing }),
                ),
              )
              close()
              if (missing) reload()
            }}
          />
        </Modal>
      )
    case 'delete': {
      const { kind, record } = about
      return (
        <ConfirmDialog
          opening={{ ...opening, record }}
          reload={refreshSilently}
          title={`Xóa ${kind[0]!.toUpperCase()}${kind.slice(1)}`}
          message={({ name }) =>
            `Bạn có chắc chắn muốn xóa ${kind} "${name}"? Hành động này không thể hoàn tác.`
          }
          action={({ id }) =>
            deleteBranch(kind, id).catch((failure: unknown) => {
              console.error('Error deleting item:', failure)
              window.alert('Có lỗi xảy ra khi xóa')
              throw failure
            })
          }
          onDone={(gone) => {
            // A topic that is gone can't be left again, and holds back all lessons' buttons.
            if (kind !== 'lesson') structure.actions.setReordering(null)
            change((old) => {
              if (kind === 'unit') return changeUnits(old, (units) => without(units, gone))
              return 'topic_id' in gone
                ? changeLessons(old, gone.topic_id, (lessons) => without(lessons, gone))
                : changeTopics(old, (gone as AdminTopic).unit_id, (topics) => without(topics, gone))
            })
          }}
        />
      )
    }
    case 'lesson-set':
      return (
        <Modal key={key} {...frame} title="Tạo bộ bài học">
          <LessonSetForm topic={about.topic} onDone={structure.reloadAndWait} close={close} />
        </Modal>
      )
    case 'import':
      return (
        <Modal key={key} {...frame} title="Import Bộ Bài Học Effortless Zaravav">
          <LessonSetImportForm topic={about.topic} onDone={structure.reloadAndWait} close={close} />
        </Modal>
      )
    case 'items':
      return (
        <Modal
          key={key}
          {...frame}
          size="large"
          title={
            about.kind === 'sentence' ? 'Quản lý câu cho chủ đề' : 'Quản lý từ vựng cho chủ đề'
          }
        >
          <TopicItemsManager
            kind={about.kind}
            topicId={about.topic.id}
            // The tree counts sentences alone.
            onChange={(sentences) =>
              about.kind === 'sentence' &&
              change((old) =>
                changeTopic(old, about.topic.id, (topic) => ({ ...topic, sentences })),
              )
            }
            onClose={close}
          />
        </Modal>
      )
    case 'generate':
      return (
        <Modal key={key} {...frame} canLeave title="Tạo nội dung bằng AI">
          <AiLessonContentForm
            lesson={about.lesson}
            topicId={about.topicId}
            onSuccess={reload}
            onClose={close}
          />
        </Modal>
      )
  }
}
