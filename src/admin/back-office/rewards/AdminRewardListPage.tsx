import { Coins, Gift } from 'lucide-react'
import { adminAddresses } from '@/admin/addresses'
import { useOpening, useRecordAction } from '@/admin/kit/actions'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { RecordDialog } from '@/admin/kit/overlays'
import { Badge, FilterBar, Options, PageTitle, type Tone } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { ListBody } from '@/ui/ListBody'
import { Pagination } from '@/ui/Pagination'
import { EmptyState } from '@/ui/states'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { RecordButtons, SortField, StatusSwitch, grouped, pageQuery } from '../gamification/parts'
import { AdminRewardForm, RewardPicture } from './AdminRewardForm'
import { deleteReward, fetchRewards, toggleRewardActive } from './service'
import { REWARD_CATEGORY_OPTIONS, type Reward, categoryLabel } from './types'

const noFilters = {
  category: '',
  is_available: '',
  search: '',
  sort_by: 'created_at',
  sort_direction: 'desc',
}

const sortings = [
  { value: 'created_at-desc', label: 'Mới nhất' },
  { value: 'created_at-asc', label: 'Cũ nhất' },
  { value: 'name-asc', label: 'Tên A-Z' },
  { value: 'name-desc', label: 'Tên Z-A' },
  { value: 'price-asc', label: 'Giá thấp đến cao' },
  { value: 'price-desc', label: 'Giá cao đến thấp' },
]

const categoryTones: Record<string, Tone> = {
  avatar: 'blue',
  sticker: 'green',
  effect: 'purple',
  theme: 'indigo',
  premium_content: 'pink',
}

export default function AdminRewardListPage() {
  const { query, filter, field, goToPage } = useListQuery(noFilters)
  const list = usePagedList({ query, load: loadRewards, goToPage })
  const [editing, edit] = useOpening<Reward | undefined>()
  const [toggle, isToggling] = useRecordAction(
    async ({ id }: Reward) => {
      await toggleRewardActive(id)
      list.reload()
    },
    () => window.alert('Không thể thay đổi trạng thái phần thưởng. Vui lòng thử lại sau.'),
  )
  const [remove, isRemoving] = useRecordAction(
    async ({ id }: Reward) => {
      if (!window.confirm('Bạn có chắc chắn muốn xóa phần thưởng này không?')) return
      await deleteReward(id)
      list.reload()
    },
    () => window.alert('Không thể xóa phần thưởng. Vui lòng thử lại sau.'),
  )

  const columns: Column<Reward>[] = [
    {
      header: 'Phần thưởng',
      cell: ({ image_url, name, description }) => (
        <div className="flex max-w-xs items-center gap-3">
          <RewardPicture address={image_url} />
          <div className="min-w-0">
            <p className="font-semibold">{name}</p>
            <p className="truncate text-slate-600">{description}</p>
          </div>
        </div>
      ),
    },
    {
      header: 'Danh mục',
      cell: ({ category }) => (
        <Badge tone={categoryTones[category ?? ''] ?? 'grey'}>
          {categoryLabel(category ?? '')}
        </Badge>
      ),
    },
    {
      header: 'Giá',
      cell: ({ price }) => (
        <span className="inline-flex items-center gap-1.5">
          <Coins aria-hidden className="size-4 text-yellow-700" /> {grouped(price)}
        </span>
      ),
    },
    { header: 'Lượt mua', cell: (row) => grouped(row.purchase_count) },
    {
      header: 'Trạng thái',
      cell: (row) => (
        <StatusSwitch
          isOn={row.is_available}
          disabled={isToggling(row)}
          onPress={() => toggle(row)}
        />
      ),
    },
    {
      header: 'Thao tác',
      cell: (row) => (
        <RecordButtons
          page={`${adminAddresses.rewards}/${row.id}`}
          onEdit={() => edit(row)}
          onDelete={() => remove(row)}
          isDeleting={isRemoving(row)}
        />
      ),
    },
  ]
  const isFiltered = Boolean(query.category || query.is_available || query.search)
  const create = () => edit(undefined)

  return (
    <>
      <PageTitle
        icon={Gift}
        title="Quản lý Phần thưởng"
        text="Tạo và quản lý các phần thưởng trong hệ thống"
      >
        <Button onClick={create}>Tạo phần thưởng mới</Button>
      </PageTitle>
      <FilterBar>
        <SelectField label="Danh mục" {...field('category')}>
          <option value="">Tất cả danh mục</option>
          <Options of={REWARD_CATEGORY_OPTIONS} />
        </SelectField>
        <SelectField label="Trạng thái" {...field('is_available')}>
          <option value="">Tất cả trạng thái</option>
          <option value="true">Hoạt động</option>
          <option value="false">Không hoạt động</option>
        </SelectField>
        <SortField value={query} options={sortings} onChange={filter} />
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tên hoặc mô tả..."
          {...field('search')}
        />
      </FilterBar>
      <ListBody
        list={list}
        loading="Đang tải phần thưởng..."
        failed={{
          title: 'Lỗi',
          text: 'Không thể tải danh sách phần thưởng. Vui lòng thử lại sau.',
        }}
        empty={
          <EmptyState icon={<Gift aria-hidden className="size-12" />} title="Không có phần thưởng">
            <p>
              {isFiltered
                ? 'Không tìm thấy phần thưởng phù hợp với bộ lọc.'
                : 'Chưa có phần thưởng nào được tạo.'}
            </p>
            <Button onClick={create}>Tạo phần thưởng đầu tiên</Button>
          </EmptyState>
        }
      >
        <DataTable label="Phần thưởng" columns={columns} rows={list.rows} />
        <Pagination
          currentPage={list.currentPage}
          totalPages={list.lastPage}
          onPageChange={goToPage}
        />
      </ListBody>
      <RecordDialog
        opening={editing}
        title={(reward) => (reward ? 'Chỉnh sửa phần thưởng' : 'Tạo phần thưởng mới')}
      >
        {({ record, close }) => (
          <AdminRewardForm
            reward={record}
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

const loadRewards = (query: typeof noFilters & { page: number }) => fetchRewards(pageQuery(query))
