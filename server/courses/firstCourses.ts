/*
 * Builds the courses of the initial data as nested objects, in which courses hold units, units
 * hold topics and topics hold lessons. `createSeedCourses` is the entry point and fixes the order
 * of the list. Curriculum courses take their topics from the seed data through `createTopic`,
 * while `createCourse` wraps one shortened topic in a small course that callers can override.
 * Nothing is stored here: the functions only return plain objects.
 */
import type { Course, Lesson, Topic, Unit } from './records'
import { courses, topics } from '../seed/curriculum'

/**
 * Leaves out a row's id, its order and the key of its parent, because a seed object shows its
 * parent by being nested in it.
 */
type SeedFields<T, Parent extends keyof T> = Omit<T, 'id' | 'order' | Parent>
type SeedLesson = SeedFields<Lesson, 'topic_id' | 'content_id'>
type SeedTopic = SeedFields<Topic, 'unit_id'> & { lessons: SeedLesson[] }
type SeedUnit = SeedFields<Unit, 'course_id'> & { topics: SeedTopic[] }
export type SeedCourse = Omit<Course, 'id' | 'created_at' | 'order'> & { units: SeedUnit[] }

const vietnameseTexts = (name: string, description?: string) => ({ vi: { name, description } })

/**
 * The order matters: `createTopic` makes one lesson for each entry, and `createCourse` keeps only
 * the first of them, so short courses open with a `task` lesson. The `quick` type has no entry in
 * `contentPlaces`, so `contentFields` returns no content for it.
 */
export const lessonKinds: { type: string; name: string; vi: string }[] = [
  { type: 'task', name: 'Say it', vi: 'Luyện nói theo câu' },
  { type: 'flashcard', name: 'New words', vi: 'Từ mới' },
  { type: 'listening', name: 'Listen', vi: 'Nghe hội thoại' },
  { type: 'writing', name: 'Write what you hear', vi: 'Nghe và viết' },
  { type: 'speaking', name: 'Speak', vi: 'Luyện nói' },
  { type: 'translation', name: 'Translate', vi: 'Dịch câu' },
  { type: 'conversation', name: 'Talk with a partner', vi: 'Nhập vai hội thoại' },
  { type: 'exam', name: 'Check yourself', vi: 'Kiểm tra' },
  { type: 'quick', name: 'Quick practice', vi: 'Học nhanh' },
]

/**
 * Ids start at 1, so id 1 reads `topics[0]`. An id outside the list, or a topic without sentences,
 * throws here. The topic's first sentence and its translation double as the description.
 */
function createTopic(id: number): SeedTopic {
  const topic = topics[id - 1]!
  const [firstSentence, vietnameseSentence] = topic.sentences[0]!
  return {
    name: topic.name,
    description: firstSentence,
    translations: vietnameseTexts(topic.vi, vietnameseSentence),
    thumbnail: `images/topic-${id}.webp`,
    lessons: lessonKinds.map((kind) => ({
      type: kind.type,
      name: `${topic.name}: ${kind.name}`,
      translations: vietnameseTexts(`${topic.vi}: ${kind.vi}`),
    })),
  }
}

/**
 * Spread before a course's own fields, so that later fields can replace these, as the exam course
 * does with `password`. The courses share one `author` object.
 */
export const commonFields = {
  author: { name: 'Ovelta' },
  rating: 4.8,
  password: null,
  is_active: true,
  is_private: false,
}

/** The two complete courses. They are inserted first, so that each topic gets the same id as its content. */
const createCurriculumCourses = (): SeedCourse[] =>
  courses.map((course) => ({
    ...commonFields,
    slug: course.slug,
    name: course.name,
    description: course.description,
    translations: vietnameseTexts(course.vi, course.viDescription),
    thumbnail: `images/course-${course.slug}.webp`,
    units: course.units.map((unit) => ({
      name: unit.name,
      translations: vietnameseTexts(unit.vi),
      topics: unit.topics.map(createTopic),
    })),
  }))

/**
 * `overrides` is spread last and replaces whole fields without merging them. Passing `units`
 * therefore drops the default unit, while a description that isn't overridden is still derived
 * from the name.
 */
const createCourse = (
  slug: string,
  name: string,
  vietnameseName: string,
  overrides: Partial<SeedCourse> = {},
): SeedCourse => ({
  ...commonFields,
  slug,
  name,
  description: `A short course: ${name.toLowerCase()}.`,
  translations: vietnameseTexts(vietnameseName, `Khóa học ngắn: ${vietnameseName.toLowerCase()}.`),
  thumbnail: `images/course-${slug}.webp`,
  units: [
    {
      name: 'Start here',
      translations: vietnameseTexts('Bắt đầu'),
      topics: [{ ...createTopic(1), lessons: createTopic(1).lessons.slice(0, 1) }],
    },
  ],
  ...overrides,
})

const subjects: [slug: string, name: string, vi: string][] = [
  ['office', 'At the Office', 'Ở văn phòng'],
  ['phone-calls', 'Phone Calls', 'Gọi điện thoại'],
  ['emails', 'Writing E-mails', 'Viết thư điện tử'],
  ['job-interviews', 'Job Interviews', 'Phỏng vấn xin việc'],
  ['health', 'Health and Body', 'Sức khỏe và cơ thể'],
  ['weather', 'Weather and Seasons', 'Thời tiết và mùa'],
  ['sports', 'Sports', 'Thể thao'],
  ['music', 'Music and Films', 'Âm nhạc và phim ảnh'],
  ['cooking', 'Cooking Together', 'Cùng nấu ăn'],
  ['nature', 'Nature', 'Thiên nhiên'],
  ['technology', 'Technology', 'Công nghệ'],
  ['news', 'Reading the News', 'Đọc tin tức'],
  ['small-talk', 'Small Talk', 'Trò chuyện xã giao'],
]

/** A course for performance tests: 40 units with 10 topics each, and 10 lessons in each topic. */
function createLargeCourse(): SeedCourse {
  const numbersTo = (length: number) => Array.from({ length }, (_, i) => i + 1)
  const namedFields = (name: string, vietnameseName: string) => ({
    name,
    translations: vietnameseTexts(vietnameseName),
  })
  // The index `l % 6` starts at 1, so lesson 1 is a `flashcard`, lesson 6 wraps round to `task`
  // and lesson 10 is `speaking`. The thumbnail's number wraps in the same way and stays between 1
  // and `topics.length`.
  const lessonTypes = ['task', 'flashcard', 'listening', 'writing', 'speaking', 'translation']
  return createCourse('large', 'Everything', 'Tất cả', {
    thumbnail: 'images/course-office.webp',
    units: numbersTo(40).map((u) => ({
      ...namedFields(`Unit ${u}`, `Chương ${u}`),
      topics: numbersTo(10).map((t) => ({
        ...namedFields(`Topic ${u}.${t}`, `Chủ đề ${u}.${t}`),
        thumbnail: `images/topic-${(t % topics.length) + 1}.webp`,
        lessons: numbersTo(10).map((l) => ({
          type: lessonTypes[l % lessonTypes.length]!,
          ...namedFields(`Lesson ${u}.${t}.${l}`, `Bài ${u}.${t}.${l}`),
        })),
      })),
    })),
  })
}

/**
 * The large course is added only if the variable is exactly `1`. It comes last, so the other
 * courses keep their positions with or without it.
 */
export const createSeedCourses = (): SeedCourse[] => [
  ...createCurriculumCourses(),
  createCourse('exam-preparation', 'Exam Preparation', 'Luyện thi', {
    password: 'secret123',
  }),
  ...subjects.map((subject) => createCourse(...subject)),
  ...(process.env.LARGE_COURSE === '1' ? [createLargeCourse()] : []),
]
