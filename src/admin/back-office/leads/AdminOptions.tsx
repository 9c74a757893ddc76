import type { Lead, LeadAdmin } from './types'

interface AdminOptionsProps {
  of?: LeadAdmin[]
  /** Whoever is in charge of this lead stays on offer, though no longer an administrator. */
  assigned?: Lead
}

/** The administrators to choose from, by name and address. */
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
