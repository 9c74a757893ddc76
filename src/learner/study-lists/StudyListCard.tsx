import { EllipsisVertical, Globe, List, Lock, Pencil, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { useTranslation } from '@/i18n'
import { ActionMenu } from '@/ui/ActionMenu'
import { IconButton } from '@/ui/Button'
import { ListPicture } from './ListPicture'
import { cardStyles, formatCreationDate, studyListAvatarColor, studyListInitials } from './looks'
import type { StudyList } from './types'

interface StudyListCardProps {
  list: StudyList
  onEdit: () => void
  onDelete: () => void
}

export function StudyListCard({ list, onEdit, onDelete }: StudyListCardProps) {
  const { t } = useTranslation()
  const { slug, title, description, image, is_public, items_count, created_at } = list
  const styles = cardStyles(list)
  const Visibility = is_public ? Globe : Lock
  return (
    <li
      className="relative flex gap-3 rounded-2xl border border-line bg-white p-4 hover:border-brand-strong"
      style={styles.card}
    >
      <ListPicture image={image} color={studyListAvatarColor(title)}>
        {studyListInitials(title)}
      </ListPicture>
      <div className="min-w-0 grow space-y-1">
        <h2 className={`truncate ${list.style ? '' : 'font-semibold'}`}>
          {/* The link covers the whole card. */}
          <Link to={addressOf('studyList', { slug })} className="after:absolute after:inset-0">
            {title}
          </Link>
        </h2>
        {description && (
          <p className="truncate" style={styles.description}>
            {description}
          </p>
        )}
        <p className="flex flex-wrap items-center gap-x-3" style={styles.counts}>
          <span className="flex items-center gap-1">
            <List aria-hidden className="size-4" /> {items_count} {t('studyLists:items')}
          </span>
          <span className="flex items-center gap-1">
            <Visibility aria-hidden className="size-4" />
            {t(is_public ? 'studyLists:public' : 'studyLists:private')}
          </span>
        </p>
        <time dateTime={created_at ?? undefined} className="block" style={styles.date}>
          {formatCreationDate(created_at)}
        </time>
      </div>
      <ActionMenu
        actions={[
          { label: t('studyLists:edit'), icon: Pencil, onChoose: onEdit },
          { label: t('studyLists:delete'), icon: Trash2, onChoose: onDelete, isDanger: true },
        ]}
      >
        {(button) => (
          <IconButton
            {...button}
            icon={EllipsisVertical}
            label={`${t('studyLists:itemActions')}: ${title ?? ''}`}
            className="-mt-2 -mr-2"
          />
        )}
      </ActionMenu>
    </li>
  )
}
