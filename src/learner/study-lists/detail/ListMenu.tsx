import { Copy, EllipsisVertical, LoaderCircle, Pencil, Share2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { addressOf, addresses } from '@/addresses'
import { toArray } from '@/api/responses'
import { preferLatestRecord, statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { ActionMenu } from '@/ui/ActionMenu'
import { IconButton } from '@/ui/Button'
import { copyText } from '@/ui/copyText'
import { isDialogOpen, useNavigateIfOpen } from '@/ui/navigation'
import { ConfirmActionModal } from '../ConfirmActionModal'
import { hasValues, useListAction } from '../listAction'
import { cloneStudyList, deleteStudyList, fetchStudyLists, updateStudyList } from '../service'
import { StudyListFormModal } from '../StudyListFormModal'
import { type StudyListForm, toListForm } from '../types'
import type { StudyListPageState } from './useStudyList'

/** Loads the learner's own lists, because a new copy of a list appears there. */
const ownLists = {
  refetch: async () => toArray((await fetchStudyLists({ requireFresh: true })).data),
}

export function ListMenu(page: StudyListPageState) {
  const { t } = useTranslation()
  const navigate = useNavigateIfOpen()
  const { slug, title, is_public, can_edit } = page.list
  const [openDialog, setOpenDialog] = useState<'form' | 'question' | null>(null)
  const close = () => setOpenDialog(null)

  const [update, isUpdating] = useListAction({
    page,
    send: async (_: StudyListForm, changes: Partial<StudyListForm>) =>
      updateStudyList(slug, {
        ...toListForm(await preferLatestRecord(page.fetchWithoutShowing(), page.list)),
        ...changes,
      }),
    checkIfSavedAfterFailure: (newest, _, __, changes) => hasValues(toListForm(newest), changes),
    failureMessage: 'updateError',
    onSuccess(_, __, { image: _picture, ...fields }) {
      page.updateList(() => fields)
      close()
    },
  })
  const [clone, isCloning] = useListAction({
    page: ownLists,
    getRowsBeforeRequest: ownLists.refetch,
    send: () => cloneStudyList(slug),
    checkIfSavedAfterFailure: (lists, isNewRow) =>
      lists.find((copy) => isNewRow(copy) && copy.items_count === page.list.items?.length),
    failureMessage: (failure) =>
      t(`studyLists:${statusOf(failure) === 401 ? 'loginToClone' : 'cloneError'}`),
    onSuccess({ slug: slugOfCopy }) {
      if (!isDialogOpen()) navigate(addressOf('studyList', { slug: slugOfCopy }))
    },
  })
  const [remove, isRemoving] = useListAction({
    page,
    send: () => deleteStudyList(slug),
    checkIfSavedAfterFailure: (newest) => !newest,
    failureMessage: 'deleteError',
    onSuccess: () => navigate(addresses.studyLists),
  })
  const share = () =>
    void copyText(
      window.location.origin + addressOf('studyList', { slug }),
      t('studyLists:linkCopied'),
    )

  return (
    <>
      <span role="status" className="text-sm text-slate-600 max-sm:sr-only">
        {isCloning && t('common:cloning')}
      </span>
      <ActionMenu
        actions={[
          can_edit && {
            label: t('studyLists:edit'),
            icon: Pencil,
            onChoose: () => setOpenDialog('form'),
          },
          !isCloning && { label: t('studyLists:clone'), icon: Copy, onChoose: () => void clone() },
          is_public && { label: t('studyLists:share'), icon: Share2, onChoose: share },
          can_edit && {
            label: t('studyLists:delete'),
            icon: Trash2,
            onChoose: () => setOpenDialog('question'),
            isDanger: true,
          },
        ]}
      >
        {(button) => (
          <IconButton
            {...button}
            icon={isCloning ? LoaderCircle : EllipsisVertical}
            iconClass={isCloning ? 'size-5 animate-spin' : undefined}
            label="Actions"
          />
        )}
      </ActionMenu>
      <StudyListFormModal
        isOpen={openDialog === 'form'}
        isEditing
        initialData={page.list}
        isLoading={isUpdating}
        onSubmit={update}
        onClose={close}
      />
      <ConfirmActionModal
        isOpen={openDialog === 'question'}
        title={t('studyLists:deleteStudyList')}
        message={t('studyLists:deleteConfirm', { title })}
        loading={isRemoving}
        onConfirm={() => remove().then(close)}
        onClose={close}
      />
    </>
  )
}
