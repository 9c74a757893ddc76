import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { useLeave } from '@/learner/activity-kit/leaving'
import { useBackButton } from '@/ui/backButton'
import { Dialog } from '@/ui/Dialog'
import { type Conversation, getRoleNames } from './service'
import type { Role } from './useRolePlay'

interface Props {
  conversation: Conversation
  isOpen: boolean
  onChoose: (role: Role) => void
}

/** Asks which role the learner plays. The dialog can't be closed without a choice. */
export function RoleChoice({ conversation, isOpen, onChoose }: Props) {
  const { t } = useTranslation()
  const leave = useLeave()
  // The dialog ignores the press, because it can't be closed. Nothing is lost here, so leave the lesson.
  useBackButton(isOpen, () => leave(addresses.lessons))
  const text = (key: string) => t(`standardPages:conversation.${key}`)
  const names = getRoleNames(conversation)
  const roles = [
    { role: 'a', name: names.a || text('roleALabel'), textKey: 'starter' },
    { role: 'b', name: names.b || text('roleBLabel'), textKey: 'responder' },
  ] as const
  return (
    <Dialog open={isOpen} title={text('chooseRole')} width="max-w-xl">
      <p className="mb-4 text-slate-600">{text('selectCharacter')}</p>
      <div className="grid gap-3 sm:grid-cols-2">
        {roles.map(({ role, name, textKey }) => (
          <button
            key={role}
            type="button"
            className="space-y-2 rounded-2xl border border-line p-4 text-center hover:border-brand hover:bg-orange-50"
            onClick={() => onChoose(role)}
          >
            <span className="block text-lg font-semibold">{name}</span>
            <span className="inline-block rounded-full bg-orange-100 px-3 py-0.5 text-sm text-ink">
              {text(textKey)}
            </span>
            <span className="block text-sm text-slate-600">{text(`${textKey}Description`)}</span>
          </button>
        ))}
      </div>
    </Dialog>
  )
}
