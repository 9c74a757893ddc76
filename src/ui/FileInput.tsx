import type { ComponentProps, MouseEvent } from 'react'
import { isReadable } from './isReadable'

interface FileInputProps extends Omit<ComponentProps<'input'>, 'type' | 'onClick' | 'onChange'> {
  /** Called with the chosen file, or with null if there is none any more. Return false to refuse a file. */
  onFile: (file: File | null) => unknown
}

/** The browser's own file input. After correcting a file, the user can choose the same file again. */
export function FileInput({ onFile, className, ...input }: FileInputProps) {
  // The browser reports no change if the same file is chosen again. So empty the field when the file
  // picker opens, but only if the chosen file can't be sent any more.
  const removeChangedFile = async ({ currentTarget: field }: MouseEvent<HTMLInputElement>) => {
    const file = field.files?.[0]
    if (!file || (await isReadable(file))) return
    if (field.files?.[0] !== file) return // the user has chosen another file meanwhile
    field.value = ''
    onFile(null)
  }
  return (
    <input
      {...input}
      type="file"
      className={`${className} file:mr-2 file:rounded-lg file:border file:border-line file:px-3`}
      onClick={removeChangedFile}
      onChange={({ target }) => {
        if (onFile(target.files?.[0] ?? null) === false) target.value = ''
      }}
    />
  )
}
