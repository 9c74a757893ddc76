/*
 * Offers a modal in which an SRT file is chosen and uploaded, with the option to clear the
 * existing subtitles first. The outer component renders nothing without an opening, and it uses
 * the opening's key as the React key, so a new key starts with no file and an unticked box. The
 * inner component keeps the choice and runs the import; on success it calls onImported and then
 * closes.
 */
import { useState } from 'react'
import type { Opening } from '@/admin/kit/actions'
import { Modal } from '@/admin/kit/overlays'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { CheckboxField, Field } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { importAdminListeningSubtitlesSrt } from '../service'

interface ImportProps {
  exerciseId: number
  onImported: () => void
}

/** Brings the lines of a subtitle file, which the server reads. */
export const SubtitleSrtImportDialog = ({
  opening,
  ...rest
}: ImportProps & { opening: Opening<null> | null }) =>
  opening && <OpenDialog key={opening.key} {...rest} onClose={opening.close} />

/**
 * Accepts either sign of an SRT file, because a browser may leave type empty for a format it does
 * not recognise. "Film.SRT" with an empty type passes, since the name is lowercased before its
 * ending is compared.
 */
const isSrt = ({ type, name }: File) =>
  type === 'application/x-subrip' || name.toLowerCase().endsWith('.srt')

function OpenDialog({ exerciseId, onImported, onClose }: ImportProps & { onClose: () => void }) {
  const [file, setFile] = useState<File | null>(null)
  const [clearExisting, setClearExisting] = useState(false)
  const [run, busy] = useAction(async () => {
    // The button is disabled without a file as well, but this check also narrows the type from
    // File | null to File for the upload below.
    if (!file) return toast.error('Vui lòng chọn file SRT')
    try {
      const { statistics } = await importAdminListeningSubtitlesSrt(exerciseId, file, clearExisting)
      toast.success(`Import phụ đề thành công! ${statistics?.imported ?? 0} phụ đề đã được import.`)
    } catch (failure) {
      // Returning here skips the two calls below, so after a failure the dialog stays open with
      // its file and tick box unchanged for another try.
      return toast.error(serverMessage(failure) ?? 'Lỗi khi import phụ đề SRT')
    }
    onImported()
    onClose()
  })
  const choose = (chosen?: File) => {
    // No file was handed over, for instance when the list is empty, so the earlier choice is kept.
    if (!chosen) return
    if (isSrt(chosen)) setFile(chosen)
    else toast.error('Vui lòng chọn file SRT hợp lệ')
  }
  return (
    <Modal isOpen title="Import Phụ Đề SRT" isBusy={busy} onClose={onClose}>
      <div className="space-y-4">
        <div>
          <Field label="Chọn File SRT" star>
            {(control) => (
              <input
                {...control}
                type="file"
                accept=".srt"
                onChange={({ target }) => choose(target.files?.[0])}
              />
            )}
          </Field>
          {file && <p className="mt-1 wrap-anywhere text-green-800">✓ {file.name}</p>}
        </div>
        <CheckboxField
          label="Xóa phụ đề hiện có trước khi import"
          checked={clearExisting}
          onChange={setClearExisting}
        />
        <p className="text-sm text-slate-600">
          <b>Lưu ý:</b> Chọn option này nếu bạn muốn xóa tất cả phụ đề cũ trước khi import phụ đề
          mới từ file SRT.
        </p>
        <div className="flex justify-end gap-3">
          <Button look="secondary" disabled={busy} onClick={onClose}>
            Hủy
          </Button>
          <Button disabled={busy || !file} onClick={run}>
            {busy ? 'Đang import...' : 'Import'}
          </Button>
        </div>
      </div>
    </Modal>
  )
}
