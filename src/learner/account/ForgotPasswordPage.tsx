/*
 * Asks the server to send reset instructions to an e-mail address and shows the outcome on the
 * same page. Submitting the form runs one action, which clears the old outcome and then sets
 * either a success notice or errors for the e-mail field. Failures are turned into texts by their
 * HTTP status, unless the server names the fields at fault.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { fieldErrors, statusOf } from '@/api/request'
import { failureTextKey } from '@/session/failure'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { TextField } from '@/ui/fields'
import { AccountCard, AccountLink } from './AccountCard'
import { requestPasswordReset } from './service'

export default function ForgotPasswordPage() {
  const { t } = useTranslation()
  const [email, setEmail] = useState('')
  const [success, setSuccess] = useState('')
  const [errors, setErrors] = useState<Record<string, string[]>>({})

  // Both outcomes are cleared first, so a second try never shows an old success next to a new
  // error.
  const [send, busy] = useAction(async () => {
    setSuccess('')
    setErrors({})
    try {
      const { status } = await requestPasswordReset(email)
      // The request can resolve without having worked: any `status` other than "success" becomes
      // an error at the e-mail field.
      if (status === 'success') setSuccess(t('auth:instructionsSent'))
      else setErrors({ email: [t('auth:requestError')] })
    } catch (failure) {
      const status = statusOf(failure)
      // A 404 counts as refused and shows "account not found". 429, 500 and a failure without a
      // status don't, so `failureTextKey` chooses their text.
      const isRefused = status !== undefined && status < 500 && status !== 429 // too many tries
      const textKey = isRefused ? 'auth:accountNotFound' : failureTextKey(failure)
      setErrors(fieldErrors(failure) ?? { email: [t(textKey)] })
    }
  })

  return (
    <AccountCard heading={t('auth:forgotPassword')}>
      <p className="text-center text-slate-700">{t('auth:enterEmailToReset')}</p>
      {success && <Notice kind="success">{success}</Notice>}
      <Form onSubmit={send} className="space-y-4">
        <TextField
          label={t('auth:emailLabel')}
          placeholder={t('auth:emailPlaceholder')}
          type="email"
          autoComplete="email"
          required
          value={email}
          onChange={setEmail}
          errors={errors.email}
        />
        <Button type="submit" className="w-full" disabled={busy}>
          {busy ? t('auth:processing') : t('auth:sendRequest')}
        </Button>
      </Form>
      <p className="text-center">
        <AccountLink to={addresses.login}>{t('auth:backToLogin')}</AccountLink>
      </p>
      <p className="text-center">
        <AccountLink to={addresses.register}>
          {t('auth:dontHaveAccount')} {t('auth:register')}
        </AccountLink>
      </p>
    </AccountCard>
  )
}
