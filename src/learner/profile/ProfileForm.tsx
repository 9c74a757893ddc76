/*
 * Edits the learner's name, language and picture, and shows the email address without letting it
 * be changed. Edits are kept apart from the stored user, so that a save can lay them over the
 * latest record and send the complete form. If the response to the save gets lost, the user is
 * loaded again to find out whether the save took effect. The message is held by the parent, which
 * also decides what happens after saving or cancelling.
 */
import { Camera, Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { blockingRequest, preferLatestRecord, recoverLostResponse } from '@/api/request'
import type { User } from '@/records/user'
import { languages } from '@/i18n'
import { refreshUser } from '@/session/AuthProvider'
import { updateProfile } from '@/session/profile'
import { updateCurrentUser, withStoredFields } from '@/session/user'
import { useAction } from '@/ui/action'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { useEditedFields } from '@/ui/useEditedFields'
import { useObjectUrl } from '@/ui/useObjectUrl'
import { Form } from '@/ui/Form'
import { SelectField, TextField } from '@/ui/fields'
import { findNameError, findPictureError } from './checks'
import {
  MessageNotice,
  type MessageProps,
  serverErrorMessage,
  errorMessage,
  successMessage,
} from './message'

interface ProfileFormProps extends MessageProps {
  user: User
  /** Selected if the user has no language yet. */
  presetLanguage: string
  /**
   * Called after a successful save only. Errors keep the form open and show a message.
   */
  onSaved: () => void
  onCancel: () => void
}

interface Fields {
  name: string
  language: string
  /**
   * Present only once a picture has been chosen, because getFields never sets it.
   */
  picture?: File
}

export function ProfileForm(props: ProfileFormProps) {
  const { user, presetLanguage, message, setMessage, onSaved, onCancel } = props
  const { t } = useTranslation()
  // Used for the user on the screen and, when saving, for the latest one, so both get the same
  // fallback for a missing language.
  const getFields = ({ name, native_language }: User): Fields => ({
    name,
    language: native_language || presetLanguage,
  })
  const { values, changes, change } = useEditedFields(getFields(user))
  const { name, language, picture } = values
  // Lets the avatar show the chosen file before it is uploaded. Without one, the stored picture is
  // shown.
  const preview = useObjectUrl(picture)

  const [save, saving] = useAction(async () => {
    const errorKey = findNameError(name)
    if (errorKey) return setMessage(errorMessage(errorKey))
    // Compares with the stored language and not with the preselected one. If the user has no
    // language yet and "vi" is preselected, the form counts as changed and can be saved without an
    // edit.
    if (name === user.name && language === user.native_language && !picture) {
      return setMessage(errorMessage('learnerProfile:noChanges'))
    }
    try {
      // The form sends all fields, and another device may have changed those that weren't edited here.
      const latestUser = await preferLatestRecord(refreshUser(), user)
      // If the name was changed on another device and only the language here, the new name is kept
      // and the edited language is sent with it.
      const newFields = { ...getFields(latestUser), ...changes }
      const form = toFormData([
        ['name', newFields.name],
        ['native_language', newFields.language || null],
        ['avatar', picture],
      ])
      // With a picture, the request goes out without the blockingRequest options.
      const { data } = await updateProfile(form, picture ? undefined : blockingRequest).catch(
        recoverLostResponse(async () => {
          // Without a response, it is unknown whether the server has saved. The reloaded user
          // stands in for the response if it has the values that were sent.
          const reloadedUser = await refreshUser()
          const hasNewFields =
            reloadedUser.name === newFields.name &&
            reloadedUser.native_language === newFields.language
          // The chosen file can't be compared with the stored avatar, so a changed avatar value
          // has to serve as proof. The comparison uses the latest user, because another device may
          // have changed the picture before this save.
          return (
            hasNewFields &&
            (!picture || reloadedUser.avatar !== latestUser.avatar) && { data: reloadedUser }
          )
        }),
      )
      // Keep the current course and lesson from this device, because the response may contain older ones.
      if (data) updateCurrentUser(user.id, withStoredFields(data))
      setMessage(successMessage('learnerProfile:updateSuccess'))
      onSaved()
    } catch (failure) {
      setMessage(serverErrorMessage('learnerProfile:updateError', failure))
    }
  })

  const choosePicture = (file: File | undefined) => {
    // There is no file if the learner closes the file picker without choosing. An earlier choice
    // then remains.
    if (!file) return
    const errorKey = findPictureError(file)
    // A refused file leaves the previous picture in place.
    if (errorKey) setMessage(errorMessage(errorKey))
    else change({ picture: file })
  }

  return (
    <Form onSubmit={save} className="space-y-4">
      <MessageNotice message={message} />
      <label className="group mx-auto flex w-fit cursor-pointer flex-col items-center gap-2 text-center text-sm text-slate-600">
        <input
          type="file"
          accept="image/*"
          className="peer sr-only"
          onChange={({ target }) => {
            // Must come before the reset below, which also empties the list of files.
            choosePicture(target.files?.[0])
            target.value = '' // allows choosing the same file again
          }}
        />
        <span className="relative rounded-full peer-focus-visible:outline-3 peer-focus-visible:outline-offset-2 peer-focus-visible:outline-brand-strong">
          <Avatar
            picture={preview ?? (user.avatar && storageUrl(user.avatar))}
            name={name}
            className="size-24 text-4xl"
          />
          <span className="absolute inset-0 flex items-center justify-center rounded-full bg-slate-900/50 text-white opacity-0 transition-opacity group-hover:opacity-100">
            <Camera aria-hidden className="size-8" />
          </span>
          <span className="absolute right-0 bottom-0 rounded-full bg-brand-strong p-1.5 text-white ring-2 ring-white">
            <Plus aria-hidden className="size-4" />
          </span>
        </span>
        {t('learnerProfile:avatarUploadHint')}
      </label>
      <TextField
        label={t('learnerProfile:nameLabel')}
        value={name}
        onChange={(name) => change({ name })}
        required
        autoComplete="name"
      />
      <SelectField
        label={t('learnerProfile:nativeLanguageLabel')}
        value={language}
        onChange={(language) => change({ language })}
      >
        {languages.map(({ code, name }) => (
          <option key={code} value={code}>
            {name}
          </option>
        ))}
      </SelectField>
      <TextField
        label={t('learnerProfile:emailLabel')}
        value={user.email ?? ''}
        onChange={() => {}}
        type="email"
        disabled
      />
      <div className="flex flex-wrap justify-end gap-3 pt-2">
        <Button look="secondary" disabled={saving} onClick={onCancel}>
          {t('learnerProfile:cancelButton')}
        </Button>
        <Button type="submit" disabled={saving}>
          {t('learnerProfile:saveButton')}
        </Button>
      </div>
    </Form>
  )
}
