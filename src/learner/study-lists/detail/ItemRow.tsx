import { ArrowDown, ArrowUp, EllipsisVertical, Image, Pencil, Trash2, Volume2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { ActionMenu } from '@/ui/ActionMenu'
import { IconButton } from '@/ui/Button'
import type { StudyListItem } from '../types'

interface ItemRowProps {
  item: StudyListItem
  dragHandle: ReactNode
  onPlay: (audio: string) => void
  /** False for users who may not edit the list. The first item can't move up, the last one can't move down. */
  ownerActions:
    | false
    | {
        onEdit: () => void
        onRemove: () => void
        onMoveUp: false | (() => void)
        onMoveDown: false | (() => void)
      }
}

export function ItemRow({ item, dragHandle, onPlay, ownerActions }: ItemRowProps) {
  const { t } = useTranslation()
  const { name, ipa, meaning, note, image, audio } = item
  return (
    <div className="flex items-center gap-2 p-3 sm:gap-3">
      {dragHandle}
      {image ? (
        <img
          src={image}
          alt=""
          loading="lazy"
          className="size-16 shrink-0 rounded-lg object-cover"
        />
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
          data-fast-presses="all"
          onClick={() => onPlay(audio)}
        />
      )}
      {ownerActions && (
        <ActionMenu
          actions={[
            { label: t('studyLists:editItem'), icon: Pencil, onChoose: ownerActions.onEdit },
            ownerActions.onMoveUp && {
              label: t('studyLists:moveUp'),
              icon: ArrowUp,
              onChoose: ownerActions.onMoveUp,
            },
            ownerActions.onMoveDown && {
              label: t('studyLists:moveDown'),
              icon: ArrowDown,
              onChoose: ownerActions.onMoveDown,
            },
            {
              label: t('studyLists:removeItem'),
              icon: Trash2,
              onChoose: ownerActions.onRemove,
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
