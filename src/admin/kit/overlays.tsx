import { LoaderCircle, TriangleAlert } from 'lucide-react'
import {
  Fragment,
  type ReactNode,
  use,
  useCallback,
  useLayoutEffect,
  useReducer,
  useState,
} from 'react'
import { ignoreNotFound, mayHaveSucceeded } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button, type ButtonLook } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Notice } from '@/ui/Notice'
import { toast } from '@/ui/toast'
import type { EditableList, WithId } from './editableList'
import { refreshAfterFailure, isGone, createSaveHandler, applyRowChange } from './listChanges'
import { describeFailure, getLostResponseWarning, getReason, mayBeSavedText } from './failures'
import type { Opening } from './opening'
import { FormContext } from './formContext'
import { LatestRow } from './latestRow'
import type { useSelection } from './useSelection'

const widths = {
  small: 'md:w-1/2 lg:w-1/3',
  medium: 'md:w-2/3 lg:w-1/2',
  large: 'md:w-4/5 lg:w-3/4 xl:w-2/3',
  full: 'md:w-11/12 lg:w-5/6',
}

/** Counts the saves of a dialog's content, because a list and a form in it can save at the same time. */
const countSaves = (count: number, isSaving: boolean) => count + (isSaving ? 1 : -1)

interface ModalProps {
  isOpen: boolean
  onClose?: () => void
  /** Another name for `onClose`. If both are given, only `onClose` is called. */
  closeModal?: () => void
  title: ReactNode
  size?: keyof typeof widths
  /** While true, nothing closes the dialog, because a request is running. */
  isBusy?: boolean
  /** Whether the form in the dialog edits an existing record. */
  isEdit?: boolean
  /** Allows closing the dialog while its form saves, for requests that can take minutes. */
  canLeave?: boolean
  /** Reloads the data that the form changes. Called after a lost response. */
  reload?: () => void
  children: ReactNode
}

/**
 * The dialog for forms and details. Escape and clicks outside don't close it, so that nobody loses input
 * by accident.
 */
export function Modal({
  isOpen,
  closeModal,
  onClose = closeModal, // two names for the same function
  title,
  size = 'medium',
  isBusy,
  isEdit,
  canLeave,
  reload,
  children,
}: ModalProps) {
  const [runningSaves, setSaving] = useReducer(countSaves, 0)
  const isLocked = isBusy || (runningSaves > 0 && !canLeave)
  return (
    <FormContext value={{ title, isEdit, canLeave, setSaving, isLocked, reload }}>
      <Dialog
        open={isOpen}
        isBusy={isLocked}
        title={title}
        width={widths[size]}
        dismissable={false}
        onClose={() => onClose?.()}
      >
        {children}
      </Dialog>
    </FormContext>
  )
}

interface RecordDialogProps<T> {
  /** The opening from `useOpening`. The dialog is closed if there is none. */
  opening: Opening<T> | null
  title: ReactNode | ((record: T) => ReactNode)
  size?: ModalProps['size']
  isBusy?: boolean
  isEdit?: boolean
  canLeave?: boolean
  reload?: () => void
  /** Renders the content, which mounts again for each opening. */
  children: (opening: Opening<T>) => ReactNode
}

/** A dialog about a record. To change the rows of a list, use `EditDialog` or `DeleteDialog`. */
export const RecordDialog = <T,>({
  opening,
  title,
  children,
  ...modalProps
}: RecordDialogProps<T>) =>
  opening && (
    <Modal
      isOpen
      title={typeof title === 'function' ? title(opening.record) : title}
      onClose={opening.close}
      {...modalProps}
    >
      <Fragment key={opening.key}>{children(opening)}</Fragment>
    </Modal>
  )

interface EditedRowProps<Row extends WithId, EditedRow> {
  opening: Opening<EditedRow> | null
  /** The list that contains the record, or gets the new one. */
  list: EditableList<Row>
  /** Renders the form, which must call `onSaved` with the saved fields. */
  children: (
    form: Opening<EditedRow> & { onSaved: ReturnType<typeof createSaveHandler<Row>> },
  ) => ReactNode
}

const RowForm = <Row extends WithId, EditedRow extends Row | null | undefined>({
  opening,
  list,
  children,
}: EditedRowProps<Row, EditedRow> & { opening: Opening<EditedRow> }) => (
  <LatestRow record={opening.record} list={list}>
    {(record) => children({ ...opening, record, onSaved: createSaveHandler(list, opening) })}
  </LatestRow>
)

/** A dialog that creates or edits a row, and then shows the change in the list. */
export const EditDialog = <Row extends WithId, EditedRow extends Row | null | undefined>({
  list,
  children,
  ...dialog
}: EditedRowProps<Row, EditedRow> &
  Omit<RecordDialogProps<EditedRow>, 'children' | 'isEdit' | 'reload'>) => (
  <RecordDialog {...dialog} isEdit={Boolean(dialog.opening?.record)} reload={list.refreshSilently}>
    {(opening) => (
      <RowForm opening={opening} list={list}>
        {children}
      </RowForm>
    )}
  </RecordDialog>
)

interface EditPlaceProps<Row extends WithId, EditedRow> extends EditedRowProps<Row, EditedRow> {
  /** The title in the form's `FormContext`. */
  title?: string
}

/**
 * Like `EditDialog`, for a form inside the page. While `opening.isSaving` is true, the page must
 * disable the buttons that open another record. If a `FormContext` surrounds the form, its `setSaving`
 * is called, too, so that nothing closes the surrounding dialog or page section.
 */
export const EditPlace = <Row extends WithId, EditedRow extends Row | null | undefined>({
  opening,
  ...place
}: EditPlaceProps<Row, EditedRow>) =>
  opening && <OpenedForm key={opening.key} opening={opening} {...place} />

function OpenedForm<Row extends WithId, EditedRow extends Row | null | undefined>({
  opening,
  list,
  title,
  children,
}: EditPlaceProps<Row, EditedRow> & { opening: Opening<EditedRow> }) {
  const { setSaving, record } = opening
  const setOuterFormSaving = use(FormContext)?.setSaving
  const setBothSaving = useCallback(
    (isSaving: boolean) => {
      setSaving(isSaving)
      setOuterFormSaving?.(isSaving) // keeps a surrounding dialog open, too
    },
    [setSaving, setOuterFormSaving],
  )
  return (
    <FormContext
      value={{
        title,
        isEdit: Boolean(record),
        setSaving: setBothSaving,
        reload: list.refreshSilently,
      }}
    >
      <RowForm opening={opening} list={list}>
        {children}
      </RowForm>
    </FormContext>
  )
}

interface ConfirmDialogProps<T> {
  opening: Opening<T> | null
  title: string
  message: (record: T) => ReactNode
  /** Text of the button that runs the action. */
  confirm?: ReactNode
  /** Style of the button that runs the action. The default is the style for deletions. */
  look?: ButtonLook
  action: (record: T) => Promise<unknown>
  /** Says that the action has failed. The dialog adds the reason, or the toast does if the dialog closes. */
  errorText: string | ((failure: unknown) => string)
  /** Shows the error text on the page instead of in a toast. With `closesAnyway`, it must add the reason. */
  showError?: (text: string, failure: unknown) => void
  onDone: (record: T) => void
  /** Reloads the data that the action changes. Called after a lost response or if the record was deleted. */
  reloadAfterFailure: () => void
  /** Handles a failure instead of `refreshAfterFailure`. */
  handleFailure?: typeof refreshAfterFailure
  /** Closes the dialog after a failure, too. */
  closesAnyway?: boolean
  /**
   * Allows closing the dialog while the action runs, because its request can take minutes. The page
   * then reports the result itself.
   */
  canLeave?: boolean
}

/** Asks for a confirmation, runs the action and closes the dialog. */
export const ConfirmDialog = <T,>({ opening, ...question }: ConfirmDialogProps<T>) =>
  opening && <Question key={opening.key} opening={opening} {...question} />

function Question<T>({
  opening: { record, close },
  title,
  message,
  confirm = 'Xác nhận xóa',
  look = 'danger',
  action,
  errorText,
  showError,
  onDone,
  reloadAfterFailure,
  handleFailure = refreshAfterFailure,
  closesAnyway,
  canLeave,
}: ConfirmDialogProps<T> & { opening: Opening<T> }) {
  const [reason, setReason] = useState('')
  const [run, busy] = useAction(async () => {
    if (reason) toast.dismissAll() // the text about the first try is no longer true
    setReason('')
    try {
      await action(record)
    } catch (failure) {
      const text = typeof errorText === 'string' ? errorText : errorText(failure)
      const isClosing = closesAnyway || isGone(failure)
      if (showError) showError(text, failure)
      else toast.error(text, isClosing ? getReason(text, failure) : undefined)
      setReason(mayHaveSucceeded(failure) ? mayBeSavedText : describeFailure(failure, text))
      // The service function has already logged the failure.
      handleFailure(failure, reloadAfterFailure)
      if (isClosing) close()
      return
    }
    close()
    onDone(record)
  })
  const isLocked = busy && !canLeave
  return (
    <Dialog
      open
      title={title}
      isBusy={isLocked}
      onClose={close}
      footer={
        <>
          <Button look="secondary" disabled={isLocked} onClick={close}>
            Hủy
          </Button>
          <Button look={look} disabled={busy} onClick={run}>
            {busy && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
            {confirm}
          </Button>
        </>
      }
    >
      <div className="flex items-start gap-3">
        <TriangleAlert aria-hidden className="size-7 shrink-0 text-red-700" />
        <div inert={busy} className="min-w-0 break-words">
          {message(record)}
          {reason && (
            <div className="mt-3">
              <Notice kind="error">{reason}</Notice>
            </div>
          )}
        </div>
      </div>
    </Dialog>
  )
}

interface DeleteDialogProps<Row> extends Omit<
  ConfirmDialogProps<Row>,
  'action' | 'onDone' | 'reloadAfterFailure'
> {
  /** The list that contains the record. */
  list: Pick<EditableList<Row>, 'setRows' | 'reload' | 'refreshSilently'>
  remove: (record: Row) => Promise<unknown>
  /** Called after the row has been removed from the list. */
  onDeleted?: (record: Row) => void
}

/**
 * Asks for a confirmation, deletes a record and removes its row from the list. A record that no longer exists
 * counts as deleted.
 */
export const DeleteDialog = <Row extends WithId>({
  list,
  remove,
  onDeleted,
  ...question
}: DeleteDialogProps<Row>) => (
  <ConfirmDialog
    {...question}
    action={(record) => remove(record).catch(ignoreNotFound(undefined))}
    reloadAfterFailure={list.refreshSilently}
    onDone={(record) => {
      applyRowChange(list, [record.id], 'deleted')
      onDeleted?.(record)
    }}
  />
)

interface BulkDeleteDialogProps<Row extends WithId> extends Pick<
  ConfirmDialogProps<null>,
  'opening' | 'title' | 'errorText'
> {
  message: (count: number) => string
  selection: Pick<ReturnType<typeof useSelection<Row>>, 'chosen' | 'deselect' | 'handleRefusal'>
  list: DeleteDialogProps<Row>['list']
  remove: (ids: number[]) => Promise<unknown>
  onDeleted: (count: number) => void
}

/** Asks for a confirmation, deletes all selected records and removes their rows from the list. */
export function BulkDeleteDialog<Row extends WithId>({
  opening,
  message,
  selection: { chosen, deselect, handleRefusal },
  list,
  remove,
  onDeleted,
  ...question
}: BulkDeleteDialogProps<Row>) {
  const isEmpty = chosen.length === 0
  // The reload after a lost response deselects the records that the request has deleted.
  useLayoutEffect(() => {
    if (isEmpty) opening?.close()
  }, [isEmpty, opening])
  return (
    <ConfirmDialog
      {...question}
      opening={opening}
      message={() => message(chosen.length)}
      action={() => remove(chosen)}
      // The dialog closes if the lost request has deleted the records, so the toast also gives the warning.
      showError={(text, failure) => toast.error(text, getLostResponseWarning(failure))}
      handleFailure={handleRefusal}
      reloadAfterFailure={list.refreshSilently}
      onDone={() => {
        onDeleted(chosen.length)
        applyRowChange(list, chosen, 'deleted')
        deselect(chosen)
      }}
    />
  )
}
