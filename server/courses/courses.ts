/*
 * Stores courses with their units, topics and lessons, and keeps track of what each learner does
 * with them. `courseTree` puts the four levels together, and the response functions add
 * translations, content and the learner's progress to it. Access has two levels: `isAvailable`
 * decides whether a learner can find a course, and an enrollment is needed to get its lessons.
 * `recordProgress` writes the totals, the study log and the experience points in one place. The
 * extra features at the end bring older databases up to date, and other modules use the exported
 * functions for enrolling and for finding lessons.
 */
import { registerUserResponseFields, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { earnXpOnce } from '../engagement/experience'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  idFromPath,
  malformedFieldError,
  notFound,
  signedInUser,
} from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import { sortByOrder, isTrue, paginateRows } from '../lists'
import { lastOrder, storeOrders } from '../order'
import { encrypt, decrypt } from '../secrets'
import { type SeedCourse, createSeedCourses } from './firstCourses'
import {
  initialContentIdOf,
  contentFields,
  createTopicFilter,
  findLessonsOf,
  type LessonContent,
} from './lessonContent'
import type { Row, Store, Table } from '../store'
import { translationFor } from '../translations'
import type { Course, Lesson, Named, Topic, Unit } from './records'

/**
 * Favorites are stored in rows of the same shape, without `created_at`.
 */
interface Enrollment extends Row {
  user_id: number
  course_id: number
  created_at?: string
}
/**
 * `recordProgress` keeps one row for each learner and lesson and adds to it. `started_at` is set
 * once, while the other times move.
 */
interface Progress extends Row {
  user_id: number
  lesson_id: number
  completed: boolean
  /** In seconds. */
  study_time: number
  started_at: string
  last_accessed_at: string
  completed_at: string | null
  studied_items?: unknown
}

/**
 * A lesson that a learner opened or completed, with the study time that was sent. `Progress` only contains the totals
 * and the latest day. These rows also remain when the lesson is deleted.
 */
interface StudyEntry extends Row {
  user_id: number
  study_time: number
  completed: boolean
  created_at: string
}

export const courseTables = (store: Store) => ({
  courses: store.table<Course>('courses'),
  units: store.table<Unit>('units'),
  topics: store.table<Topic>('topics'),
  lessons: store.table<Lesson>('lessons'),
})
export const enrollments = (store: Store): Table<Enrollment> => store.table('enrollments')
const favorites = (store: Store): Table<Enrollment> => store.table('favorite_courses')
export const progresses = (store: Store): Table<Progress> => store.table('lesson_progresses')
export const studyLog = (store: Store): Table<StudyEntry> => store.table('study_log')

/** Groups the rows by their parent's id. Each group is sorted by `order`. */
function groupByParent<T extends { order: number }>(rows: T[], parentIdOf: (row: T) => number) {
  const groups = new Map<number, T[]>()
  // Sorting all rows once before grouping is enough, because each group receives its rows in that
  // order.
  for (const row of sortByOrder(rows)) {
    const group = groups.get(parentIdOf(row))
    if (group) group.push(row)
    else groups.set(parentIdOf(row), [row])
  }
  // A parent without children gives an empty list, so callers can map the result without a check.
  return (id: number) => groups.get(id) ?? []
}

/** Replaces a record's texts in all languages by those in the user's language. */
const localize = <T extends Named>(row: T, user?: User) => ({
  ...row,
  title: row.name,
  translations: user ? translationFor(user, row.translations) : null,
})

/**
 * Only an explicit false hides a record. A record without the field counts as active.
 */
const isActive = ({ is_active }: Named) => is_active !== false

/** Returns the units, topics and lessons of a course in their order, by default only the active ones. */
export function courseTree(
  store: Store,
  course: Course,
  isIncluded: (record: Named) => boolean = isActive,
) {
  const { units, topics, lessons } = courseTables(store)
  // The groups cover all courses, but they are only reached through the units of this one. An
  // excluded unit or topic therefore also removes everything below it, even if those records are
  // active.
  const topicsOf = groupByParent(topics.filter(isIncluded), (topic) => topic.unit_id)
  const lessonsOf = groupByParent(lessons.filter(isIncluded), (lesson) => lesson.topic_id)
  const unitsOfCourse = units.filter((unit) => unit.course_id === course.id && isIncluded(unit))
  return sortByOrder(unitsOfCourse).map((unit) => ({
    unit,
    topics: topicsOf(unit.id).map((topic) => ({ topic, lessons: lessonsOf(topic.id) })),
  }))
}

/**
 * Returns the lessons in the order in which a learner goes through them. If `isIncluded` is
 * undefined, the default of `courseTree` applies and hidden parts are left out.
 */
const listLessons = (store: Store, course: Course, isIncluded?: (record: Named) => boolean) =>
  courseTree(store, course, isIncluded).flatMap((unit) =>
    unit.topics.flatMap((topic) => topic.lessons),
  )

/**
 * The progress is a list with at most one entry, because it belongs to the learner who asks.
 */
const toLessonResponse = (store: Store, lesson: Lesson, user?: User, progress?: Progress) => ({
  ...localize(lesson, user),
  ...contentFields(store, lesson),
  lesson_progresses: progress ? [progress] : [],
})

/**
 * Builds a map once so that a whole course can be answered without searching the table for each
 * lesson. Without a user no row matches, and the map is empty.
 */
const progressByLesson = (store: Store, user?: User) =>
  new Map(
    progresses(store)
      .filter((row) => row.user_id === user?.id)
      .map((row) => [row.lesson_id, row]),
  )

function listUnitResponses(store: Store, course: Course, user?: User) {
  const progressByLessonId = progressByLesson(store, user)
  return courseTree(store, course).map(({ unit, topics }) => ({
    ...localize(unit, user),
    topics: topics.map(({ topic, lessons }) => ({
      ...localize(topic, user),
      vocabularies_count: vocabularies(store).filter(
        createTopicFilter(store, 'vocabulary', topic.id),
      ).length,
      sentences_count: sentences(store).filter(createTopicFilter(store, 'sentence', topic.id))
        .length,
      lessons: lessons.map((lesson) =>
        toLessonResponse(store, lesson, user, progressByLessonId.get(lesson.id)),
      ),
    })),
  }))
}

function toCourseResponse(store: Store, course: Course, user?: User) {
  // Takes out the password so that the response can't contain it, not even in encrypted form.
  const { password, ...publicFields } = course
  const isForUserAndCourse = (row: Enrollment) =>
    row.user_id === user?.id && row.course_id === course.id
  // Only visible lessons count. Progress in a lesson that was hidden later therefore appears
  // neither in the total nor in the completed part.
  const lessons = listLessons(store, course)
  const progressByLessonId = progressByLesson(store, user)
  const completedProgresses = lessons.flatMap(({ id }) => {
    const progress = progressByLessonId.get(id)
    return progress?.completed ? [progress] : []
  })
  // Adds up the time of completed lessons only. Time spent in a lesson that is still unfinished
  // isn't included.
  const studyTime = completedProgresses.reduce((sum, row) => sum + row.study_time, 0)
  // A course without lessons gives 0, because `&&` returns the length before the division by zero.
  // Otherwise 3 completed lessons of 8 are 37.5, which is rounded to 38.
  const percentage =
    lessons.length && Math.round((completedProgresses.length * 100) / lessons.length)
  return {
    ...localize(publicFields, user),
    lessons_count: lessons.length,
    has_password: Boolean(password),
    is_favorite: Boolean(favorites(store).find(isForUserAndCourse)),
    enrollment: { is_enrolled: Boolean(enrollments(store).find(isForUserAndCourse)) },
    progress: {
      completed_lessons_count: completedProgresses.length,
      completion_percentage: percentage,
      is_completed: percentage === 100,
      total_study_time: String(studyTime), // the API sends sums as text
    },
  }
}

export function checkCoursePassword(course: Course, password: unknown) {
  // A course without a password accepts any value, also a missing one, so callers don't need to
  // check whether it is protected.
  if (!course.password) return
  const correctPassword = decrypt(course.password)
  // A stored password that can't be decrypted is refused separately. Without this, a request that
  // sends null would equal the null from `decrypt`.
  if (correctPassword === null || password !== correctPassword) {
    throw new Refusal(403, 'Mật khẩu khóa học không đúng')
  }
}

/** Enrols a learner, who keeps studying the course that is open already. */
export function enroll(store: Store, user: User, course: Course) {
  // `course_active` alone isn't enough, because leaving a course doesn't clear it. It counts only
  // if there is an enrollment for it; otherwise the new course becomes the open one. Callers must
  // make sure that the learner isn't enrolled in the new course yet.
  const isStudying = enrollments(store).find(
    (row) => row.user_id === user.id && row.course_id === user.course_active,
  )
  enrollments(store).insert({
    user_id: user.id,
    course_id: course.id,
    created_at: new Date().toISOString(),
  })
  if (!isStudying) users(store).update(user.id, { course_active: course.id })
  earnXpOnce(store, user.id, 'course_enrollment', course.id)
}

const isEnrolled = (store: Store, user: User, { id }: Course) =>
  Boolean(enrollments(store).find((row) => row.user_id === user.id && row.course_id === id))

/** Private and inactive courses are available only to learners who are enrolled in them. */
const isAvailable = (store: Store, course: Course, user?: User) =>
  (course.is_active !== false && !course.is_private) ||
  Boolean(user && isEnrolled(store, user, course))

function findUnitAndTopic(store: Store, lesson: Lesson) {
  const { units, topics } = courseTables(store)
  const topic = topics.get(lesson.topic_id)
  // If the topic is missing, there is no unit id to follow, so the unit is looked up with 0.
  // Callers must expect both to be undefined.
  return { topic, unit: units.get(topic?.unit_id ?? 0) }
}

export function findCourseOfLesson(store: Store, lesson: Lesson): Course | undefined {
  const { unit } = findUnitAndTopic(store, lesson)
  return courseTables(store).courses.get(unit?.course_id ?? 0)
}

/** Returns whether a lesson appears in its course. Administrators can hide it, its topic or its unit. */
function isVisible(store: Store, lesson: Lesson) {
  const { topic, unit } = findUnitAndTopic(store, lesson)
  // A missing topic or unit also makes the lesson invisible, because it then has no place in a
  // course.
  return [lesson, topic, unit].every((part) => part && isActive(part))
}

/** Returns a lesson with its course, if the course is available to the user. */
export function findAvailableLesson(store: Store, user: User, id: number) {
  // This doesn't check whether the lesson itself is visible. The search for the next lesson
  // depends on that, since a lesson can be hidden while somebody studies it.
  const lesson = courseTables(store).lessons.get(id)
  const course = lesson && findCourseOfLesson(store, lesson)
  return lesson && course && isAvailable(store, course, user) ? { lesson, course } : undefined
}

/**
 * Returns the id of the lesson that a learner completes with a record. Several lessons can belong to the same record: the
 * first difference in `advantages` decides between them.
 */
export function findLessonIdForLearner(
  store: Store,
  user: User,
  type: string,
  content: LessonContent,
): number | null {
  const progressByLessonId = progressByLesson(store, user)
  const candidates = findLessonsOf(store, type, content).flatMap(({ id }) => {
    const { lesson, course } = findAvailableLesson(store, user, id) ?? {}
    if (!lesson || !course) return []
    // Ordered by importance: a lesson made for exactly this content, a lesson that isn't hidden,
    // one in the open course, and one that isn't completed yet.
    const advantages = [
      lesson.type === type && lesson.content_id === content.id,
      isVisible(store, lesson),
      course.id === user.course_active,
      !progressByLessonId.get(id)?.completed,
    ]
    // Turns the advantages into a text such as "1101". All ranks have four digits, so comparing
    // them as text lets the first difference decide: "1101" beats "1011", although both have three
    // advantages.
    return { id, rank: advantages.map(Number).join('') }
  })
  // With equal ranks the order from `findLessonsOf` remains, because the sort is stable. Without
  // any available lesson the result is null.
  return candidates.toSorted((a, b) => b.rank.localeCompare(a.rank))[0]?.id ?? null
}

const secondsPerDay = 86_400

export function recordProgress(
  store: Store,
  user: User,
  lessonId: number,
  fields: Record<string, unknown>,
) {
  const table = progresses(store)
  const now = new Date().toISOString()
  const previous = table.find((row) => row.user_id === user.id && row.lesson_id === lessonId)
  // Describes this request only. The stored row combines it with the earlier state, while the log
  // and the points use it alone.
  const isCompletedNow = isTrue(fields.completed)
  // Anything that isn't a number counts as 0 seconds. The range isn't checked here but in the
  // endpoint that receives the time from learners.
  const study_time = Number(fields.study_time) || 0
  // The time is added to the earlier total: 95 stored seconds and 60 new ones give 155.
  // `completed_at` moves to the latest completion and is kept when the lesson is only opened.
  // `studied_items` is left out if it wasn't sent, so the update keeps the stored value.
  const changes = {
    last_accessed_at: now,
    study_time: (previous?.study_time ?? 0) + study_time,
    // A completed lesson stays completed when the learner opens it again.
    completed: isCompletedNow || Boolean(previous?.completed),
    completed_at: isCompletedNow ? now : (previous?.completed_at ?? null),
    ...(fields.studied_items !== undefined && { studied_items: fields.studied_items }),
  }
  if (previous) table.update(previous.id, changes)
  else table.insert({ user_id: user.id, lesson_id: lessonId, started_at: now, ...changes })
  // Gets the time of this request and not the total, so the entries can be added up for any span
  // of days.
  studyLog(store).insert({
    user_id: user.id,
    study_time,
    completed: isCompletedNow,
    created_at: now,
  })
  // Opening a lesson that was completed earlier doesn't reach this line.
  if (isCompletedNow) earnXpOnce(store, user.id, 'lesson_completion', lessonId)
}

function lastOpenedLesson(store: Store, user: User) {
  // Newest access first. Two lessons opened in the same millisecond are ordered by the higher id,
  // so the result doesn't depend on the table order.
  const [latestProgress] = progresses(store)
    .filter((row) => row.user_id === user.id)
    .toSorted((a, b) => b.last_accessed_at.localeCompare(a.last_accessed_at) || b.id - a.id)
  // If the lesson opened last was deleted, the result is null and not the lesson before it.
  const lesson = latestProgress && courseTables(store).lessons.get(latestProgress.lesson_id)
  return lesson ? toLessonResponse(store, lesson, user) : null
}

// Runs when this module is loaded and adds the open course and the last lesson to the responses
// about a user. Both are null for a learner who hasn't started anything.
registerUserResponseFields((user, store) => {
  const course = courseTables(store).courses.get(user.course_active ?? 0)
  return {
    course: course ? toCourseResponse(store, course, user) : null,
    recently_accessed_lesson: lastOpenedLesson(store, user),
  }
})

export function addCourse(store: Store, seed: SeedCourse) {
  const tables = courseTables(store)
  // Takes out the units, which go into tables of their own, and the password, which must be
  // encrypted before it is stored.
  const { units, password, ...fields } = seed
  // A missing or empty password is stored as it is, so the course counts as unprotected. The new
  // course goes behind the last existing one.
  const course = tables.courses.insert({
    ...fields,
    password: password && encrypt(password),
    created_at: new Date().toISOString(),
    order: lastOrder(tables.courses.all()) + 1,
  })
  // Parents are inserted before their children, because each child stores the id that its parent
  // has just received. Positions start at 1 within each parent.
  for (const [i, { topics, ...unitFields }] of units.entries()) {
    const unit = tables.units.insert({
      ...unitFields,
      course_id: course.id,
      order: i + 1,
      is_active: true,
    })
    for (const [j, { lessons, ...topicFields }] of topics.entries()) {
      const topic = tables.topics.insert({
        ...topicFields,
        unit_id: unit.id,
        order: j + 1,
        is_active: true,
      })
      // The content id is derived from the topic's id, so it can't be part of the seed and is
      // computed here.
      for (const [k, lesson] of lessons.entries()) {
        tables.lessons.insert({
          ...lesson,
          topic_id: topic.id,
          order: k + 1,
          is_active: true,
          content_id: initialContentId({ ...lesson, topic_id: topic.id }),
        })
      }
    }
  }
  return course
}

/**
 * A `quick` lesson has no content record of its own, which null expresses. Other lessons start
 * with the content that belongs to their topic.
 */
const initialContentId = ({ type, topic_id }: Pick<Lesson, 'type' | 'topic_id'>) =>
  type === 'quick' ? null : initialContentIdOf(topic_id)

/**
 * Encrypts the course passwords of an older database. A new database has no courses yet when this runs, so no password
 * is encrypted twice.
 */
export const coursePasswords: Feature = {
  name: 'sealed-course-passwords',

  seed(store) {
    const { courses: table } = courseTables(store)
    for (const { id, password } of table.all()) {
      // Courses without a password are skipped, so they stay unprotected.
      if (password) table.update(id, { password: encrypt(password) })
    }
  },

  routes() {},
}

/** Adds the missing `content_id` to the lessons of an older database. */
export const lessonContents: Feature = {
  name: 'lesson-contents',

  seed(store) {
    const { lessons } = courseTables(store)
    // Looks for undefined and not for null, because null is the valid value of a `quick` lesson
    // and must not be replaced.
    for (const lesson of lessons.filter((row) => row.content_id === undefined)) {
      lessons.update(lesson.id, { content_id: initialContentId(lesson) })
    }
  },

  routes() {},
}

/** Gives each course of an older database its own place. */
export const courseOrders: Feature = {
  name: 'course-orders',

  seed(store) {
    // Reads the table with an optional `order`, since the rows of an older database can lack it. A
    // missing order is treated like 0 before the places are assigned.
    const rows = store.table<Row & { order?: number }>('courses').all()
    const orders = rows.map(({ id, order = 0 }) => ({ id, order }))
    storeOrders(courseTables(store).courses, orders)
  },

  routes() {},
}

export const courses: Feature = {
  name: 'courses',

  seed(store) {
    for (const course of createSeedCourses()) addCourse(store, course)
    // Needs the first user to exist, so the accounts must be seeded before the courses.
    const learner = users(store).get(1)!
    enroll(store, learner, courseTables(store).courses.get(1)!)
    // Completes the first three lessons with 95, 190 and 285 seconds, which gives the example
    // learner a study time of 570 seconds.
    for (const lessonId of [1, 2, 3]) {
      recordProgress(store, learner, lessonId, { completed: 1, study_time: 95 * lessonId })
    }
  },

  routes({ open, learner }, store) {
    const table = courseTables(store).courses
    const requireCourse = (course: Course | undefined) => {
      if (!course) throw notFound('Không tìm thấy khóa học')
      return course
    }
    // Tells the store through which column these rows belong to a course or to a user.
    table.owns(enrollments(store), 'course_id')
    table.owns(favorites(store), 'course_id')
    users(store).owns(enrollments(store), 'user_id')
    users(store).owns(progresses(store), 'user_id')
    users(store).owns(studyLog(store), 'user_id')
    // A course that isn't available gives the same error as one that doesn't exist, so the answer
    // doesn't tell a learner that a private course is there.
    const requireAvailable = (c: Context, course: Course | undefined) =>
      requireCourse(course && isAvailable(store, course, c.get('user')) ? course : undefined)
    const findById = (c: Context) => requireAvailable(c, table.get(idFromPath(c)))
    // Doesn't check the availability. The public endpoint adds this check, and the learners'
    // endpoint requires an enrollment, which makes every course available.
    const findBySlug = (c: Context) =>
      requireCourse(table.find(({ slug }) => slug === c.req.param('slug')))

    open.get('/courses-public/slug/:slug', (c) => {
      const course = requireAvailable(c, findBySlug(c))
      // Leaves out the user, so the public page has the original names and no progress, even if
      // somebody is signed in.
      return c.json({
        data: { ...toCourseResponse(store, course), units: listUnitResponses(store, course) },
      })
    })

    learner.get('/courses', (c) => {
      const user = signedInUser(c)
      const { favorites_only, enrolled, ids } = c.req.query()
      // `ids=3,5` becomes [3, 5] and gives a page size of 2. Without the parameter the value is
      // undefined, and the filter below lets all courses pass.
      const wantedIds = ids?.split(',').map(Number)
      const ownFavorites = favorites(store).filter((row) => row.user_id === user.id)
      // A filter that wasn't requested is skipped, and the requested ones must all match. Asking
      // for a private course by its id doesn't get around `isAvailable`.
      const rows = table.filter(
        (course) =>
          isAvailable(store, course, user) &&
          (!wantedIds || wantedIds.includes(course.id)) &&
          (!isTrue(favorites_only) || ownFavorites.some((row) => row.course_id === course.id)) &&
          (!isTrue(enrolled) || isEnrolled(store, user, course)),
      )
      // Also search the names in the learner's language.
      const searchable = sortByOrder(rows).map((course) => ({
        ...course,
        own: course.translations[user.native_language ?? '']?.name ?? '',
      }))
      // A request with ids gets all these courses on one page.
      const perPage = wantedIds?.length ?? 6
      const { data, meta } = paginateRows(c, searchable, { search: ['name', 'own'], perPage })
      // Builds the responses from the stored courses, because the searched copies contain the
      // helper field `own` and the password.
      return c.json({
        data: data.map(({ id }) => toCourseResponse(store, table.get(id)!, user)),
        meta,
      })
    })

    const withoutLessons = (course: Course, user: User) => toCourseResponse(store, course, user)
    const withLessons = (course: Course, user: User) => ({
      ...withoutLessons(course, user),
      units: listUnitResponses(store, course, user),
    })
    learner.get('/courses/slug/:slug', (c) => {
      const [course, user] = [findBySlug(c), signedInUser(c)]
      if (!isEnrolled(store, user, course)) {
        // The `status_code` lets the client tell this refusal from a 403 for a wrong password, and
        // offer the enrollment.
        throw new Refusal(403, 'Bạn chưa đăng ký khóa học này', { status_code: 'unenrolled' })
      }
      return c.json({ data: withLessons(course, user) })
    })
    // Links in the learning feed can lead to courses in which the user isn't enrolled. Leave out their lessons.
    learner.get('/courses/:id', (c) => {
      const [course, user] = [findById(c), signedInUser(c)]
      const toResponse = isEnrolled(store, user, course) ? withLessons : withoutLessons
      return c.json({ data: toResponse(course, user) })
    })

    const checkPassword = async (c: Context, course: Course) =>
      checkCoursePassword(course, (await readBody(c)).password)
    // Only checks the password and stores nothing, so the learner must send it again when
    // enrolling.
    learner.post('/courses/:id/verify-password', async (c) => {
      await checkPassword(c, findById(c))
      return c.json({ valid: true })
    })
    learner.post('/courses/:id/enroll', async (c) => {
      const course = findById(c)
      const user = signedInUser(c)
      // Must come before the check for an existing enrollment: a wrong password gives 403 in any
      // case, and the correct one gives 409 to a learner who is already enrolled.
      await checkPassword(c, course)
      if (isEnrolled(store, user, course)) throw new Refusal(409, 'Bạn đã đăng ký khóa học này')
      enroll(store, user, course)
      // `enroll` keeps a course that is already open. Here the learner chose the new course, so it
      // is opened in any case.
      users(store).update(user.id, { course_active: course.id })
      return c.json({ data: toCourseResponse(store, course, user) }, 201)
    })
    learner.delete('/courses/:id/enroll', (c) => {
      const course = findById(c)
      const user = signedInUser(c)
      // The course was found before the row is removed, because a private course is no longer
      // available to the learner afterwards. The progress stays, so it is there again after a new
      // enrollment.
      enrollments(store).removeWhere((r) => r.user_id === user.id && r.course_id === course.id)
      return c.json({ data: toCourseResponse(store, course, user) })
    })
    learner.get('/courses/:id/progress', (c) =>
      c.json({ data: toCourseResponse(store, findById(c), signedInUser(c)).progress }),
    )

    learner.post('/course-active/:id', (c) => {
      const course = findById(c)
      const user = signedInUser(c)
      // Being able to find a course isn't enough to open it, because public courses are available
      // without an enrollment.
      if (!isEnrolled(store, user, course)) throw new Refusal(403, 'Bạn chưa đăng ký khóa học này')
      users(store).update(user.id, { course_active: course.id })
      return c.json({ data: toCourseResponse(store, course, user) })
    })

    const removeFavorite = (user: User, courseId: number) =>
      favorites(store).removeWhere((r) => r.user_id === user.id && r.course_id === courseId)
    learner.post('/favorites', async (c) => {
      const course = requireAvailable(c, table.get(Number((await readBody(c)).course_id)))
      const user = signedInUser(c)
      // Removing an earlier favorite first means that adding a course twice leaves a single row,
      // and the request succeeds both times.
      removeFavorite(user, course.id)
      favorites(store).insert({ user_id: user.id, course_id: course.id })
      return c.json({ message: 'Đã thêm vào yêu thích' }, 201)
    })
    learner.delete('/favorites', async (c) => {
      // Doesn't require the course to be available, so a learner can also remove a favorite that
      // has since become private.
      removeFavorite(signedInUser(c), Number((await readBody(c)).course_id))
      return c.json({ message: 'Đã bỏ yêu thích' })
    })

    const requireLesson = (c: Context, id: number) => {
      const available = findAvailableLesson(store, signedInUser(c), id)
      if (!available) throw notFound('Không tìm thấy bài học')
      return available
    }
    learner.post('/lessons-progress', async (c) => {
      const sent = await readBody(c)
      const user = signedInUser(c)
      // Uses the signed-in user and the lesson id only. A `user_id` in the request has no effect.
      const { lesson } = requireLesson(c, Number(sent.lesson_id))
      // Refuse impossible values: they would distort the total study time of all users.
      const seconds = Number(sent.study_time ?? 0)
      // A missing time counts as 0. A whole day of 86,400 seconds is accepted, while 86,401, -1,
      // 12.5 and text that isn't a number are refused before anything is stored.
      if (!Number.isInteger(seconds) || seconds < 0 || seconds > secondsPerDay) {
        throw malformedFieldError('study_time')
      }
      recordProgress(store, user, lesson.id, sent)
      // Reads the progress again after recording, so the response contains the new totals.
      const progress = progressByLesson(store, user).get(lesson.id)
      return c.json({ data: toLessonResponse(store, lesson, user, progress) })
    })
    learner.get('/lessons/next-lesson/:id', (c) => {
      const { lesson, course } = requireLesson(c, idFromPath(c))
      // The lesson itself can have been hidden while the learner studied it.
      const allLessons = listLessons(store, course, () => true)
      const sameType = isTrue(c.req.query('same_lesson'))
      // `indexOf` compares objects by identity, so it needs the store to return the same object
      // for a lesson here and in `findAvailableLesson`. With a copy the index would be -1, and the
      // search would start at the first lesson of the course. From lesson 3 with lesson 4 hidden,
      // the search passes over 4 and returns 5.
      const next = allLessons
        .slice(allLessons.indexOf(lesson) + 1)
        .find((other) => isVisible(store, other) && (!sameType || other.type === lesson.type))
      return c.json({ data: next ? toLessonResponse(store, next, signedInUser(c)) : null })
    })
  },
}
