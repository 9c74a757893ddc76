/*
 * Holds the admin addresses in one constant table and derives from it the union of page names and
 * the function that fills in parameters. `as const` is essential: `createAddressFunction` takes
 * the required parameters from the literal text of each address. Addresses without parameters are
 * read straight from the table. Some keys also exist in `src/addresses.ts` with another meaning:
 * `course` is "/admin/courses/:courseId" here, but "/courses/:slug" there. The address "/admin" is
 * in both tables, as `home` here and as `admin` there, so a change must be made in both.
 */
import { createAddressFunction } from '@/addresses'

/** Addresses of the admin pages, for links and for the route table. */
export const adminAddresses = {
  // Overview and users
  home: '/admin',
  users: '/admin/users',
  statistics: '/admin/statistics',
  // Courses
  courses: '/admin/courses',
  course: '/admin/courses/:courseId',
  courseSecurity: '/admin/course-security',
  tasks: '/admin/tasks',
  task: '/admin/tasks/:taskId',
  // Conversations and stories
  conversations: '/admin/conversations',
  conversation: '/admin/conversations/:conversationId',
  stories: '/admin/stories',
  story: '/admin/stories/:id',
  // Exams
  exams: '/admin/exams',
  examCreate: '/admin/exams/create',
  examEdit: '/admin/exams/:examId/edit',
  examQuestions: '/admin/exams/:examId/questions',
  examQuestionCreate: '/admin/exams/:examId/questions/create',
  examQuestionEdit: '/admin/exams/:examId/questions/:questionId/edit',
  examQuestionOptions: '/admin/exams/:examId/questions/:questionId/options',
  examAnalytics: '/admin/exams/:examId/analytics',
  // Listening exercises
  listeningExercises: '/admin/listening-exercises',
  listeningExerciseCreate: '/admin/listening-exercises/create',
  listeningExercise: '/admin/listening-exercises/:id',
  listeningExerciseEdit: '/admin/listening-exercises/:id/edit',
  listeningProgress: '/admin/listening-exercises/:exerciseId/progress',
  listeningSubtitleCreate: '/admin/listening-exercises/:exerciseId/subtitles/create',
  listeningSubtitleEdit: '/admin/listening-exercises/:exerciseId/subtitles/:subtitleId/edit',
  listeningQuestionCreate: '/admin/listening-exercises/:exerciseId/questions/create',
  listeningQuestionEdit: '/admin/listening-exercises/:exerciseId/questions/:questionId/edit',
  listeningQuestionOptions: '/admin/listening-exercises/:exerciseId/questions/:questionId/options',
  listeningSampleAnswers:
    '/admin/listening-exercises/:exerciseId/questions/:questionId/sample-answers',
  listeningVocabularyCreate: '/admin/listening-exercises/:exerciseId/vocabularies/create',
  listeningVocabularyEdit: '/admin/listening-exercises/:exerciseId/vocabularies/:vocabularyId/edit',
  // Writing exercises
  writingExercises: '/admin/writing',
  writingExerciseCreate: '/admin/writing/create',
  writingExercise: '/admin/writing/:id',
  writingExerciseEdit: '/admin/writing/:id/edit',
  // Flashcards
  flashcardSets: '/admin/flashcards',
  flashcardSetCreate: '/admin/flashcards/create',
  flashcardSet: '/admin/flashcards/:id',
  flashcardSetEdit: '/admin/flashcards/:id/edit',
  flashcardProgress: '/admin/flashcards/:id/progress',
  // Sentences, vocabulary and recordings
  sentences: '/admin/sentences',
  vocabulary: '/admin/vocabulary',
  vocabularyCategories: '/admin/vocabulary-categories',
  voices: '/admin/voices',
  audios: '/admin/audios',
  // Provider keys
  apiProviders: '/admin/api-providers',
  apiKeys: '/admin/api-keys',
  // Files, reports and settings
  fileManager: '/admin/file-manager',
  issueReports: '/admin/issue-reports',
  configs: '/admin/configs',
  // E-mail and leads
  leads: '/admin/leads',
  emailTemplates: '/admin/email-templates',
  emailCampaigns: '/admin/email-campaigns',
  // Notifications
  notifications: '/admin/notifications',
  // Gamification
  gamification: '/admin/gamification',
  achievements: '/admin/gamification/achievements',
  rewards: '/admin/gamification/rewards',
  experience: '/admin/gamification/experience',
  experienceHistory: '/admin/gamification/experience/:userId/history',
  checkins: '/admin/gamification/checkins',
  coins: '/admin/gamification/coins',
  coinTransactions: '/admin/gamification/coins/:userId/transactions',
  // Affiliates
  affiliates: '/admin/affiliates',
  affiliate: '/admin/affiliates/:id',
  // Blog
  blogs: '/admin/blogs',
  blogPosts: '/admin/blogs/posts',
  blogCategories: '/admin/blogs/categories',
  // Price plans
  pricePlans: '/admin/price-plans',
  allPlanSubscriptions: '/admin/price-plans/subscriptions',
  planSubscriptions: '/admin/price-plans/:planId/subscriptions',
  subscriptions: '/admin/subscriptions',
} as const

/**
 * Follows the table: a new entry adds its name, and after an entry is removed, code that uses its
 * name as an `AdminPage` no longer compiles. It covers pages with and without parameters, so not
 * every `AdminPage` is accepted by `adminAddressOf`: "users" is one, but has nothing to fill in.
 */
export type AdminPage = keyof typeof adminAddresses

/**
 * Parameter names must match the table exactly, and they differ even between related pages:
 * `listeningExercise` needs `id`, but `listeningProgress` needs `exerciseId`. Renaming a parameter
 * in the table therefore affects each call for that page. The compiler is the only check: at run
 * time, a missing parameter would end up in the address as the text "undefined".
 */
export const adminAddressOf = createAddressFunction(adminAddresses)
