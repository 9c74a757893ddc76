import { LoaderCircle, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

const tints = {
  danger: 'bg-red-100 text-red-700',
  warning: 'bg-yellow-100 text-yellow-800',
  info: 'bg-blue-100 text-blue-700',
}

interface ConfirmActionModalProps {
  isOpen: boolean
  onClose: () => void
  onConfirm: () => unknown
  title?: string
  message: ReactNode
  confirmText?: string
  cancelText?: string
  type?: keyof typeof tints
  loading?: boolean
}

/** Asks for confirmation before an action that can't be undone. The parent component closes the dialog. */
export function ConfirmActionModal({
  isOpen,
  onClose,
  onConfirm,
  title,
  message,
  confirmText,
  cancelText,
  type = 'danger',
  loading = false,
}: ConfirmActionModalProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      open={isOpen}
      title={title ?? t('common:confirm')}
      closeLabel={t('common:close')}
      isBusy={loading}
      onClose={onClose}
      footer={
        <>
          <Button look="secondary" disabled={loading} onClick={onClose}>
            {cancelText ?? t('common:no')}
          </Button>
          <Button look={type} disabled={loading} onClick={() => void onConfirm()}>
            {loading && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
            {confirmText ?? t('common:yes')}
          </Button>
        </>
      }
    >
      <div className="flex items-center gap-4">
        <span className={`grid size-12 shrink-0 place-items-center rounded-xl ${tints[type]}`}>
          <TriangleAlert aria-hidden className="size-6" />
        </span>
        <p className="min-w-0 wrap-anywhere">{message}</p>
      </div>
    </Dialog>
  )
}
