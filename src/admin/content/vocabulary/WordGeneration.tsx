import { AudioLines, FileText, Image, LoaderCircle } from 'lucide-react'
import type { EditableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange, applyRowChange } from '@/admin/kit/listChanges'
import { toastFailure } from '@/admin/kit/failures'
import { useRecordAction } from '@/admin/kit/rowActions'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { serverError } from '@/api/request'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { type GeneratedPart, generateVocabularyPart } from './service'

interface ListedWord extends Vocabulary {
  /** New texts were generated, but the list hasn't reloaded yet. */
  areTextsOutdated?: boolean
}

function useGenerateAction(part: GeneratedPart, partName: string, list: EditableList<ListedWord>) {
  const markOutdatedAndReload = (id: number, reload: () => void) => {
    const rowChange = part === 'generate-content' ? { areTextsOutdated: true } : {}
    applyRowChange({ ...list, reload }, [id], rowChange)
  }
  return useRecordAction(
    async ({ id, word }: ListedWord) => {
      await generateVocabularyPart(id, part)
      toast.success(`Đã tạo thành công ${partName} cho từ vựng "${word}".`)
      markOutdatedAndReload(id, () => void reloadAfterChange(list))
    },
    (failure, { id, word }) => {
      const text = `Có lỗi xảy ra khi tạo ${partName} cho từ vựng "${word}".`
      toastFailure(serverError(failure) ?? text)(failure)
      refreshAfterFailure(failure, () => markOutdatedAndReload(id, list.refreshSilently))
    },
  )
}

/** Returns the buttons that generate speech, a picture or texts for a word. */
export function useWordContentButtons(list: EditableList<ListedWord>) {
  const [generateSpeech, isGeneratingSpeech] = useGenerateAction('text-to-speech', 'audio', list)
  const [generatePicture, isGeneratingPicture] = useGenerateAction(
    'generate-image',
    'hình ảnh',
    list,
  )
  const [generateTexts, isGeneratingTexts] = useGenerateAction('generate-content', 'nội dung', list)
  const kinds = [
    { icon: AudioLines, label: 'Tạo âm thanh', run: generateSpeech, isBusy: isGeneratingSpeech },
    { icon: Image, label: 'Tạo hình ảnh', run: generatePicture, isBusy: isGeneratingPicture },
    { icon: FileText, label: 'Tạo nội dung', run: generateTexts, isBusy: isGeneratingTexts },
  ]
  return {
    /** While this is true, the word can't be edited: its form would overwrite the new texts with the old ones. */
    isEditingDisabled: (word: ListedWord) => isGeneratingTexts(word) || word.areTextsOutdated,
    renderButtons: (word: Vocabulary) =>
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
