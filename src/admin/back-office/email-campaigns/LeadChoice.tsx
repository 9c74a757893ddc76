import { useState } from 'react'
import type { PagedResponse } from '@/api/responses'
import { CheckboxField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import type { Loaded } from '@/ui/useLoaded'
import type { Lead } from '../leads/types'

interface LeadChoiceProps {
  leads: Loaded<PagedResponse<Lead>>
  /** E-mail addresses. The leads with these addresses are checked at first. */
  recipients: string[]
  onChange: (recipients: string[]) => void
  errors: string[] | undefined
}

/** A list of leads with checkboxes. The e-mail addresses of the checked leads become the recipients. */
export function LeadChoice({ leads: loadedLeads, recipients, onChange, errors }: LeadChoiceProps) {
  const leads = loadedLeads.data?.data ?? []
  const [editedIds, setEditedIds] = useState<number[]>()
  const checkedIds =
    editedIds ?? leads.filter(({ email }) => recipients.includes(email)).map(({ id }) => id)
  const choose = (ids: number[]) => {
    setEditedIds(ids)
    onChange(leads.filter(({ id }) => ids.includes(id)).map(({ email }) => email))
  }
  return (
    <fieldset data-invalid={errors && true}>
      <legend className="mb-1 text-sm font-medium text-slate-700">
        Chọn leads<span className="text-red-700"> *</span>
      </legend>
      <ul className="max-h-72 overflow-y-auto rounded-xl border border-line empty:hidden">
        {leads.map(({ id, name, email, status }) => (
          <li key={id}>
            <CheckboxField
              className="px-3 py-2 hover:bg-slate-100"
              checked={checkedIds.includes(id)}
              onChange={(isChosen) =>
                choose(isChosen ? [...checkedIds, id] : checkedIds.filter((other) => other !== id))
              }
              label={
                <span className="min-w-0 break-words">
                  <b className="block">{name}</b>
                  {email}
                  <span className="block text-sm text-slate-600">Status: {status}</span>
                </span>
              }
            />
          </li>
        ))}
        {loadedLeads.data?.data.length === 0 && (
          <li className="p-4 text-center">Không có leads nào</li>
        )}
      </ul>
      {!loadedLeads.data && loadedLeads.loading && <Loading className="py-4" />}
      <IfLoadFailed of={loadedLeads}>Không thể tải danh sách leads.</IfLoadFailed>
      {errors && (
        <p role="alert" className="mt-1 text-sm text-red-700">
          {errors.join(' ')}
        </p>
      )}
    </fieldset>
  )
}
