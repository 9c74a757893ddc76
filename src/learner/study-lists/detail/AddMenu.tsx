import { ChevronDown, Plus, Sparkles, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { ActionMenu } from '@/ui/ActionMenu'
import { Button } from '@/ui/Button'
import { hasItem, useListAction } from '../listAction'
import { addStudyListItem } from '../service'
import type { StudyListItemForm } from '../types'
import { firstPromptData } from './prompt'
import { StudyListImportModal } from './StudyListImportModal'
import { StudyListItemFormModal } from './StudyListItemFormModal'
import { StudyListPromptModal } from './StudyListPromptModal'
import type { OpenList } from './useStudyList'

/** The ways to fill the list. */
export function AddMenu(page: OpenList) {
  const { t } = useTranslation()
  const [open, setOpen] = useState<'item' | 'import' | 'prompt' | null>(null)
  const [promptData, setPromptData] = useState(firstPromptData)
  const close = () => setOpen(null)
  const [add, isAdding] = useListAction({
    page,
    send: (item: StudyListItemForm) => addStudyListItem(page.list.slug, item),
    before: () => page.list.items,
    isOpen: open === 'item',
    find: (list, isNew, item) => hasItem(list?.items?.filter(isNew), item),
    failed: 'addItemError',
    done(_, item) {
      page.change(({ items }) => {
        const known = items ?? []
        return {
          items: hasItem(known, item) ? known : [...known, { ...item, id: -Date.now() }],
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
          { label: t('studyLists:add'), icon: Plus, onChoose: () => setOpen('item') },
          { label: t('studyLists:import'), icon: Upload, onChoose: () => setOpen('import') },
          {
            label: t('studyLists:promptGeneration.generatePrompt'),
            icon: Sparkles,
            onChoose: () => setOpen('prompt'),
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
        isOpen={open === 'item'}
        loading={isAdding}
        onSave={add}
        onClose={close}
      />
      <StudyListImportModal isOpen={open === 'import'} page={page} onClose={close} />
      <StudyListPromptModal
        isOpen={open === 'prompt'}
        promptData={promptData}
        setPromptData={setPromptData}
        onClose={close}
      />
    </>
  )
}
