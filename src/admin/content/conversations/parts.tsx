import { Badge } from '@/admin/kit/parts'
import type { Conversation, ConversationMessage } from '@/admin/records/conversation/types'

interface RoleBadgeProps {
  conversation: Conversation
  role: ConversationMessage['role']
}

/** Shows the name of the role that speaks a message. */
export const RoleBadge = ({ conversation, role }: RoleBadgeProps) =>
  role === 'a' ? (
    <Badge tone="blue">{conversation.role_a_name || 'A'}</Badge>
  ) : (
    <Badge tone="green">{conversation.role_b_name || 'B'}</Badge>
  )
