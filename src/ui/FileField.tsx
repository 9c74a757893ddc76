import { type ReactNode, useId, useRef } from 'react'
import { Button } from './Button'
import { useObjectUrl } from './useObjectUrl'

/**
 * The audio files that the server accepts. Browsers use different MIME types for them, so the list
 * contains the file extensions, too.
 */
export const audioFileTypes = 'audio/mpeg,audio/wav,audio/ogg,.mp3,.wav,.ogg'

interface FileFieldProps {
  label: string
  kind: 'image' | 'audio'
  /** The newly chosen file. */
  value: Blob | null | undefined
  /** Called with the chosen file, or with null if the user takes the choice back. */
  onChange: (file: File | null) => void
  /** Limits the file types in the file picker. */
  accept?: string
  /** The URL of the record's stored file. The user can replace this file, but not remove it. */
  stored?: string | null
  /** The labels of the buttons. Without `remove` there is no button to take the choice back. */
  choose: ReactNode
  change?: ReactNode
  remove?: string
  /** A line below the buttons, such as the allowed formats. */
  hint?: string
  /** The picture's alternative text, if the label doesn't describe the picture. */
  alt?: string
  errors?: string[]
  /** Disables the buttons and hides the player: playing the previous file would end a new recording. */
  disabled?: boolean
  /** Other ways to add a file, shown beside the buttons. */
  children?: ReactNode
}

/** Lets the user choose an image or a recording, and previews the chosen or stored file. */
export function FileField({
  label,
  kind,
  value,
  onChange,
  accept = `${kind}/*`,
  stored,
  choose,
  change = choose,
  remove,
  hint,
  alt = '',
  errors = [],
  disabled,
  children,
}: FileFieldProps) {
  const id = useId()
  const input = useRef<HTMLInputElement>(null)
  const chosenUrl = useObjectUrl(value)
  const shownUrl = value ? chosenUrl : stored
  return (
    <fieldset
      data-invalid={errors.length > 0 || undefined}
      aria-describedby={errors.length ? `${id}-errors` : undefined}
    >
      <legend className="mb-1 text-sm font-medium text-slate-700">{label}</legend>
      {shownUrl &&
        (kind === 'image' ? (
          <img
            src={shownUrl}
            alt={alt}
            className="mb-2 max-h-40 rounded-xl border border-line object-contain"
          />
        ) : (
          // oxlint-disable-next-line jsx-a11y/media-has-caption -- a recording of a text that stands beside it
          <audio src={shownUrl} controls className={`mb-2 w-full ${disabled ? 'invisible' : ''}`} />
        ))}
      <div className="flex flex-wrap items-center gap-2">
        <Button look="secondary" disabled={disabled} onClick={() => input.current!.click()}>
          {shownUrl ? change : choose}
        </Button>
        {value && remove && (
          <Button look="quiet" disabled={disabled} onClick={() => onChange(null)}>
            {remove}
          </Button>
        )}
        {children}
      </div>
      <input
        ref={input}
        type="file"
        aria-label={label}
        accept={accept}
        hidden
        onChange={({ target }) => {
          if (target.files?.[0]) onChange(target.files[0])
          target.value = '' // so that the same file can be chosen again
        }}
      />
      {hint && <p className="mt-1 text-sm text-slate-600">{hint}</p>}
      {errors.length > 0 && (
        <p id={`${id}-errors`} className="mt-1 text-sm text-red-700">
          {errors.join(' ')}
        </p>
      )}
    </fieldset>
  )
}
