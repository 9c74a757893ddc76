import type { Opening } from '@/admin/kit/actions'
import { ConfirmDialog, Modal } from '@/admin/kit/overlays'
import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'
import { AiLessonContentForm } from './AiLessonContentForm'
import { CoursePartForm } from './CoursePartForm'
import { findMissingContent } from './contentLinks'
import { LessonForm } from './LessonForm'
import { LessonSetForm } from './LessonSetForm'
import { LessonSetImportForm } from './LessonSetImportForm'
import { type CoursePartKind, deleteCoursePart } from './service'
import { TopicItemsManager } from './TopicItemsManager'
import {
  changeLessons,
  changeTopic,
  changeTopics,
  changeUnits,
  addOrUpdateRow,
  removeRow,
} from './tree'
import type { Structure } from './useStructure'

/** The dialog to open, with the records that it needs. */
export type DialogRequest =
  | { dialog: 'unit'; unit?: AdminUnit }
  | { dialog: 'topic'; unitId: number; topic?: AdminTopic }
  | { dialog: 'lesson'; topicId: number; lesson?: AdminLesson }
  | { dialog: 'delete'; kind: CoursePartKind; record: AdminUnit | AdminTopic | AdminLesson }
  | { dialog: 'lesson-set' | 'import'; topic: AdminTopic }
  | { dialog: 'items'; kind: 'sentence' | 'vocabulary'; topic: AdminTopic }
  | { dialog: 'generate'; topicId: number; lesson: AdminLesson }

export type OpenDialog = (request: DialogRequest) => void

interface StructureDialogsProps {
  opening: Opening<DialogRequest> | null
  course: AdminCourse
  structure: Structure
}

export function StructureDialogs({ opening, course, structure }: StructureDialogsProps) {
  if (!opening) return null
  const { key, record: about, close } = opening
  const { updateCourse, reload, refreshSilently } = structure
  const modalProps = { isOpen: true, onClose: close, reload: refreshSilently }

  switch (about.dialog) {
    case 'unit':
      return (
        <Modal
          key={key}
          {...modalProps}
          isEdit={Boolean(about.unit)}
          title={about.unit ? 'Chỉnh sửa Unit' : 'Tạo Unit mới'}
        >
          <CoursePartForm
            kind="unit"
            record={about.unit}
            parent={['course_id', course.id]}
            onCancel={close}
            onSaved={(saved) => {
              updateCourse((old) => changeUnits(old, (units) => addOrUpdateRow(units, saved)))
              close()
            }}
          />
        </Modal>
      )
    case 'topic':
      return (
        <Modal
          key={key}
          {...modalProps}
          isEdit={Boolean(about.topic)}
          title={about.topic ? 'Chỉnh sửa Topic' : 'Tạo Topic mới'}
        >
          <CoursePartForm
            kind="topic"
            record={about.topic}
            parent={['unit_id', about.unitId]}
            onCancel={close}
            onSaved={(saved) => {
              updateCourse((old) =>
                changeTopics(old, about.unitId, (topics) => addOrUpdateRow(topics, saved)),
              )
              close()
            }}
          />
        </Modal>
      )
    case 'lesson':
      return (
        <Modal
          key={key}
          {...modalProps}
          isEdit={Boolean(about.lesson)}
          title={about.lesson ? 'Chỉnh sửa Lesson' : 'Tạo Lesson mới'}
        >
          <LessonForm
            lesson={about.lesson}
            topicId={about.topicId}
            onCancel={close}
            onSaved={(saved, contentId) => {
              // The response may lack the new content. Without it, the next edit would save the old content again.
              const missing = findMissingContent({ ...about.lesson, ...saved }, contentId)
              updateCourse((old) =>
                changeLessons(old, about.topicId, (lessons) =>
                  addOrUpdateRow(lessons, { ...saved, ...missing }),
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
          reloadAfterFailure={refreshSilently}
          title={`Xóa ${kind[0]!.toUpperCase()}${kind.slice(1)}`}
          message={({ name }) =>
            `Bạn có chắc chắn muốn xóa ${kind} "${name}"? Hành động này không thể hoàn tác.`
          }
          action={({ id }) =>
            deleteCoursePart(kind, id).catch((failure: unknown) => {
              console.error('Error deleting item:', failure)
              window.alert('Có lỗi xảy ra khi xóa')
              throw failure
            })
          }
          onDone={(deleted) => {
            // End reordering, because the button that cancels it may have been deleted with its topic.
            if (kind !== 'lesson') structure.actions.setReorderingTopicId(null)
            updateCourse((old) => {
              if (kind === 'unit') return changeUnits(old, (units) => removeRow(units, deleted))
              return 'topic_id' in deleted
                ? changeLessons(old, deleted.topic_id, (lessons) => removeRow(lessons, deleted))
                : changeTopics(old, (deleted as AdminTopic).unit_id, (topics) =>
                    removeRow(topics, deleted),
                  )
            })
          }}
        />
      )
    }
    case 'lesson-set':
      return (
        <Modal key={key} {...modalProps} title="Tạo bộ bài học">
          <LessonSetForm
            topic={about.topic}
            onDone={structure.reloadAndAlertFailure}
            close={close}
          />
        </Modal>
      )
    case 'import':
      return (
        <Modal key={key} {...modalProps} title="Import Bộ Bài Học Effortless Zaravav">
          <LessonSetImportForm
            topic={about.topic}
            onDone={structure.reloadAndAlertFailure}
            close={close}
          />
        </Modal>
      )
    case 'items':
      return (
        <Modal
          key={key}
          {...modalProps}
          size="large"
          title={
            about.kind === 'sentence' ? 'Quản lý câu cho chủ đề' : 'Quản lý từ vựng cho chủ đề'
          }
        >
          <TopicItemsManager
            kind={about.kind}
            topicId={about.topic.id}
            // The page shows the number of sentences, but not of words.
            onChange={(sentences) =>
              about.kind === 'sentence' &&
              updateCourse((old) =>
                changeTopic(old, about.topic.id, (topic) => ({ ...topic, sentences })),
              )
            }
            onClose={close}
          />
        </Modal>
      )
    case 'generate':
      return (
        <Modal key={key} {...modalProps} canLeave title="Tạo nội dung bằng AI">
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
