import { type Ref, useImperativeHandle } from 'react'
import { formatDateTime } from '@/admin/kit/formats'
import { readRows } from '@/api/responses'
import { ListBody } from '@/ui/ListBody'
import { useLoaded } from '@/ui/useLoaded'
import { EmptyState } from '@/ui/states'
import type { ReloadableList } from '@/admin/kit/editableList'
import { LearnerCell, StreakBadge, formatDay } from '../gamification/parts'
import { loadError, loadingText } from './AllCheckins'
import { fetchAdminTodayCheckins, fetchAdminTopStreaks } from './service'

export function TodayCheckins({ listRef }: { listRef: Ref<ReloadableList> }) {
  const list = useLoaded(null, fetchAdminTodayCheckins)
  useImperativeHandle(listRef, () => list)
  const rows = list.data ? readRows(list.data) : []
  return (
    <ListBody
      list={{ ...list, rows }}
      loading={loadingText}
      failed={loadError}
      empty={<EmptyState title="Chưa có ai checkin hôm nay" />}
    >
      <h2 className="mb-3 text-lg font-semibold">Checkin hôm nay ({rows.length})</h2>
      <ul className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
        {rows.map((row) => (
          <li
            key={row.id}
            className="flex flex-wrap items-center justify-between gap-2 rounded-xl border border-line p-3"
          >
            <LearnerCell user={row.user} detail={formatDateTime(row.created_at)} />
            <span className="text-right text-sm">
              <StreakBadge days={row.current_streak} />
              <b className="block">+{row.xp_earned ?? 0} XP</b>
            </span>
          </li>
        ))}
      </ul>
    </ListBody>
  )
}

const medals = ['bg-yellow-300', 'bg-slate-300', 'bg-orange-300']

export function TopStreaks({ listRef }: { listRef: Ref<ReloadableList> }) {
  const list = useLoaded(null, fetchAdminTopStreaks)
  useImperativeHandle(listRef, () => list)
  const rows = list.data ? readRows(list.data) : []
  return (
    <ListBody
      list={{ ...list, rows }}
      loading={loadingText}
      failed={loadError}
      empty={<EmptyState title="Chưa có chuỗi checkin nào" />}
    >
      <h2 className="mb-3 text-lg font-semibold">Top chuỗi checkin dài nhất</h2>
      <ol className="divide-y divide-line">
        {rows.map((row, i) => (
          <li key={row.user_id} className="flex flex-wrap items-center gap-3 py-3">
            <span
              className={`inline-flex size-9 items-center justify-center rounded-full font-bold ${medals[i] ?? 'bg-slate-100'}`}
            >
              {i + 1}
            </span>
            <LearnerCell user={row.user} />
            <span className="ml-auto text-right text-sm">
              <StreakBadge days={row.current_streak} />
              <span className="mt-1 block">Cập nhật: {formatDay(row.last_checkin_date)}</span>
            </span>
          </li>
        ))}
      </ol>
    </ListBody>
  )
}
