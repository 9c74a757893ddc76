import { type ComponentType, type ReactNode, Suspense } from 'react'
import { Route, Routes } from 'react-router'
import { type Page, addresses } from '@/addresses'
import { AdminRoute, GuestRoute, PrivateRoute } from './guards'
import { FullscreenLayout, MainLayout, PageOutlet } from './layouts'
import { Loading } from '@/ui/states'
import { page } from './page'
import { useStartAtTop } from './startAtTop'

const errorPage = (name: keyof typeof import('./errors/pages')) =>
  page(async () => ({ default: (await import('./errors/pages'))[name] }))
const NotFoundPage = errorPage('NotFoundPage')
const errorPages = [
  { path: addresses.unauthorized, Component: errorPage('UnauthorizedPage') },
  { path: addresses.forbidden, Component: errorPage('ForbiddenPage') },
  { path: addresses.serverError, Component: errorPage('ServerErrorPage') },
  { path: '*', Component: NotFoundPage },
]

const Open = ({ children }: { children: ReactNode }) => children
const guards = { private: PrivateRoute, guest: GuestRoute, open: Open }

/** A page's address, who may open it, and its component; without one it isn't built yet. */
type GuardedPage = [Page, keyof typeof guards, ComponentType?]

const CoursesPage = page(() => import('@/learner/catalog/CoursesPage'))
const CourseDetailPage = page(() => import('@/learner/catalog/CourseDetailPage'))

const mainPages: GuardedPage[] = [
  ['home', 'private', CoursesPage],
  ['login', 'guest', page(() => import('@/learner/account/LoginPage'))],
  ['register', 'guest', page(() => import('@/learner/account/RegisterPage'))],
  ['forgotPassword', 'guest', page(() => import('@/learner/account/ForgotPasswordPage'))],
  ['resetPassword', 'guest', page(() => import('@/learner/account/ResetPasswordPage'))],
  ['lessons', 'private', CourseDetailPage],
  ['courseLessons', 'private', CourseDetailPage],
  ['profile', 'private', page(() => import('@/learner/profile/ProfilePage'))],
  ['courses', 'private', CoursesPage],
  ['course', 'open', page(() => import('@/learner/catalog/PublicCourseDetailPage'))],
  ['notifications', 'private'],
  ['notification', 'private'],
  ['checklist', 'private'],
  ['stats', 'private'],
  ['review', 'private'],
  ['favorites', 'private'],
  ['studyLists', 'private'],
  ['publicStudyLists', 'open'],
  ['studyList', 'open'],
  ['editStudyList', 'private'],
  ['leaderboard', 'private'],
  ['checkin', 'private'],
  ['social', 'private'],
  ['followers', 'private'],
  ['following', 'private'],
  ['mutualFollows', 'private'],
  ['socialSearch', 'private'],
  ['socialProfile', 'private'],
  ['socialLeaderboard', 'private'],
  ['utilities', 'open'],
  ['ipaPronunciation', 'open'],
  ['pronunciationTrainer', 'open'],
  ['stories', 'private'],
  ['idiomDictionary', 'open'],
  ['minigames', 'private'],
]

const fullscreenPages: GuardedPage[] = [
  ['story', 'private'],
  ['typeInfinity', 'private'],
  ['memoryCard', 'private'],
  ['wordPuzzle', 'private'],
  ['wordMatching', 'private'],
  ['wordSwipe', 'private'],
  ['wordShooter', 'private'],
  ['dragonShooter', 'private'],
]

const activityPages: GuardedPage[] = [
  ['profileSetup', 'open', page(() => import('@/learner/profile/LearnerProfileSetupPage'))],
  ['task', 'private', page(() => import('@/learner/activities/task/TaskPage'))],
  ['conversation', 'private'],
  ['listening', 'private', page(() => import('@/learner/activities/listening/ListeningPage'))],
  ['writing', 'private', page(() => import('@/learner/activities/dictation/WritingPage'))],
  ['speaking', 'private', page(() => import('@/learner/activities/speaking/SpeakingPage'))],
  [
    'translation',
    'private',
    page(() => import('@/learner/activities/translation/TranslationPage')),
  ],
  ['flashcard', 'private'],
  ['quickLearning', 'private'],
  ['exam', 'private'],
  ['examAttempt', 'private'],
  ['examResults', 'private'],
  ['examHistory', 'private'],
  ['reviewVocabulary', 'private'],
  ['reviewSentences', 'private'],
]

/** All of them for administrators only. */
const adminPages: [Page, ComponentType?][] = [
  ['admin', page(() => import('@/admin/console/dashboard/AdminDashboardPage'))],
  ['adminUsers', page(() => import('@/admin/console/users/AdminUserListPage'))],
  ['adminStatistics'],
  ['adminCourses'],
  ['adminCourseSecurity'],
  ['adminCourse'],
  ['adminConversations'],
  ['adminConversation'],
  ['adminTasks'],
  ['adminTask'],
  ['adminExams'],
  ['adminExamCreate'],
  ['adminExamEdit'],
  ['adminExamQuestions'],
  ['adminExamQuestionCreate'],
  ['adminExamQuestionEdit'],
  ['adminExamQuestionOptions'],
  ['adminExamAnalytics'],
  ['adminListeningExercises'],
  ['adminListeningExerciseCreate'],
  ['adminListeningExercise'],
  ['adminListeningExerciseEdit'],
  ['adminListeningProgress'],
  ['adminListeningSubtitleCreate'],
  ['adminListeningSubtitleEdit'],
  ['adminListeningQuestionCreate'],
  ['adminListeningQuestionEdit'],
  ['adminListeningQuestionOptions'],
  ['adminListeningSampleAnswers'],
  ['adminListeningVocabularyCreate'],
  ['adminListeningVocabularyEdit'],
  ['adminWritingExercises'],
  ['adminWritingExerciseCreate'],
  ['adminWritingExercise'],
  ['adminWritingExerciseEdit'],
  ['adminFlashcardSets'],
  ['adminFlashcardSetCreate'],
  ['adminFlashcardSet'],
  ['adminFlashcardSetEdit'],
  ['adminFlashcardProgress'],
  ['adminSentences'],
  ['adminStories'],
  ['adminStory'],
  ['adminVoices', page(() => import('@/admin/content/voices/AdminVoiceListPage'))],
  ['adminAudios'],
  ['adminVocabulary'],
  ['adminVocabularyCategories'],
  ['adminApiProviders'],
  ['adminApiKeys'],
  ['adminEmailTemplates'],
  ['adminEmailCampaigns'],
  ['adminLeads'],
  ['adminFileManager'],
  ['adminNotifications'],
  ['adminIssueReports'],
  ['adminConfigs'],
  ['adminGamification'],
  [
    'adminAchievements',
    page(() => import('@/admin/back-office/achievements/AdminAchievementListPage')),
  ],
  ['adminRewards'],
  ['adminExperience'],
  ['adminExperienceHistory'],
  ['adminCheckins'],
  ['adminCoins'],
  ['adminCoinTransactions'],
  ['adminAffiliates'],
  ['adminAffiliate'],
  ['adminBlogs'],
  ['adminBlogPosts'],
  ['adminBlogCategories'],
  ['adminPricePlans'],
  ['adminAllPlanSubscriptions'],
  ['adminPlanSubscriptions'],
  ['adminSubscriptions'],
]

const AdminLayout = page(() => import('@/admin/console/frame/AdminLayout'))
const builtAdminPages = new Set(adminPages.flatMap(([name, built]) => (built ? [name] : [])))

const guarded = (pages: GuardedPage[]) =>
  pages.map(([name, guard, Component = NotFoundPage]) => {
    const Guard = guards[guard]
    const element = (
      <Guard>
        <Component />
      </Guard>
    )
    return <Route key={name} path={addresses[name]} element={element} />
  })

/** The client's one route table. The most specific address wins, whatever its frame. */
export function AppRoutes() {
  useStartAtTop()
  return (
    <Routes>
      <Route element={<MainLayout />}>{guarded(mainPages)}</Route>
      <Route element={<FullscreenLayout />}>{guarded(fullscreenPages)}</Route>
      <Route element={<FullscreenLayout />}>{guarded(activityPages)}</Route>
      <Route
        element={
          <AdminRoute>
            <Suspense fallback={<Loading />}>
              <AdminLayout pages={builtAdminPages} />
            </Suspense>
          </AdminRoute>
        }
      >
        {adminPages.map(([name, Component = NotFoundPage]) => (
          <Route key={name} path={addresses[name]} element={<Component />} />
        ))}
      </Route>
      <Route element={<PageOutlet />}>
        {errorPages.map((route) => (
          <Route key={route.path} {...route} />
        ))}
      </Route>
    </Routes>
  )
}
