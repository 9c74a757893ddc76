import type { Lead, LeadAdmin } from './types'

interface AdminOptionsProps {
  admins: LeadAdmin[] | undefined
  /** The edited lead. Its assigned person is always offered, even if no longer an administrator. */
  lead?: Lead
}

/** Select options with the name and e-mail address of each administrator. */
export const AdminOptions = ({ admins = [], lead }: AdminOptionsProps) => (
  <>
    {lead?.assigned_to && !admins.some(({ id }) => id === lead.assigned_to) && (
      <option value={lead.assigned_to}>
        {lead.assigned_admin?.name ?? `ID ${lead.assigned_to}`}
      </option>
    )}
    {admins.map(({ id, name, email }) => (
      <option key={id} value={id}>
        {name} ({email})
      </option>
    ))}
  </>
)
