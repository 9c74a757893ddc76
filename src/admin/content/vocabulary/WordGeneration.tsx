import { AudioLines, FileText, Image, LoaderCircle } from 'lucide-react'
import { useRecordAction } from '@/admin/kit/actions'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { serverError } from '@/api/request'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { type GeneratedPart, generateForAdminVocabulary } from './service'

function useGeneration(part: GeneratedPart, what: string, onMade: () => void) {
  return useRecordAction(
    async ({ id, word }: Vocabulary) => {
      await generateForAdminVocabulary(id, part)
      toast.success(`Đã tạo thành công ${what} cho từ vựng "${word}".`)
      onMade()
    },
    (failure, { word }) =>
      toast.error(serverError(failure) ?? `Có lỗi xảy ra khi tạo ${what} cho từ vựng "${word}".`),
  )
}

/** The buttons that have speech, a picture or texts made for one word. */
export function useWordGeneration(onMade: () => void) {
  const [speak, isSpeaking] = useGeneration('text-to-speech', 'audio', onMade)
  const [draw, isDrawing] = useGeneration('generate-image', 'hình ảnh', onMade)
  const [write, isWriting] = useGeneration('generate-content', 'nội dung', onMade)
  const kinds = [
    { icon: AudioLines, label: 'Tạo âm thanh', run: speak, isBusy: isSpeaking },
    { icon: Image, label: 'Tạo hình ảnh', run: draw, isBusy: isDrawing },
    { icon: FileText, label: 'Tạo nội dung', run: write, isBusy: isWriting },
  ]
  return {
    isWriting,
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
