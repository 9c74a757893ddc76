import { useState } from 'react'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { isSwitchedOn, parseJsonOrText, toText } from './configValues'

interface ConfigValueFieldProps {
  label: string
  type: string
  value: unknown
  onChange: (value: unknown) => void
  placeholder?: string
  rows?: number
  className?: string
  disabled?: boolean
}

/** Renders the field that fits the type of the value. */
export function ConfigValueField({ type, value, onChange, rows, ...field }: ConfigValueFieldProps) {
  if (type === 'boolean') {
    return (
      <SelectField
        {...field}
        value={String(isSwitchedOn(value))}
        onChange={(choice) => onChange(choice === 'true')}
      >
        <option value="true">True</option>
        <option value="false">False</option>
      </SelectField>
    )
  }
  if (type === 'json') return <JsonField {...field} rows={rows} value={value} onChange={onChange} />
  if (type === 'color') {
    return (
      <TextField {...field} type="color" value={toText(value) || '#000000'} onChange={onChange} />
    )
  }
  return (
    <TextField
      {...field}
      {...(type === 'number' && { type: 'number', step: 'any' })}
      value={toText(value)}
      onChange={onChange}
    />
  )
}

/** Formats the JSON when the field loses focus, but not while typing. */
function JsonField({ value, onChange, ...field }: Omit<ConfigValueFieldProps, 'type'>) {
  /** The text as the user types it. Undefined if the field shows the formatted value. */
  const [typedText, setTypedText] = useState<string>()
  const formatValidJson = () => {
    const isParsedJson = typeof value === 'object' && value !== null
    if (isParsedJson) setTypedText(undefined)
  }
  return (
    <TextArea
      {...field}
      spellCheck={false}
      style={{ fontFamily: 'monospace' }}
      value={typedText ?? toText(value)}
      onChange={(text) => {
        setTypedText(text)
        onChange(parseJsonOrText(text))
      }}
      onBlur={formatValidJson}
    />
  )
}
