import { CircleCheckBig } from 'lucide-react'
import { useState } from 'react'
import { useOpening } from '@/admin/kit/actions'
import { RecordDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { TabBar } from '@/ui/TabBar'
import { useListQuery } from '@/ui/usePagedList'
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
  const asked = useListQuery(noFilters)
  // The open tab loads anew when a check-in was entered.
  const [turn, setTurn] = useState(0)
  const [adding, add] = useOpening<null>()
  return (
    <>
      <PageTitle
        icon={CircleCheckBig}
        title="Quản lý Checkin hàng ngày"
        text="Quản lý checkin và chuỗi checkin của người dùng"
      >
        <Button onClick={() => add(null)}>Thêm checkin thủ công</Button>
      </PageTitle>
      <TabBar
        tabs={tabs}
        value={tab}
        onChange={(next) => {
          setTab(next)
          asked.goToPage(1)
        }}
      >
        {tab === 'all' && <AllCheckins key={turn} asked={asked} />}
        {tab === 'today' && <TodayCheckins key={turn} />}
        {tab === 'streaks' && <TopStreaks key={turn} />}
      </TabBar>
      <RecordDialog opening={adding} title="Thêm checkin thủ công">
        {({ close }) => (
          <AdminManualCheckinForm
            onCancel={close}
            onSubmit={() => {
              close()
              setTurn(turn + 1)
            }}
          />
        )}
      </RecordDialog>
    </>
  )
}
