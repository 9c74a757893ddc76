/*
 * Shows the signed-in learner's account data and swaps it for a form while `editing` is true. The
 * page owns the state that must outlive the form: the preset language and one message shared by
 * the form and the password dialog. Saving closes the form and keeps the message, while cancelling
 * also clears it. Account data comes from `useAuth`, so the page keeps no copy of its own.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { storageUrl } from '@/api/media'
import type { User } from '@/records/user'
import { languages } from '@/i18n'
import { refreshUser, useAuth } from '@/session/AuthProvider'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { PageHeader } from '@/ui/PageHeader'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { LearnerProfileSection } from './LearnerProfileSection'
import type { Message } from './message'
import { PasswordDialog } from './PasswordDialog'
import { ProfileForm } from './ProfileForm'
import { useFocusOnToggle } from './useFocusOnToggle'

export default function ProfilePage() {
  const { t } = useTranslation()
  const { user } = useAuth()
  const [editing, setEditing] = useState(false)
  const headingProps = useFocusOnToggle(editing)
  // For an account without a language. After a cancelled edit, the form offers English instead, on purpose.
  const [presetLanguage, setPresetLanguage] = useState('vi')
  // Only the `open` property changes with this state. The dialog itself stays mounted, so what was
  // typed in it can survive closing.
  const [changingPassword, setChangingPassword] = useState(false)
  const [message, setMessage] = useState<Message>()
  // A failed refresh is ignored, because the page can go on showing the user it already has.
  useOnAppReturn(() => refreshUser().catch(() => {}))
  // React needs the same hooks in the same order on each render, so this return must stay below
  // them.
  if (!user) return null

  return (
    <div className="grid items-start gap-6 lg:grid-cols-2">
      <PageHeader title={t('learnerProfile:title')} className="lg:col-span-2" />
      <section className="space-y-6 rounded-2xl bg-white p-5 shadow-sm sm:p-8">
        <h2 {...headingProps} className="text-xl font-bold">
          {t('learnerProfile:personalInfo')}
        </h2>
        {editing ? (
          <ProfileForm
            user={user}
            presetLanguage={presetLanguage}
            message={message}
            setMessage={setMessage}
            onSaved={() => setEditing(false)}
            onCancel={() => {
              setEditing(false)
              // Matters only for an account without a language: the form offers "vi" at first, and
              // "en" after this.
              setPresetLanguage('en')
              setMessage(undefined)
            }}
          />
        ) : (
          <>
            <AccountData user={user} />
            <div className="flex flex-wrap gap-3 max-sm:*:grow">
              <Button onClick={() => setEditing(true)}>{t('learnerProfile:editButton')}</Button>
              <Button look="secondary" onClick={() => setChangingPassword(true)}>
                {t('learnerProfile:changePasswordButton')}
              </Button>
            </div>
          </>
        )}
      </section>
      <LearnerProfileSection />
      <PasswordDialog
        email={user.email}
        open={changingPassword}
        onClose={() => setChangingPassword(false)}
        message={message}
        setMessage={setMessage}
      />
    </div>
  )
}

/** Returns the name of a language. This page spells "Hindi" differently from the language menus. */
const getLanguageName = (code: string) =>
  code === 'hi' ? 'हिंदी' : (languages.find((language) => language.code === code)?.name ?? code)

/**
 * Lists the account's fields beside the picture. A language code that `languages` doesn't contain
 * is shown as the code itself.
 */
function AccountData({ user }: { user: User }) {
  const { t } = useTranslation()
  const { name, email, referral_code, native_language, avatar } = user
  // `as const` keeps the labels as literal types, so that `learnerProfile:${label}` has the type
  // of known keys such as `learnerProfile:idLabel`. Without a language, `&&` skips the lookup and
  // the value stays blank.
  const fields = [
    ['idLabel', referral_code], // learners know their referral code as their ID
    ['nameLabel', name],
    ['nativeLanguageLabel', native_language && getLanguageName(native_language)],
    ['emailLabel', email],
  ] as const
  return (
    <div className="flex flex-col items-center gap-6 sm:flex-row sm:items-start">
      <Avatar picture={avatar && storageUrl(avatar)} name={name} className="size-24 text-4xl" />
      <dl className="grid w-full grow gap-4 sm:grid-cols-2">
        {fields.map(([label, value]) => (
          <div key={label}>
            <dt className="text-sm text-slate-600">{t(`learnerProfile:${label}`)}</dt>
            <dd className="font-medium wrap-anywhere text-slate-900">{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
