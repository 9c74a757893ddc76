import { Copy, EllipsisVertical, Pencil, Share2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { toArray } from '@/api/responses'
import { latestOrShown, statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { ActionMenu } from '@/ui/ActionMenu'
import { IconButton } from '@/ui/Button'
import { ConfirmActionModal } from '../ConfirmActionModal'
import { copyText } from '../copyText'
import { holds, useListAction } from '../listAction'
import { cloneStudyList, deleteStudyList, fetchStudyLists, updateStudyList } from '../service'
import { StudyListFormModal } from '../StudyListFormModal'
import { type StudyListForm, listFields } from '../types'
import type { OpenList } from './useStudyList'

/** The learner's own lists, where a copy of any list appears. */
const ownLists = {
  look: async () => toArray((await fetchStudyLists({ requireFresh: true })).data),
}

/** What can be done to the list as a whole. */
export function ListMenu(page: OpenList) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { slug, title, is_public, can_edit } = page.list
  const [open, setOpen] = useState<'form' | 'question' | null>(null)
  const close = () => setOpen(null)

  const [update, isUpdating] = useListAction({
    page,
    send: async (_: StudyListForm, changes: Partial<StudyListForm>) =>
      updateStudyList(slug, {
        ...listFields(await latestOrShown(page.ask(), page.list)),
        ...changes,
      }),
    find: (newest, _, __, changes) => holds(listFields(newest), changes),
    failed: 'updateError',
    done(_, __, { image: _picture, ...fields }) {
      page.change(() => fields)
      close()
    },
  })
  const [clone] = useListAction({
    page: ownLists,
    before: ownLists.look,
    send: () => cloneStudyList(slug),
    find: (lists, isNew) =>
      lists.find((copy) => isNew(copy) && copy.items_count === page.list.items?.length),
    failed: (failure) =>
      t(`studyLists:${statusOf(failure) === 401 ? 'loginToClone' : 'cloneError'}`),
    done: (copy) => void navigate(addressOf('studyList', { slug: copy.slug })),
  })
  const [remove, isRemoving] = useListAction({
    page,
    send: () => deleteStudyList(slug),
    find: (newest) => !newest,
    failed: 'deleteError',
    done: () => void navigate(addresses.studyLists),
  })
  const share = () =>
    void copyText(
      window.location.origin + addressOf('studyList', { slug }),
      t('studyLists:linkCopied'),
    )

  return (
    <>
      <ActionMenu
        actions={[
          can_edit && {
            label: t('studyLists:edit'),
            icon: Pencil,
            onChoose: () => setOpen('form'),
          },
          { label: t('studyLists:clone'), icon: Copy, onChoose: () => void clone() },
          is_public && { label: t('studyLists:share'), icon: Share2, onChoose: share },
          can_edit && {
            label: t('studyLists:delete'),
            icon: Trash2,
            onChoose: () => setOpen('question'),
            isDanger: true,
          },
        ]}
      >
        {(button) => <IconButton {...button} icon={EllipsisVertical} label="Actions" />}
      </ActionMenu>
      <StudyListFormModal
        isOpen={open === 'form'}
        isEditing
        initialData={page.list}
        isLoading={isUpdating}
        onSubmit={update}
        onClose={close}
      />
      <ConfirmActionModal
        isOpen={open === 'question'}
        title={t('studyLists:deleteStudyList')}
        message={t('studyLists:deleteConfirm', { title })}
        loading={isRemoving}
        onConfirm={() => remove().then(close)}
        onClose={close}
      />
    </>
  )
}
