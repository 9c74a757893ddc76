/** The address of each page, for links and for the route table. */
export const addresses = {
  home: '/',
  login: '/login',
  register: '/register',
  forgotPassword: '/forgot-password',
  resetPassword: '/reset-password',
  lessons: '/lessons',
  courseLessons: '/lessons/:slug',
  profile: '/profile',
  profileSetup: '/profile-setup',
  courses: '/courses',
  course: '/courses/:slug',
  notifications: '/notifications',
  notification: '/notifications/:id',
  checklist: '/checklist',
  stats: '/stats',
  review: '/review',
  reviewVocabulary: '/review/vocabulary',
  reviewSentences: '/review/sentences',
  favorites: '/favorites',
  studyLists: '/study-lists',
  publicStudyLists: '/study-lists/public',
  studyList: '/study-lists/:slug',
  editStudyList: '/study-lists/:slug/edit',
  learnStudyList: '/study-lists/learn/flashcard',
  leaderboard: '/gamification/leaderboard',
  checkin: '/gamification/checkin',
  social: '/social',
  followers: '/social/followers',
  following: '/social/following',
  mutualFollows: '/social/mutual',
  socialSearch: '/social/search',
  socialProfile: '/social/profile/:userId',
  socialLeaderboard: '/social/leaderboard',
  utilities: '/utility',
  ipaPronunciation: '/utility/ipa-pronunciation',
  pronunciationTrainer: '/utility/pronunciation-trainer',
  stories: '/utility/stories',
  story: '/utility/stories/:storyId',
  idiomDictionary: '/utility/idiom-dictionary',
  minigames: '/minigames',
  typeInfinity: '/minigames/type-infinity',
  memoryCard: '/minigames/memory-card',
  wordPuzzle: '/minigames/word-puzzle',
  wordMatching: '/minigames/word-matching',
  wordSwipe: '/minigames/word-swipe',
  wordShooter: '/minigames/word-shooter',
  dragonShooter: '/minigames/dragon-shooter',
  task: '/tasks/:taskId',
  conversation: '/conversation/:conversationId',
  listening: '/listening/:listeningId',
  writing: '/writing/:writingId',
  speaking: '/speaking/:speakingId',
  translation: '/translation/:translationId',
  flashcard: '/flashcard/:flashcardId',
  quickLearning: '/quick-learning/:topicId',
  exam: '/exams/:examId',
  examAttempt: '/exams/:examId/attempts/:attemptId',
  examResults: '/exams/:examId/attempts/:attemptId/results',
  examHistory: '/exams/:examId/history',

  unauthorized: '/401',
  forbidden: '/403',
  /** Has no route of its own: every address without a route shows the not-found page. */
  notFound: '/404',
  contact: '/contact',
  serverError: '/500',

  /** The addresses of the admin pages are in `src/admin/addresses.ts`. */
  admin: '/admin',
} as const

/**
 * The names of the pages, not their addresses: "course" is a `Page`, "/courses/:slug" isn't.
 */
export type Page = keyof typeof addresses

/**
 * Collects the parameter names of an address as a union. For "/exams/:examId/attempts/:attemptId",
 * the first branch takes `examId` and continues with "attempts/:attemptId", where the second
 * branch takes `attemptId`. An address without a colon gives `never`. This needs the literal types
 * that `as const` keeps: from a plain `string`, no name could be read.
 */
type ParamNames<Pattern extends string> = Pattern extends `${string}:${infer Name}/${infer Rest}`
  ? Name | ParamNames<Rest>
  : Pattern extends `${string}:${infer Name}`
    ? Name
    : never

/**
 * The names of the pages that have parameters. Each page is mapped to its own name or to `never`,
 * and the lookup by `keyof Table` joins the results, where `never` disappears. So "course" stays
 * and "login" drops out: its address is read straight from the table.
 */
type WithParams<Table extends Record<string, string>> = {
  [P in keyof Table]: ParamNames<Table[P]> extends never ? never : P
}[keyof Table]

/** Creates a function that returns the address of a page and fills in its parameters, such as `:slug`. */
export const createAddressFunction =
  <Table extends Record<string, string>>(table: Table) =>
  <P extends WithParams<Table>>(
    page: P,
    params: Record<ParamNames<Table[P]>, string | number>,
    query?: Record<string, string | number | null | undefined>,
  ): string => {
    // Encoding keeps a value within its part of the path: "a/b" becomes "a%2Fb" instead of adding
    // a level. The pattern ends a name at the next slash, as `ParamNames` does, so the names
    // required by the type are the ones looked up here.
    const path = table[page]!.replace(/:(\w+)/g, (_, name: keyof typeof params) =>
      encodeURIComponent(params[name]),
    )
    const search = new URLSearchParams()
    for (const [name, value] of Object.entries(query ?? {})) {
      // The loose comparison leaves out null and undefined, but keeps 0 and empty texts: `{ page:
      // 0, sort: null }` gives "page=0".
      if (value != null) search.set(name, String(value))
    }
    // Without any query values, the path gets no trailing "?".
    return search.toString() ? `${path}?${search}` : path
  }

/** Returns the address of a page with parameters: `addressOf('course', { slug })`. */
export const addressOf = createAddressFunction(addresses)
