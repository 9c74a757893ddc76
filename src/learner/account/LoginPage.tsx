/*
 * Signs a user in with e-mail and password, or with Google. Both ways clear the old error, set the
 * landing page and then call the auth provider. They share one error notice above the form, but
 * have separate busy flags. The page doesn't navigate after a success itself.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { currentLanguage } from '@/i18n'
import { useAuth } from '@/session/AuthProvider'
import { setLandingPage } from '@/session/landing'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { TextField } from '@/ui/fields'
import { AccountCard, AccountLink } from './AccountCard'
import { GoogleButton } from './GoogleButton'
import { useFormMessage } from './message'

export default function LoginPage() {
  const { t } = useTranslation()
  const { login, loginWithGoogle } = useAuth()
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [error, setError] = useFormMessage()

  // `signingIn` disables only the form's own button. The Google button has its own flag,
  // `processing`.
  const [signIn, signingIn] = useAction(async () => {
    setError('')
    // Must come before the login, so that the choice is already in place when the login succeeds.
    setLandingPage('return')
    // On purpose the same text for every failure, also without a network.
    await login(email, password).catch(() => setError(t('auth:loginFailed')))
  })

  // Unlike the form, this shows the failure's own message, so different causes give different
  // texts.
  const [signInWithGoogle, processing] = useAction(async () => {
    setError('')
    setLandingPage('return')
    try {
      // Passes the language without its region, for example "en" when the interface is set to
      // "en-US".
      await loginWithGoogle(currentLanguage())
    } catch (failure) {
      console.error('Google login error details:', failure)
      // `||` instead of `??` matters here: an empty message would hide the notice, so it is
      // replaced by the general text, too.
      setError((failure as Error).message || t('auth:googleSignInError'))
    }
  })

  return (
    <AccountCard heading={t('auth:login')}>
      {error && <Notice kind="error">{error}</Notice>}
      <Form onSubmit={signIn} className="space-y-4">
        <TextField
          label={t('auth:emailLabel')}
          placeholder={t('auth:emailPlaceholder')}
          type="email"
          autoComplete="username"
          required
          value={email}
          onChange={setEmail}
        />
        <TextField
          label={t('auth:passwordLabel')}
          placeholder={t('auth:passwordPlaceholder')}
          type="password"
          autoComplete="current-password"
          required
          value={password}
          onChange={setPassword}
        />
        <Button type="submit" className="w-full" disabled={signingIn}>
          {signingIn ? t('auth:signingIn') : t('auth:signIn')}
        </Button>
      </Form>
      <GoogleButton
        label={t('auth:signInWithGoogle')}
        busy={processing}
        onClick={signInWithGoogle}
      />
      <p className="flex flex-wrap justify-between gap-x-4">
        <AccountLink to={addresses.register}>{t('auth:register')}</AccountLink>
        <AccountLink to={addresses.forgotPassword}>{t('auth:forgotPassword')}</AccountLink>
      </p>
    </AccountCard>
  )
}
