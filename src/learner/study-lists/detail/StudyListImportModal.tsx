import { LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { joinImportErrors } from '@/api/importErrors'
import { serverMessage } from '@/api/request'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { ChoiceBar } from '@/ui/ChoiceBar'
import { Dialog } from '@/ui/Dialog'
import { DropZone } from '@/ui/DropZone'
import { TextArea } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { isSameText, useListAction } from '../listAction'
import { importStudyListExcel, importStudyListJson } from '../service'
import type { StudyListItem } from '../types'
import type { StudyListPageState } from './useStudyList'

type ImportKind = 'json' | 'excel' | 'text'

const kinds: { value: ImportKind; label: string }[] = [
  { value: 'json', label: 'JSON' },
  { value: 'excel', label: 'Excel/CSV' },
  { value: 'text', label: 'Bulk Text' },
]
const acceptedFiles = { json: '.json', excel: '.xlsx,.xls,.csv' }
const maxFileSize = { json: 2_097_152, excel: 5_242_880 }

const example = `mundane | tầm thường, đơn điệu | /mʌnˈdeɪn/ | 1
meticulous | tỉ mỉ, cẩn thận | /məˈtɪkjələs/ | 2`

/** Returns whether the imported text contains the item's name: in quotes (JSON), or at the start of a line. */
const isItemInText = (text: string, { name }: StudyListItem) =>
  Boolean(name) &&
  (text.includes(JSON.stringify(name)) ||
    text.split('\n').some((line) => isSameText(name, line.split('|')[0])))

interface StudyListImportModalProps {
  isOpen: boolean
  onClose: () => void
  page: StudyListPageState
}

/** Uploads a file or pasted lines. The server creates items from them. */
export function StudyListImportModal({ isOpen, onClose, page }: StudyListImportModalProps) {
  const { t } = useTranslation()
  const { slug, items } = page.list
  const [importItems, isImporting] = useListAction({
    page,
    async send(source: File | string, kind: ImportKind) {
      const response = await (kind === 'json'
        ? importStudyListJson(slug, source as File)
        : importStudyListExcel(slug, source)) // also accepts pasted text
      // Don't show the message as a success if nothing was added.
      return response.data?.imported_count === 0 ? { ...response, message: null } : response
    },
    getRowsBeforeRequest: () => items,
    retryResetKey: isOpen,
    async checkIfSavedAfterFailure(reloadedList, isNewRow, source, kind) {
      if (kind === 'excel') return 'unknown' // the client can't read spreadsheets
      const text = typeof source === 'string' ? source : await source.text()
      const newItems = reloadedList?.items?.filter(isNewRow) ?? []
      const imported_count = newItems.filter((item) => isItemInText(text, item)).length
      const lostResponse = { imported_count, skipped_count: 0 }
      return imported_count > 0 && lostResponse
    },
    failureMessage: (failure) => serverMessage(failure) ?? t('studyLists:formImport.importError'),
    onSuccess({ errors, imported_count: imported, skipped_count: skipped }) {
      const isNothingImported = imported === 0
      if (errors?.length || isNothingImported) {
        const text = t('studyLists:formImport.partialImport', { imported, skipped })
        toast.warning(text, joinImportErrors(errors))
      }
      if (isNothingImported) return // the learner can correct the text and try again
      onClose()
      page.reload()
    },
  })
  return (
    <Dialog
      open={isOpen}
      title={t('studyLists:formImport.title')}
      closeLabel={t('common:close')}
      width="max-w-xl"
      dismissable={false}
      isBusy={isImporting}
      onClose={onClose}
    >
      <ImportForm loading={isImporting} onImport={importItems} onClose={onClose} />
    </Dialog>
  )
}

interface ImportFormProps {
  loading: boolean
  onImport: (source: File | string, kind: ImportKind) => Promise<void>
  onClose: () => void
}

function ImportForm({ loading, onImport, onClose }: ImportFormProps) {
  const { t } = useTranslation()
  const text = (key: string) => t(`studyLists:formImport.${key}`)
  const [kind, setKind] = useState<ImportKind>('json')
  const [file, setFile] = useState<File | null>(null)
  const [lines, setLines] = useState('')
  const source = kind === 'text' ? lines.trim() && lines : file

  const chooseFile = (newFile: File | null) => {
    if (!newFile) return
    const extension = newFile.name.split('.').at(-1)!.toLowerCase()
    if (!/^(json|xlsx?|csv)$/.test(extension)) return window.alert(text('invalidFileType'))
    // Check the limit of the currently selected kind. The kind of the new file is selected only afterwards.
    if (newFile.size > maxFileSize[kind === 'json' ? 'json' : 'excel']) {
      return window.alert(text('fileTooLarge'))
    }
    setFile(newFile)
    setKind(extension === 'json' ? 'json' : 'excel')
  }
  return (
    <div className="space-y-4">
      <fieldset disabled={loading}>
        <legend className="mb-2 font-medium">{text('selectType')}</legend>
        <ChoiceBar label={text('selectType')} choices={kinds} value={kind} onChange={setKind} />
      </fieldset>
      {kind === 'text' ? (
        <div>
          <TextArea
            label={text('pasteContent')}
            rows={8}
            disabled={loading}
            placeholder={example}
            value={lines}
            onChange={setLines}
          />
          <p className="mt-1 text-sm text-slate-600">
            {lines.split('\n').filter((line) => line.trim()).length} lines
          </p>
        </div>
      ) : (
        <DropZone
          label={text('selectFile')}
          file={file}
          onFile={chooseFile}
          accept={acceptedFiles[kind]}
          text={text('dragAndDrop')}
          button={text('selectFile')}
          disabled={loading}
          decimals={1}
        />
      )}
      <section className="rounded-xl bg-slate-100 p-4 text-sm">
        <h3 className="font-semibold">{text(`${kind}Format`)}</h3>
        <p>{text(`${kind}Requirements`)}</p>
      </section>
      <div className="flex justify-end gap-3">
        <Button look="secondary" disabled={loading} onClick={onClose}>
          {t('common:cancel')}
        </Button>
        <Button disabled={loading || !source} onClick={() => void onImport(source!, kind)}>
          {loading && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
          {text('import')}
        </Button>
      </div>
    </div>
  )
}
