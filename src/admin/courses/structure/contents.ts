import { type ApiPath, getList, path, getRecord } from '@/api/request'
import type { LessonContentName } from '@/records/course'

/** A task, flashcard set, exercise, conversation or exam that can be the content of a lesson. */
export interface Content {
  id: number
  name?: string | null
  title?: string | null
  description?: string | null
  order?: number | null
  scenario?: string | null
  difficulty_level?: string | null
  /** Duration of a listening exercise. */
  duration_seconds?: number | null
  /** Duration of an exam in seconds. */
  duration?: number | null
  questions_count?: number | null
}

interface ContentKind {
  api: ApiPath
  query?: object
  /** Names of the list and of a single record in logged errors. */
  logNames: { list: string; record: string }
  /** The text of the field when this content is chosen. By default, this is the title. */
  chosenLabel?: (content: Content) => string
  /** The text below the title in the menu. */
  detail: (content: Content) => string
  placeholder: string
  /** Texts for a search without matches and for an empty list. */
  noMatchText: string
  emptyText: string
}

const newestFirst = { page: 1, limit: 10, sortBy: 'created_at', sortOrder: 'desc' }

export const getTitle = ({ title, name }: Content) => title || name || ''

const joinParts = (parts: (string | false | 0 | null | undefined)[], separator = ' • ') =>
  parts.filter(Boolean).join(separator)

/** Returns a text like "45s", "2m" or "2m 5s". */
function formatDuration(seconds: number) {
  const remainingSeconds = seconds % 60
  if (seconds < 60) return `${seconds}s`
  return joinParts(
    [`${Math.floor(seconds / 60)}m`, remainingSeconds && `${remainingSeconds}s`],
    ' ',
  )
}

export const contentKinds: Record<LessonContentName, ContentKind> = {
  task: {
    api: path`/tasks`,
    logNames: { list: 'tasks', record: 'task' },
    chosenLabel: ({ name, order }) => joinParts([name, order && `(Thứ tự: ${order})`], ' '),
    detail: ({ order, description }) => joinParts([order && `Thứ tự: ${order}`, description]),
    placeholder: 'Chọn bài học chính',
    noMatchText: 'Không tìm thấy bài học nào',
    emptyText: 'Không có bài học',
  },
  flashcard: {
    api: path`/flashcards`,
    logNames: { list: 'flashcards', record: 'flashcards' },
    detail: ({ description }) => description ?? '',
    placeholder: 'Chọn flashcard',
    noMatchText: 'Không tìm thấy flashcard nào',
    emptyText: 'Không có flashcard',
  },
  listening_exercise: {
    api: path`/listening/exercises`,
    logNames: { list: 'listening exercises', record: 'listening exercise' },
    chosenLabel: (content) =>
      joinParts(
        [
          joinParts(
            [
              getTitle(content),
              content.duration_seconds && `(${formatDuration(content.duration_seconds)})`,
            ],
            ' ',
          ),
          content.difficulty_level,
        ],
        ' - ',
      ),
    detail: ({ duration_seconds, difficulty_level, description }) =>
      joinParts([
        duration_seconds && `Thời lượng: ${formatDuration(duration_seconds)}`,
        difficulty_level && `Độ khó: ${difficulty_level}`,
        description,
      ]),
    placeholder: 'Chọn bài luyện nghe',
    noMatchText: 'Không tìm thấy bài luyện nghe nào',
    emptyText: 'Không có bài luyện nghe',
  },
  conversation: {
    api: path`/conversations`,
    // A limit of 0 returns all matches.
    query: { limit: 0 },
    logNames: { list: 'conversations', record: 'conversation' },
    chosenLabel: (content) => joinParts([getTitle(content), content.scenario], ' - '),
    detail: ({ scenario }) => scenario ?? '',
    placeholder: 'Chọn cuộc hội thoại',
    noMatchText: 'Không tìm thấy cuộc hội thoại nào',
    emptyText: 'Không có cuộc hội thoại',
  },
  exam: {
    api: path`/exams`,
    logNames: { list: 'exams', record: 'exam details' },
    detail: ({ duration, questions_count, description }) =>
      joinParts([
        duration && `Thời lượng: ${Math.floor(duration / 60)} phút`,
        questions_count && `${questions_count} câu hỏi`,
        description,
      ]),
    placeholder: 'Chọn bài kiểm tra',
    noMatchText: 'Không tìm thấy bài kiểm tra nào',
    emptyText: 'Không có bài kiểm tra',
  },
}

export const fetchContents = (name: LessonContentName, search: string) => {
  const { api, query = newestFirst, logNames } = contentKinds[name]
  return getList<Content>(api, `Error fetching ${logNames.list}:`, { search, ...query })
}

export async function fetchContent(name: LessonContentName, id: string): Promise<Content> {
  const { api, logNames } = contentKinds[name]
  const { data } = await getRecord<Content | { exam: Content }>(
    path`${api}/${id}`,
    `Error fetching ${logNames.record}:`,
  )
  // The response for an exam also contains the user's attempts.
  return 'exam' in data ? data.exam : data
}
