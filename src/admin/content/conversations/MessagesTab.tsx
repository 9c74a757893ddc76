import { AudioLines, FileJson } from 'lucide-react'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import type { Column } from '@/admin/kit/DataTable'
import { getLineAudioUrl, getLineText } from '@/admin/records/conversation/lines'
import {
  deleteAdminConversationMessage,
  generateAdminConversationAudio,
  importAdminConversationMessages,
} from '@/admin/records/conversation/service'
import type { Conversation, ConversationMessage } from '@/admin/records/conversation/types'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'
import {
  ConversationAudioGenerationModal,
  type RoleVoices,
} from './ConversationAudioGenerationModal'
import { ConversationMessageForm } from './ConversationMessageForm'
import { ConversationMessageImportDialog } from './ConversationMessageImportDialog'
import { PartList, type PartListProps } from './PartList'
import { RoleBadge } from './parts'

interface MessagesTabProps extends Pick<PartListProps<ConversationMessage>, 'list' | 'showError'> {
  conversationId: string
  conversation: Conversation
  messages: ConversationMessage[]
  /** The voices chosen last. The audio dialog starts with them. */
  voices: RoleVoices
  onVoicesChange: (voices: RoleVoices) => void
}

const importErrorText = 'Không thể import file JSON. Vui lòng kiểm tra định dạng file và thử lại.'

/**
 * Returns the order of a new last line. Two lines can have the same order here, because the server has moved one of them
 * when the other was inserted. So there must be room for each line after the ones before it.
 */
const getNextOrder = (orders: number[]) =>
  Math.max(1, ...orders.map((order) => order + orders.filter((other) => other >= order).length))

export function MessagesTab({
  conversationId,
  conversation,
  messages,
  list,
  voices,
  onVoicesChange,
  showError,
}: MessagesTabProps) {
  const [importing, openImport] = useOpening<null>()
  const [speechDialog, openSpeechDialog] = useOpening<null>()

  const [importFile, isImporting] = useAction(async (file: File) => {
    const { close } = importing!
    if (!/\.json$/i.test(file.name)) {
      close()
      return showError('Vui lòng chọn file JSON.')
    }
    try {
      await importAdminConversationMessages(conversationId, file)
    } catch (failure) {
      close()
      showError(importErrorText, failure)
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    toast.success('Đã import tin nhắn') // the dialog may have been closed meanwhile
    close()
    void reloadAfterChange(list)
  })
  const [generateSpeech, isGeneratingSpeech] = useAction(async () => {
    const { close } = speechDialog!
    try {
      await generateAdminConversationAudio(conversationId, voices)
    } catch (failure) {
      close()
      showError('Không thể tạo âm thanh. Vui lòng thử lại sau.', failure)
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    close()
    void reloadAfterChange(list)
  })

  const columns: Column<ConversationMessage>[] = [
    {
      header: 'Vai trò',
      cell: ({ role }) => <RoleBadge conversation={conversation} role={role} />,
    },
    {
      header: 'Nội dung',
      cell: (line) => (
        <>
          {getLineText(line)}
          {line.expected_response && (
            <p className="text-slate-600">Câu trả lời mong đợi: {line.expected_response}</p>
          )}
        </>
      ),
    },
    { header: 'Thứ tự', cell: ({ order }) => order },
    {
      header: 'Âm thanh',
      cell: (line) =>
        getLineAudioUrl(line) ? (
          // oxlint-disable-next-line jsx-a11y/media-has-caption -- the spoken text is shown beside the player
          <audio
            controls
            preload="none"
            aria-label={getLineText(line)}
            src={getLineAudioUrl(line)}
            className="h-9 w-56 max-w-full"
          >
            Your browser does not support the audio element.
          </audio>
        ) : (
          'Không có'
        ),
    },
  ]

  return (
    <>
      <PartList
        partName="tin nhắn"
        tools={
          <>
            <Button
              look="secondary"
              disabled={isGeneratingSpeech}
              onClick={() => openSpeechDialog(null)}
            >
              <AudioLines aria-hidden className="size-5" />
              {isGeneratingSpeech ? 'Đang tạo...' : 'Tạo âm thanh'}
            </Button>
            <Button look="secondary" onClick={() => openImport(null)}>
              <FileJson aria-hidden className="size-5" /> Import JSON
            </Button>
          </>
        }
        columns={columns}
        parts={messages}
        list={list}
        showError={showError}
        remove={(id) => deleteAdminConversationMessage(conversationId, id)}
        renderForm={({ part, ...on }) => (
          <ConversationMessageForm
            conversationId={conversationId}
            message={part}
            nextOrder={getNextOrder(messages.map(({ order }) => order ?? 0))}
            {...on}
          />
        )}
      />
      <ConversationMessageImportDialog
        opening={importing}
        isImporting={isImporting}
        onFile={importFile}
      />
      <ConversationAudioGenerationModal
        opening={speechDialog}
        conversation={conversation}
        voices={voices}
        onChange={onVoicesChange}
        isGenerating={isGeneratingSpeech}
        onGenerate={generateSpeech}
      />
    </>
  )
}
