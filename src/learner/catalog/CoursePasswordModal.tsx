import { Eye, EyeOff, LoaderCircle, Lock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'

interface CoursePasswordModalProps {
  isOpen: boolean
  courseName: string
  loading: boolean
  onSubmit: (password: string) => void
  onClose: () => void
}

/** Asks for a course's password. Mount the dialog again for each opening, so that the field is empty. */
export default function CoursePasswordModal(props: CoursePasswordModalProps) {
  const { t } = useTranslation()
  const { isOpen, courseName, loading, onSubmit, onClose } = props
  const [password, setPassword] = useState('')
  const [isShown, setIsShown] = useState(false)
  const [error, setError] = useState('')

  const submit = () => {
    const isEmpty = !password.trim()
    setError(isEmpty ? t('courses:passwordModal.pleaseEnterPassword') : '')
    if (!isEmpty) onSubmit(password)
  }

  return (
    <Dialog
      open={isOpen}
      title={
        <span className="flex items-center gap-2">
          <Lock aria-hidden className="size-5 text-brand-strong" />
          {t('courses:passwordModal.protectedCourse')}
        </span>
      }
      closeLabel={t('common:close')}
      onClose={onClose}
      isBusy={loading}
    >
      <Form onSubmit={submit} className="space-y-4">
        <p>
          <b>&quot;{courseName}&quot;</b> {t('courses:passwordModal.requiresPassword')}
        </p>
        <div className="relative">
          <input
            type={isShown ? 'text' : 'password'}
            autoComplete="off"
            aria-label={t('courses:passwordModal.enterPassword')}
            placeholder={t('courses:passwordModal.enterPassword')}
            disabled={loading}
            value={password}
            onChange={(event) => setPassword(event.target.value)}
            className="min-h-12 w-full rounded-xl border border-field pr-12 pl-3"
          />
          <IconButton
            icon={isShown ? EyeOff : Eye}
            label={t('auth:passwordLabel')}
            aria-pressed={isShown}
            onClick={() => setIsShown(!isShown)}
            className="absolute top-1 right-1"
          />
        </div>
        {error && <Notice kind="error">{error}</Notice>}
        <div className="flex justify-end gap-3">
          <Button look="secondary" disabled={loading} onClick={onClose}>
            {t('courses:passwordModal.cancel')}
          </Button>
          <Button type="submit" disabled={loading}>
            {loading && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
            {t(loading ? 'courses:passwordModal.processing' : 'courses:passwordModal.confirm')}
          </Button>
        </div>
      </Form>
    </Dialog>
  )
}
