import { useState } from 'react'
import { useRecordAction } from '@/admin/kit/actions'
import { fetchAdminCourse } from '@/admin/records/course/service'
import type { AdminCourse, AdminLesson, AdminTopic } from '@/admin/records/course/types'
import { useAction } from '@/ui/action'
import { useLoaded, useNewest } from '@/ui/newest'
import { reorderAdminLessons, toggleAdminLessonActive } from './service'
import { changeLessons, moved } from './tree'

const alertAfter = (inLog: string, text: string) => (failure: unknown) => {
  console.error(inLog, failure)
  window.alert(text)
}

/** The page's copy of the course, and what its rows do to it. */
export function useStructure(courseId: string) {
  const { data, setData, loading, failure } = useLoaded(courseId, fetchAdminCourse)
  const change = (edit: (course: AdminCourse) => AdminCourse) =>
    setData((old) => old && { ...old, data: edit(old.data) })

  const begin = useNewest()
  /** Never fails: what was done before it stays done, whether or not the tree can show it yet. */
  async function refresh() {
    const isNewest = begin()
    try {
      const answer = await fetchAdminCourse(courseId)
      if (isNewest()) setData(answer)
    } catch (error) {
      if (isNewest()) {
        alertAfter('Error refreshing course data:', 'Không thể tải thông tin khóa học')(error)
      }
    }
  }

  const [toggleLesson, isToggling] = useRecordAction(
    async ({ id, topic_id, is_active }: AdminLesson) => {
      await toggleAdminLessonActive(id, !is_active)
      change((course) =>
        changeLessons(course, topic_id, (lessons) =>
          lessons.map((row) => (row.id === id ? { ...row, is_active: !is_active } : row)),
        ),
      )
    },
    alertAfter(
      'Error toggling lesson active status:',
      'Có lỗi xảy ra khi thay đổi trạng thái bài học',
    ),
  )

  const [reordering, setReordering] = useState<number | null>(null)
  const move = (topicId: number, place: number, by: -1 | 1) =>
    change((course) => changeLessons(course, topicId, (lessons) => moved(lessons, place, by)))
  const [saveOrder, savingOrder] = useAction(async ({ id, lessons = [] }: AdminTopic) => {
    const places = new Map(lessons.map((lesson, i) => [lesson.id, i + 1]))
    try {
      await reorderAdminLessons(
        id,
        [...places].map(([lesson, order]) => ({ id: lesson, order })),
      )
    } catch (error) {
      return alertAfter('Error saving lesson order:', 'Có lỗi xảy ra khi lưu thứ tự bài học')(error)
    }
    change((course) =>
      changeLessons(course, id, (rows) =>
        rows.map((row) => ({ ...row, order: places.get(row.id) ?? row.order })),
      ),
    )
    setReordering((now) => (now === id ? null : now))
  })

  return {
    course: data?.data,
    loading,
    failure,
    change,
    refresh,
    toggleLesson,
    isToggling,
    reordering,
    setReordering,
    move,
    saveOrder,
    savingOrder,
  }
}

export type Structure = ReturnType<typeof useStructure>
