/*
 * Configures the shared gamification list for rewards: its columns, sort orders, category filter,
 * form and service calls. The shared component calls loadRewards with its own filter names, which
 * are translated here into the parameters of the rewards request. The status shown comes from
 * is_available, whereas the edit form works on is_active, so a reward can be active there and
 * still appear unavailable in the list.
 */
import { Coins, Gift } from 'lucide-react'
import type { Column } from '@/admin/kit/DataTable'
import { formatNumber } from '@/admin/kit/formats'
import { Badge, type Tone } from '@/admin/kit/parts'
import { type GamificationQuery, GamificationRecords } from '../gamification/GamificationRecords'
import { createPageQuery } from '../gamification/parts'
import { AdminRewardForm, RewardPicture } from './AdminRewardForm'
import { deleteReward, fetchRewards, toggleRewardActive } from './service'
import { REWARD_CATEGORY_OPTIONS, type Reward, getRewardCategoryLabel } from './types'

const sortings = [
  { value: 'price-asc', label: 'Giá thấp đến cao' },
  { value: 'price-desc', label: 'Giá cao đến thấp' },
]

/**
 * Keyed by the category values of the filter options. A category that is missing here gets a grey
 * badge.
 */
const categoryTones: Record<string, Tone> = {
  avatar: 'blue',
  sticker: 'green',
  effect: 'purple',
  theme: 'indigo',
  premium_content: 'pink',
}

const columns: Column<Reward>[] = [
  {
    header: 'Danh mục',
    cell: ({ category }) => (
      <Badge tone={categoryTones[category ?? ''] ?? 'grey'}>
        {getRewardCategoryLabel(category ?? '')}
      </Badge>
    ),
  },
  {
    header: 'Giá',
    cell: ({ price }) => (
      <span className="inline-flex items-center gap-1.5">
        <Coins aria-hidden className="size-4 text-yellow-700" /> {formatNumber(price)}
      </span>
    ),
  },
  { header: 'Lượt mua', cell: (row) => formatNumber(row.purchase_count) },
]

const AdminRewardListPage = () => (
  <GamificationRecords
    icon={Gift}
    title="Quản lý Phần thưởng"
    text="Tạo và quản lý các phần thưởng trong hệ thống"
    noun="Phần thưởng"
    load={loadRewards}
    toggle={toggleRewardActive}
    remove={deleteReward}
    typeFilter={{ label: 'Danh mục', all: 'Tất cả danh mục', options: REWARD_CATEGORY_OPTIONS }}
    moreSortings={sortings}
    renderPicture={({ image_url }) => <RewardPicture address={image_url} />}
    activeField="is_available"
    columns={columns}
    renderForm={({ record, ...formProps }) => <AdminRewardForm reward={record} {...formProps} />}
  />
)
export default AdminRewardListPage

/**
 * Renames kind to category and status to is_available; the rest of the query passes through
 * unchanged. It may be declared below the component because it is read only when the page renders,
 * after the module has loaded.
 */
const loadRewards = ({ kind, status, ...query }: GamificationQuery) =>
  fetchRewards(createPageQuery({ category: kind, is_available: status, ...query }))
