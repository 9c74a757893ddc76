import { useMemo, useRef, useState } from 'react'
import { handleRowChangeFailure, reloadAndWait } from '@/admin/kit/actions'
import { fetchAdminCourse } from '@/admin/records/course/service'
import type { AdminCourse, AdminLesson, AdminTopic } from '@/admin/records/course/types'
import type { Data } from '@/api/responses'
import { useStableCallback } from '@/ui/action'
import { type Loaded, useLoaded } from '@/ui/useLoaded'
import { reorderAdminLessons, toggleAdminLessonActive } from './service'
import { changeLessons, keepLessonOrder, moveRow } from './tree'

const createFailureAlert = (logText: string, text: string) => (failure: unknown) => {
  console.error(logText, failure)
  window.alert(text)
}

/** Loads the course. A reload keeps the unsaved order of the lessons that are being reordered. */
function useLoadedCourse(courseId: string, topicIdWithUnsavedOrder: number | null) {
  const displayedCourse = useRef<AdminCourse>(undefined) // updated by each render
  const keepUnsavedOrder = useStableCallback((newCourse: AdminCourse) =>
    displayedCourse.current
      ? keepLessonOrder(newCourse, displayedCourse.current, topicIdWithUnsavedOrder)
      : newCourse,
  )
  const loadedCourse = useLoaded(
    courseId,
    async (id) => ({ data: keepUnsavedOrder((await fetchAdminCourse(id)).data) }),
    (failure) => {
      const isShownByPage = !displayedCourse.current
      if (!isShownByPage) alertLoadFailure(failure)
    },
  )
  displayedCourse.current = loadedCourse.data?.data
  return loadedCourse
}

/** Loads the course for the editor page and returns the functions that change it. */
export function useCourseStructure(courseId: string) {
  /** The topic whose lessons have buttons to move them. */
  const [reorderingTopicId, setReorderingTopicId] = useState<number | null>(null)
  const loadedCourse = useLoadedCourse(courseId, reorderingTopicId)
  const { data, setData, loading, failure, reload, refreshSilently, waitUntilLoaded } = loadedCourse
  const { updateCourse, actions } = useMemo(() => {
    const updateCourse = createCourseUpdater(setData)
    const endReordering = (topicId: number) =>
      setReorderingTopicId((current) => (current === topicId ? null : current))
    const handleFailure = (reason: unknown) =>
      handleRowChangeFailure(reason, { refreshSilently, waitUntilLoaded })
    const lessonActions = createLessonActions(updateCourse, endReordering, handleFailure)
    return { updateCourse, actions: { setReorderingTopicId, ...lessonActions } }
  }, [setData, refreshSilently, waitUntilLoaded])
  return {
    course: data?.data,
    loading,
    failure,
    updateCourse,
    reload,
    refreshSilently,
    async reloadAndAlertFailure() {
      const reloadFailure = await reloadAndWait(loadedCourse)
      if (reloadFailure) alertLoadFailure(reloadFailure)
    },
    reorderingTopicId,
    actions,
  }
}

const alertLoadFailure = createFailureAlert(
  'Error refreshing course data:',
  'Không thể tải thông tin khóa học',
)

type SetData = Loaded<Data<AdminCourse>>['setData']

const createCourseUpdater = (setData: SetData) => (edit: (course: AdminCourse) => AdminCourse) =>
  setData((old) => old && { ...old, data: edit(old.data) })

const alertToggleFailure = createFailureAlert(
  'Error toggling lesson active status:',
  'Có lỗi xảy ra khi thay đổi trạng thái bài học',
)
const alertReorderFailure = createFailureAlert(
  'Error saving lesson order:',
  'Có lỗi xảy ra khi lưu thứ tự bài học',
)

/** Creates the functions for the rows of lessons. They are memoized, so that a change renders only the affected rows. */
function createLessonActions(
  updateCourse: ReturnType<typeof createCourseUpdater>,
  endReordering: (topicId: number) => void,
  handleFailure: (failure: unknown) => Promise<void>,
) {
  const updateLessons = (topicId: number, edit: (lessons: AdminLesson[]) => AdminLesson[]) =>
    updateCourse((course) => changeLessons(course, topicId, edit))
  return {
    async toggleLesson({ id, topic_id, is_active }: AdminLesson) {
      try {
        await toggleAdminLessonActive(id, !is_active)
      } catch (failure) {
        alertToggleFailure(failure)
        return handleFailure(failure)
      }
      updateLessons(topic_id, (lessons) =>
        lessons.map((row) => (row.id === id ? { ...row, is_active: !is_active } : row)),
      )
    },
    moveLesson: (topicId: number, index: number, offset: -1 | 1) =>
      updateLessons(topicId, (lessons) => moveRow(lessons, index, offset)),
    async saveLessonOrder({ id, lessons }: AdminTopic) {
      const newOrders = new Map((lessons ?? []).map((lesson, i) => [lesson.id, i + 1]))
      try {
        await reorderAdminLessons(
          id,
          [...newOrders].map(([lessonId, order]) => ({ id: lessonId, order })),
        )
      } catch (failure) {
        alertReorderFailure(failure)
        return handleFailure(failure)
      }
      updateLessons(id, (rows) =>
        rows.map((row) => ({ ...row, order: newOrders.get(row.id) ?? row.order })),
      )
      endReordering(id)
    },
  }
}

export type Structure = ReturnType<typeof useCourseStructure>
export type StructureActions = Structure['actions']
