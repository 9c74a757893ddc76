/*
 * Renders an editable list of strings whose owner holds the entries, while the unfinished text
 * stays in local state. Adding and removing both hand a new array to onChange, and the list
 * changes on screen once the parent passes that array back as texts.
 */
import { X } from 'lucide-react'
import { useRef, useState } from 'react'
import { isComposing } from '@/ui/keys'
import { Button, IconButton } from '@/ui/Button'
import { useBeforeSubmit } from '@/ui/Form'
import { toSpliced } from '@/ui/toSpliced'

interface TextListProps {
  label: string
  placeholder: string
  texts: string[]
  onChange: (texts: string[]) => void
}

/** Edits a list of short texts, such as the features of a plan. */
export function TextList({ label, placeholder, texts, onChange }: TextListProps) {
  const [text, setText] = useState('')
  // Blank text adds nothing but is still cleared; "  Games " is added as "Games". Duplicates are
  // allowed.
  const add = () => {
    if (text.trim()) onChange([...texts, text.trim()])
    setText('')
  }
  const field = useRef<HTMLInputElement>(null)
  // Hands over the same add, so that text typed but not yet added can join the list before the
  // form is submitted.
  useBeforeSubmit(field, add)
  return (
    <fieldset className="space-y-2">
      <legend className="mb-1 font-semibold">{label}</legend>
      <ul>
        {texts.map((entry, i) => (
          // oxlint-disable-next-line react/no-array-index-key -- texts may repeat
          <li key={i} className="flex items-center justify-between gap-2 border-b border-line">
            <span className="min-w-0 break-words">{entry}</span>
            <IconButton
              icon={X}
              label={`Xóa ${entry}`}
              onClick={() => onChange(toSpliced(texts, i, 1))}
            />
          </li>
        ))}
      </ul>
      <div className="flex gap-2">
        <input
          ref={field}
          aria-label={placeholder}
          placeholder={placeholder}
          value={text}
          onChange={({ target }) => setText(target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault() // Enter adds a text and must not submit the form
            // Enter can also confirm a word in an input method. The default is already prevented
            // by then, so that key press neither submits the form nor adds half-typed text.
            if (!isComposing(event.nativeEvent)) add()
          }}
          className="min-h-11 min-w-0 grow rounded-xl border border-field px-3 dense:min-h-9 dense:text-sm"
        />
        <Button look="secondary" onClick={add}>
          Thêm
        </Button>
      </div>
    </fieldset>
  )
}
