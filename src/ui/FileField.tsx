import { type ReactNode, useId, useRef } from 'react'
import { Button } from './Button'
import { useObjectUrl } from './useObjectUrl'

/** Recordings that the server takes. Browsers differ in what they call them, but not in how their names end. */
export const soundFiles = 'audio/mpeg,audio/wav,audio/ogg,.mp3,.wav,.ogg'

interface FileFieldProps {
  label: string
  kind: 'image' | 'audio'
  /** The chosen file. Undefined as long as nothing was changed, null once the stored file was removed. */
  value: Blob | null | undefined
  onChange: (file: File | null) => void
  /** What the file picker offers, where it isn't every file of the kind. */
  accept?: string
  /** Full address of the file that the record has. */
  stored?: string | null
  /** What the page writes on the buttons; without a text there is no such button. */
  choose: ReactNode
  change?: ReactNode
  remove?: string
  /** A line below, such as the allowed formats. */
  hint?: string
  /** Describes the picture, where its label doesn't. */
  alt?: string
  errors?: string[]
  disabled?: boolean
  /** Another way to bring a file, beside the buttons. */
  children?: ReactNode
}

/** Chooses a picture or a recording, and shows what is chosen or stored. */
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
  const shownUrl = value === undefined ? stored : chosenUrl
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
          <audio src={shownUrl} controls className="mb-2 w-full" />
        ))}
      <div className="flex flex-wrap items-center gap-2">
        <Button look="secondary" disabled={disabled} onClick={() => input.current!.click()}>
          {shownUrl ? change : choose}
        </Button>
        {shownUrl && remove && (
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
          target.value = '' // or the same file could not be chosen again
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
