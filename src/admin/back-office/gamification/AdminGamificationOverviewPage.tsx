import {
  ArrowRight,
  CircleCheckBig,
  Coins,
  Gift,
  type LucideIcon,
  Sparkles,
  Trophy,
} from 'lucide-react'
import { Link } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { formatNumber } from '@/admin/kit/formats'
import { type GamificationStatistics, fetchGamificationStatistics } from './service'

type Kind = keyof GamificationStatistics

const kinds: Record<Kind, { icon: LucideIcon; color: string; to: string; quickLabel: string }> = {
  achievements: {
    icon: Trophy,
    color: 'bg-yellow-100 text-yellow-900',
    to: adminAddresses.achievements,
    quickLabel: 'Tạo huy hiệu mới',
  },
  rewards: {
    icon: Gift,
    color: 'bg-purple-100 text-purple-900',
    to: adminAddresses.rewards,
    quickLabel: 'Tạo phần thưởng mới',
  },
  experience: {
    icon: Sparkles,
    color: 'bg-blue-100 text-blue-900',
    to: adminAddresses.experience,
    quickLabel: 'Quản lý XP',
  },
  checkins: {
    icon: CircleCheckBig,
    color: 'bg-green-100 text-green-900',
    to: adminAddresses.checkins,
    quickLabel: 'Xem checkins',
  },
  coins: {
    icon: Coins,
    color: 'bg-orange-100 text-orange-900',
    to: adminAddresses.coins,
    quickLabel: 'Quản lý coins',
  },
}

const KindIcon = ({ kind }: { kind: Kind }) => {
  const { icon: Icon, color } = kinds[kind]
  return (
    <span
      className={`inline-flex size-10 shrink-0 items-center justify-center rounded-xl ${color}`}
    >
      <Icon aria-hidden className="size-5" />
    </span>
  )
}

const getCards = (
  all: GamificationStatistics,
): [Kind, string, (number | null)?, (number | null)?][] => [
  [
    'achievements',
    'Huy hiệu thành tích',
    all.achievements.total_achievements,
    all.achievements.active_achievements,
  ],
  ['rewards', 'Phần thưởng', all.rewards.total_rewards, all.rewards.active_rewards],
  ['experience', 'Người dùng có XP', all.experience.total_users, all.experience.users_with_xp],
  ['checkins', 'Checkins hôm nay', all.checkins.total_checkins, all.checkins.today_checkins],
  ['coins', 'Tổng coins lưu hành', all.coins.total_coins, all.coins.users_with_coins],
]

const getPanels = ({
  achievements,
  rewards,
  experience,
  checkins,
}: GamificationStatistics): [Kind, string, [string, number | string][]][] => [
  [
    'achievements',
    'Thống kê Huy hiệu',
    [
      ['Huy hiệu được trao nhiều nhất:', achievements.most_earned_achievement?.name ?? 'Chưa có'],
      ['Tổng lượt trao huy hiệu:', formatNumber(achievements.total_earned)],
      ['Người dùng có huy hiệu:', formatNumber(achievements.users_with_achievements)],
    ],
  ],
  [
    'rewards',
    'Thống kê Phần thưởng',
    [
      ['Phần thưởng bán chạy:', rewards.most_purchased_reward?.name ?? 'Chưa có'],
      ['Tổng doanh thu (coins):', formatNumber(rewards.total_revenue)],
      ['Tổng lượt mua:', formatNumber(rewards.total_purchases)],
    ],
  ],
  [
    'experience',
    'Thống kê Kinh nghiệm',
    [
      ['Tổng XP hệ thống:', formatNumber(experience.total_xp)],
      ['Level cao nhất:', experience.highest_level ?? 0],
      ['XP trung bình/user:', Math.round(experience.average_xp ?? 0)],
    ],
  ],
  [
    'checkins',
    'Thống kê Checkin',
    [
      ['Chuỗi dài nhất:', `${checkins.longest_streak ?? 0} ngày`],
      ['Users checkin hôm nay:', formatNumber(checkins.today_checkins)],
      ['Tổng checkins:', formatNumber(checkins.total_checkins)],
    ],
  ],
]

export default function AdminGamificationOverviewPage() {
  const { data, failure } = useLoaded(null, fetchGamificationStatistics)
  if (failure) {
    return (
      <Notice kind="error">
        <p className="mb-3">Không thể tải thống kê gamification. Vui lòng thử lại sau.</p>
        <Button onClick={() => window.location.reload()}>Thử lại</Button>
      </Notice>
    )
  }
  if (!data) return <Loading />
  return (
    <div className="space-y-6">
      <h1 className="sr-only">Gamification</h1>
      <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3 xl:grid-cols-5">
        {getCards(data).map(([kind, title, total, active]) => (
          <Link
            key={kind}
            to={kinds[kind].to}
            className="rounded-xl border border-line p-4 hover:border-brand-deep"
          >
            <span className="flex items-center justify-between">
              <KindIcon kind={kind} />
              <ArrowRight aria-hidden className="size-5 text-slate-500" />
            </span>
            <b className="my-2 block font-semibold">{title}</b>
            <span className="flex justify-between text-sm">
              Tổng: <b>{formatNumber(total)}</b>
            </span>
            <span className="flex justify-between text-sm">
              Hoạt động: <b className="text-green-700">{formatNumber(active)}</b>
            </span>
          </Link>
        ))}
      </div>
      <div className="grid gap-4 lg:grid-cols-2">
        {getPanels(data).map(([kind, title, lines]) => (
          <section key={kind} className="rounded-xl border border-line p-4">
            <div className="mb-3 flex flex-wrap items-center gap-3">
              <KindIcon kind={kind} />
              <h2 className="grow font-semibold">{title}</h2>
              <Link to={kinds[kind].to} className="py-1 text-sm text-link">
                Xem chi tiết →
              </Link>
            </div>
            <dl className="space-y-1 text-sm">
              {lines.map(([label, value]) => (
                <div key={label} className="flex justify-between gap-3">
                  <dt className="text-slate-600">{label}</dt>
                  <dd className="text-right font-semibold">{value}</dd>
                </div>
              ))}
            </dl>
          </section>
        ))}
      </div>
      <section>
        <h2 className="mb-3 font-semibold">Thao tác nhanh</h2>
        <div className="flex flex-wrap gap-3">
          {Object.values(kinds).map(({ icon: Icon, color, to, quickLabel }) => (
            <Link
              key={to}
              to={to}
              className={`inline-flex min-h-11 items-center gap-2 rounded-xl px-4 font-medium ${color}`}
            >
              <Icon aria-hidden className="size-5" /> {quickLabel}
            </Link>
          ))}
        </div>
      </section>
    </div>
  )
}
