import { ChartColumn, Settings, Shield } from 'lucide-react'
import { useState } from 'react'
import { PageTitle } from '@/admin/kit/parts'
import { TabBar } from '@/ui/TabBar'
import { ProtectedCourseList } from './ProtectedCourseList'
import { SecurityAnalytics } from './SecurityAnalytics'
import { SecuritySettings } from './SecuritySettings'

const tabs = [
  { value: 'protected', icon: Shield, label: 'Khóa học được bảo vệ' },
  { value: 'analytics', icon: ChartColumn, label: 'Phân tích bảo mật' },
  { value: 'settings', icon: Settings, label: 'Cài đặt bảo mật' },
] as const

const panels = {
  protected: { text: 'Quản lý khóa học private và có mật khẩu', Panel: ProtectedCourseList },
  analytics: {
    text: 'Thống kê và phân tích các khóa học được bảo vệ',
    Panel: SecurityAnalytics,
  },
  settings: { text: 'Cấu hình chính sách bảo mật khóa học', Panel: SecuritySettings },
}

export default function AdminCourseSecurityPage() {
  const [openTab, setOpenTab] = useState<keyof typeof panels>('protected')
  const { text, Panel } = panels[openTab]
  return (
    <>
      <PageTitle
        icon={Shield}
        title="Quản lý bảo mật khóa học"
        text="Quản lý tính bảo mật, quyền truy cập và đăng ký khóa học"
      />
      <TabBar tabs={tabs} value={openTab} onChange={setOpenTab}>
        <p className="mb-4 text-slate-600">{text}</p>
        <Panel />
      </TabBar>
    </>
  )
}
