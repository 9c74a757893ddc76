import type { ComponentProps } from 'react'
import { SelectField } from '@/ui/fields'
import { type Option, Options } from './parts'

type FieldProps = Omit<ComponentProps<typeof SelectField>, 'children'>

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
