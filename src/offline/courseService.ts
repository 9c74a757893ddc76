import { type PaginationMeta, readRows } from '@/api/responses'
import {
  type Course,
  type CourseProgress,
  type Lesson,
  type LessonProgress,
  type RecentlyAccessedLesson,
  type Topic,
  type Unit,
  withLists,
} from '@/records/course'
import { type Query, del, get, path, post, put, statusOf } from '@/api/request'
import { currentUser } from '@/session/user'
import { type CacheResult, EntityCacheManager, type ReadOptions } from './entityCache'
import {
  type LessonProgressRecord,
  sentLessons,
  timeout,
  uncountedTime,
  unsentLessons,
} from './lessonProgress'

export type CourseMeta = Partial<PaginationMeta>

const normalizeCourseList = (body: unknown) => {
  const answer = body as { data?: Course[]; meta?: CourseMeta | null }
  const entities = readRows(answer)
  return { entities, entityIds: entities.map(({ id }) => id), meta: answer.meta ?? {} }
}

const normalizeCourse = (body: unknown) => (body as { data?: Course }).data ?? (body as Course)

const lessonsOf = (course: Course): Lesson[] =>
  (course.units ?? []).flatMap((unit) =>
    (unit.topics ?? []).flatMap((topic) => topic.lessons ?? []),
  )

const findLesson = (course: Course, id: number | string) =>
  lessonsOf(course).find((lesson) => lesson.id === Number(id))

/** The tree with some lessons changed; the rest of it stays the same objects. */
function changeLessons(course: Course, change: (lesson: Lesson) => Lesson): Course {
  function inList<T>(list: T[] | null | undefined, one: (item: T) => T): T[] {
    const old = list ?? []
    const changed = old.map(one)
    return changed.some((item, i) => item !== old[i]) ? changed : old
  }
  const inTopic = (topic: Topic): Topic => {
    const lessons = inList(topic.lessons, change)
    return lessons === topic.lessons || !topic.lessons ? topic : { ...topic, lessons }
  }
  const inUnit = (unit: Unit): Unit => {
    const topics = inList(unit.topics, inTopic)
    return topics === unit.topics || !unit.topics ? unit : { ...unit, topics }
  }
  return { ...course, units: inList(course.units, inUnit) }
}

const withProgress = (lesson: Lesson, progress: LessonProgress): Lesson => {
  const [own, ...others] = lesson.lesson_progresses ?? []
  return { ...lesson, lesson_progresses: [{ ...own, ...progress }, ...others] }
}

/** Study time arrives as a number or a text. */
export const wholeSeconds = (time: LessonProgress['study_time']) =>
  Number.parseInt(String(time), 10) || 0

/** The learner's time with a lesson of a course, which may not hold it. */
function studyTimeIn(course: Course | undefined, lessonId: number | string) {
  const lesson = course && findLesson(course, lessonId)
  return lesson && wholeSeconds(lesson.lesson_progresses?.[0]?.study_time)
}

const completedNow = (study_time: number): LessonProgress => ({
  completed: true,
  study_time,
  completed_at: new Date().toISOString(),
})

type Finished = Pick<LessonProgressRecord, 'lesson_id' | 'study_time' | 'studied_items'>

/** The learner's courses, cached; lesson progress is kept up to date in the cached trees. */
class CourseService extends EntityCacheManager<Course, CourseMeta> {
  override normalizeOne = normalizeCourse
  protected override mend = withLists<Course>
  protected override withUnsent = (course: Course) =>
    unsentLessons(currentUser()?.id)
      .filter(({ lesson_id }) => findLesson(course, lesson_id))
      .reduce((tree, unsent) => {
        const study_time = uncountedTime(unsent, studyTimeIn(tree, unsent.lesson_id))
        return this.finishLesson({ ...unsent, study_time })(tree)
      }, course)

  constructor() {
    super('course', path`/courses`, normalizeCourseList)
  }

  /** An answer asked for before a lesson was sent may lack it. */
  override async fetchOneAndStore(
    kind: 'id' | 'slug',
    value: number | string,
  ): Promise<CacheResult<Course>> {
    const before = sentLessons()
    const answer = await super.fetchOneAndStore(kind, value)
    if (sentLessons() === before) return answer
    return this.fetchOneAndStore(kind, value).catch(() => answer)
  }

  getEnrolledCourses = (params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, enrolled: true }, options)
  getFeaturedCourses = (params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, featured: true }, options)
  getCoursesByCategory = (category_id: number, params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, category_id }, options)
  searchCourses = (search: string, params: Query = {}, options?: ReadOptions) =>
    this.getList({ ...params, search }, options)

  private async afterEnrollment(id: number, answer: Promise<unknown>) {
    const course = normalizeCourse(await answer)
    await this.invalidateOne('id', id)
    await this.invalidateList({ enrolled: true })
    return course
  }
  enrollInCourse = (id: number) => this.afterEnrollment(id, post(path`/courses/${id}/enroll`, null))
  unenrollFromCourse = (id: number) =>
    this.afterEnrollment(id, del(path`/courses/${id}/enroll`, null))

  getCourseProgress = (id: number) => get(path`/courses/${id}/progress`, null)
  async updateCourseProgress(id: number, progress: object) {
    const body = await put(path`/courses/${id}/progress`, null, progress)
    await this.invalidateOne('id', id)
    return body
  }

  // What the learner did, written into the copies on the device

  private editLessons =
    (progressOf: (lesson: Lesson) => LessonProgress | undefined) => (course: Course) => {
      if (!course.units) return course
      const changed = changeLessons(course, (lesson) => {
        const progress = progressOf(lesson)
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
    this.updateLessonProgressInCache(id, lessonId, completedNow(studyTime))
  markLessonAsCompletedBySlug = (slug: string, lessonId: number, studyTime = 0) =>
    this.updateLessonProgressInCacheBySlug(slug, lessonId, completedNow(studyTime))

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

  /** The tree with a lesson's own progress changed; the learner has one entry for each lesson. */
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

  /** Study time is added up, as the server does. */
  private finishLesson = ({ lesson_id, study_time, studied_items }: Finished) =>
    this.editLessons(({ id, lesson_progresses }) => {
      if (id !== Number(lesson_id)) return undefined
      const finished = completedNow(wholeSeconds(lesson_progresses?.[0]?.study_time) + study_time)
      return {
        ...finished,
        last_accessed_at: finished.completed_at,
        ...(studied_items && { studied_items }),
      }
    })

  /** Writes a finished lesson into whichever cached course holds it. A failure only warns. */
  rememberLesson = (progress: Finished) =>
    this.tryToRemember(() =>
      this.updateCachedEntitiesWhere(
        (course) => findLesson(course, progress.lesson_id) !== undefined,
        this.finishLesson(progress),
      ),
    )

  private copyWith = async (lessonId: number | string) =>
    (await this.getCopiesWhere((course) => findLesson(course, lessonId) !== undefined))[0]

  /** For a lesson that stands there as finished, and was refused later: only the server knows how it was before. */
  renewLesson = (lessonId: number | string) =>
    this.tryToRemember(async () => {
      const copy = await this.copyWith(lessonId)
      if (copy) await this.fetchOneAndStore('id', copy.id)
    })

  /** The learner's seconds with a lesson as the device knows them, and as the server has counted them by now. */
  knownStudyTime = async (lessonId: number | string) =>
    studyTimeIn(await this.copyWith(lessonId), lessonId)
  async fetchStudyTime(lessonId: number | string) {
    const copy = await this.copyWith(lessonId)
    if (!copy) return undefined
    try {
      return studyTimeIn(await this.askForOne('id', copy.id, timeout), lessonId)
    } catch (failure) {
      if (statusOf(failure) === undefined) throw failure
      return undefined
    }
  }

  /** The catalogue shows cached courses, so they have to know what the learner changed. */
  rememberEnrollment = (id: number) =>
    this.tryToRemember(() => this.rememberChange(id, { enrollment: { is_enrolled: true } }))
  rememberFavorite = (id: number, is_favorite: boolean) =>
    this.tryToRemember(async () => {
      await this.rememberChange(id, { is_favorite })
      await this.invalidateListsWhere((key) => key.includes('"favorites_only":true'))
    })

  /** A course as the catalogue shows it, after a change whose answer got lost. The copies may be wrong until it comes. */
  async lookUp(id: number) {
    try {
      const { data } = (await this.getList({ ids: id }, { force: true }))!
      return data.find((course) => course.id === id)
    } catch (failure) {
      await this.ageLists()
      throw failure
    }
  }

  private async tryToRemember(edit: () => Promise<unknown>) {
    try {
      await edit()
    } catch (error) {
      console.warn('The cached courses could not be changed:', error)
    }
  }

  calculateCourseProgress(course: Course): CourseProgress {
    const lessons = lessonsOf(course)
    const completed = lessons.flatMap(({ lesson_progresses }) => {
      const own = lesson_progresses?.[0]
      return own?.completed ? [own] : []
    })
    const percentage = lessons.length && Math.round((completed.length / lessons.length) * 100)
    const seconds = completed.reduce((sum, { study_time }) => sum + wholeSeconds(study_time), 0)
    return {
      completed_lessons_count: completed.length,
      completion_percentage: percentage,
      is_completed: percentage === 100,
      total_study_time: String(seconds),
    }
  }

  /** The lesson of the tree that was opened last; null for a course without its tree. */
  getRecentlyAccessedLesson(course: Course): RecentlyAccessedLesson | null {
    let latest = { time: -Infinity, lesson: null as RecentlyAccessedLesson | null }
    for (const unit of course.units ?? []) {
      for (const topic of unit.topics ?? []) {
        for (const { id, title, slug, lesson_progresses } of topic.lessons ?? []) {
          const own = lesson_progresses?.[0]
          const time = Date.parse(own?.last_accessed_at ?? '')
          if (!(time > latest.time)) continue
          const lesson = {
            id,
            title,
            slug,
            unit_id: unit.id,
            unit_title: unit.title,
            topic_id: topic.id,
            topic_title: topic.title,
            last_accessed_at: own!.last_accessed_at,
            completed: own!.completed ?? false,
          }
          latest = { time, lesson }
        }
      }
    }
    return latest.lesson
  }
}

export const courseService = new CourseService()
