import { fetchAdminUsers } from '@/admin/records/user/service'
import { Avatar } from '@/ui/Avatar'
import { TextField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'

export interface Person {
  id: number
  name?: string | null
  email: string
}

interface UserByEmailProps {
  email: string
  /** The user chosen from the search results. */
  person: Person | null
  onChange: (email: string, person: Person | null) => void
}

const UserName = ({ person: { name, email } }: { person: Person }) => (
  <>
    <Avatar name={name} />
    <span className="min-w-0 wrap-anywhere">
      <b className="block font-semibold">{name || 'Chưa có tên'}</b>
      {email}
    </span>
  </>
)

/** A search field that finds users by a part of their e-mail address. */
export function UserByEmail({ email, person, onChange }: UserByEmailProps) {
  const isSearching = !person && email.length > 2
  const searchText = isSearching && email.trim() ? email : ''
  const { data, loading, failure, reload } = useLoaded(
    searchText,
    async (text) => (text ? (await fetchAdminUsers({ search: text, limit: 5 })).data : []),
    (reason) => console.error('Error searching users:', reason),
  )
  const matches =
    isSearching && !failure
      ? (data ?? []).filter((user) => user.email.toLowerCase().includes(email.toLowerCase()))
      : []
  return (
    <div>
      <TextField
        label="Email học viên"
        type="email"
        required
        autoComplete="off"
        placeholder="Nhập email của học viên"
        value={email}
        onChange={(text) => onChange(text, null)}
      />
      {person && (
        <p className="mt-2 flex items-center gap-3 rounded-xl border border-green-700 bg-green-50 p-3">
          <UserName person={person} />
        </p>
      )}
      {matches.length > 0 && (
        <ul className="mt-2 rounded-xl border border-line">
          {matches.map((user) => (
            <li key={user.id}>
              <button
                type="button"
                className="flex w-full items-center gap-3 p-3 text-left hover:bg-slate-100"
                onClick={() => onChange(user.email, user)}
              >
                <UserName person={user} />
              </button>
            </li>
          ))}
        </ul>
      )}
      {isSearching && (
        <IfLoadFailed of={{ failure, loading, reload }}>Không thể tìm kiếm user</IfLoadFailed>
      )}
      <p role="status" className="text-sm text-slate-600">
        {isSearching &&
          !loading &&
          !failure &&
          !matches.length &&
          'Không tìm thấy user với email này'}
      </p>
      <p className="mt-1 text-sm text-slate-600">Nhập email để tìm kiếm và chọn user</p>
    </div>
  )
}
