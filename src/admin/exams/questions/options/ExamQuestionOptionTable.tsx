/*
 * Lists the options of one question in a table, with buttons to edit or delete them and to open
 * their metadata. The component keeps one piece of state, the id of the expanded option. That id
 * decides which button counts as expanded, which row is tinted and which row has `MetadataDetails`
 * below it. Editing and deleting are left to the callers through `onEdit` and `onDelete`.
 */
import { useState } from 'react'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { Badge, type Tone } from '@/admin/kit/parts'
import { type ExamOptionMetadata, type ExamQuestionOption, optionMetadata } from '@/records/exam'
import { Button } from '@/ui/Button'
import { OptionContent } from './OptionContent'
import {
  DIFFICULTIES,
  METADATA_FIELDS,
  METADATA_ORDER,
  isScoreWithMessage,
} from './optionMetadataFields'

interface ExamQuestionOptionTableProps {
  options: ExamQuestionOption[]
  onEdit: (option: ExamQuestionOption) => void
  onDelete: (option: ExamQuestionOption) => void
}

const contentTypeLabels: Record<string, string | undefined> = {
  text: 'Văn bản',
  audio: 'Âm thanh',
  image: 'Hình ảnh',
}

/**
 * These columns depend on nothing but the option, so they can stay outside the component. The
 * metadata and action columns need state or callbacks and are built during rendering.
 */
const columns: Column<ExamQuestionOption>[] = [
  { header: 'Nội dung', cell: (option) => <OptionContent option={option} maxLength={50} /> },
  {
    header: 'Loại',
    // A missing type counts as text. A type without a label, such as "video", is shown as it is
    // stored.
    cell: ({ content_type }) => (
      <Badge tone="blue">{contentTypeLabels[content_type ?? 'text'] ?? content_type}</Badge>
    ),
  },
  {
    header: 'Đúng',
    cell: ({ is_correct }) => (
      <Badge tone={is_correct ? 'green' : 'grey'}>{is_correct ? 'Có' : 'Không'}</Badge>
    ),
  },
  { header: 'Thứ tự', cell: ({ order }) => order },
]

export function ExamQuestionOptionTable({
  options,
  onEdit,
  onDelete,
}: ExamQuestionOptionTableProps) {
  // One id, not a set, so opening a second option closes the first. The hook has to stay above the
  // early return for an empty list, because React needs the same hooks in each render.
  const [expandedId, setExpanded] = useState<number | null>(null)
  if (!options.length) {
    return (
      <p className="py-8 text-center text-slate-600">
        Không tìm thấy lựa chọn nào cho câu hỏi này.
      </p>
    )
  }
  const metadataColumn: Column<ExamQuestionOption> = {
    header: 'Metadata',
    // An option without metadata gets plain text instead of a button, as there is nothing to
    // expand.
    cell(option) {
      const metadata = optionMetadata(option)
      if (!Object.keys(metadata).length) return 'Không có'
      const isOpen = option.id === expandedId
      return (
        <Button
          look="quiet"
          className="-ml-4 whitespace-nowrap"
          aria-expanded={isOpen}
          data-fast-presses="all"
          onClick={() => setExpanded(isOpen ? null : option.id)}
        >
          {metadata.difficulty ? <Difficulty value={String(metadata.difficulty)} /> : null}
          Xem Metadata
        </Button>
      )
    },
  }
  const actions: Column<ExamQuestionOption> = {
    header: 'Thao tác',
    align: 'right',
    cell: (option) => (
      <div className="flex">
        <Button look="quiet" onClick={() => onEdit(option)}>
          Sửa
        </Button>
        <Button look="quiet" onClick={() => onDelete(option)}>
          Xóa
        </Button>
      </div>
    ),
  }
  return (
    <DataTable
      label="Lựa chọn câu hỏi"
      columns={[...columns, metadataColumn, actions]}
      rows={options}
      rowClass={({ id }) => (id === expandedId ? 'bg-blue-50' : '')}
      below={(option) =>
        option.id === expandedId && <MetadataDetails metadata={optionMetadata(option)} />
      }
    />
  )
}

const difficultyTones: Record<string, Tone | undefined> = {
  easy: 'green',
  medium: 'yellow',
  hard: 'red',
}

/**
 * A difficulty outside `DIFFICULTIES` still appears, as a grey badge with its raw value.
 */
const Difficulty = ({ value }: { value: string }) => (
  <Badge tone={difficultyTones[value] ?? 'grey'}>
    {DIFFICULTIES.find((difficulty) => difficulty.value === value)?.label ?? value}
  </Badge>
)

/**
 * Turns a stored value into text. `{ similarity: 0.8, message: 'close' }` becomes "0.8 (close)",
 * and without a similarity the text starts with "N/A".
 */
function formatMetadataValue(name: string, value: unknown) {
  if (isScoreWithMessage(value)) {
    return `${value.similarity ?? 'N/A'}${value.message ? ` (${value.message})` : ''}`
  }
  // "similar_sound" becomes "similar sound". Other fields keep their underscores, since they can
  // hold free text or ids.
  return name === 'distractor_type' ? String(value).replaceAll('_', ' ') : String(value)
}

const isShownInRow = (name: string) => name === 'difficulty'

/**
 * Walks through `METADATA_ORDER`, not the keys of the metadata, so the order is the same for all
 * options and keys outside that list don't appear. The `!` after `find` relies on each name in
 * `METADATA_ORDER` having an entry in `METADATA_FIELDS`; a name added to the order alone would
 * crash here.
 */
const MetadataDetails = ({ metadata }: { metadata: ExamOptionMetadata }) => (
  <>
    <h3 className="mb-2 font-semibold">Chi tiết Metadata</h3>
    <dl className="grid gap-x-6 gap-y-1 sm:grid-cols-2">
      {METADATA_ORDER.filter((name) => !isShownInRow(name) && metadata[name]).map((name) => (
        <div key={name} className="flex flex-wrap gap-x-2">
          <dt className="text-slate-600">
            {METADATA_FIELDS.find((field) => field.name === name)!.label}:
          </dt>
          <dd className="wrap-anywhere">{formatMetadataValue(name, metadata[name])}</dd>
        </div>
      ))}
    </dl>
  </>
)
