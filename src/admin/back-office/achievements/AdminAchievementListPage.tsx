import { Award } from 'lucide-react'
import { useOpening, useRecordAction } from '@/admin/kit/actions'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { ListBody } from '@/ui/ListBody'
import { RecordDialog } from '@/admin/kit/overlays'
import { Badge, PageTitle, type Tone } from '@/admin/kit/parts'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { adminAddresses } from '@/admin/addresses'
import { Button } from '@/ui/Button'
import { Pagination } from '@/ui/Pagination'
import { EmptyState } from '@/ui/states'
import { RecordButtons, StatusSwitch, pageQuery } from '../gamification/parts'
import { AchievementFilters, type Filters, noFilters } from './AchievementFilters'
import { AdminAchievementForm } from './AdminAchievementForm'
import { AchievementIcon, Rewards } from './parts'
import { deleteAchievement, fetchAchievements, toggleAchievementActive } from './service'
import { ACHIEVEMENT_TYPE_LABELS, type Achievement } from './types'

const typeTones: Record<string, Tone> = {
  xp: 'blue',
  lessons: 'green',
  checkin: 'purple',
  exam: 'red',
  vocabulary: 'yellow',
  listening: 'indigo',
  special: 'pink',
}

export default function AdminAchievementListPage() {
  const { query, filter, goToPage } = useListQuery(noFilters)
  const list = usePagedList({ query, load: loadAchievements, goToPage })

  const [editing, edit] = useOpening<Achievement | undefined>()
  const [toggle, isToggling] = useRecordAction(
    async ({ id }: Achievement) => {
      await toggleAchievementActive(id)
      list.reload()
    },
    () => window.alert('Không thể thay đổi trạng thái huy hiệu. Vui lòng thử lại sau.'),
  )
  const [remove, isRemoving] = useRecordAction(
    async ({ id }: Achievement) => {
      if (!window.confirm('Bạn có chắc chắn muốn xóa huy hiệu này không?')) return
      await deleteAchievement(id)
      list.reload()
    },
    () => window.alert('Không thể xóa huy hiệu. Vui lòng thử lại sau.'),
  )

  const columns: Column<Achievement>[] = [
    {
      header: 'Huy hiệu',
      cell: ({ icon, name, description }) => (
        <div className="flex max-w-xs items-center gap-3">
          <AchievementIcon icon={icon} />
          <div className="min-w-0">
            <p className="font-semibold">{name}</p>
            <p className="truncate text-slate-600">{description}</p>
          </div>
        </div>
      ),
    },
    {
      header: 'Loại',
      cell: ({ type = '' }) => (
        <Badge tone={typeTones[type] ?? 'grey'}>{ACHIEVEMENT_TYPE_LABELS[type]}</Badge>
      ),
    },
    { header: 'Yêu cầu', cell: (row) => row.requirement_value?.toLocaleString() },
    {
      header: 'Phần thưởng',
      cell: (row) => <Rewards xp={row.xp_reward} coins={row.coin_reward} />,
    },
    {
      header: 'Trạng thái',
      cell: (row) => (
        <StatusSwitch isOn={row.is_active} disabled={isToggling(row)} onPress={() => toggle(row)} />
      ),
    },
    {
      header: 'Thao tác',
      cell: (row) => (
        <RecordButtons
          page={`${adminAddresses.achievements}/${row.id}`}
          onEdit={() => edit(row)}
          onDelete={() => remove(row)}
          isDeleting={isRemoving(row)}
        />
      ),
    },
  ]

  const isFiltered = Boolean(query.type || query.is_active || query.search)
  const create = () => edit(undefined)

  return (
    <>
      <PageTitle
        icon={Award}
        title="Quản lý Huy hiệu thành tích"
        text="Tạo và quản lý các huy hiệu thành tích trong hệ thống"
      >
        <Button onClick={create}>Tạo huy hiệu mới</Button>
      </PageTitle>
      <AchievementFilters filters={query} onChange={filter} />

      <ListBody
        list={list}
        loading="Đang tải huy hiệu..."
        failed={{
          title: 'Lỗi',
          text: 'Không thể tải danh sách huy hiệu. Vui lòng thử lại sau.',
        }}
        empty={
          <EmptyState icon={<Award aria-hidden className="size-12" />} title="Không có huy hiệu">
            <p>
              {isFiltered
                ? 'Không tìm thấy huy hiệu phù hợp với bộ lọc.'
                : 'Chưa có huy hiệu nào được tạo.'}
            </p>
            <Button onClick={create}>Tạo huy hiệu đầu tiên</Button>
          </EmptyState>
        }
      >
        <DataTable label="Huy hiệu" columns={columns} rows={list.rows} />
        <Pagination
          currentPage={list.currentPage}
          totalPages={list.lastPage}
          onPageChange={goToPage}
        />
      </ListBody>

      <RecordDialog
        opening={editing}
        title={(achievement) => (achievement ? 'Chỉnh sửa huy hiệu' : 'Tạo huy hiệu mới')}
      >
        {({ record, close }) => (
          <AdminAchievementForm
            achievement={record}
            onCancel={close}
            onSubmit={() => {
              close()
              list.reload()
            }}
          />
        )}
      </RecordDialog>
    </>
  )
}

const loadAchievements = (query: Filters & { page: number }) => fetchAchievements(pageQuery(query))
