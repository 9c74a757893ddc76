/*
 * Lets the administrator pick recipients from the loaded leads. The parent keeps e-mail addresses,
 * while this component keeps the ids of the checked leads, and each click translates the ids back
 * into addresses. Until the first click, the checked boxes are derived from the addresses passed
 * in; from then on the component's own ids decide.
 */
import { memo, useState } from 'react'
import type { PagedResponse } from '@/api/responses'
import { useStableCallback } from '@/ui/action'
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
  // Stays undefined until the first click, so that leads which load later are still matched with
  // the recipients. Ids are kept afterwards because two leads can share an address: matching by
  // address would check and uncheck both together.
  const [editedIds, setEditedIds] = useState<Set<number>>()
  const checkedIds = editedIds ?? findIds(leads, new Set(recipients))
  // A stable function keeps the props of the memoized rows equal between renders. An ordinary
  // closure would be new each time, and all rows would render again.
  const choose = useStableCallback((lead: Lead, isChosen: boolean) => {
    // Work on a copy, because React compares state by identity and would ignore a set that was
    // changed in place.
    const ids = new Set(checkedIds)
    if (isChosen) ids.add(lead.id)
    else ids.delete(lead.id)
    setEditedIds(ids)
    // The addresses follow the order of the list, not of the clicks. The result is built from the
    // leads alone, so an address that belongs to none of them is not carried over.
    onChange(leads.filter(({ id }) => ids.has(id)).map(({ email }) => email))
  })
  return (
    <fieldset data-invalid={errors && true}>
      <legend className="mb-1 text-sm font-medium text-slate-700">
        Chọn leads<span className="text-red-700"> *</span>
      </legend>
      <ul className="max-h-72 overflow-y-auto rounded-xl border border-line empty:hidden">
        {leads.map((lead) => (
          <LeadRow
            key={lead.id}
            lead={lead}
            isChecked={checkedIds.has(lead.id)}
            onChange={choose}
          />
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

/**
 * Ids of all leads whose address is among the e-mails. The comparison is exact, so upper and lower
 * case matter.
 */
const findIds = (leads: Lead[], emails: Set<string>) =>
  new Set(leads.filter(({ email }) => emails.has(email)).map(({ id }) => id))

interface LeadRowProps {
  /**
   * The whole lead is handed back on a change, which lets the rows share one callback instead of
   * each needing its own.
   */
  lead: Lead
  isChecked: boolean
  onChange: (lead: Lead, isChecked: boolean) => void
}

/** Memoized, because there can be thousands of leads, and the form renders after each key. */
const LeadRow = memo(function LeadRow({ lead, isChecked, onChange }: LeadRowProps) {
  return (
    <li>
      <CheckboxField
        className="px-3 py-2 hover:bg-slate-100"
        checked={isChecked}
        onChange={(isChosen) => onChange(lead, isChosen)}
        label={
          <span className="min-w-0 break-words">
            <b className="block">{lead.name}</b>
            {lead.email}
            <span className="block text-sm text-slate-600">Status: {lead.status}</span>
          </span>
        }
      />
    </li>
  )
})
