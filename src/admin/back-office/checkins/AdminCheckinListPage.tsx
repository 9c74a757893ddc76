import { CircleCheckBig } from 'lucide-react'
import { useState } from 'react'
import { useOpening } from '@/admin/kit/opening'
import { EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { TabBar } from '@/ui/TabBar'
import { useListQuery } from '@/ui/usePagedList'
import { useSelectedTabList } from '../gamification/openList'
import { AdminManualCheckinForm } from './AdminManualCheckinForm'
import { AllCheckins, noFilters } from './AllCheckins'
import { TodayCheckins, TopStreaks } from './CheckinRankings'

const tabs = [
  { value: 'all', label: 'Tất cả checkin' },
  { value: 'today', label: 'Checkin hôm nay' },
  { value: 'streaks', label: 'Top chuỗi checkin' },
] as const

export default function AdminCheckinListPage() {
  const [tab, setTab] = useState<(typeof tabs)[number]['value']>('all')
  const listQuery = useListQuery(noFilters)
  const { listRef, listInSelectedTab } = useSelectedTabList()
  const [opening, openForm] = useOpening<null>()
  return (
    <>
      <PageTitle
        icon={CircleCheckBig}
        title="Quản lý Checkin hàng ngày"
        text="Quản lý checkin và chuỗi checkin của người dùng"
      >
        <Button onClick={() => openForm(null)}>Thêm checkin thủ công</Button>
      </PageTitle>
      <TabBar
        tabs={tabs}
        value={tab}
        onChange={(next) => {
          setTab(next)
          listQuery.goToPage(1)
        }}
      >
        {tab === 'all' && <AllCheckins listRef={listRef} listQuery={listQuery} />}
        {tab === 'today' && <TodayCheckins listRef={listRef} />}
        {tab === 'streaks' && <TopStreaks listRef={listRef} />}
      </TabBar>
      <EditDialog opening={opening} list={listInSelectedTab} title="Thêm checkin thủ công">
        {({ close, onSaved }) => (
          <AdminManualCheckinForm onCancel={close} onSubmit={() => onSaved(null)} />
        )}
      </EditDialog>
    </>
  )
}
