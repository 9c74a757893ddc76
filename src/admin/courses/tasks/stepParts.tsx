import type { Column } from '@/admin/kit/DataTable'
import { SafeLink } from '@/ui/SafeLink'
import type { TaskProgress } from './types'

/** Returns the step's name for the label of its checkbox. */
export const getStepTitle = ({ name, sentence, src, order }: TaskProgress) =>
  sentence?.name || name || src || `${order}`

/** Shows the text or the video link of a step. */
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
