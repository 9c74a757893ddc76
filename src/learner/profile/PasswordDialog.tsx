/*
 * Lets a learner change the password and signs them out after a success. The typed values are
 * checked first, and a request is sent only if they pass. The dialog keeps the passwords itself,
 * while the message belongs to the parent, which passes it in together with its setter.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Form } from '@/ui/Form'
import { HiddenUserName } from '@/ui/HiddenUserName'
import { TextField } from '@/ui/fields'
import { type PasswordChange, findPasswordError } from './checks'
import {
  MessageNotice,
  type MessageProps,
  serverErrorMessage,
  errorMessage,
  successMessage,
} from './message'
import { changePassword, signOutAfterDelay } from './service'

interface PasswordDialogProps extends MessageProps {
  email: string
  open: boolean
  onClose: () => void
}

/**
 * Shared as the starting value and for clearing. Typing copies the object and never changes it.
 */
const noPasswords: PasswordChange = { current: '', next: '', confirmation: '' }

/** The "cancel" button clears the typed passwords. Closing the dialog in any other way keeps them. */
export function PasswordDialog({ email, open, onClose, message, setMessage }: PasswordDialogProps) {
  const { t } = useTranslation()
  const [passwords, setPasswords] = useState(noPasswords)
  const text = (key: string) => t(`learnerProfile:changePassword.${key}`)

  const [change, changing] = useAction(async () => {
    const errorKey = findPasswordError(passwords)
    // Ends the action before any request, and the typed passwords stay for correction.
    if (errorKey) return setMessage(errorMessage(errorKey))
    try {
      // The confirmation has done its work in the check above and isn't sent.
      await changePassword(passwords.current, passwords.next)
    } catch (failure) {
      return setMessage(serverErrorMessage('learnerProfile:changePassword.changeFailed', failure))
    }
    setMessage(successMessage('learnerProfile:changePassword.changeSuccess'))
    // Waiting here keeps the action running, so the dialog stays busy and the submit button
    // disabled until the delayed sign-out is done.
    await signOutAfterDelay()
  })

  // The form turns off the browser's own validation, so "required" doesn't stop a submit. Empty
  // fields reach findPasswordError like any other input.
  const field = (name: keyof PasswordChange, label: string, autoComplete: string) => (
    <TextField
      label={text(label)}
      value={passwords[name]}
      onChange={(value) => setPasswords((old) => ({ ...old, [name]: value }))}
      type="password"
      autoComplete={autoComplete}
      required
    />
  )

  return (
    <Dialog
      open={open}
      title={text('title')}
      onClose={onClose}
      closeLabel={t('common:close')}
      isBusy={changing}
    >
      <div className="space-y-4">
        {/* Outside the form, because screen readers ignore a locked form. */}
        <MessageNotice message={message} />
        <Form onSubmit={change} noValidate className="space-y-4">
          <HiddenUserName email={email} />
          {field('current', 'currentPasswordLabel', 'current-password')}
          {field('next', 'newPasswordLabel', 'new-password')}
          {field('confirmation', 'confirmPasswordLabel', 'new-password')}
          <div className="flex flex-wrap justify-end gap-3 pt-2">
            <Button
              look="secondary"
              onClick={() => {
                // The parent's message has to go as well, or an old error would greet the learner
                // above empty fields next time.
                setPasswords(noPasswords)
                setMessage(undefined)
                onClose()
              }}
            >
              {text('cancelButton')}
            </Button>
            <Button type="submit" disabled={changing}>
              {text('changeButton')}
            </Button>
          </div>
        </Form>
      </div>
    </Dialog>
  )
}
