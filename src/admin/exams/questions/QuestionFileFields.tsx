import type { ExamQuestion } from '@/records/exam'
import { FileField } from '@/ui/FileField'

type Kind = 'image' | 'audio'

interface QuestionFileFieldsProps {
  question: ExamQuestion | undefined
  /** The newly chosen files. */
  values: Partial<Record<Kind, File>>
  onChange: (kind: Kind, file: File | undefined) => void
  labels: Record<Kind, { label: string; choose: string }>
  remove: string
}

/** Fields for a question's picture and sound. Stored files can be replaced, but not removed. */
export const QuestionFileFields = ({
  question,
  values,
  onChange,
  labels,
  remove,
}: QuestionFileFieldsProps) => (
  <div className="grid gap-4 md:grid-cols-2">
    {(['image', 'audio'] as const).map((kind) => (
      <FileField
        key={kind}
        {...labels[kind]}
        kind={kind}
        remove={remove}
        alt="Preview"
        stored={question?.[`${kind}_path`]}
        value={values[kind]}
        onChange={(file) => onChange(kind, file ?? undefined)}
      />
    ))}
  </div>
)
