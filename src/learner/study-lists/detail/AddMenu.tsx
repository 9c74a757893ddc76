import { ChevronDown, Plus, Sparkles, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { ActionMenu } from '@/ui/ActionMenu'
import { Button } from '@/ui/Button'
import { hasItem, useListAction } from '../listAction'
import { addStudyListItem } from '../service'
import type { StudyListItemForm } from '../types'
import { initialPromptData } from './prompt'
import { StudyListImportModal } from './StudyListImportModal'
import { StudyListItemFormModal } from './StudyListItemFormModal'
import { StudyListPromptModal } from './StudyListPromptModal'
import type { StudyListPageState } from './useStudyList'

export function AddMenu(page: StudyListPageState) {
  const { t } = useTranslation()
  const [openDialog, setOpenDialog] = useState<'item' | 'import' | 'prompt' | null>(null)
  const [promptData, setPromptData] = useState(initialPromptData)
  const close = () => setOpenDialog(null)
  const [add, isAdding] = useListAction({
    page,
    send: (item: StudyListItemForm) => addStudyListItem(page.list.slug, item),
    getRowsBeforeRequest: () => page.list.items,
    retryResetKey: openDialog === 'item',
    checkIfSavedAfterFailure: (list, isNewRow, item) =>
      hasItem(list?.items?.filter(isNewRow), item),
    failureMessage: 'addItemError',
    onSuccess(_, item) {
      page.updateList(({ items }) => {
        const currentItems = items ?? []
        return {
          // After a lost response, the list has already been reloaded and contains the new item.
          items: hasItem(currentItems, item)
            ? currentItems
            : [...currentItems, { ...item, id: -Date.now() }],
        }
      })
      page.refreshSilently()
      close()
    },
  })
  return (
    <>
      <ActionMenu
        align="left"
        actions={[
          { label: t('studyLists:add'), icon: Plus, onChoose: () => setOpenDialog('item') },
          { label: t('studyLists:import'), icon: Upload, onChoose: () => setOpenDialog('import') },
          {
            label: t('studyLists:promptGeneration.generatePrompt'),
            icon: Sparkles,
            onChoose: () => setOpenDialog('prompt'),
          },
        ]}
      >
        {(button) => (
          <Button look="secondary" {...button}>
            <Plus aria-hidden className="size-5" /> {t('studyLists:add')}
            <ChevronDown
              aria-hidden
              className={`size-4 transition-transform ${button['aria-expanded'] ? 'rotate-180' : ''}`}
            />
          </Button>
        )}
      </ActionMenu>
      <StudyListItemFormModal
        isOpen={openDialog === 'item'}
        loading={isAdding}
        onSave={add}
        onClose={close}
      />
      <StudyListImportModal isOpen={openDialog === 'import'} page={page} onClose={close} />
      <StudyListPromptModal
        isOpen={openDialog === 'prompt'}
        promptData={promptData}
        setPromptData={setPromptData}
        onClose={close}
      />
    </>
  )
}
