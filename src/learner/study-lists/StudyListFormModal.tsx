import { LoaderCircle } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { useEditedFields } from '@/ui/useEditedFields'
import { Dialog } from '@/ui/Dialog'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { checkFileOrShowError, copyFile, useFileReader } from './chosenFile'
import { StyleSection } from './StyleSection'
import { type StudyList, type StudyListForm, toListForm } from './types'

interface StudyListFormModalProps {
  isOpen: boolean
  onClose: () => void
  /** `list` contains all fields, `changes` only the edited ones. */
  onSubmit: (list: StudyListForm, changes: Partial<StudyListForm>) => unknown
  /** The list may be reloaded while the form is open. Fields that the learner hasn't edited then show the new values. */
  initialData?: Partial<StudyList>
  isEditing?: boolean
  isLoading?: boolean
}

/** Creates a list or edits its title and style. The parent component closes the dialog. */
export function StudyListFormModal({ isOpen, ...form }: StudyListFormModalProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      open={isOpen}
      title={t(form.isEditing ? 'studyLists:edit' : 'studyLists:createNew')}
      closeLabel={t('common:close')}
      width="max-w-2xl"
      dismissable={false}
      isBusy={form.isLoading}
      onClose={form.onClose}
    >
      <ListForm {...form} />
    </Dialog>
  )
}

function ListForm({
  onClose,
  onSubmit,
  initialData,
  isEditing = false,
  isLoading = false,
}: Omit<StudyListFormModalProps, 'isOpen'>) {
  const { t } = useTranslation()
  const { values: list, changes, change } = useEditedFields(toListForm(initialData))
  const { read, isReading } = useFileReader()

  const chooseImage = (image: File | null) => {
    const errorKeys = { wrongType: 'invalidImageType', tooLarge: 'imageTooLarge' }
    if (!image || checkFileOrShowError(image, image.type.startsWith('image/'), errorKeys))
      void read(copyFile(image), (copy) => change({ image: copy }))
  }
  const submit = () => {
    if (!list.title.trim()) return toast.error(t('studyLists:titleRequired'))
    return onSubmit(list, changes)
  }
  return (
    <Form onSubmit={submit} className="space-y-4">
      <fieldset disabled={isLoading} className="space-y-4">
        <div className="grid gap-4 sm:grid-cols-[2fr_1fr]">
          <div className="space-y-4">
            <TextField
              label={t('studyLists:form.title')}
              hasRequiredMark
              required
              placeholder={t('studyLists:form.titlePlaceholder')}
              value={list.title}
              onChange={(title) => change({ title })}
            />
            <TextArea
              label={t('studyLists:form.description')}
              rows={2}
              placeholder={t('studyLists:form.descriptionPlaceholder')}
              value={list.description}
              onChange={(description) => change({ description })}
            />
          </div>
          <FileField
            label={t('studyLists:form.image')}
            kind="image"
            value={list.image}
            onChange={chooseImage}
            choose={<span lang="en">Upload</span>}
            remove={t('studyLists:delete')}
          />
        </div>
        <CheckboxField
          label={t('studyLists:form.makePublic')}
          checked={list.is_public}
          onChange={(is_public) => change({ is_public })}
        />
        <StyleSection value={list.style} onChange={(style) => change({ style })} />
      </fieldset>
      {/* Outside the fieldset, because disabling the fieldset would take the focus from the save button. */}
      <div className="flex justify-end gap-3">
        <Button look="secondary" disabled={isLoading} onClick={onClose}>
          {t('common:cancel')}
        </Button>
        <Button type="submit" disabled={isLoading || isReading}>
          {isLoading && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
          {t(isEditing ? 'common:save' : isLoading ? 'common:creating' : 'common:create')}
        </Button>
      </div>
    </Form>
  )
}
