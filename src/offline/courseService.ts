import { type PaginationMeta, readRows } from '@/api/responses'
import {
  type Course,
  type CourseProgress,
  type Lesson,
  type LessonProgress,
  type RecentlyAccessedLesson,
  type Topic,
  type Unit,
  fillMissingLists,
} from '@/records/course'
import { type Query, del, get, path, post, put, statusOf } from '@/api/request'
import { currentUser, readStoredUser, useSession } from '@/session/user'
import { EntityCacheManager, type ReadOptions } from './entityCache'
import {
  type LessonProgressRecord,
  type UnsentLesson,
  timeout,
  getUncountedTime,
  getUnsentLessons,
} from './lessonProgress'

export type CourseMeta = Partial<PaginationMeta>

const normalizeCourseList = (body: unknown) => {
  const response = body as { data?: Course[]; meta?: CourseMeta | null }
  const entities = readRows(response)
  return { entities, entityIds: entities.map(({ id }) => id), meta: response.meta ?? {} }
}

const normalizeCourse = (body: unknown) => (body as { data?: Course }).data ?? (body as Course)

const lessonsOf = (course: Course): Lesson[] =>
  (course.units ?? []).flatMap((unit) =>
    (unit.topics ?? []).flatMap((topic) => topic.lessons ?? []),
  )

const findLesson = (course: Course, id: number | string) =>
  lessonsOf(course).find((lesson) => lesson.id === Number(id))

/** Changes the items of a list. Returns the same list if no item has changed. */
function changeItems<T>(list: T[] | null | undefined, changeItem: (item: T) => T) {
  const changedList = list?.map(changeItem)
  return changedList?.some((item, i) => item !== list![i]) ? changedList : list
}

/**
 * Returns the course with some lessons changed. Unchanged units and topics stay the same objects, so
 * that the page doesn't render them again.
 */
function changeLessons(course: Course, changeLesson: (lesson: Lesson) => Lesson): Course {
  const changeTopic = (topic: Topic): Topic => {
    const lessons = changeItems(topic.lessons, changeLesson)
    return lessons === topic.lessons ? topic : { ...topic, lessons }
  }
  const changeUnit = (unit: Unit): Unit => {
    const topics = changeItems(unit.topics, changeTopic)
    return topics === unit.topics ? unit : { ...unit, topics }
  }
  return { ...course, units: changeItems(course.units, changeUnit) }
}

const withProgress = (lesson: Lesson, progress: LessonProgress): Lesson => {
  const [ownProgress, ...others] = lesson.lesson_progresses ?? []
  return { ...lesson, lesson_progresses: [{ ...ownProgress, ...progress }, ...others] }
}

/** The server sends study time as a number or as text. */
export const parseStudyTime = (time: LessonProgress['study_time']) =>
  Number.parseInt(String(time), 10) || 0

/**
 * Returns the learner's study time in finished attempts at a lesson, in seconds, or undefined if the
 * course doesn't contain the lesson.
 */
function findStudyTime(course: Course | undefined, lessonId: number | string) {
  const lesson = course && findLesson(course, lessonId)
  if (!lesson) return undefined
  const { study_time, unfinished_study_time = 0 } = lesson.lesson_progresses?.[0] ?? {}
  return parseStudyTime(study_time) - unfinished_study_time
}

const createCompletedProgress = (study_time: number): LessonProgress => ({
  completed: true,
  study_time,
  completed_at: new Date().toISOString(),
})

/** The first courses can arrive before the app knows the signed-in user, so use the stored record. */
const getOwnUnsentLessons = () => getUnsentLessons((currentUser() ?? readStoredUser())?.id)

type FinishedLesson = Pick<LessonProgressRecord, 'lesson_id' | 'study_time' | 'studied_items'>

/**
 * Loads the learner's courses and stores copies of them on the device. The copies also contain
 * progress that the server doesn't know yet.
 */
class CourseService extends EntityCacheManager<Course, CourseMeta> {
  override normalizeOne = normalizeCourse
  protected override correctFormat = fillMissingLists<Course>
  protected override isClosed = ({ enrollment }: Course) => enrollment?.is_enrolled === false
  protected override addUnsentResults = (course: Course) =>
    getOwnUnsentLessons()
      .filter(({ lesson_id }) => findLesson(course, lesson_id))
      .reduce((tree, unsent) => {
        const study_time = getUncountedTime(unsent, findStudyTime(tree, unsent.lesson_id))
        return this.finishLesson({ ...unsent, study_time })(tree)
      }, course)

  constructor() {
    super('course', path`/courses`, normalizeCourseList)
  }

  /**
   * Replaces a course's progress if its offline copy has more completed lessons: the server doesn't
   * know the lessons that the device hasn't sent yet.
   */
  protected override async addUnsentResultsToList(courses: Course[]) {
    const unsentLessons = getOwnUnsentLessons()
    if (!unsentLessons.length) return courses
    const copies = await this.getCopiesWhere((copy) =>
      unsentLessons.some(({ lesson_id }) => findLesson(copy, lesson_id)),
    )
    return courses.map((course) => {
      const copy = copies.find(({ id }) => id === course.id)
      if (!copy) return course
      const progress = this.calculateCourseProgress(copy)
      const serverCount = course.progress?.completed_lessons_count ?? 0
      return progress.completed_lessons_count > serverCount ? { ...course, progress } : course
    })
  }

  getEnrolledCourses = (params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, enrolled: true }, options)
  getFeaturedCourses = (params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, featured: true }, options)
  getCoursesByCategory = (category_id: number, params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, category_id }, options)
  searchCourses = (search: string, params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, search }, options)

  private async updateCopiesAfterEnrollment(id: number, request: Promise<unknown>) {
    const course = normalizeCourse(await request)
    await this.invalidateOne('id', id)
    await this.invalidateList({ enrolled: true })
    return course
  }
  enrollInCourse = (id: number) =>
    this.updateCopiesAfterEnrollment(id, post(path`/courses/${id}/enroll`, null))
  unenrollFromCourse = (id: number) =>
    this.updateCopiesAfterEnrollment(id, del(path`/courses/${id}/enroll`, null))

  getCourseProgress = (id: number) => get(path`/courses/${id}/progress`, null)
  async updateCourseProgress(id: number, progress: object) {
    const body = await put(path`/courses/${id}/progress`, null, progress)
    await this.invalidateOne('id', id)
    return body
  }

  // Updates of the learner's progress in the copies on the device

  private editLessons =
    (getProgress: (lesson: Lesson) => LessonProgress | undefined) => (course: Course) => {
      if (!course.units) return course
      const changed = changeLessons(course, (lesson) => {
        const progress = getProgress(lesson)
        return progress ? withProgress(lesson, progress) : lesson
      })
      return { ...changed, progress: this.calculateCourseProgress(changed) }
    }
  private editOneLesson = (lessonId: number, progress: LessonProgress) =>
    this.editLessons(({ id }) => (id === lessonId ? progress : undefined))

  updateLessonProgressInCache = (id: number, lessonId: number, progress: LessonProgress) =>
    this.updateCachedEntity(id, this.editOneLesson(lessonId, progress))
  updateLessonProgressInCacheBySlug = (slug: string, lessonId: number, progress: LessonProgress) =>
    this.updateCachedEntityBySlug(slug, this.editOneLesson(lessonId, progress))
  markLessonAsCompleted = (id: number, lessonId: number, studyTime = 0) =>
    this.updateLessonProgressInCache(id, lessonId, createCompletedProgress(studyTime))
  markLessonAsCompletedBySlug = (slug: string, lessonId: number, studyTime = 0) =>
    this.updateLessonProgressInCacheBySlug(slug, lessonId, createCompletedProgress(studyTime))

  updateMultipleLessonsProgress(
    id: number,
    updates: { lessonId: number; progressData: LessonProgress }[],
  ) {
    const progress = new Map(updates.map(({ lessonId, progressData }) => [lessonId, progressData]))
    return this.updateCachedEntity(
      id,
      this.editLessons((lesson) => progress.get(lesson.id)),
    )
  }

  /**
   * Returns the course with the learner's progress in one lesson changed. Only the first entry of
   * `lesson_progresses` belongs to the learner.
   */
  changeFirstProgress = (
    course: Course,
    lessonId: number,
    change: (old: LessonProgress | undefined) => LessonProgress,
  ): Course =>
    course.units
      ? changeLessons(course, (lesson) =>
          lesson.id === lessonId
            ? { ...lesson, lesson_progresses: [change(lesson.lesson_progresses?.[0])] }
            : lesson,
        )
      : course

  /**
   * Returns an update that marks a lesson as completed. Like the server, the update adds the new
   * study time to the previous total.
   */
  private finishLesson = ({ lesson_id, study_time, studied_items }: FinishedLesson) =>
    this.editLessons(({ id, lesson_progresses }) => {
      if (id !== Number(lesson_id)) return undefined
      const finished = createCompletedProgress(
        parseStudyTime(lesson_progresses?.[0]?.study_time) + study_time,
      )
      return {
        ...finished,
        last_accessed_at: finished.completed_at,
        ...(studied_items && { studied_items }),
      }
    })

  /**
   * Stores a finished lesson in the offline copy of its course, if the device has one. Returns the
   * course's id and the study time from before. A failure only logs a warning.
   */
  async rememberLesson(progress: FinishedLesson) {
    const { lesson_id } = progress
    let before: Pick<UnsentLesson, 'course_id' | 'counted_before'> = {}
    await this.tryToUpdateCopies(() =>
      this.updateCachedEntitiesWhere(
        (course) => findLesson(course, lesson_id) !== undefined,
        (course) => {
          before = { course_id: course.id, counted_before: findStudyTime(course, lesson_id) }
          return this.finishLesson(progress)(course)
        },
      ),
    )
    return before
  }

  private findCopyWithLesson = async (lessonId: number | string) =>
    (await this.getCopiesWhere((course) => findLesson(course, lessonId) !== undefined))[0]

  /**
   * Reloads a lesson's course after the server has refused to record the finished lesson. The
   * offline copy shows the lesson as finished, and only the server knows its previous progress.
   */
  reloadCourseOfLesson = (lessonId: number | string) =>
    this.tryToUpdateCopies(async () => {
      const copy = await this.findCopyWithLesson(lessonId)
      if (copy) await this.fetchOneAndStore('id', copy.id)
    })

  /** Returns the lesson's study time on the server, or undefined if the server refuses to say. */
  async fetchStudyTime(lessonId: number | string, courseId?: number) {
    const id = courseId ?? (await this.findCopyWithLesson(lessonId))?.id
    if (id === undefined) return undefined
    try {
      return findStudyTime(await this.requestOne('id', id, timeout), lessonId)
    } catch (failure) {
      if (statusOf(failure) === undefined) throw failure
      return undefined
    }
  }

  /** The catalogue displays the offline copies, so these have to include the learner's changes. */
  private rememberChange(id: number, fields: Partial<Course>) {
    this.savedChangeCount += 1
    return this.tryToUpdateCopies(() =>
      this.updateCachedEntitiesWhere((course) => course.id === id, fields),
    )
  }
  rememberEnrollment = (id: number) =>
    this.rememberChange(id, { enrollment: { is_enrolled: true } })
  async rememberFavorite(id: number, is_favorite: boolean) {
    await this.rememberChange(id, { is_favorite })
    await this.invalidateListsWhere((key) => key.includes('"favorites_only":true'))
  }

  /**
   * Fetches a course after a change whose response was lost. If fetching fails, too, the cached
   * lists are marked as stale, because they may be wrong.
   */
  async fetchAfterLostResponse(id: number) {
    try {
      const { data } = (await this.getList({ ids: id }, { force: true }))!
      return data.find((course) => course.id === id)
    } catch (failure) {
      await this.markListsStale()
      throw failure
    }
  }

  private async tryToUpdateCopies(edit: () => Promise<unknown>) {
    try {
      await edit()
    } catch (error) {
      console.warn('The cached courses could not be changed:', error)
    }
  }

  calculateCourseProgress(course: Course): CourseProgress {
    const lessons = lessonsOf(course)
    const completed = lessons.flatMap(({ lesson_progresses }) => {
      const ownProgress = lesson_progresses?.[0]
      return ownProgress?.completed ? [ownProgress] : []
    })
    const percentage = lessons.length && Math.round((completed.length * 100) / lessons.length)
    const seconds = completed.reduce((sum, { study_time }) => sum + parseStudyTime(study_time), 0)
    return {
      completed_lessons_count: completed.length,
      completion_percentage: percentage,
      is_completed: percentage === 100,
      total_study_time: String(seconds),
    }
  }

  /** Returns the lesson that was opened last, or null if the course was loaded without its units. */
  getRecentlyAccessedLesson(course: Course): RecentlyAccessedLesson | null {
    let latest = { time: -Infinity, lesson: null as RecentlyAccessedLesson | null }
    for (const unit of course.units ?? []) {
      for (const topic of unit.topics ?? []) {
        for (const { id, title, slug, lesson_progresses } of topic.lessons ?? []) {
          const ownProgress = lesson_progresses?.[0]
          const time = Date.parse(ownProgress?.last_accessed_at ?? '')
          if (!(time > latest.time)) continue
          const lesson = {
            id,
            title,
            slug,
            unit_id: unit.id,
            unit_title: unit.title,
            topic_id: topic.id,
            topic_title: topic.title,
            last_accessed_at: ownProgress!.last_accessed_at,
            completed: ownProgress!.completed ?? false,
          }
          latest = { time, lesson }
        }
      }
    }
    return latest.lesson
  }
}

export const courseService = new CourseService()

// Courses come in the learner's language, so a new language also outdates the responses on their way.
useSession.subscribe(({ user }, { user: previousUser }) => {
  const hasChangedLanguage =
    user && previousUser && user.native_language !== previousUser.native_language
  if (hasChangedLanguage) courseService.savedChangeCount += 1
})
