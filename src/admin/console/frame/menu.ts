import {
  Activity,
  Award,
  Bell,
  Book,
  BookOpen,
  ChartPie,
  CircleCheckBig,
  Coins,
  CreditCard,
  Database,
  Gift,
  Headphones,
  House,
  Key,
  List,
  type LucideIcon,
  Mail,
  MessageSquare,
  PenLine,
  Send,
  Settings,
  Sparkles,
  SquareCheckBig,
  Star,
  TriangleAlert,
  Trophy,
  Users,
} from 'lucide-react'
import { type Page, addresses } from '@/addresses'

export interface MenuEntry {
  label: string
  to: string
  icon: LucideIcon
  /** Absent for an entry whose address has no page; it is there all the same. */
  page?: Page
  /** Highlighted on every address that contains its own, such as the pages of single records. */
  contains?: true
}

export interface MenuGroup {
  key: string
  title: string
  icon: LucideIcon
  items: MenuEntry[]
}

const entry = (
  label: string,
  page: Page,
  icon: LucideIcon = Award,
  contains?: true,
): MenuEntry => ({
  label,
  page,
  to: addresses[page],
  icon,
  contains,
})

/** The group that is open at first. */
export const openAtFirst = 'content'

export const menu: (MenuEntry | MenuGroup)[] = [
  entry('Dashboard', 'admin', House),
  {
    key: openAtFirst,
    title: 'Quản lý nội dung',
    icon: Book,
    items: [
      entry('Khóa học', 'adminCourses'),
      entry('Nhiệm vụ', 'adminTasks', Star),
      entry('Cuộc trò chuyện', 'adminConversations', BookOpen),
      entry('Bài nghe', 'adminListeningExercises', Headphones),
      entry('Bài viết', 'adminWritingExercises', PenLine),
      { label: 'Bài nói', to: '/admin/speaking', icon: Activity },
      entry('Bộ thẻ ghi nhớ', 'adminFlashcardSets', CreditCard, true),
      entry('Bài kiểm tra', 'adminExams', SquareCheckBig),
      entry('Đoạn hội thoại', 'adminSentences', MessageSquare),
      entry('Câu truyện', 'adminStories', BookOpen, true),
      entry('Từ vựng', 'adminVocabulary', Book),
      entry('Danh mục từ vựng', 'adminVocabularyCategories', List),
    ],
  },
  {
    key: 'pricePlans',
    title: 'Gói dịch vụ',
    icon: List,
    items: [entry('Danh sách gói', 'adminPricePlans'), entry('Đăng ký', 'adminSubscriptions')],
  },
  {
    key: 'blogs',
    title: 'Bài viết',
    icon: List,
    items: [entry('Bài đăng', 'adminBlogPosts'), entry('Danh mục', 'adminBlogCategories')],
  },
  {
    key: 'affiliates',
    title: 'Marketing',
    icon: List,
    items: [
      entry('Quản lý Leads', 'adminLeads', Users),
      entry('Email Templates', 'adminEmailTemplates', Mail),
      entry('Email Campaigns', 'adminEmailCampaigns', Send),
      entry('Affiliates', 'adminAffiliates'),
    ],
  },
  {
    key: 'gamification',
    title: 'Gamification',
    icon: List,
    items: [
      entry('Dashboard', 'adminGamification'),
      entry('Achievements', 'adminAchievements', Trophy),
      entry('Rewards', 'adminRewards', Gift),
      entry('Experience', 'adminExperience', Sparkles),
      entry('Checkins', 'adminCheckins', CircleCheckBig),
      entry('Coins', 'adminCoins', Coins),
    ],
  },
  entry('Thống kê & Báo cáo', 'adminStatistics', ChartPie),
  entry('Người dùng', 'adminUsers', Users),
  entry('Thông báo', 'adminNotifications', Bell),
  {
    key: 'system',
    title: 'Hệ thống',
    icon: List,
    items: [entry('Âm thanh', 'adminAudios'), entry('Giọng đọc', 'adminVoices')],
  },
  entry('Báo cáo lỗi', 'adminIssueReports', TriangleAlert),
  {
    key: 'apiManagement',
    title: 'API Management',
    icon: Database,
    items: [
      entry('Nhà cung cấp API', 'adminApiProviders', Database),
      entry('API Keys', 'adminApiKeys', Key),
    ],
  },
  entry('Cấu hình', 'adminConfigs', Settings),
]

/** The menu without entries whose page isn't built yet, and without groups that would be empty. */
export function menuOf(pages: ReadonlySet<Page>): typeof menu {
  const isThere = ({ page }: MenuEntry) => !page || pages.has(page)
  return menu.flatMap((item): typeof menu => {
    if (!('items' in item)) return isThere(item) ? [item] : []
    const items = item.items.filter(isThere)
    return items.length ? [{ ...item, items }] : []
  })
}

export const isActive = ({ to, contains }: MenuEntry, path: string) =>
  contains ? path.includes(to) : path === to
