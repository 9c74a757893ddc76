import { useMemo, useState } from 'react'
import { useRecordAction } from '@/admin/kit/actions'
import { useLoaded } from '@/ui/useLoaded'
import { fetchAdminCourse, fetchAdminCourses } from './service'
import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from './types'

type Kind = 'course' | 'unit' | 'topic'

/** A course, unit or topic with what lies below it. */
export interface Branch {
  key: string
  kind: Kind
  id: number
  name: string
  description?: string | null
  branches: Branch[]
  lessons: AdminLesson[]
  /** It holds what is searched for itself, not only below it. */
  isMatch?: boolean
}

const branch = (
  kind: Kind,
  { id, name, description }: AdminCourse | AdminUnit | AdminTopic,
  branches: Branch[],
  lessons?: AdminLesson[] | null,
): Branch => ({
  key: `${kind}-${id}`,
  kind,
  id,
  name,
  description,
  branches,
  lessons: lessons ?? [],
})

const branchOf = (course: AdminCourse) =>
  branch(
    'course',
    course,
    (course.units ?? []).map((unit) =>
      branch(
        'unit',
        unit,
        (unit.topics ?? []).map((topic) => branch('topic', topic, [], topic.lessons)),
      ),
    ),
  )

type Test = (record: Pick<Branch, 'name' | 'description'>) => boolean

function narrow(from: Branch, isHit: Test): Branch[] {
  const branches = from.branches.flatMap((below) => narrow(below, isHit))
  const lessons = from.lessons.filter(isHit)
  const isMatch = isHit(from)
  return isMatch || branches.length || lessons.length
    ? [{ ...from, branches, lessons, isMatch }]
    : []
}

export function searchBranches(tree: Branch[], term: string): Branch[] {
  if (!term.trim()) return tree
  const needle = term.toLowerCase()
  return tree.flatMap((course) =>
    narrow(course, ({ name, description }) =>
      [name, description].some((text) => text?.toLowerCase().includes(needle)),
    ),
  )
}

export type OpenBranches = Record<string, boolean>

/** The catalogue to choose a lesson from: what has loaded, which rows are open and what is searched for. */
export function useLessonTree(initiallyOpen: OpenBranches = {}) {
  const [open, setOpen] = useState(initiallyOpen)
  const [term, setTerm] = useState('')
  const [error, setError] = useState('')
  const { data, setData, loading, failure, reload } = useLoaded(null, () =>
    fetchAdminCourses({ limit: 0, load: 'units.topics.lessons' }),
  )
  // What a search finds shows open, until somebody closes it.
  const isOpenIn = (now: OpenBranches, { key }: Branch) => now[key] ?? term.trim() !== ''
  const isOpen = (row: Branch) => isOpenIn(open, row)
  const flip = (row: Branch) => setOpen((old) => ({ ...old, [row.key]: !isOpenIn(old, row) }))

  // A course may have changed since the catalogue came: it is read again whenever it opens.
  const [refresh] = useRecordAction(
    async (course: Branch) => {
      const { data: newer } = await fetchAdminCourse(course.id)
      setData(
        (old) =>
          old && {
            ...old,
            data: old.data.map((entry) =>
              entry.id === course.id ? { ...entry, ...newer } : entry,
            ),
          },
      )
      flip(course)
    },
    (_, course) => setError(`Không thể tải chi tiết khóa học #${course.id}`),
  )

  const tree = useMemo(() => data?.data.map(branchOf) ?? [], [data])
  return {
    branches: useMemo(() => searchBranches(tree, term), [tree, term]),
    loading,
    error: error || (failure ? 'Không thể tải danh sách khóa học' : ''),
    retry() {
      setError('')
      reload()
    },
    term,
    setTerm,
    isOpen,
    toggle: (row: Branch) =>
      void (row.kind === 'course' && !isOpen(row) ? refresh(row) : flip(row)),
  }
}
