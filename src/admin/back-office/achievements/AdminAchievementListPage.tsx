/*
 * Configures the shared gamification record screen for achievements. It supplies the texts, the
 * type filter, two extra sortings, the columns and the form, along with service functions for
 * loading, toggling and deleting. The shared screen's query passes through an adapter here before
 * it reaches the service.
 */
import { Award } from 'lucide-react'
import type { Column } from '@/admin/kit/DataTable'
import { Badge, type Tone } from '@/admin/kit/parts'
import { type GamificationQuery, GamificationRecords } from '../gamification/GamificationRecords'
import { createPageQuery } from '../gamification/parts'
import { AdminAchievementForm } from './AdminAchievementForm'
import { AchievementIcon, Rewards } from './parts'
import { deleteAchievement, fetchAchievements, toggleAchievementActive } from './service'
import { ACHIEVEMENT_TYPE_LABELS, ACHIEVEMENT_TYPE_OPTIONS, type Achievement } from './types'

const sortings = [
  { value: 'requirement_value-asc', label: 'Yêu cầu thấp đến cao' },
  { value: 'requirement_value-desc', label: 'Yêu cầu cao đến thấp' },
]

/**
 * Keyed like the type labels. A type without an entry here gets a grey badge.
 */
const typeTones: Record<string, Tone> = {
  xp: 'blue',
  lessons: 'green',
  checkin: 'purple',
  exam: 'red',
  vocabulary: 'yellow',
  listening: 'indigo',
  special: 'pink',
}

const columns: Column<Achievement>[] = [
  {
    header: 'Loại',
    // The type may be absent from a record, and the empty default keeps the two lookups valid for
    // TypeScript.
    cell: ({ type = '' }) => (
      <Badge tone={typeTones[type] ?? 'grey'}>{ACHIEVEMENT_TYPE_LABELS[type]}</Badge>
    ),
  },
  { header: 'Yêu cầu', cell: (row) => row.requirement_value?.toLocaleString() },
  {
    header: 'Phần thưởng',
    cell: (row) => <Rewards xp={row.xp_reward} coins={row.coin_reward} />,
  },
]

const AdminAchievementListPage = () => (
  <GamificationRecords
    icon={Award}
    title="Quản lý Huy hiệu thành tích"
    text="Tạo và quản lý các huy hiệu thành tích trong hệ thống"
    noun="Huy hiệu"
    load={loadAchievements}
    toggle={toggleAchievementActive}
    remove={deleteAchievement}
    typeFilter={{ label: 'Loại huy hiệu', all: 'Tất cả loại', options: ACHIEVEMENT_TYPE_OPTIONS }}
    moreSortings={sortings}
    renderPicture={({ icon }) => <AchievementIcon icon={icon} />}
    activeField="is_active"
    columns={columns}
    renderForm={({ record, ...formProps }) => (
      <AdminAchievementForm achievement={record} {...formProps} />
    )}
  />
)
export default AdminAchievementListPage

/**
 * Renames the shared screen's "kind" and "status" to "type" and "is_active", and passes the rest
 * on unchanged. Being a constant below the component is fine, as it is read only on rendering.
 */
const loadAchievements = ({ kind, status, ...query }: GamificationQuery) =>
  fetchAchievements(createPageQuery({ type: kind, is_active: status, ...query }))
