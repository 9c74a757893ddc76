import { TriangleAlert } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { useAction } from '@/ui/action'
import { Button, type ButtonLook } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import type { Opening } from './actions'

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
  children: ReactNode
}

/** The frame of create, edit and detail forms. Only its close button asks for closing, so that a slip of the hand loses no input. */
export const Modal = ({
  isOpen,
  onClose,
  closeModal,
  title,
  size = 'medium',
  isBusy,
  children,
}: ModalProps) => (
  <Dialog
    open={isOpen}
    isBusy={isBusy}
    title={title}
    width={widths[size]}
    dismissable={false}
    onClose={() => (onClose ?? closeModal)?.()}
  >
    {children}
  </Dialog>
)

interface RecordDialogProps<T> {
  /** What `useOpening` holds; nothing shows while it is closed. */
  opening: Opening<T> | null
  title?: ReactNode | ((record: T) => ReactNode)
  size?: ModalProps['size']
  /** The form. It starts afresh with each opening. */
  children: (opening: Opening<T>) => ReactNode
}

/** The dialog that creates or edits a record. */
export const RecordDialog = <T,>({ opening, title, size, children }: RecordDialogProps<T>) =>
  opening && (
    <Modal
      isOpen
      title={typeof title === 'function' ? title(opening.record) : title}
      size={size}
      onClose={opening.close}
    >
      <Fragment key={opening.key}>{children(opening)}</Fragment>
    </Modal>
  )

interface ConfirmDeleteDialogProps {
  isOpen: boolean
  onClose?: () => void
  onConfirm: () => unknown
  title?: string
  message?: ReactNode
  /** What its button says. */
  confirm?: ReactNode
  /** For questions about something else than a deletion. */
  look?: ButtonLook
}

/** The question before a record is deleted. It stays open until its owner closes it. */
export function ConfirmDeleteDialog({
  isOpen,
  onClose,
  onConfirm,
  title = 'Xác nhận xóa',
  message = 'Bạn có chắc chắn muốn xóa?',
  confirm = 'Xác nhận xóa',
  look = 'danger',
}: ConfirmDeleteDialogProps) {
  const [run, busy] = useAction(async () => {
    try {
      await onConfirm()
    } catch {
      // Its service has logged the failure, and the record is still there.
    }
  })
  return (
    <Dialog
      open={isOpen}
      title={title}
      onClose={() => onClose?.()}
      footer={
        <>
          <Button look="secondary" onClick={onClose}>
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
        <div className="min-w-0 break-words">{message}</div>
      </div>
    </Dialog>
  )
}

interface DeleteDialogProps<T> {
  opening: Opening<T> | null
  title?: string
  message?: (record: T) => ReactNode
  confirm?: ReactNode
  look?: ButtonLook
  remove: (record: T) => Promise<unknown>
  onDeleted: (record: T) => void
  /** Some pages take the question away after a failure too. */
  closesAnyway?: boolean
}

/** Asks, deletes, closes its own opening and tells the page. */
export const DeleteDialog = <T,>({
  opening,
  message,
  remove,
  onDeleted,
  closesAnyway = false,
  ...texts
}: DeleteDialogProps<T>) =>
  opening && (
    <ConfirmDeleteDialog
      key={opening.key}
      isOpen
      {...texts}
      message={message?.(opening.record)}
      onClose={opening.close}
      onConfirm={async () => {
        try {
          await remove(opening.record)
        } catch (failure) {
          if (closesAnyway) opening.close()
          throw failure
        }
        opening.close()
        onDeleted(opening.record)
      }}
    />
  )
