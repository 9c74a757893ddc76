import { type Dispatch, type SetStateAction, useCallback, useMemo, useRef, useState } from 'react'
import { fetchAdminCourse } from '@/admin/records/course/service'
import type { AdminCourse, AdminLesson, AdminTopic } from '@/admin/records/course/types'
import type { Data } from '@/api/answers'
import { useStable } from '@/ui/action'
import { type Loaded, useLoaded, useNewest } from '@/ui/newest'
import { reorderAdminLessons, toggleAdminLessonActive } from './service'
import { changeLessons, keepPlaces, moved } from './tree'

const alertAfter = (inLog: string, text: string) => (failure: unknown) => {
  console.error(inLog, failure)
  window.alert(text)
}

/** The page's copy of the course, and what its rows do to it. */
export function useStructure(courseId: string) {
  const { data, setData, loading, failure } = useLoaded(courseId, fetchAdminCourse)
  const begin = useNewest()
  const changes = useRef(0)
  const changeData = useCallback<SetData>(
    (edit) => {
      changes.current += 1
      setData(edit)
    },
    [setData],
  )
  const [reordering, setReordering] = useState<number | null>(null)
  /** Lessons that are being moved keep their places: nobody has saved those yet. */
  const show = useStable((newer: Data<AdminCourse>) =>
    setData((old) => (old ? { data: keepPlaces(newer.data, old.data, reordering) } : newer)),
  )
  /** Never fails: what was done before it stays done, whether or not the tree can show it yet. */
  async function refresh() {
    const isNewest = begin()
    const known = changes.current
    try {
      const answer = await fetchAdminCourse(courseId)
      if (!isNewest()) return
      // It may have been read before what was changed meanwhile.
      if (changes.current !== known) await refresh()
      else show(answer)
    } catch (error) {
      if (isNewest()) {
        alertAfter('Error refreshing course data:', 'Không thể tải thông tin khóa học')(error)
      }
    }
  }

  const actions = useMemo(() => actionsOn(changeData, setReordering), [changeData])
  return {
    course: data?.data,
    loading,
    failure,
    change: changeIn(changeData),
    refresh,
    reordering,
    actions,
  }
}

type SetData = Loaded<Data<AdminCourse>>['setData']

const changeIn = (setData: SetData) => (edit: (course: AdminCourse) => AdminCourse) =>
  setData((old) => old && { ...old, data: edit(old.data) })

/** What the rows do. These stay the same, so that a change draws only the rows that it is about. */
function actionsOn(setData: SetData, setReordering: Dispatch<SetStateAction<number | null>>) {
  const changeLessonsOf = (topicId: number, edit: (lessons: AdminLesson[]) => AdminLesson[]) =>
    changeIn(setData)((course) => changeLessons(course, topicId, edit))
  return {
    setReordering,
    async toggleLesson({ id, topic_id, is_active }: AdminLesson) {
      try {
        await toggleAdminLessonActive(id, !is_active)
      } catch (failure) {
        return alertAfter(
          'Error toggling lesson active status:',
          'Có lỗi xảy ra khi thay đổi trạng thái bài học',
        )(failure)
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
        return alertAfter(
          'Error saving lesson order:',
          'Có lỗi xảy ra khi lưu thứ tự bài học',
        )(failure)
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
