/*
 * Gives administrators the endpoints for courses: the usual list and edit endpoints, a list of
 * protected courses, an import from JSON and the creation of a course outline. Both ways of
 * creating courses in bulk pass through `addCourse`, which also stores units, topics and lessons.
 * Responses are built by `toCourseResponse`, which replaces the password by a flag and adds as
 * much of the course tree as the request asks for. Unlike the learners' endpoints, the tree here
 * includes hidden parts.
 */
import { addCourse, courseTables, courseTree, enrollments } from './courses'
import type { Course } from './records'
import { commonFields, lessonKinds } from './firstCourses'
import { type Feature, readBody } from '../http'
import { optionalBoolean, optionalText, requiredText } from '../importedEntries'
import { markAsGenerated } from '../language/generated'
import { paginateRows } from '../lists'
import { addResource } from '../resource'
import { encryptIfNew } from '../secrets'
import { newSlug } from '../slugs'
import { readJsonArray } from '../spreadsheets'
import { toAdminLesson, toAdminTopic } from './structure'
import type { Store } from '../store'

/** Returns the units of a course, with their topics and lessons if `isWhole` is true. */
const unitsOf = (store: Store, course: Course, isWhole: boolean) =>
  courseTree(store, course, () => true).map(({ unit, topics }) => ({
    ...unit,
    ...(isWhole && {
      topics: topics.map(({ topic, lessons }) => ({
        ...toAdminTopic(store, topic),
        lessons: lessons.map((lesson) => toAdminLesson(store, lesson)),
      })),
    }),
  }))

export const adminCourses: Feature = {
  name: 'admin-courses',

  routes({ admin }, store) {
    const { courses } = courseTables(store)
    const findEnrollments = ({ id }: Course) =>
      enrollments(store).filter((row) => row.course_id === id)

    function toCourseResponse({ password, ...fields }: Course, load?: string) {
      // Reads the stored course again because `password` was taken out of `fields`, while
      // `unitsOf` and `findEnrollments` expect a complete course.
      const course = courses.get(fields.id)!
      // Without `load` there are no units. `units.topics.lessons` gives the whole tree, and any
      // other text gives only the units. A course that was never updated shows its creation time
      // as `updated_at`.
      return {
        ...fields,
        updated_at: fields.updated_at ?? fields.created_at,
        has_password: Boolean(password),
        enrollment: { students_count: findEnrollments(course).length },
        ...(load && { units: unitsOf(store, course, load === 'units.topics.lessons') }),
      }
    }

    // Registered before `addResource` because Hono tries routes in the order of registration, and
    // a path with an id could otherwise take `protected` for the id.
    admin.get('/courses/protected', (c) => {
      const rows = courses.filter(({ password, is_private }) => Boolean(password || is_private))
      const { data, meta } = paginateRows(c, rows)
      // Runs after the pagination, so enrollments are counted only for the courses on the
      // requested page.
      const withCount = (course: Course) => ({
        ...toCourseResponse(course),
        enrollments_count: findEnrollments(course).length,
      })
      return c.json({ data: data.map(withCount), meta })
    })

    admin.post('/courses/import/json', async (c) => {
      const sent = await readJsonArray((await readBody(c)).file, {
        name: requiredText,
        description: optionalText,
        thumbnail: optionalText,
        is_active: optionalBoolean,
      })
      // The whole file has been read and checked at this point. Missing optional fields get their
      // defaults here, so an imported course is active unless the file says otherwise.
      for (const { name, description = '', thumbnail = '', is_active = true } of sent) {
        // Computed inside the loop, after the previous course was stored, so that `newSlug` finds
        // it in the table when two entries have the same name.
        const slug = newSlug(courses, name)
        const fields = { name, slug, description, thumbnail, is_active }
        // `fields` comes after `commonFields` so that the imported values win. An imported course
        // starts without units.
        addCourse(store, { ...commonFields, translations: {}, ...fields, units: [] })
      }
      return c.json({ count: sent.length })
    })

    // Both provider names lead to the same handler, which doesn't read the name. The course is an
    // outline with numbered names, built here without a call to another service.
    admin.post('/:provider{chatgpt|gemini}/generate-courses', async (c) => {
      const { level, ...counts } = await readBody(c)
      const name = markAsGenerated(`Khóa học ${String(level)}`)
      // The positions start at 1, so the second lesson in topic 3 of unit 1 is "Lesson 1.3.2". The
      // lesson types follow the order of `lessonKinds` and start again at its end. `addCourse`
      // returns the stored course, whose id the response needs.
      const course = addCourse(store, {
        ...commonFields,
        name,
        slug: newSlug(courses, name),
        thumbnail: '',
        translations: {},
        level: { name: String(level) },
        units: createMany(counts.unit_count, (u) => ({
          name: `Unit ${u}`,
          translations: {},
          topics: createMany(counts.topic_count, (t) => ({
            name: `Topic ${u}.${t}`,
            thumbnail: '',
            translations: {},
            lessons: createMany(counts.lesson_count, (l) => ({
              name: `Lesson ${u}.${t}.${l}`,
              type: lessonKinds[(l - 1) % lessonKinds.length]!.type,
              translations: {},
            })),
          })),
        })),
      })
      return c.json({ data: [toCourseResponse(course)] }, 201)
    })

    addResource(admin, '/courses', courses, {
      search: ['name'],
      required: ['name'],
      hasPlace: true,
      switches: ['is_active', 'is_private'],
      json: ['translations'],
      // `commonFields` comes first so that the empty texts after it take precedence.
      defaults: () => ({ ...commonFields, description: '', thumbnail: '', translations: {} }),
      // A course keeps its slug when it is renamed, so links that contain the slug continue to
      // work. An empty password removes the protection. Otherwise `encryptIfNew` also gets the
      // stored password, to compare the two.
      deriveFields: ({ name, password }, old) => ({
        slug: old?.slug ?? newSlug(courses, name),
        password: password ? encryptIfNew(password, old?.password) : null,
      }),
      // A path with an id asks for a single course, which gets the whole tree. In a list, the
      // `load` parameter decides.
      toResponse: (course, c) =>
        toCourseResponse(course, c.req.param('id') ? 'units.topics.lessons' : c.req.query('load')),
    })
  },
}

/**
 * Creates between 1 and 10 items for usual counts: a missing count, 0 or a text that isn't a
 * number gives 1, and 25 gives 10. The limit applies to each level separately, so a course has at
 * most 10 × 10 × 10 = 1000 lessons. A negative count gives an empty list.
 */
const createMany = <T>(count: unknown, createItem: (position: number) => T): T[] =>
  Array.from({ length: Math.min(Number(count) || 1, 10) }, (_, i) => createItem(i + 1))
