import { useEffect, useLayoutEffect, useState } from 'react'
import { statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Form } from '@/ui/Form'
import { HiddenUserName } from '@/ui/HiddenUserName'
import { Notice } from '@/ui/Notice'
import { TextField } from '@/ui/fields'
import { requestRetry } from '@/ui/retry'
import { forgetUser, useAuth } from './AuthProvider'
import { failureMessage } from './failure'

/** Asks for the user's password after the session has expired. */
export default function SignInAgainDialog() {
  const { t } = useTranslation()
  const { login, user } = useAuth()
  const [{ email }] = useState(user!) // `user` is null for a moment when the user leaves the dialog
  const [password, setPassword] = useState('')
  const [error, setError] = useState('')
  // The page below may go on by itself, for example to the end of a lesson, and must not take the focus.
  useLayoutEffect(() => {
    const page = document.getElementById('root')!
    page.setAttribute('inert', '')
    return () => page.removeAttribute('inert')
  }, [])
  // When the dialog closes, the page loads what has failed in the meantime.
  useEffect(() => requestRetry, [])

  const [signIn, isSigningIn] = useAction(async () => {
    setError('')
    await login(email, password).catch((failure: unknown) =>
      setError(statusOf(failure) === 401 ? t('auth:loginFailed') : failureMessage(failure)),
    )
  })
  const [openSignInPage, isLeaving] = useAction(() => forgetUser())

  return (
    <Dialog open title={t('components:signInAgain.title')}>
      <div className="space-y-4">
        <p>{t('auth:loginRequired')}</p>
        {/* Outside the form, because screen readers ignore a locked form. */}
        {error && <Notice kind="error">{error}</Notice>}
        <Form onSubmit={signIn} className="space-y-4">
          <TextField
            label={`${t('auth:passwordLabel')} (${email})`}
            placeholder={t('auth:passwordPlaceholder')}
            type="password"
            autoComplete="current-password"
            required
            value={password}
            onChange={setPassword}
          />
          <HiddenUserName email={email} />
          <Button look="quiet" className="w-full" disabled={isLeaving} onClick={openSignInPage}>
            {t('components:signInAgain.otherWay')}
          </Button>
          {/* The last button, because toasts cover the ones above it. */}
          <Button type="submit" className="w-full" disabled={isSigningIn}>
            {isSigningIn ? t('auth:signingIn') : t('auth:signIn')}
          </Button>
        </Form>
      </div>
    </Dialog>
  )
}
