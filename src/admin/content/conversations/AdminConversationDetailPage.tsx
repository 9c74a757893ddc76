import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { Link, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { DetailCard, DetailValues } from '@/admin/kit/details'
import { usePageFailure } from '@/admin/kit/pageFailure'
import { ActiveBadge, PageTitle } from '@/admin/kit/parts'
import {
  fetchAdminConversation,
  fetchAdminConversationHints,
  fetchAdminConversationMessages,
} from '@/admin/records/conversation/service'
import type { Conversation } from '@/admin/records/conversation/types'
import { apiStorageUrl } from '@/api/media'
import { buttonClass } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { TabBar } from '@/ui/TabBar'
import { noVoices } from './ConversationAudioGenerationModal'
import { HintsTab } from './HintsTab'
import { MessagesTab } from './MessagesTab'

export default function AdminConversationDetailPage() {
  const { conversationId = '' } = useParams()
  return <Details key={conversationId} conversationId={conversationId} />
}

async function loadConversation(id: string) {
  const [conversation, messages, hints] = await Promise.all([
    fetchAdminConversation(id),
    fetchAdminConversationMessages(id),
    fetchAdminConversationHints(id),
  ])
  return { conversation: conversation.data, messages: messages.data, hints: hints.data }
}

const loadErrorText = 'Không thể tải dữ liệu. Vui lòng thử lại sau.'

const tabs = [
  { value: 'messages', label: 'Tin nhắn' },
  { value: 'hints', label: 'Gợi ý' },
] as const

function Details({ conversationId }: { conversationId: string }) {
  const loadedConversation = useLoaded(conversationId, loadConversation)
  const { data, failure } = loadedConversation
  const { renderContent, showError } = usePageFailure()
  const [tab, setTab] = useState<'messages' | 'hints'>('messages')
  const [voices, setVoices] = useState(noVoices)

  if (!data) {
    return failure ? (
      <IfLoadFailed of={loadedConversation}>{loadErrorText}</IfLoadFailed>
    ) : (
      <Loading />
    )
  }
  const { conversation, messages, hints } = data
  return renderContent(
    <>
      <Breadcrumb
        items={[
          { label: 'Trang chủ', link: adminAddresses.home },
          { label: 'Cuộc trò chuyện', link: adminAddresses.conversations },
          {
            label: conversation.title || 'Chi tiết',
            link: adminAddressOf('conversation', { conversationId }),
          },
        ]}
      />
      <PageTitle title={conversation.title || 'Chi tiết cuộc trò chuyện'}>
        <Link to={adminAddresses.conversations} className={buttonClass('secondary')}>
          <ArrowLeft aria-hidden className="size-5" /> Quay lại
        </Link>
      </PageTitle>
      <ConversationCard conversation={conversation} />
      <TabBar tabs={tabs} value={tab} onChange={setTab}>
        {tab === 'messages' ? (
          <MessagesTab
            conversationId={conversationId}
            conversation={conversation}
            messages={messages}
            list={toEditableList(loadedConversation, 'messages')}
            voices={voices}
            onVoicesChange={setVoices}
            showError={showError}
          />
        ) : (
          <HintsTab
            conversationId={conversationId}
            conversation={conversation}
            messages={messages}
            hints={hints}
            list={toEditableList(loadedConversation, 'hints')}
            showError={showError}
          />
        )}
      </TabBar>
    </>,
  )
}

const ConversationCard = ({ conversation }: { conversation: Conversation }) => (
  <DetailCard title={conversation.title} className="mb-5">
    <p className="mb-4 whitespace-pre-line">{conversation.description || 'Không có mô tả'}</p>
    <DetailValues
      values={[
        ['Vai trò A:', conversation.role_a_name || 'App'],
        ['Vai trò B:', conversation.role_b_name || 'User'],
        ['Thứ tự:', conversation.order],
        [
          'Trạng thái:',
          <ActiveBadge
            key="active"
            isActive={conversation.is_active}
            on="Kích hoạt"
            off="Vô hiệu"
          />,
        ],
      ]}
    />
    {conversation.thumbnail && (
      <img
        src={apiStorageUrl(conversation.thumbnail)}
        alt={conversation.title}
        className="mt-4 max-h-60 rounded-xl"
      />
    )}
  </DetailCard>
)
