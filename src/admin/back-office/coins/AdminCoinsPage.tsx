import { Coins } from 'lucide-react'
import { useState } from 'react'
import { useLocation, useParams, useSearchParams } from 'react-router'
import { useOpening } from '@/admin/kit/opening'
import { EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { TabBar } from '@/ui/TabBar'
import { useListQuery } from '@/ui/usePagedList'
import { AdminCoinBulkOperationForm } from './AdminCoinBulkOperationForm'
import { useSelectedTabList } from '../gamification/openList'
import { Transactions, noTransactionFilters } from './Transactions'
import { Wallets, noWalletFilters } from './Wallets'

const tabs = [
  { value: 'wallets', label: 'Ví người dùng' },
  { value: 'transactions', label: 'Lịch sử giao dịch' },
] as const

/** Shows all wallets, or the transactions of one learner if the URL contains a user id. */
export default function AdminCoinsPage() {
  const { userId } = useParams()
  // The link to a learner's transactions must open them even if the address stays the same.
  const { key } = useLocation()
  return <LearnersCoins key={userId && key} initialTab={userId ? 'transactions' : 'wallets'} />
}

function LearnersCoins({ initialTab }: { initialTab: (typeof tabs)[number]['value'] }) {
  const [address] = useSearchParams()
  const [tab, setTab] = useState(initialTab)
  const wallets = useListQuery(noWalletFilters)
  const transactions = useListQuery({
    ...noTransactionFilters,
    search: address.get('search') ?? '',
  })
  const { listRef, listInSelectedTab } = useSelectedTabList()
  const [bulkFormOpening, openBulkForm] = useOpening<null>()
  return (
    <>
      <PageTitle
        icon={Coins}
        title="Quản lý Coins"
        text="Quản lý ví và giao dịch coins của người dùng"
      >
        <Button onClick={() => openBulkForm(null)}>Thao tác hàng loạt</Button>
      </PageTitle>
      <TabBar
        tabs={tabs}
        value={tab}
        onChange={(next) => {
          setTab(next)
          wallets.goToPage(1)
          transactions.goToPage(1)
        }}
      >
        {tab === 'wallets' ? (
          <Wallets listRef={listRef} listQuery={wallets} />
        ) : (
          <Transactions listRef={listRef} listQuery={transactions} />
        )}
      </TabBar>
      <EditDialog
        opening={bulkFormOpening}
        list={listInSelectedTab}
        title="Thao tác hàng loạt với Coins"
      >
        {({ close, onSaved }) => (
          <AdminCoinBulkOperationForm onCancel={close} onSubmit={() => onSaved(null)} />
        )}
      </EditDialog>
    </>
  )
}
