import { AudioLines, FileText, Image, LoaderCircle } from 'lucide-react'
import {
  type EditableRows,
  refreshAfterFailure,
  reloadAfterSave,
  applyRowChange,
  useRecordAction,
} from '@/admin/kit/actions'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { serverError } from '@/api/request'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { type GeneratedPart, generateForAdminVocabulary } from './service'

/** A word in the list. */
interface ListedWord extends Vocabulary {
  /** Texts were made for it, and are still to be loaded. */
  isOutdated?: boolean
}

function useGeneration(part: GeneratedPart, what: string, rows: EditableRows<ListedWord>) {
  const show = (id: number, reload: () => void) =>
    applyRowChange(
      { ...rows, reload },
      [id],
      part === 'generate-content' ? { isOutdated: true } : {},
    )
  return useRecordAction(
    async ({ id, word }: ListedWord) => {
      await generateForAdminVocabulary(id, part)
      toast.success(`Đã tạo thành công ${what} cho từ vựng "${word}".`)
      show(id, () => reloadAfterSave(rows))
    },
    (failure, { id, word }) => {
      toast.error(serverError(failure) ?? `Có lỗi xảy ra khi tạo ${what} cho từ vựng "${word}".`)
      refreshAfterFailure(failure, () => show(id, rows.refreshSilently))
    },
  )
}

/** The buttons that have speech, a picture or texts made for one word. */
export function useWordGeneration(rows: EditableRows<ListedWord>) {
  const [speak, isSpeaking] = useGeneration('text-to-speech', 'audio', rows)
  const [draw, isDrawing] = useGeneration('generate-image', 'hình ảnh', rows)
  const [write, isWriting] = useGeneration('generate-content', 'nội dung', rows)
  const kinds = [
    { icon: AudioLines, label: 'Tạo âm thanh', run: speak, isBusy: isSpeaking },
    { icon: Image, label: 'Tạo hình ảnh', run: draw, isBusy: isDrawing },
    { icon: FileText, label: 'Tạo nội dung', run: write, isBusy: isWriting },
  ]
  return {
    /** The form would write the old texts back over the new ones. */
    hasOldTexts: (word: ListedWord) => isWriting(word) || word.isOutdated,
    buttons: (word: Vocabulary) =>
      kinds.map(({ icon, label, run, isBusy }) => (
        <IconButton
          key={label}
          icon={isBusy(word) ? LoaderCircle : icon}
          iconClass={isBusy(word) ? 'size-5 animate-spin' : 'size-5'}
          label={label}
          disabled={isBusy(word)}
          onClick={() => run(word)}
        />
      )),
  }
}
