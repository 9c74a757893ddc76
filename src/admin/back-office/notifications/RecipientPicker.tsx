import { X } from 'lucide-react'
import { useState } from 'react'
import { fetchAdminUsers } from '@/admin/records/user/service'
import type { AdminUser } from '@/admin/records/user/types'
import { useDebounced } from '@/ui/action'
import { Avatar } from '@/ui/Avatar'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'

interface RecipientPickerProps {
  label: string
  chosen: AdminUser[]
  isMultiple: boolean
  onChange: (chosen: AdminUser[]) => void
  errors: string[] | undefined
}

/** Offers the newest users, or those that match the search. */
export function RecipientPicker({
  label,
  chosen,
  isMultiple,
  onChange,
  errors,
}: RecipientPickerProps) {
  const [search, setSearch] = useState('')
  const wanted = search.trim()
  const debouncedSearch = useDebounced(wanted, 300)
  const found = useLoaded(debouncedSearch, (text) => fetchAdminUsers({ search: text }))
  // After a failed search, `found.data` still contains the users of the previous search.
  const users = found.failure ? [] : (found.data?.data ?? [])
  const isChosen = ({ id }: AdminUser) => chosen.some((user) => user.id === id)
  const removeFromChosen = ({ id }: AdminUser) => chosen.filter((user) => user.id !== id)
  const choose = (user: AdminUser) => {
    if (!isMultiple) onChange([user])
    else onChange(isChosen(user) ? removeFromChosen(user) : [...chosen, user])
  }

  return (
    <fieldset data-invalid={errors && true} className="space-y-2">
      <legend className="mb-1 text-sm font-medium text-slate-700">{label}</legend>
      <input
        type="search"
        aria-label="Tìm kiếm người dùng"
        placeholder="Tìm kiếm người dùng..."
        value={search}
        onChange={({ target }) => setSearch(target.value)}
        // Keep Enter from submitting the surrounding form.
        onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        className="min-h-11 w-full rounded-xl border border-field px-3 dense:min-h-9 dense:text-sm"
      />
      <ul
        // After a search, a press is meant for a person who isn't in the list yet.
        inert={wanted !== debouncedSearch || found.isFromEarlierQuery}
        className="max-h-56 overflow-y-auto rounded-xl border border-line empty:hidden inert:opacity-60"
      >
        {users.map((user) => (
          <li key={user.id}>
            <button
              type="button"
              role={isMultiple ? 'checkbox' : 'radio'}
              aria-checked={isChosen(user)}
              onClick={() => choose(user)}
              className="flex w-full items-center gap-3 px-3 py-2 text-left hover:bg-slate-100 aria-checked:bg-orange-100"
            >
              {isMultiple && (
                <input
                  type="checkbox"
                  tabIndex={-1}
                  aria-hidden
                  readOnly
                  checked={isChosen(user)}
                  className="pointer-events-none size-5 accent-brand-strong"
                />
              )}
              <Avatar picture={user.avatar} name={user.name} className="size-9" />
              <span className="min-w-0 break-words">
                {user.name}
                <span className="block text-sm text-slate-600">{user.email}</span>
              </span>
            </button>
          </li>
        ))}
        {users.length === 0 && !found.loading && !found.failure && (
          <li className="p-4 text-center">Không tìm thấy người dùng</li>
        )}
      </ul>
      {isMultiple && chosen.length > 0 && (
        <div className="flex flex-wrap items-center gap-2 text-sm">
          Đã chọn {chosen.length} người nhận:
          {chosen.map((user) => (
            <span
              key={user.id}
              className="inline-flex items-center gap-1 rounded-full bg-slate-200 py-0.5 pr-1 pl-3"
            >
              {user.name}
              <button
                type="button"
                aria-label={`Bỏ ${user.name}`}
                className="inline-flex size-6 items-center justify-center"
                onClick={() => onChange(removeFromChosen(user))}
              >
                <X aria-hidden className="size-4" />
              </button>
            </span>
          ))}
        </div>
      )}
      <IfLoadFailed of={found}>Không thể tải danh sách người dùng.</IfLoadFailed>
      {errors && (
        <p role="alert" className="text-sm text-red-700">
          {errors.join(' ')}
        </p>
      )}
    </fieldset>
  )
}
