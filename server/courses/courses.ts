import { addUserDetails, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { earnOnce } from '../engagement/experience'
import {
  type Feature,
  Refusal,
  type Request,
  readBody,
  idFromPath,
  malformedField,
  notFound,
  signedInUser,
} from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import { sortByOrder, isTrue, paginateRows } from '../lists'
import { seal, unseal } from '../secrets'
import { type SeedCourse, seedCourses } from './firstCourses'
import { contentId, linkOf, taughtIn } from './lessonContent'
import type { Row, Store, Table } from '../store'
import { translationFor } from '../translations'
import type { Course, Lesson, Named, Topic, Unit } from './records'

interface Enrollment extends Row {
  user_id: number
  course_id: number
  created_at?: string
}
interface Progress extends Row {
  user_id: number
  lesson_id: number
  completed: boolean
  /** Seconds. */
  study_time: number
  started_at: string
  last_accessed_at: string
  completed_at: string | null
  studied_items?: unknown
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

/** The rows below each parent, in their order. */
function grouped<T extends { order: number }>(rows: T[], parent: (row: T) => number) {
  const groups = new Map<number, T[]>()
  for (const row of sortByOrder(rows)) {
    const group = groups.get(parent(row))
    if (group) group.push(row)
    else groups.set(parent(row), [row])
  }
  return (id: number) => groups.get(id) ?? []
}

/** A record with its texts in the reader's language under `translations`. */
const narrowed = <T extends Named>(row: T, reader?: User) => ({
  ...row,
  title: row.name,
  translations: reader ? translationFor(reader, row.translations) : null,
})

const isActive = ({ is_active }: Named) => is_active !== false

/** What a course is made of, in its order: for learners only what is switched on. */
export function courseTree(
  store: Store,
  course: Course,
  isShown: (branch: Named) => boolean = isActive,
) {
  const { units, topics, lessons } = courseTables(store)
  const topicsOf = grouped(topics.filter(isShown), (topic) => topic.unit_id)
  const lessonsOf = grouped(lessons.filter(isShown), (lesson) => lesson.topic_id)
  const ofCourse = units.filter((unit) => unit.course_id === course.id && isShown(unit))
  return sortByOrder(ofCourse).map((unit) => ({
    unit,
    topics: topicsOf(unit.id).map((topic) => ({ topic, lessons: lessonsOf(topic.id) })),
  }))
}

const lessonsIn = (store: Store, course: Course) =>
  courseTree(store, course).flatMap((unit) => unit.topics.flatMap((topic) => topic.lessons))

const showLesson = (store: Store, lesson: Lesson, reader?: User, progress?: Progress) => ({
  ...narrowed(lesson, reader),
  ...linkOf(store, lesson),
  lesson_progresses: progress ? [progress] : [],
})

const progressByLesson = (store: Store, reader?: User) =>
  new Map(
    progresses(store)
      .filter((row) => row.user_id === reader?.id)
      .map((row) => [row.lesson_id, row]),
  )

function showTree(store: Store, course: Course, reader?: User) {
  const own = progressByLesson(store, reader)
  return courseTree(store, course).map(({ unit, topics }) => ({
    ...narrowed(unit, reader),
    topics: topics.map(({ topic, lessons }) => ({
      ...narrowed(topic, reader),
      vocabularies_count: vocabularies(store).filter(taughtIn(store, 'vocabulary', topic.id))
        .length,
      sentences_count: sentences(store).filter(taughtIn(store, 'sentence', topic.id)).length,
      lessons: lessons.map((lesson) => showLesson(store, lesson, reader, own.get(lesson.id))),
    })),
  }))
}

function showCourse(store: Store, { password, ...course }: Course, reader?: User) {
  const belongs = (row: Enrollment) => row.user_id === reader?.id && row.course_id === course.id
  const lessons = lessonsIn(store, { password, ...course })
  const own = progressByLesson(store, reader)
  const done = lessons.flatMap(({ id }) => {
    const progress = own.get(id)
    return progress?.completed ? [progress] : []
  })
  const percentage = lessons.length && Math.round((done.length / lessons.length) * 100)
  return {
    ...narrowed(course as Course, reader),
    lessons_count: lessons.length,
    has_password: Boolean(password),
    is_favorite: Boolean(favorites(store).find(belongs)),
    enrollment: { is_enrolled: Boolean(enrollments(store).find(belongs)) },
    progress: {
      completed_lessons_count: done.length,
      completion_percentage: percentage,
      is_completed: percentage === 100,
      total_study_time: String(done.reduce((sum, row) => sum + row.study_time, 0)),
    },
  }
}

export function checkCoursePassword(course: Course, password: unknown) {
  if (course.password && password !== unseal(course.password)) {
    throw new Refusal(403, 'Mật khẩu khóa học không đúng')
  }
}

export function enroll(store: Store, user: User, course: Course) {
  enrollments(store).insert({
    user_id: user.id,
    course_id: course.id,
    created_at: new Date().toISOString(),
  })
  users(store).update(user.id, { course_active: course.id })
  earnOnce(store, user.id, 'course_enrollment', course.id)
}

const isEnrolled = (store: Store, user: User, { id }: Course) =>
  Boolean(enrollments(store).find((row) => row.user_id === user.id && row.course_id === id))

/** Private and switched-off courses are there for their own learners only. */
const isOffered = (store: Store, course: Course, user?: User) =>
  (course.is_active !== false && !course.is_private) ||
  Boolean(user && isEnrolled(store, user, course))

/** A lesson with its course, if the learner can open it. */
export function offeredLesson(store: Store, user: User, id: number) {
  const { courses: all, units, topics, lessons } = courseTables(store)
  const lesson = lessons.get(id)
  const unit = units.get(topics.get(lesson?.topic_id ?? 0)?.unit_id ?? 0)
  const course = all.get(unit?.course_id ?? 0)
  return lesson && course && isOffered(store, course, user) ? { lesson, course } : undefined
}

const secondsOfDay = 86_400

export function recordProgress(
  store: Store,
  user: User,
  lessonId: number,
  sent: Record<string, unknown>,
) {
  const table = progresses(store)
  const now = new Date().toISOString()
  const old = table.find((row) => row.user_id === user.id && row.lesson_id === lessonId)
  const isDone = isTrue(sent.completed)
  const changes = {
    last_accessed_at: now,
    study_time: (old?.study_time ?? 0) + (Number(sent.study_time) || 0),
    // Opening a finished lesson again doesn't undo it.
    completed: isDone || Boolean(old?.completed),
    completed_at: isDone ? now : (old?.completed_at ?? null),
    ...(sent.studied_items !== undefined && { studied_items: sent.studied_items }),
  }
  if (old) table.update(old.id, changes)
  else table.insert({ user_id: user.id, lesson_id: lessonId, started_at: now, ...changes })
  if (isDone) earnOnce(store, user.id, 'lesson_completion', lessonId)
}

function lastOpenedLesson(store: Store, user: User) {
  const [latest] = progresses(store)
    .filter((row) => row.user_id === user.id)
    .toSorted((a, b) => b.last_accessed_at.localeCompare(a.last_accessed_at) || b.id - a.id)
  const lesson = latest && courseTables(store).lessons.get(latest.lesson_id)
  return lesson ? showLesson(store, lesson, user) : null
}

addUserDetails((user, store) => {
  const course = courseTables(store).courses.get(user.course_active ?? 0)
  return {
    course: course ? showCourse(store, course, user) : null,
    recently_accessed_lesson: lastOpenedLesson(store, user),
  }
})

export function addCourse(store: Store, seed: SeedCourse) {
  const tables = courseTables(store)
  const { units, password, ...fields } = seed
  const course = tables.courses.insert({
    ...fields,
    password: password && seal(password),
    created_at: new Date().toISOString(),
  })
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
      for (const [k, lesson] of lessons.entries()) {
        tables.lessons.insert({
          ...lesson,
          topic_id: topic.id,
          order: k + 1,
          is_active: true,
          content_id: firstContent({ ...lesson, topic_id: topic.id }),
        })
      }
    }
  }
  return course
}

const firstContent = ({ type, topic_id }: Pick<Lesson, 'type' | 'topic_id'>) =>
  type === 'quick' ? null : contentId(topic_id)

/** Seals the passwords of a database from when they were still stored as they are. A new one has no courses yet. */
export const coursePasswords: Feature = {
  name: 'sealed-course-passwords',

  seed(store) {
    const { courses: table } = courseTables(store)
    for (const { id, password } of table.all()) {
      if (password) table.update(id, { password: seal(password) })
    }
  },

  routes() {},
}

/** Gives a content to the lessons of a database from when it still followed from the topic. */
export const lessonContents: Feature = {
  name: 'lesson-contents',

  seed(store) {
    const { lessons } = courseTables(store)
    for (const lesson of lessons.filter((row) => row.content_id === undefined)) {
      lessons.update(lesson.id, { content_id: firstContent(lesson) })
    }
  },

  routes() {},
}

export const courses: Feature = {
  name: 'courses',

  seed(store) {
    for (const course of seedCourses()) addCourse(store, course)
    const learner = users(store).get(1)!
    enroll(store, learner, courseTables(store).courses.get(1)!)
    for (const lessonId of [1, 2, 3]) {
      recordProgress(store, learner, lessonId, { completed: 1, study_time: 95 * lessonId })
    }
  },

  routes({ open, learner }, store) {
    const table = courseTables(store).courses
    const found = (course: Course | undefined) => {
      if (!course) throw notFound('Không tìm thấy khóa học')
      return course
    }
    table.owns(enrollments(store), 'course_id')
    table.owns(favorites(store), 'course_id')
    users(store).owns(progresses(store), 'user_id')
    const offered = (c: Request, course: Course | undefined) =>
      found(course && isOffered(store, course, c.get('user')) ? course : undefined)
    const byId = (c: Request) => offered(c, table.get(idFromPath(c)))
    const bySlug = (c: Request) => found(table.find(({ slug }) => slug === c.req.param('slug')))

    open.get('/courses-public/slug/:slug', (c) => {
      const course = offered(c, bySlug(c))
      return c.json({ data: { ...showCourse(store, course), units: showTree(store, course) } })
    })

    learner.get('/courses', (c) => {
      const user = signedInUser(c)
      const { favorites_only, enrolled, ids } = c.req.query()
      const wanted = ids?.split(',').map(Number)
      const marked = favorites(store).filter((row) => row.user_id === user.id)
      const rows = table.filter(
        (course) =>
          isOffered(store, course, user) &&
          (!wanted || wanted.includes(course.id)) &&
          (!isTrue(favorites_only) || marked.some((row) => row.course_id === course.id)) &&
          (!isTrue(enrolled) || isEnrolled(store, user, course)),
      )
      // Names are searched in the learner's language too.
      const searchable = rows.map((course) => ({
        ...course,
        own: course.translations[user.native_language ?? '']?.name ?? '',
      }))
      // Who names the courses gets all of them.
      const perPage = wanted?.length ?? 6
      const { data, meta } = paginateRows(c, searchable, { search: ['name', 'own'], perPage })
      return c.json({ data: data.map(({ id }) => showCourse(store, table.get(id)!, user)), meta })
    })

    const showCard = (course: Course, user: User) => showCourse(store, course, user)
    const showLessons = (course: Course, user: User) => ({
      ...showCard(course, user),
      units: showTree(store, course, user),
    })
    learner.get('/courses/slug/:slug', (c) => {
      const [course, user] = [bySlug(c), signedInUser(c)]
      if (!isEnrolled(store, user, course)) {
        throw new Refusal(403, 'Bạn chưa đăng ký khóa học này', { status_code: 'unenrolled' })
      }
      return c.json({ data: showLessons(course, user) })
    })
    // Who follows a link of the feed may not be enrolled, and gets what the catalogue shows.
    learner.get('/courses/:id', (c) => {
      const [course, user] = [byId(c), signedInUser(c)]
      const toResponse = isEnrolled(store, user, course) ? showLessons : showCard
      return c.json({ data: toResponse(course, user) })
    })

    const checkPassword = async (c: Request, course: Course) =>
      checkCoursePassword(course, (await readBody(c)).password)
    learner.post('/courses/:id/verify-password', async (c) => {
      await checkPassword(c, byId(c))
      return c.json({ valid: true })
    })
    learner.post('/courses/:id/enroll', async (c) => {
      const course = byId(c)
      const user = signedInUser(c)
      await checkPassword(c, course)
      if (isEnrolled(store, user, course)) throw new Refusal(409, 'Bạn đã đăng ký khóa học này')
      enroll(store, user, course)
      return c.json({ data: showCourse(store, course, user) }, 201)
    })
    learner.delete('/courses/:id/enroll', (c) => {
      const course = byId(c)
      const user = signedInUser(c)
      enrollments(store).removeWhere((r) => r.user_id === user.id && r.course_id === course.id)
      return c.json({ data: showCourse(store, course, user) })
    })
    learner.get('/courses/:id/progress', (c) =>
      c.json({ data: showCourse(store, byId(c), signedInUser(c)).progress }),
    )

    learner.post('/course-active/:id', (c) => {
      const course = byId(c)
      const user = signedInUser(c)
      if (!isEnrolled(store, user, course)) throw new Refusal(403, 'Bạn chưa đăng ký khóa học này')
      users(store).update(user.id, { course_active: course.id })
      return c.json({ data: showCourse(store, course, user) })
    })

    const unmark = (user: User, courseId: number) =>
      favorites(store).removeWhere((r) => r.user_id === user.id && r.course_id === courseId)
    learner.post('/favorites', async (c) => {
      const course = offered(c, table.get(Number((await readBody(c)).course_id)))
      const user = signedInUser(c)
      unmark(user, course.id)
      favorites(store).insert({ user_id: user.id, course_id: course.id })
      return c.json({ message: 'Đã thêm vào yêu thích' }, 201)
    })
    learner.delete('/favorites', async (c) => {
      unmark(signedInUser(c), Number((await readBody(c)).course_id))
      return c.json({ message: 'Đã bỏ yêu thích' })
    })

    const lessonOf = (c: Request, id: number) => {
      const offer = offeredLesson(store, signedInUser(c), id)
      if (!offer) throw notFound('Không tìm thấy bài học')
      return offer
    }
    learner.post('/lessons-progress', async (c) => {
      const sent = await readBody(c)
      const user = signedInUser(c)
      const { lesson } = lessonOf(c, Number(sent.lesson_id))
      // Everybody's times are added up.
      const seconds = Number(sent.study_time ?? 0)
      if (!Number.isInteger(seconds) || seconds < 0 || seconds > secondsOfDay) {
        throw malformedField('study_time')
      }
      recordProgress(store, user, lesson.id, sent)
      const progress = progressByLesson(store, user).get(lesson.id)
      return c.json({ data: showLesson(store, lesson, user, progress) })
    })
    learner.get('/lessons/next-lesson/:id', (c) => {
      const { lesson, course } = lessonOf(c, idFromPath(c))
      const all = lessonsIn(store, course)
      const sameType = isTrue(c.req.query('same_lesson'))
      const next = all
        .slice(all.findIndex(({ id }) => id === lesson.id) + 1)
        .find(({ type }) => !sameType || type === lesson.type)
      return c.json({ data: next ? showLesson(store, next, signedInUser(c)) : null })
    })
  },
}
