import type { Course, Lesson, Topic, Unit } from './records'
import { courses, topics } from '../seed/curriculum'

type Below<T, Parent extends keyof T> = Omit<T, 'id' | 'order' | Parent>
type SeedLesson = Below<Lesson, 'topic_id' | 'content_id'>
type SeedTopic = Below<Topic, 'unit_id'> & { lessons: SeedLesson[] }
type SeedUnit = Below<Unit, 'course_id'> & { topics: SeedTopic[] }
export type SeedCourse = Omit<Course, 'id' | 'created_at'> & { units: SeedUnit[] }

const vi = (name: string, description?: string) => ({ vi: { name, description } })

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

function seedTopic(id: number): SeedTopic {
  const topic = topics[id - 1]!
  return {
    name: topic.name,
    description: topic.sentences[0]![0],
    translations: vi(topic.vi, topic.sentences[0]![1]),
    thumbnail: `images/topic-${id}.webp`,
    lessons: lessonKinds.map((kind) => ({
      type: kind.type,
      name: `${topic.name}: ${kind.name}`,
      translations: vi(`${topic.vi}: ${kind.vi}`),
    })),
  }
}

export const common = {
  author: { name: 'Ovelta' },
  rating: 4.8,
  password: null,
  is_active: true,
  is_private: false,
}

/** The two complete courses. Their topics come first, so that each has the id of its content. */
const complete = (): SeedCourse[] =>
  courses.map((course) => ({
    ...common,
    slug: course.slug,
    name: course.name,
    description: course.description,
    translations: vi(course.vi, course.viDescription),
    thumbnail: `images/course-${course.slug}.webp`,
    units: course.units.map((unit) => ({
      name: unit.name,
      translations: vi(unit.vi),
      topics: unit.topics.map(seedTopic),
    })),
  }))

const shorter = (
  slug: string,
  name: string,
  own: string,
  more: Partial<SeedCourse> = {},
): SeedCourse => ({
  ...common,
  slug,
  name,
  description: `A short course: ${name.toLowerCase()}.`,
  translations: vi(own, `Khóa học ngắn: ${own.toLowerCase()}.`),
  thumbnail: `images/course-${slug}.webp`,
  units: [
    {
      name: 'Start here',
      translations: vi('Bắt đầu'),
      topics: [{ ...seedTopic(1), lessons: seedTopic(1).lessons.slice(0, 1) }],
    },
  ],
  ...more,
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

/** For measuring: forty units of ten topics with ten lessons each. */
function large(): SeedCourse {
  const count = (length: number) => Array.from({ length }, (_, i) => i + 1)
  const named = (name: string, own: string) => ({ name, translations: vi(own) })
  return shorter('large', 'Everything', 'Tất cả', {
    thumbnail: 'images/course-office.webp',
    units: count(40).map((u) => ({
      ...named(`Unit ${u}`, `Chương ${u}`),
      topics: count(10).map((t) => ({
        ...named(`Topic ${u}.${t}`, `Chủ đề ${u}.${t}`),
        thumbnail: `images/topic-${(t % 8) + 1}.webp`,
        lessons: count(10).map((l) => ({
          type: lessonKinds[l % 6]!.type,
          ...named(`Lesson ${u}.${t}.${l}`, `Bài ${u}.${t}.${l}`),
        })),
      })),
    })),
  })
}

export const seedCourses = (): SeedCourse[] => [
  ...complete(),
  shorter('exam-preparation', 'Exam Preparation', 'Luyện thi', {
    password: 'secret123',
  }),
  ...subjects.map((subject) => shorter(...subject)),
  ...(process.env.LARGE_COURSE === '1' ? [large()] : []),
]
