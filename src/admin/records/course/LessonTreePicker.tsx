import {
  Book,
  BookOpen,
  ChevronDown,
  ChevronRight,
  Grid2x2,
  Layers,
  type LucideIcon,
  Search,
  X,
} from 'lucide-react'
import { IconButton } from '@/ui/Button'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { EmptyState, Loading } from '@/ui/states'
import { type Branch, type OpenBranches, useLessonTree } from './lessonTree'
import type { AdminLesson } from './types'

interface ChoiceProps {
  onLessonClick: (lesson: AdminLesson) => void
  showSearch?: boolean
  selectedLessonId: number | null | undefined
}

/** Shows all courses with their lessons, so that the user can choose a lesson. */
export function LessonTreePicker({
  initialExpandedState,
  ...choice
}: ChoiceProps & { initialExpandedState?: OpenBranches }) {
  const tree = useLessonTree(initialExpandedState)
  return <LessonTree tree={tree} {...choice} />
}

const icons: Record<Branch['kind'], LucideIcon> = { course: Book, unit: Layers, topic: Grid2x2 }

const rowClass =
  'flex min-h-10 w-full items-center gap-2 rounded-lg px-2 text-left text-sm hover:bg-slate-100'

/**
 * Renders the content of `LessonTreePicker`. Components that keep the state while the picker is closed
 * call `useLessonTree` themselves and pass the result as `tree`.
 */
export function LessonTree({
  tree,
  onLessonClick,
  showSearch = true,
  selectedLessonId = null,
}: ChoiceProps & { tree: ReturnType<typeof useLessonTree> }) {
  /**
   * Renders the content of a row only while the row is expanded, because there may be thousands of
   * lessons.
   */
  const renderBranch = (branch: Branch) => {
    const { key, kind, name, branches, lessons, isMatch } = branch
    const Icon = icons[kind]
    const count = branches.length + lessons.length
    const isOpen = tree.isOpen(branch)
    const Chevron = isOpen ? ChevronDown : ChevronRight
    return (
      <li key={key}>
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => tree.toggle(branch)}
          className={`${rowClass} ${isMatch ? 'bg-yellow-50' : ''}`}
        >
          <span className="size-4 shrink-0">
            {count > 0 && <Chevron aria-hidden className="size-4" />}
          </span>
          <Icon aria-hidden className="size-4 shrink-0 text-brand-strong" />
          <span className="min-w-0 grow font-medium break-words">{name}</span>
          {count > 0 && (
            <span className="rounded-full bg-slate-200 px-2 py-0.5 text-xs">{count}</span>
          )}
        </button>
        {isOpen && count > 0 && (
          <ul className="ml-4 border-l border-line pl-2">
            {branches.map(renderBranch)}
            {lessons.map((lesson) => (
              <li key={lesson.id}>
                <button
                  type="button"
                  aria-pressed={lesson.id === selectedLessonId}
                  onClick={() => onLessonClick?.(lesson)}
                  className={`${rowClass} pl-8 aria-pressed:bg-orange-100 aria-pressed:font-semibold aria-pressed:text-link`}
                >
                  <BookOpen aria-hidden className="size-4 shrink-0 text-slate-500" />
                  <span className="min-w-0 break-words">{lesson.name}</span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </li>
    )
  }

  return (
    <>
      {showSearch && (
        <div className="relative mb-3">
          <Search
            aria-hidden
            className="absolute top-3.5 left-3 size-5 text-slate-500 dense:top-2"
          />
          <input
            aria-label="Tìm kiếm bài học"
            placeholder="Tìm kiếm..."
            value={tree.term}
            onChange={({ target }) => tree.setTerm(target.value)}
            className="min-h-12 w-full rounded-xl border border-field px-10 dense:min-h-9 dense:text-sm"
          />
          {tree.term && (
            <IconButton
              icon={X}
              label="Xóa tìm kiếm"
              className="absolute top-1 right-1 dense:top-0"
              onClick={() => tree.setTerm('')}
            />
          )}
        </div>
      )}
      <div className="max-h-[600px] overflow-y-auto">
        {tree.error ? (
          <LoadFailure retry={tree.retry} isRetrying={tree.loading}>
            {tree.error}
          </LoadFailure>
        ) : tree.loading ? (
          <Loading label="Đang tải..." />
        ) : tree.branches.length ? (
          <ul>{tree.branches.map(renderBranch)}</ul>
        ) : (
          <EmptyState
            title={tree.term ? 'Không tìm thấy kết quả phù hợp' : 'Không có khóa học nào'}
          />
        )}
      </div>
    </>
  )
}
