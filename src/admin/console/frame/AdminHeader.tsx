import { Bell, Menu, Search, UserRound } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { adminAddresses } from '@/admin/addresses'
import { useSignOut } from '@/session/signOut'
import { IconButton } from '@/ui/Button'

// The search field, the notifications and the name in the user menu are examples on purpose.
const notifications = [
  { title: 'Khóa học mới đã được tạo', time: '2 giờ trước' },
  { title: 'Báo cáo lỗi mới', time: 'Hôm qua' },
  { title: 'Người dùng mới đăng ký', time: '3 ngày trước' },
]

const panelClass =
  'absolute top-full right-0 mt-2 w-72 max-w-[calc(100vw-5rem)] rounded-xl border border-line bg-white shadow-lg'
const entryClass = 'block px-4 py-2.5 text-left text-sm hover:bg-slate-100'

export function AdminHeader({ toggleSidebar }: { toggleSidebar: () => void }) {
  const [signOut, signingOut] = useSignOut()
  const [open, setOpen] = useState<'notifications' | 'user' | null>(null)
  const toggle = (menu: typeof open) => () => setOpen(open === menu ? null : menu)

  return (
    <header className="sticky top-0 z-30 flex h-16 items-center gap-3 border-b border-line bg-white px-3 print:hidden">
      <IconButton icon={Menu} label="Toggle sidebar" onClick={toggleSidebar} />
      <img src="/images/logo.png" alt="Ovelta Logo" className="size-9 rounded-lg" />
      <span className="text-lg font-bold">Admin</span>
      <label className="relative ml-6 hidden max-w-sm grow md:block">
        <Search aria-hidden className="absolute top-2.5 left-3 size-5 text-slate-500" />
        <input
          type="search"
          aria-label="Tìm kiếm"
          placeholder="Tìm kiếm..."
          className="w-full rounded-xl border border-field py-2 pr-3 pl-10 text-sm"
        />
      </label>

      <div className="relative ml-auto">
        <button
          type="button"
          aria-expanded={open === 'notifications'}
          onClick={toggle('notifications')}
          className="relative inline-flex size-10 items-center justify-center rounded-full hover:bg-slate-100"
        >
          <Bell aria-hidden className="size-5" />
          <span className="sr-only">Notifications</span>
          <span className="absolute top-0.5 right-0.5 rounded-full bg-red-700 px-1.5 text-xs text-white">
            3
          </span>
        </button>
        {open === 'notifications' && (
          <div className={panelClass}>
            <h2 className="border-b border-line px-4 py-2.5 font-semibold">Thông báo</h2>
            <ul className="max-h-80 overflow-y-auto">
              {notifications.map(({ title, time }) => (
                <li key={title} className="px-4 py-2.5 text-sm">
                  {title}
                  <span className="block text-xs text-slate-600">{time}</span>
                </li>
              ))}
            </ul>
            <Link
              to={adminAddresses.notifications}
              className={`${entryClass} border-t border-line text-center font-medium text-link`}
            >
              Xem tất cả thông báo
            </Link>
          </div>
        )}
      </div>

      <div className="relative">
        <button
          type="button"
          aria-expanded={open === 'user'}
          onClick={toggle('user')}
          className="flex items-center gap-2 rounded-full p-1 hover:bg-slate-100"
        >
          <span className="inline-flex size-8 items-center justify-center rounded-full bg-slate-200">
            <UserRound aria-hidden className="size-5" />
          </span>
          <span className="sr-only pr-2 md:not-sr-only">Admin</span>
        </button>
        {open === 'user' && (
          <div className={panelClass}>
            <p className="border-b border-line px-4 py-2.5 text-sm">
              <b className="block">Admin User</b>
              admin@example.com
            </p>
            <Link to={addresses.profile} className={entryClass}>
              Hồ sơ cá nhân
            </Link>
            <Link to="/admin/settings" className={entryClass}>
              Cài đặt
            </Link>
            <hr className="border-line" />
            <button
              type="button"
              disabled={signingOut}
              onClick={signOut}
              className={`${entryClass} w-full text-red-700`}
            >
              Đăng xuất
            </button>
          </div>
        )}
      </div>
    </header>
  )
}
