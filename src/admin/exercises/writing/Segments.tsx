import { Plus } from 'lucide-react'
import { Link } from 'react-router'
import { adminAddressOf } from '@/admin/addresses'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening, useRowsWithForm } from '@/admin/kit/opening'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { DeleteDialog, EditPlace } from '@/admin/kit/overlays'
import { formatPlaybackTime } from '@/admin/kit/playbackTime'
import { Button, buttonClass } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { SegmentForm } from './SegmentForm'
import { deleteAdminWritingSegment } from './service'
import type { WritingSegment } from './types'

interface SegmentsProps {
  exerciseId: string
  segments: WritingSegment[]
  segmentList: EditableList<WritingSegment>
}

const columns: Column<WritingSegment>[] = [
  { header: 'Order', cell: ({ order }) => order },
  {
    header: 'Time',
    cell: ({ start_time, end_time }) =>
      `${formatPlaybackTime(start_time)} - ${formatPlaybackTime(end_time)}`,
  },
  { header: 'Zaravav Text', cell: ({ english_text }) => english_text },
  { header: 'Vietnamese Text', cell: ({ vietnamese_text }) => vietnamese_text },
  { header: 'Speaker', cell: ({ speaker }) => speaker || '-' },
]

/**
 * Lists the sentences of an exercise. The form for a new sentence opens above the list, and the form to edit a sentence
 * replaces its row. Only one form is open at a time.
 */
export function Segments({ exerciseId, segments, segmentList }: SegmentsProps) {
  const [editing, edit] = useOpening<WritingSegment | null>()
  const [deleting, openDeleteDialog] = useOpening<WritingSegment>()
  const rows = useRowsWithForm(segments, editing)
  const getSegmentName = ({ order }: WritingSegment) => `Subtitle #${order ?? ''}`

  const form = (
    <EditPlace opening={editing} list={segmentList}>
      {({ record, close, onSaved }) => (
        <SegmentForm exerciseId={exerciseId} segment={record} onCancel={close} onSaved={onSaved} />
      )}
    </EditPlace>
  )
  const actions: Column<WritingSegment> = {
    header: 'Actions',
    align: 'right',
    cell: (segment) => (
      <>
        <Button
          look="quiet"
          className="text-sm"
          disabled={editing?.isSaving}
          onClick={() => edit(segment)}
        >
          Quick Edit
        </Button>
        <Link
          to={`${adminAddressOf('writingExercise', { id: exerciseId })}/segments/${segment.id}/edit`}
          className={buttonClass('quiet', 'text-sm')}
        >
          Full Edit
        </Link>
        <Button look="quiet" className="text-sm" onClick={() => openDeleteDialog(segment)}>
          Delete
        </Button>
      </>
    ),
  }
  return (
    <>
      <div className="mb-3 flex items-center justify-between gap-3">
        <h2 className="text-lg font-semibold">Segments</h2>
        <Button disabled={editing?.isSaving} onClick={() => edit(null)}>
          <Plus aria-hidden className="size-5" /> Add Segment
        </Button>
      </div>
      {editing?.record === null && (
        <div className="mb-4 rounded-xl border border-line p-4">{form}</div>
      )}
      <DataTable
        label="Segments"
        columns={[...columns, actions]}
        rows={rows}
        empty="Không có dữ liệu."
        instead={({ id }) => editing?.record?.id === id && form}
      />
      <DeleteDialog
        opening={deleting}
        list={segmentList}
        title="Delete subtitle"
        message={(segment) =>
          `Are you sure you want to delete "${getSegmentName(segment)}"? This action cannot be undone.`
        }
        remove={({ id }) => deleteAdminWritingSegment(exerciseId, id)}
        errorText="Failed to delete item"
        onDeleted={() => toast.success('Subtitle deleted successfully')}
        closesAnyway
      />
    </>
  )
}
