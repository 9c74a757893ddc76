/*
 * Creates an account from the form or through Google. The form's values live in one object, which
 * is checked locally before anything is sent. Both ways set a landing page, call the auth provider
 * with the current language and report failures in one shared notice. As on the sign-in page, a
 * success needs no further step here.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { serverMessage, statusOf } from '@/api/request'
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
import { type Registration, findRegistrationError } from './registration'

export default function RegisterPage() {
  const { t } = useTranslation()
  const { register, registerWithGoogle } = useAuth()
  const [form, setForm] = useState<Registration>({
    name: '',
    email: '',
    password: '',
    confirmation: '',
  })
  // Used in place of plain state because the notice stands above a long form: the test expects the
  // heading to scroll into view when an error appears.
  const [error, setError] = useFormMessage()

  // Builds the props that the four inputs have in common. `field('email')`, for example, reads and
  // writes `form.email`, and a name that isn't a key of `Registration` doesn't compile.
  const field = (name: keyof Registration) => ({
    value: form[name],
    // Updates from the previous state, so that two changes before the next render, such as a
    // browser filling in several fields, don't overwrite each other.
    onChange: (value: string) => setForm((old) => ({ ...old, [name]: value })),
    required: true,
  })

  const [signUp, signingUp] = useAction(async () => {
    const errorKey = findRegistrationError(form)
    // Also clears the error of the last try when the check finds nothing.
    setError(errorKey ? t(errorKey) : '')
    if (errorKey) return
    // Set only after the check has passed, so a form that is rejected locally leaves the landing
    // page as it was.
    setLandingPage('setup')
    try {
      await register(form.name, form.email, form.password, currentLanguage())
    } catch (failure) {
      // A failure without a status means that no response arrived. The server's own message comes
      // first: a 422 with a message shows that message, a 500 with an empty body shows
      // "registerFailed", and a lost connection shows "networkError".
      const hasResponse = statusOf(failure) !== undefined
      const text = t(hasResponse ? 'auth:registerFailed' : 'auth:networkError')
      setError(serverMessage(failure) ?? text)
    }
  })

  const [signUpWithGoogle, processing] = useAction(async () => {
    setError('')
    // Differs from the form's "setup", so the two ways of registering can lead to different pages.
    setLandingPage('returnOrSetup')
    try {
      await registerWithGoogle(currentLanguage())
    } catch (failure) {
      console.error('Google register error details:', failure)
      // An empty message falls back to the general text, because an empty error renders no notice.
      setError((failure as Error).message || t('auth:googleSignUpError'))
    }
  })

  return (
    <AccountCard heading={t('auth:register')}>
      {error && <Notice kind="error">{error}</Notice>}
      <Form onSubmit={signUp} className="space-y-4">
        <TextField
          {...field('name')}
          label={t('auth:nameLabel')}
          placeholder={t('auth:nameLabel')}
          autoComplete="name"
        />
        <TextField
          {...field('email')}
          label={t('auth:emailLabel')}
          placeholder={t('auth:emailPlaceholder')}
          type="email"
          autoComplete="email"
        />
        <TextField
          {...field('password')}
          label={t('auth:passwordLabel')}
          placeholder={t('auth:passwordPlaceholder')}
          type="password"
          autoComplete="new-password"
        />
        <TextField
          {...field('confirmation')}
          label={t('auth:confirmPasswordLabel')}
          placeholder={t('auth:confirmPasswordLabel')}
          type="password"
          autoComplete="new-password"
        />
        <Button type="submit" className="w-full" disabled={signingUp}>
          {signingUp ? t('auth:signingUp') : t('auth:signUp')}
        </Button>
      </Form>
      <GoogleButton
        label={t('auth:signUpWithGoogle')}
        busy={processing}
        onClick={signUpWithGoogle}
      />
      <p className="text-center">
        {t('auth:haveAccount')} <AccountLink to={addresses.login}>{t('auth:login')}</AccountLink>
      </p>
    </AccountCard>
  )
}
