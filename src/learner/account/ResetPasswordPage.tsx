import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { addresses } from '@/addresses'
import { fieldErrors, statusOf } from '@/api/request'
import { useAuth } from '@/session/AuthProvider'
import { failureTextKey } from '@/session/failure'
import { setLandingPage } from '@/session/landing'
import { useAction } from '@/ui/action'
import { Button, buttonClass } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { HiddenUserName } from '@/ui/HiddenUserName'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { TextField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { AccountCard, AccountLink } from './AccountCard'
import { useFormMessage } from './message'
import { resetPassword, verifyResetToken } from './service'

export default function ResetPasswordPage() {
  const { t, i18n } = useTranslation()
  const [query] = useSearchParams()
  const link = { token: query.get('token') ?? '', email: query.get('email') ?? '' }
  const [message, setMessage] = useFormMessage()
  const [isCheckSkipped, setCheckSkipped] = useState(false)
  const check = useLoaded({ ...link, language: i18n.language }, async ({ token, email }) => {
    const { valid } = token && email ? await verifyResetToken(token, email) : { valid: false }
    if (valid) setMessage('')
    return valid
  })
  const isUnreachable = Boolean(check.failure) && statusOf(check.failure) === undefined

  if (check.data || isCheckSkipped) {
    return <NewPasswordForm link={link} message={message} setMessage={setMessage} />
  }
  if (check.loading) return <Loading label={t('auth:verifyingLink')} />
  return (
    <AccountCard heading={t(isUnreachable ? 'auth:resetPassword' : 'auth:invalidLink')}>
      <p className="text-center text-slate-700">
        {t(isUnreachable ? 'auth:networkError' : 'auth:linkExpired')}
      </p>
      {isUnreachable && (
        <Button
          look="secondary"
          className="w-full"
          onClick={() => {
            setMessage(t('auth:networkError'))
            setCheckSkipped(true)
          }}
        >
          {t('auth:skipVerification')}
        </Button>
      )}
      <Link to={addresses.forgotPassword} className={buttonClass('primary', 'w-full')}>
        {t('auth:requestNewLink')}
      </Link>
      <p className="text-center">
        <AccountLink to={addresses.login}>{t('auth:backToLogin')}</AccountLink>
      </p>
    </AccountCard>
  )
}

interface FormProps {
  link: { token: string; email: string }
  message: string
  setMessage: (message: string) => void
}

function NewPasswordForm({ link, message, setMessage }: FormProps) {
  const { t } = useTranslation()
  const { loginWithToken } = useAuth()
  const navigate = useNavigate()
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [errors, setErrors] = useState<Record<string, string[]>>({})
  const [isDone, setIsDone] = useState(false)

  useEffect(() => {
    if (!isDone) return
    const timer = setTimeout(() => void navigate(addresses.login), 2000)
    return () => clearTimeout(timer)
  }, [isDone, navigate])

  const [save, busy] = useAction(async () => {
    setErrors({})
    setMessage('')
    if (password !== confirmation) return setErrors({ password: [t('auth:passwordsDontMatch')] })
    // A registration only asks for 6 characters. Both limits are kept on purpose.
    if (password.length < 8) return setErrors({ password: [t('auth:passwordMinLength8')] })
    try {
      const response = await resetPassword({
        ...link,
        password,
        password_confirmation: confirmation,
      })
      // The text about a successful registration is kept on purpose.
      setMessage(t('auth:registerSuccess'))
      if (response.token && response.user) {
        setLandingPage('home')
        await loginWithToken(response.token, response.user)
      } else {
        setIsDone(true)
      }
    } catch (failure) {
      const fields = fieldErrors(failure)
      if (fields?.password) setErrors(fields)
      // Errors about the e-mail address or the token have no field in this form.
      else setMessage(fields ? Object.values(fields).flat().join(' ') : t(failureTextKey(failure)))
    }
  })

  const isSuccess = message.includes(t('auth:registerSuccess'))
  const renderHint = (isMet: boolean, text: string) => (
    <li className={isMet ? 'text-green-700' : 'text-red-700'}>{text}</li>
  )

  return (
    <AccountCard heading={t('auth:resetPassword')}>
      <Notice kind="info">
        {t('auth:checkYourEmail')}
        <b className="block break-words">{link.email}</b>
      </Notice>
      {message && <Notice kind={isSuccess ? 'success' : 'error'}>{message}</Notice>}
      <Form onSubmit={save} className="space-y-4">
        <HiddenUserName email={link.email} />
        <TextField
          label={t('auth:newPasswordLabel')}
          placeholder={t('auth:newPasswordPlaceholder')}
          type="password"
          autoComplete="new-password"
          required
          minLength={8}
          value={password}
          onChange={setPassword}
          errors={errors.password}
        />
        <TextField
          label={t('auth:confirmPasswordLabel')}
          placeholder={t('auth:newPasswordPlaceholder')}
          type="password"
          autoComplete="new-password"
          required
          minLength={8}
          value={confirmation}
          onChange={setConfirmation}
          isInvalid={Boolean(errors.password?.length)}
        />
        {password && (
          <ul className="text-sm">
            {renderHint(password.length >= 8, `✓ ${t('auth:passwordMinLength8')}`)}
            {password === confirmation
              ? renderHint(true, `✓ ${t('auth:passwordsMatch')}`)
              : renderHint(false, `✗ ${t('auth:passwordsDontMatch')}`)}
          </ul>
        )}
        <Button
          type="submit"
          className="w-full"
          disabled={busy || isDone || !password || !confirmation}
        >
          {busy ? t('auth:processing') : t('auth:resetPassword')}
        </Button>
      </Form>
      <p className="text-center">
        <AccountLink to={addresses.login}>{t('auth:backToLogin')}</AccountLink>
      </p>
    </AccountCard>
  )
}
