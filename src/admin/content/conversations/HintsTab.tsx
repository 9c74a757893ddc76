import type { Column } from '@/admin/kit/DataTable'
import { Badge, type Tone } from '@/admin/kit/parts'
import { getLineText } from '@/admin/records/conversation/lines'
import { deleteAdminConversationHint } from '@/admin/records/conversation/service'
import type {
  Conversation,
  ConversationHint,
  ConversationMessage,
} from '@/admin/records/conversation/types'
import { apiStorageUrl } from '@/api/media'
import { shorten } from '@/ui/shorten'
import { ConversationHintForm, getHintTypeLabel } from './ConversationHintForm'
import { PartList, type PartListProps } from './PartList'
import { RoleBadge } from './parts'

const typeTones: Partial<Record<string, Tone>> = { text: 'blue', image: 'purple', audio: 'yellow' }

interface HintsTabProps extends Pick<PartListProps<ConversationHint>, 'list' | 'showError'> {
  conversationId: string
  conversation: Conversation
  messages: ConversationMessage[]
  hints: ConversationHint[]
}

/** Lists the hints for a conversation and for its messages. */
export function HintsTab({
  conversationId,
  conversation,
  messages,
  hints,
  ...list
}: HintsTabProps) {
  const renderTarget = ({ conversation_message_id }: ConversationHint) => {
    if (!conversation_message_id) return 'Toàn bộ cuộc trò chuyện'
    const line = messages.find(({ id }) => id === conversation_message_id)
    if (!line) return 'Tin nhắn không tồn tại'
    return (
      <>
        <RoleBadge conversation={conversation} role={line.role} /> {shorten(getLineText(line), 20)}
      </>
    )
  }
  const columns: Column<ConversationHint>[] = [
    {
      header: 'Loại',
      cell: ({ type }) => <Badge tone={typeTones[type] ?? 'red'}>{getHintTypeLabel(type)}</Badge>,
    },
    {
      header: 'Nội dung',
      cell: ({ type, content, image }) => (
        <>
          <span className="whitespace-pre-line">{content}</span>
          {type === 'image' && image && (
            <img src={apiStorageUrl(image)} alt={content} className="mt-2 max-h-24 rounded-lg" />
          )}
        </>
      ),
    },
    { header: 'Áp dụng cho', cell: renderTarget },
    { header: 'Thứ tự', cell: ({ order }) => order },
  ]

  return (
    <PartList
      partName="gợi ý"
      columns={columns}
      parts={hints}
      remove={(id) => deleteAdminConversationHint(conversationId, id)}
      renderForm={({ part, ...on }) => (
        <ConversationHintForm conversationId={conversationId} hint={part} {...on} />
      )}
      {...list}
    />
  )
}
