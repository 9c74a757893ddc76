import { type Dispatch, type SetStateAction, useMemo, useRef, useState } from 'react'
import { handleRowChangeFailure, reloadAndWait } from '@/admin/kit/actions'
import { fetchAdminCourse } from '@/admin/records/course/service'
import type { AdminCourse, AdminLesson, AdminTopic } from '@/admin/records/course/types'
import type { Data } from '@/api/responses'
import { useStableCallback } from '@/ui/action'
import { type Loaded, useLoaded } from '@/ui/useLoaded'
import { reorderAdminLessons, toggleAdminLessonActive } from './service'
import { changeLessons, keepPlaces, moved } from './tree'

const alertAfter = (inLog: string, text: string) => (failure: unknown) => {
  console.error(inLog, failure)
  window.alert(text)
}

/** The page's copy of the course, and what its rows do to it. */
export function useStructure(courseId: string) {
  const [reordering, setReordering] = useState<number | null>(null)
  const shown = useRef<AdminCourse>(undefined)
  /** Lessons that are being moved keep their places: nobody has saved those yet. */
  const inPlace = useStableCallback((newer: AdminCourse) =>
    shown.current ? keepPlaces(newer, shown.current, reordering) : newer,
  )
  const { data, setData, loading, failure, reload, refreshSilently, waitUntilLoaded } = useLoaded(
    courseId,
    async (id) => ({ data: inPlace((await fetchAdminCourse(id)).data) }),
    // Without a course the page itself says so.
    (reason) => shown.current && notLoaded(reason),
  )
  shown.current = data?.data

  const actions = useMemo(
    () => actionsOn(setData, { refreshSilently, waitUntilLoaded }, setReordering),
    [setData, refreshSilently, waitUntilLoaded],
  )
  return {
    course: data?.data,
    loading,
    failure,
    change: changeIn(setData),
    reload,
    refreshSilently,
    async reloadAndWait() {
      const reason = await reloadAndWait({ reload, waitUntilLoaded })
      if (reason) notLoaded(reason)
    },
    reordering,
    actions,
  }
}

const notLoaded = alertAfter('Error refreshing course data:', 'Không thể tải thông tin khóa học')

type SetData = Loaded<Data<AdminCourse>>['setData']

const changeIn = (setData: SetData) => (edit: (course: AdminCourse) => AdminCourse) =>
  setData((old) => old && { ...old, data: edit(old.data) })

const notToggled = alertAfter(
  'Error toggling lesson active status:',
  'Có lỗi xảy ra khi thay đổi trạng thái bài học',
)
const notOrdered = alertAfter('Error saving lesson order:', 'Có lỗi xảy ra khi lưu thứ tự bài học')

/** What the rows do. These stay the same, so that a change draws only the rows that it is about. */
function actionsOn(
  setData: SetData,
  loads: Parameters<typeof handleRowChangeFailure>[1],
  setReordering: Dispatch<SetStateAction<number | null>>,
) {
  const changeLessonsOf = (topicId: number, edit: (lessons: AdminLesson[]) => AdminLesson[]) =>
    changeIn(setData)((course) => changeLessons(course, topicId, edit))
  return {
    setReordering,
    async toggleLesson({ id, topic_id, is_active }: AdminLesson) {
      try {
        await toggleAdminLessonActive(id, !is_active)
      } catch (failure) {
        notToggled(failure)
        return handleRowChangeFailure(failure, loads)
      }
      changeLessonsOf(topic_id, (lessons) =>
        lessons.map((row) => (row.id === id ? { ...row, is_active: !is_active } : row)),
      )
    },
    move: (topicId: number, place: number, by: -1 | 1) =>
      changeLessonsOf(topicId, (lessons) => moved(lessons, place, by)),
    async saveOrder({ id, ...topic }: AdminTopic) {
      const lessons = topic.lessons ?? []
      const places = new Map(lessons.map((lesson, i) => [lesson.id, i + 1]))
      try {
        await reorderAdminLessons(
          id,
          [...places].map(([lesson, order]) => ({ id: lesson, order })),
        )
      } catch (failure) {
        notOrdered(failure)
        return handleRowChangeFailure(failure, loads)
      }
      changeLessonsOf(id, (rows) =>
        rows.map((row) => ({ ...row, order: places.get(row.id) ?? row.order })),
      )
      setReordering((now) => (now === id ? null : now))
    },
  }
}

export type StructureActions = ReturnType<typeof actionsOn>
export type Structure = ReturnType<typeof useStructure>
