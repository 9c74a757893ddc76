import { LoaderCircle } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useAction, useDelayedAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { TextArea } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { createIssueReport, describeBrowser } from './issueReport'

const maxLength = 500

function findTextError(text: string) {
  if (text.length > maxLength) return 'tooLongError'
  return /[<>{}[\]\\^`|]/.test(text) ? 'invalidCharError' : ''
}

interface Props {
  isOpen: boolean
  onClose: () => void
  lessonId?: number | null
}

/** Keeps the typed text when the dialog closes, so that the learner can look at the lesson again. */
export function IssueReportModal({ isOpen, onClose, lessonId = null }: Props) {
  const { t } = useTranslation()
  const [content, setContent] = useState('')
  const [error, setError] = useState('')
  const [isSent, setIsSent] = useState(false)

  const textArea = useRef<HTMLTextAreaElement>(null)
  const changeContent = (text: string) => {
    const textError = findTextError(text)
    setError(textError)
    if (!textError) return setContent(text)
    // The invalid text isn't stored, so React puts the previous text back into the field. This moves the caret to the
    // end, so restore its position.
    const caret = (textArea.current?.selectionEnd ?? 0) - text.length + content.length
    queueMicrotask(() => textArea.current?.setSelectionRange(caret, caret))
  }

  const close = () => {
    setIsSent(false)
    // If the learner closed the dialog before the report was sent, `onClose` was already called.
    if (isOpen) onClose()
  }
  useDelayedAction(isSent, 2000, close)

  const isVisible = useRef(false)
  useEffect(() => {
    isVisible.current = isOpen
    return () => void (isVisible.current = false)
  }, [isOpen])

  const [submit, isSending] = useAction(async () => {
    const textError = content.trim() ? findTextError(content) : 'emptyError'
    setError(textError)
    if (textError) return
    try {
      await createIssueReport({ lesson_id: lessonId, content, ...describeBrowser(navigator) })
      setContent('')
      setIsSent(true)
    } catch (failure) {
      console.error('Error submitting issue report:', failure)
      setError('submitError')
      if (!isVisible.current) toast.error(t('issueReportModal:submitError'))
    }
  })

  return (
    <Dialog
      open={isOpen}
      title={t('issueReportModal:title')}
      closeLabel={t('common:close')}
      onClose={close}
    >
      {isSent ? (
        <Notice kind="success">{t('issueReportModal:successMessage')}</Notice>
      ) : (
        <Form onSubmit={submit} className="space-y-4">
          {error && <Notice kind="error">{t(`issueReportModal:${error}`, { maxLength })}</Notice>}
          <div>
            <TextArea
              label={t('issueReportModal:descriptionLabel')}
              placeholder={t('issueReportModal:descriptionPlaceholder')}
              rows={4}
              value={content}
              readOnly={isSending} // also if the learner has closed and reopened the dialog
              ref={textArea}
              onChange={changeContent}
              onPaste={(event) => {
                const textError = findTextError(content + event.clipboardData.getData('text'))
                if (!textError) return
                event.preventDefault()
                setError(textError)
              }}
            />
            <p className="text-right text-sm text-slate-600">
              {content.length}/{maxLength} {t('issueReportModal:characterCount')}
            </p>
          </div>
          <div className="flex flex-wrap justify-end gap-3">
            <Button look="secondary" disabled={isSending} onClick={close}>
              {t('issueReportModal:cancel')}
            </Button>
            <Button type="submit" disabled={isSending}>
              {isSending && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
              {t(isSending ? 'issueReportModal:submitting' : 'issueReportModal:submit')}
            </Button>
          </div>
        </Form>
      )}
    </Dialog>
  )
}
