import { useMemo, useState } from 'react'
import { useRecordAction } from '@/admin/kit/rowActions'
import { matchesSearch } from '@/ui/matchesSearch'
import { useLoaded } from '@/ui/useLoaded'
import { fetchAdminCourse, fetchAdminCourses } from './service'
import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from './types'

type Kind = 'course' | 'unit' | 'topic'

/** A course, unit or topic with its content. */
export interface Branch {
  key: string
  kind: Kind
  id: number
  name: string
  description?: string | null
  branches: Branch[]
  lessons: AdminLesson[]
  /** Whether the search term is in the record itself, not only in its content. */
  isMatch?: boolean
}

const createBranch = (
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

const createCourseBranch = (course: AdminCourse) =>
  createBranch(
    'course',
    course,
    (course.units ?? []).map((unit) =>
      createBranch(
        'unit',
        unit,
        (unit.topics ?? []).map((topic) => createBranch('topic', topic, [], topic.lessons)),
      ),
    ),
  )

type SearchTest = (record: Pick<Branch, 'name' | 'description'>) => boolean

function filterBranch(branch: Branch, matches: SearchTest): Branch[] {
  const branches = branch.branches.flatMap((child) => filterBranch(child, matches))
  const lessons = branch.lessons.filter(matches)
  const isMatch = matches(branch)
  return isMatch || branches.length || lessons.length
    ? [{ ...branch, branches, lessons, isMatch }]
    : []
}

export function searchBranches(tree: Branch[], term: string): Branch[] {
  if (!term.trim()) return tree
  return tree.flatMap((course) =>
    filterBranch(course, ({ name, description }) => matchesSearch(term, [name, description])),
  )
}

export type OpenBranches = Record<string, boolean>

/** Holds the state of a lesson picker: the courses, the expanded rows and the search term. */
export function useLessonTree(initiallyOpen: OpenBranches = {}) {
  const [open, setOpen] = useState(initiallyOpen)
  const [term, setTerm] = useState('')
  const [error, setError] = useState('')
  const { data, setData, loading, failure, reload } = useLoaded(null, () =>
    fetchAdminCourses({ limit: 0, load: 'units.topics.lessons' }),
  )
  // Search results are expanded until the user collapses them.
  const isExpandedIn = (expanded: OpenBranches, { key }: Branch) =>
    expanded[key] ?? term.trim() !== ''
  const isOpen = (row: Branch) => isExpandedIn(open, row)
  const toggleRow = (row: Branch) =>
    setOpen((old) => ({ ...old, [row.key]: !isExpandedIn(old, row) }))

  // A course may have changed since the list was loaded, so fetch it again when its row is
  // expanded.
  const [fetchAndExpand] = useRecordAction(
    async (course: Branch) => {
      const { data: currentCourse } = await fetchAdminCourse(course.id)
      setData(
        (old) =>
          old && {
            ...old,
            data: old.data.map((entry) =>
              entry.id === course.id ? { ...entry, ...currentCourse } : entry,
            ),
          },
      )
      toggleRow(course)
    },
    (_, course) => setError(`Không thể tải chi tiết khóa học #${course.id}`),
  )

  const tree = useMemo(() => data?.data.map(createCourseBranch) ?? [], [data])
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
      void (row.kind === 'course' && !isOpen(row) ? fetchAndExpand(row) : toggleRow(row)),
  }
}
