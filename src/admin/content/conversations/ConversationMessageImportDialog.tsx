import { Download } from 'lucide-react'
import type { Opening } from '@/admin/kit/opening'
import { TRANSLATION_LANGUAGES } from '@/admin/kit/translations'
import { Modal } from '@/admin/kit/overlays'
import { Button } from '@/ui/Button'
import { DropZone } from '@/ui/DropZone'
import { saveFile } from '@/ui/saveFile'
import { Loading } from '@/ui/states'

const createSampleMessage = (
  role: 'a' | 'b',
  order: number,
  message: string,
  ipa: string,
  vi: string,
) => ({
  role,
  message,
  ipa,
  order,
  translations: Object.fromEntries(
    TRANSLATION_LANGUAGES.map(({ code }) => [code, { name: code === 'vi' ? vi : '' }]),
  ),
})

const sample = [
  createSampleMessage('a', 1, 'Hello there', '/həˈloʊ/', 'Xin chào'),
  createSampleMessage('b', 2, 'Hi! How are you?', '/haɪ haʊ ɑr ju/', 'Chào! Bạn khỏe không?'),
]
const formatSample = (lines: object[]) => JSON.stringify(lines, null, 2)

interface ConversationMessageImportDialogProps {
  opening: Opening<null> | null
  isImporting: boolean
  /** Called as soon as the user has chosen a file. Must import the file. */
  onFile: (file: File) => void
}

export const ConversationMessageImportDialog = ({
  opening,
  isImporting,
  onFile,
}: ConversationMessageImportDialogProps) =>
  opening && (
    <Modal isOpen title="Import tin nhắn từ JSON" onClose={opening.close}>
      <div className="space-y-4">
        <h3 className="font-semibold">Định dạng JSON mẫu:</h3>
        <pre
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- lets keyboard users scroll the sample
          tabIndex={0}
          className="max-h-60 overflow-auto rounded-xl bg-slate-100 p-3 text-sm"
        >
          {formatSample(sample.slice(0, 1))}
        </pre>
        <Button
          look="quiet"
          onClick={() => saveFile('messages_sample.json', formatSample(sample), 'application/json')}
        >
          <Download aria-hidden className="size-5" /> Tải xuống mẫu JSON
        </Button>
        <DropZone
          label="File JSON"
          file={null}
          onFile={(file) => file && onFile(file)}
          accept=".json"
          text="Chỉ hỗ trợ file .json"
          button="Chọn file JSON để upload"
          disabled={isImporting}
        />
        {isImporting && <Loading label="Đang import..." className="py-2" />}
        <div className="flex justify-end">
          <Button look="secondary" disabled={isImporting} onClick={opening.close}>
            Hủy
          </Button>
        </div>
      </div>
    </Modal>
  )
