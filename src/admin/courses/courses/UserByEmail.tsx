import { fetchAdminUsers } from '@/admin/records/user/service'
import { Avatar } from '@/ui/Avatar'
import { TextField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'

export interface Person {
  id: number
  name?: string | null
  email: string
}

interface UserByEmailProps {
  email: string
  /** Who was chosen from the results. */
  person: Person | null
  onChange: (email: string, person: Person | null) => void
}

const search = (text: string) =>
  fetchAdminUsers({ search: text, limit: 5 }).catch((failure: unknown) => {
    console.error('Error searching users:', failure)
    return { data: [] }
  })

const Name = ({ person: { name, email } }: { person: Person }) => (
  <>
    <Avatar name={name} />
    <span className="min-w-0 wrap-anywhere">
      <b className="block font-semibold">{name || 'Chưa có tên'}</b>
      {email}
    </span>
  </>
)

/** Finds a user by a part of the e-mail address. */
export function UserByEmail({ email, person, onChange }: UserByEmailProps) {
  const isAsking = !person && email.length > 2
  const asked = isAsking && email.trim() ? email : ''
  const { data, loading } = useLoaded(asked, async (text) =>
    text ? (await search(text)).data : [],
  )
  const found = isAsking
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
          <Name person={person} />
        </p>
      )}
      {found.length > 0 && (
        <ul className="mt-2 rounded-xl border border-line">
          {found.map((user) => (
            <li key={user.id}>
              <button
                type="button"
                className="flex w-full items-center gap-3 p-3 text-left hover:bg-slate-100"
                onClick={() => onChange(user.email, user)}
              >
                <Name person={user} />
              </button>
            </li>
          ))}
        </ul>
      )}
      <p role="status" className="text-sm text-slate-600">
        {isAsking && !loading && !found.length && 'Không tìm thấy user với email này'}
      </p>
      <p className="mt-1 text-sm text-slate-600">Nhập email để tìm kiếm và chọn user</p>
    </div>
  )
}
