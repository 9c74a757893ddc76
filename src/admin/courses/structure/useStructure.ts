import { useMemo, useRef, useState } from 'react'
import { type EditableList, type WithId, withSilentReload } from '@/admin/kit/editableList'
import { reloadAfterChange } from '@/admin/kit/listChanges'
import { alertFailure } from '@/admin/kit/failures'
import { handleRowChangeFailure, useRecordAction } from '@/admin/kit/rowActions'
import { fetchAdminCourse } from '@/admin/records/course/service'
import type { AdminCourse, AdminLesson, AdminTopic } from '@/admin/records/course/types'
import type { Data } from '@/api/responses'
import { useStableCallback } from '@/ui/action'
import { type Loaded, useLoaded } from '@/ui/useLoaded'
import { moveRow } from '../order'
import { reorderAdminLessons, toggleAdminLessonActive } from './service'
import {
  changeLessons,
  changeTopics,
  changeUnits,
  findTopic,
  isSameId,
  keepLessonOrder,
} from './tree'

function alertLoadFailure(failure: unknown) {
  console.error('Error refreshing course data:', failure)
  window.alert('Không thể tải thông tin khóa học')
}

const createFailureAlert = (logText: string, text: string) => (failure: unknown) => {
  console.error(logText, failure)
  alertFailure(text)(failure)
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
  const { data, setData, loading, failure, refreshSilently, waitUntilLoaded } = loadedCourse
  const course = data?.data
  const { updateCourse, updateLessons, handleFailure } = useMemo(() => {
    const updateCourse = createCourseUpdater(setData)
    return {
      updateCourse,
      updateLessons: (topicId: number, edit: (lessons: AdminLesson[]) => AdminLesson[]) =>
        updateCourse((old) => changeLessons(old, topicId, edit)),
      handleFailure: (reason: unknown) =>
        handleRowChangeFailure(reason, { refreshSilently, waitUntilLoaded }),
    }
  }, [setData, refreshSilently, waitUntilLoaded])

  const [saveLessonOrder, isSavingOrder] = useRecordAction(
    async ({ id, lessons }: AdminTopic) => {
      const newOrders = new Map((lessons ?? []).map((lesson, i) => [lesson.id, i + 1]))
      await reorderAdminLessons(
        id,
        [...newOrders].map(([lessonId, order]) => ({ id: lessonId, order })),
      )
      updateLessons(id, (rows) =>
        rows.map((row) => ({ ...row, order: newOrders.get(row.id) ?? row.order })),
      )
      setReorderingTopicId((current) => (current === id ? null : current))
    },
    (reason) => {
      alertReorderFailure(reason)
      return handleFailure(reason)
    },
  )

  /** The functions for the rows. They are memoized, so that a change renders only the affected rows. */
  const actions = useMemo(
    () => ({
      setReorderingTopicId,
      saveLessonOrder,
      async toggleLesson({ id, topic_id, is_active }: AdminLesson) {
        try {
          await toggleAdminLessonActive(id, !is_active)
        } catch (reason) {
          alertToggleFailure(reason)
          return handleFailure(reason)
        }
        updateLessons(topic_id, (lessons) =>
          lessons.map((row) => (row.id === id ? { ...row, is_active: !is_active } : row)),
        )
      },
      moveLesson: (topicId: number, index: number, offset: -1 | 1) =>
        updateLessons(topicId, (lessons) => moveRow(lessons, index, offset)),
    }),
    [saveLessonOrder, updateLessons, handleFailure],
  )

  /** Returns units, topics or lessons as a list for the dialogs that create and edit them. */
  const createList = <Row extends WithId>(
    rows: Row[] | null | undefined,
    changeRows: (old: AdminCourse, change: (rows: Row[]) => Row[]) => AdminCourse,
  ): EditableList<Row> => ({
    ...withSilentReload(loadedCourse),
    rows: rows ?? [],
    setRows: (change) => updateCourse((old) => changeRows(old, change)),
    hasAllRows: true,
  })
  return {
    course,
    loading,
    failure,
    updateCourse,
    refreshSilently,
    /** Reloads the course after lessons were generated or imported. */
    reloadAfterChange: () => reloadAfterChange(loadedCourse),
    /** Null if no lessons are being reordered, or if somebody has deleted their topic. */
    reorderingTopicId: course && findTopic(course, reorderingTopicId) ? reorderingTopicId : null,
    isSavingOrder,
    actions,
    getUnits: () => createList(course?.units, changeUnits),
    getTopics: (unitId: number) =>
      createList(course?.units?.find(({ id }) => isSameId(id, unitId))?.topics, (old, change) =>
        changeTopics(old, unitId, change),
      ),
    getLessons: (topicId: number) =>
      createList(course && findTopic(course, topicId)?.lessons, (old, change) =>
        changeLessons(old, topicId, change),
      ),
  }
}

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

export type Structure = ReturnType<typeof useCourseStructure>
export type StructureActions = Structure['actions']
