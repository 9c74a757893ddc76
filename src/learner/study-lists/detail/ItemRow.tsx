import { ArrowDown, ArrowUp, EllipsisVertical, Image, Pencil, Trash2, Volume2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { ActionMenu } from '@/ui/ActionMenu'
import { IconButton } from '@/ui/Button'
import type { StudyListItem } from '../types'

interface ItemRowProps {
  item: StudyListItem
  /** Where a drag begins. */
  handle?: ReactNode
  onPlay: (audio: string) => void
  /** What the list's owner can do; an item at an end can't move on. */
  edits:
    | false
    | {
        onEdit: () => void
        onRemove: () => void
        onMoveUp: false | (() => void)
        onMoveDown: false | (() => void)
      }
}

export function ItemRow({ item, handle, onPlay, edits }: ItemRowProps) {
  const { t } = useTranslation()
  const { name, ipa, meaning, note, image, audio } = item
  return (
    <div className="flex items-center gap-2 p-3 sm:gap-3">
      {handle}
      {image ? (
        <img src={image} alt="" className="size-16 shrink-0 rounded-lg object-cover" />
      ) : (
        <span className="grid size-16 shrink-0 place-items-center rounded-lg bg-slate-100 text-slate-500 max-sm:hidden">
          <Image aria-hidden className="size-6" />
        </span>
      )}
      <div className="min-w-0 grow wrap-anywhere">
        <p lang="en" title={name ?? undefined} className="font-semibold sm:truncate">
          {name}
        </p>
        {ipa && (
          <p lang="en" className="text-sm text-slate-600">
            {formatIpa(ipa)}
          </p>
        )}
        <p className="text-green-800">{meaning}</p>
        {note && <p className="text-sm text-slate-600">{note}</p>}
      </div>
      {audio && (
        <IconButton
          icon={Volume2}
          label={t('studyLists:playAudio')}
          onClick={() => onPlay(audio)}
        />
      )}
      {edits && (
        <ActionMenu
          actions={[
            { label: t('studyLists:editItem'), icon: Pencil, onChoose: edits.onEdit },
            edits.onMoveUp && {
              label: t('studyLists:moveUp'),
              icon: ArrowUp,
              onChoose: edits.onMoveUp,
            },
            edits.onMoveDown && {
              label: t('studyLists:moveDown'),
              icon: ArrowDown,
              onChoose: edits.onMoveDown,
            },
            {
              label: t('studyLists:removeItem'),
              icon: Trash2,
              onChoose: edits.onRemove,
              isDanger: true,
            },
          ]}
        >
          {(button) => (
            <IconButton {...button} icon={EllipsisVertical} label={t('studyLists:itemActions')} />
          )}
        </ActionMenu>
      )}
    </div>
  )
}
