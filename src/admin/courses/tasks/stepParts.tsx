import type { Column } from '@/admin/kit/DataTable'
import { SafeLink } from '@/ui/SafeLink'
import type { TaskProgress } from './types'

/** Names a step for a screen reader. */
export const titleOf = ({ name, sentence, src, order }: TaskProgress) =>
  sentence?.name || name || src || `${order}`

/** What a step shows to learners, by its type. */
export function StepContent({ step }: { step: TaskProgress }) {
  const { type, name, description, src, sentence } = step
  if (type === 'video') {
    return (
      <SafeLink href={src} className="wrap-anywhere text-link underline">
        {src}
      </SafeLink>
    )
  }
  if (type === 'guide') {
    return (
      <>
        {name}
        <i className="block text-slate-600">{description}</i>
      </>
    )
  }
  return (
    <>
      <b className="font-semibold">{sentence?.name}</b>
      <i className="block text-slate-600">{sentence?.ipa}</i>
      <i className="block text-slate-600">{sentence?.translate_vn}</i>
    </>
  )
}

export const typeColumn: Column<TaskProgress> = { header: 'Loại', cell: ({ type }) => type }

export const lessonColumn: Column<TaskProgress> = {
  header: 'Chuyên mục',
  cell: ({ lesson }) => lesson?.name ?? 'Không có',
}
