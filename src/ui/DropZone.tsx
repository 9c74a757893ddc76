import { FileText, Upload } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { Button } from './Button'

interface DropZoneProps {
  file: File | null
  /** Called with the chosen or dropped file, or with null if something else was dropped. */
  onFile: (file: File | null) => void
  accept: string
  /** The zone's name for screen readers. */
  label: string
  text: ReactNode
  button: string
  disabled: boolean
  /** Decimal places of the file size, which is shown in kilobytes. */
  decimals?: number
  /** Texts before the file's name and size. */
  labels?: readonly [name: string, size: string]
  /** More text about the chosen file. */
  children?: ReactNode
}

/** Accepts a single file, by drag and drop or by a click anywhere in the zone. */
export function DropZone({
  file,
  onFile,
  accept,
  label,
  text,
  button,
  disabled,
  decimals = 2,
  labels: [nameLabel, sizeLabel] = ['', ''],
  children,
}: DropZoneProps) {
  const input = useRef<HTMLInputElement>(null)
  const [isDraggedOver, setIsDraggedOver] = useState(false)
  const stateClass = isDraggedOver
    ? 'border-brand-strong bg-orange-50'
    : file
      ? 'border-green-700 bg-green-50'
      : 'border-field bg-slate-50'
  const Icon = file ? FileText : Upload
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions, jsx-a11y/click-events-have-key-events -- the button does the same
    <div
      role="group"
      aria-label={label}
      className={`flex flex-col items-center gap-2 rounded-xl border-2 border-dashed p-6 text-center text-sm ${disabled ? '' : 'cursor-pointer'} ${stateClass}`}
      onClick={() => !disabled && input.current!.click()}
      onDragOver={(event) => {
        event.preventDefault()
        setIsDraggedOver(true)
      }}
      onDragLeave={() => setIsDraggedOver(false)}
      onDrop={(event) => {
        event.preventDefault()
        setIsDraggedOver(false)
        if (!disabled) onFile(event.dataTransfer.files[0] ?? null)
      }}
    >
      <Icon aria-hidden className="size-8 text-slate-500" />
      {file ? (
        <p className="wrap-anywhere">
          {nameLabel}
          <b>{file.name}</b>
          <br />
          {sizeLabel}
          {(file.size / 1024).toFixed(decimals)} KB
          {children}
        </p>
      ) : (
        <p>{text}</p>
      )}
      <Button look="secondary" disabled={disabled}>
        {button}
      </Button>
      <input
        ref={input}
        type="file"
        hidden
        aria-label={label}
        accept={accept}
        onClick={(event) => event.stopPropagation()} // the zone would open the file picker twice
        onChange={({ target }) => {
          onFile(target.files?.[0] ?? null)
          target.value = '' // so that the same file can be chosen again
        }}
      />
    </div>
  )
}
