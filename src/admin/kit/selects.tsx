/*
 * Provides dropdowns with fixed choices for admin forms. They keep no state: the chosen value
 * comes in through the props, and a change goes back through the caller's handler. Two pass their
 * props on to `SelectField` and start with an empty option for "nothing chosen yet". The one for
 * the AI provider puts a native `select` into `Field`, so its handler gets the raw event.
 */
import type { ChangeEvent, ComponentProps, ReactNode } from 'react'
import { TASK_PROGRESS_TYPES } from '@/records/taskTypes'
import { Field, SelectField } from '@/ui/fields'
import { type Option, Options } from './parts'

type FieldProps = Omit<ComponentProps<typeof SelectField>, 'children'>

export const TaskProgressTypeSelect = (props: FieldProps) => (
  <SelectField {...props}>
    <option value="">Chọn loại Task</option>
    <Options of={TASK_PROGRESS_TYPES} />
  </SelectField>
)

const userRoles: Option[] = [
  { value: 'user', label: 'Người học' },
  { value: 'admin', label: 'Quản trị' },
]

export const UserRoleSelect = (props: FieldProps) => (
  <SelectField {...props}>
    <option value="">Chọn vai trò</option>
    <Options of={userRoles} />
  </SelectField>
)

/** The AI service that generates content. */
export type AiProvider = 'chatgpt' | 'gemini'

const aiProviders: Option[] = [
  { value: 'chatgpt', label: 'ChatGPT' },
  { value: 'gemini', label: 'Google Gemini' },
]

interface AiProviderSelectProps {
  value: AiProvider
  /** Receives the event, so that a form can also read the field's name. */
  onChange: (event: ChangeEvent<HTMLSelectElement>) => void
  disabled?: boolean
  required?: boolean
  className?: string
  label?: ReactNode
  helpText?: string
  name?: string
  id?: string
}

/**
 * Has no empty option, so a user can't go back to "nothing chosen". In the `select`, later
 * properties win: those from `Field` replace the caller's. An empty `helpText` removes both the
 * paragraph and the reference to it. The paragraph's id derives from `id`, so two of these on one
 * page need different ids.
 */
export const AiProviderSelect = ({
  required = true,
  className = '',
  label = 'AI Provider',
  helpText = 'Chọn AI engine để thực hiện tác vụ',
  name = 'aiProvider',
  id = 'aiProvider',
  ...select
}: AiProviderSelectProps) => (
  <div>
    <Field id={id} label={label} hasRequiredMark={required}>
      {(control) => (
        <select
          {...select}
          {...control}
          name={name}
          required={required}
          aria-describedby={helpText ? `${id}-help` : undefined}
          className={`${control.className} ${className}`}
        >
          <Options of={aiProviders} />
        </select>
      )}
    </Field>
    {helpText && (
      <p id={`${id}-help`} className="mt-1 text-sm text-slate-600">
        {helpText}
      </p>
    )}
  </div>
)
