import { Bookmark, CircleCheck, GraduationCap, UsersRound } from 'lucide-react'
import { Card, SocialPage } from './parts'
import { SocialLeaderboard } from './SocialLeaderboard'
import { OwnStatsCard } from './SocialStatsCard'

const rules = [
  {
    icon: CircleCheck,
    colour: 'text-green-700',
    title: 'Hoàn thành bài học',
    text: '+10 điểm mỗi bài',
  },
  {
    icon: GraduationCap,
    colour: 'text-blue-700',
    title: 'Đăng ký khóa học',
    text: '+20 điểm mỗi khóa',
  },
  {
    icon: Bookmark,
    colour: 'text-yellow-600',
    title: 'Streak học tập',
    text: '+5 điểm mỗi ngày liên tục',
  },
  {
    icon: UsersRound,
    colour: 'text-purple-700',
    title: 'Tương tác xã hội',
    text: '+2 điểm mỗi lượt theo dõi',
  },
]

export default function SocialLeaderboardPage() {
  return (
    <SocialPage
      title="Bảng xếp hạng"
      side={
        <>
          <OwnStatsCard />
          <Card title="Cách tính điểm">
            <ul className="space-y-4">
              {rules.map(({ icon: Icon, colour, title, text }) => (
                <li key={title} className="flex items-center gap-3">
                  <Icon aria-hidden className={`size-6 shrink-0 ${colour}`} />
                  <p>
                    <b className="block">{title}</b>
                    <span className="text-sm text-slate-600">{text}</span>
                  </p>
                </li>
              ))}
            </ul>
          </Card>
        </>
      }
    >
      <SocialLeaderboard />
    </SocialPage>
  )
}
