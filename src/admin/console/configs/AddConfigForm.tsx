/*
 * Renders the form for a new system setting and creates the setting on submit. The parent owns a
 * draft of the typed values: the form starts from it and reports each change back, so the values
 * outlive the form when its dialog closes. After a successful save, the parent is told through
 * `onSaved` and can discard the draft.
 */
import { useEffect } from 'react'
import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { ConfigValueField } from './ConfigValueField'
import { type SystemConfigFields, createAdminConfig } from './service'
import { SYSTEM_CONFIG_TYPES } from './types'

/**
 * The blank draft. `text` is preselected, so the value field has a type to render from the start.
 */
export const newConfig: SystemConfigFields = {
  key: '',
  name: '',
  value: '',
  type: 'text',
  description: '',
  group: '',
  is_public: false,
  is_system: false,
}

interface AddConfigFormProps {
  /** The values that were typed before the dialog was last closed. */
  draft: SystemConfigFields
  /**
   * Should keep its identity between renders, as a state setter does, because the effect that
   * calls it depends on it.
   */
  onType: (draft: SystemConfigFields) => void
  groups: string[]
  onSaved: () => void
  onCancel: () => void
}

export function AddConfigForm({ draft, onType, groups, onSaved, onCancel }: AddConfigFormProps) {
  const form = useRecordForm({
    initial: draft,
    save: createAdminConfig,
    onSaved() {
      toast.success('Configuration added successfully')
      onSaved()
    },
    onRefused: () => toast.error('Failed to add configuration'),
  })
  // Reports the values as they change, not on closing, so the draft is up to date however the
  // dialog is closed. It also runs once after mounting, which merely returns the draft to the
  // parent.
  useEffect(() => onType(form.values), [form.values, onType])
  // The type is also the key of the value field. Changing it from `text` to `json` therefore
  // mounts a fresh field without leftover internal state, while the value itself stays in the
  // form.
  const { type, value } = form.values
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Key" placeholder="config_key" {...form.field('key')} />
      <TextField label="Name" placeholder="Configuration Name" {...form.field('name')} />
      <SelectField label="Type" {...form.field('type')}>
        <Options of={SYSTEM_CONFIG_TYPES} />
      </SelectField>
      <TextField
        label="Group"
        placeholder="general"
        list="config-groups"
        {...form.field('group')}
      />
      <datalist id="config-groups">
        {groups.map((group) => (
          <option key={group}>{group}</option>
        ))}
      </datalist>
      <ConfigValueField
        key={type}
        label="Value"
        type={type}
        rows={4}
        placeholder={type === 'json' ? '{}' : 'Value'}
        value={value}
        // For new settings, the API expects booleans as text.
        onChange={(next) => form.set('value', type === 'boolean' ? String(next) : next)}
      />
      <TextArea
        label="Description"
        placeholder="Configuration description"
        {...form.field('description')}
      />
      <CheckboxField label="Public" {...form.checkbox('is_public')} />
      <CheckboxField label="System" {...form.checkbox('is_system')} />
      <FormButtons form={form} cancel="Cancel" save="Add Configuration" onCancel={onCancel} />
    </Form>
  )
}
