import type { Lead, LeadAdmin } from './types'

interface AdminOptionsProps {
  of?: LeadAdmin[]
  /** The edited lead. The person assigned to it stays in the list, also when no longer an administrator. */
  assigned?: Lead
}

/** Select options with the name and e-mail address of each administrator. */
export const AdminOptions = ({ of: admins = [], assigned }: AdminOptionsProps) => (
  <>
    {assigned?.assigned_to && !admins.some(({ id }) => id === assigned.assigned_to) && (
      <option value={assigned.assigned_to}>
        {assigned.assigned_admin?.name ?? `ID ${assigned.assigned_to}`}
      </option>
    )}
    {admins.map(({ id, name, email }) => (
      <option key={id} value={id}>
        {name} ({email})
      </option>
    ))}
  </>
)
