import { TriangleAlert } from 'lucide-react'
import { Fragment, type ReactNode, use, useCallback, useState } from 'react'
import { useAction } from '@/ui/action'
import { Button, type ButtonLook } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import {
  type EditableRows,
  type Opening,
  type WithId,
  refreshAfterFailure,
  isGone,
  createSaveHandler,
  applyRowChange,
} from './actions'
import { FormFrame } from './useRecordForm'

const widths = {
  small: 'md:w-1/2 lg:w-1/3',
  medium: 'md:w-2/3 lg:w-1/2',
  large: 'md:w-4/5 lg:w-3/4 xl:w-2/3',
  full: 'md:w-11/12 lg:w-5/6',
}

interface ModalProps {
  isOpen: boolean
  onClose?: () => void
  /** Used in place of `onClose` when that is not given. */
  closeModal?: () => void
  title?: ReactNode
  size?: keyof typeof widths
  /** A request runs: nothing closes it until that is done. */
  isBusy?: boolean
  /** Its form edits an existing record. */
  isEdit?: boolean
  /** For work that can take minutes: the dialog may be closed while its form saves. */
  canLeave?: boolean
  /** Loads again what a form in it changes, when nobody knows whether it did. */
  reload?: () => void
  children: ReactNode
}

/**
 * The frame of create, edit and detail forms. Only its close button asks for closing, so that a slip of the hand loses
 * no input.
 */
export function Modal({
  isOpen,
  onClose,
  closeModal,
  title,
  size = 'medium',
  isBusy,
  isEdit,
  canLeave,
  reload,
  children,
}: ModalProps) {
  const [isSaving, hold] = useState(false)
  return (
    <FormFrame value={{ isEdit, canLeave, hold, reload }}>
      <Dialog
        open={isOpen}
        isBusy={isBusy || (isSaving && !canLeave)}
        title={title}
        width={widths[size]}
        dismissable={false}
        onClose={() => (onClose ?? closeModal)?.()}
      >
        {children}
      </Dialog>
    </FormFrame>
  )
}

interface RecordDialogProps<T> {
  /** What `useOpening` holds; nothing shows while it is closed. */
  opening: Opening<T> | null
  title?: ReactNode | ((record: T) => ReactNode)
  size?: ModalProps['size']
  isBusy?: boolean
  isEdit?: boolean
  canLeave?: boolean
  reload?: () => void
  /** The form. It starts afresh with each opening. */
  children: (opening: Opening<T>) => ReactNode
}

/** The dialog of anything about a record. `EditDialog` and `DeleteDialog` change the rows of a page. */
export const RecordDialog = <T,>({ opening, title, children, ...frame }: RecordDialogProps<T>) =>
  opening && (
    <Modal
      isOpen
      title={typeof title === 'function' ? title(opening.record) : title}
      onClose={opening.close}
      {...frame}
    >
      <Fragment key={opening.key}>{children(opening)}</Fragment>
    </Modal>
  )

interface EditedRowProps<Row extends WithId, T> {
  opening: Opening<T> | null
  /** Where the record stands, or a new one will. */
  rows: EditableRows<Row>
  /** The form ends its save with `onSaved`, and hands it what the server has taken. */
  children: (form: Opening<T> & { onSaved: ReturnType<typeof createSaveHandler<Row>> }) => ReactNode
}

/** The dialog that creates or edits a row, and shows the change on the page. */
export const EditDialog = <Row extends WithId, T extends Row | null | undefined>({
  rows,
  children,
  ...dialog
}: EditedRowProps<Row, T> & Omit<RecordDialogProps<T>, 'children' | 'isEdit' | 'reload'>) => (
  <RecordDialog {...dialog} isEdit={Boolean(dialog.opening?.record)} reload={rows.refreshSilently}>
    {(opening) => children({ ...opening, onSaved: createSaveHandler(rows, opening) })}
  </RecordDialog>
)

/**
 * The same for a form that stands in the page. While `opening.isHeld`, it is being saved, and the buttons that
 * would put another form in its place are off. So are those that would take the whole place away, which a `FormFrame`
 * around it tells.
 */
export const EditPlace = <Row extends WithId, T extends Row | null | undefined>({
  opening,
  ...place
}: EditedRowProps<Row, T>) => opening && <Place key={opening.key} opening={opening} {...place} />

function Place<Row extends WithId, T extends Row | null | undefined>({
  opening,
  rows,
  children,
}: EditedRowProps<Row, T> & { opening: Opening<T> }) {
  const { hold, record } = opening
  const holdAround = use(FormFrame)?.hold
  const holdAll = useCallback(
    (isSaving: boolean) => {
      hold(isSaving)
      holdAround?.(isSaving)
    },
    [hold, holdAround],
  )
  return (
    <FormFrame value={{ isEdit: Boolean(record), hold: holdAll, reload: rows.refreshSilently }}>
      {children({ ...opening, onSaved: createSaveHandler(rows, opening) })}
    </FormFrame>
  )
}

interface ConfirmDialogProps<T> {
  opening: Opening<T> | null
  title: string
  message: (record: T) => ReactNode
  /** What its button says. */
  confirm?: ReactNode
  /** For questions about something else than a deletion. */
  look?: ButtonLook
  action: (record: T) => Promise<unknown>
  onDone: (record: T) => void
  /** Loads again what it changes, when nobody knows whether it did. */
  reload: () => void
  /** What ends a failure, if there is more to it. */
  failed?: typeof refreshAfterFailure
  /** Some pages take the question away after a failure too. */
  closesAnyway?: boolean
}

/** Asks before something is done, does it, closes its own opening and tells the page. */
export const ConfirmDialog = <T,>({ opening, ...question }: ConfirmDialogProps<T>) =>
  opening && <Question key={opening.key} opening={opening} {...question} />

function Question<T>({
  opening: { record, close },
  title,
  message,
  confirm = 'Xác nhận xóa',
  look = 'danger',
  action,
  onDone,
  reload,
  failed = refreshAfterFailure,
  closesAnyway,
}: ConfirmDialogProps<T> & { opening: Opening<T> }) {
  const [run, busy] = useAction(async () => {
    try {
      await action(record)
    } catch (failure) {
      // Its service has logged the failure.
      failed(failure, reload)
      if (closesAnyway || isGone(failure)) close()
      return
    }
    close()
    onDone(record)
  })
  return (
    <Dialog
      open
      title={title}
      onClose={close}
      footer={
        <>
          <Button look="secondary" onClick={close}>
            Hủy
          </Button>
          <Button look={look} disabled={busy} onClick={run}>
            {confirm}
          </Button>
        </>
      }
    >
      <div className="flex items-start gap-3">
        <TriangleAlert aria-hidden className="size-7 shrink-0 text-red-700" />
        <div className="min-w-0 break-words">{message(record)}</div>
      </div>
    </Dialog>
  )
}

interface DeleteDialogProps<Row> extends Omit<
  ConfirmDialogProps<Row>,
  'action' | 'onDone' | 'reload'
> {
  /** Where the record stands. */
  rows: Pick<EditableRows<Row>, 'setRows' | 'reload' | 'refreshSilently'>
  remove: (record: Row) => Promise<unknown>
  /** What the page does beyond that. */
  onDeleted?: (record: Row) => void
}

/** Asks, deletes a row and takes it off the page. */
export const DeleteDialog = <Row extends WithId>({
  rows,
  remove,
  onDeleted,
  ...question
}: DeleteDialogProps<Row>) => (
  <ConfirmDialog
    {...question}
    action={remove}
    reload={rows.refreshSilently}
    onDone={(record) => {
      applyRowChange(rows, [record.id], 'gone')
      onDeleted?.(record)
    }}
  />
)
