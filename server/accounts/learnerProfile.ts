import { type Feature, type Context, readBody, notFound, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

/** An option of the learner's profile, such as a goal or an interest. */
interface ProfileOption extends Row {
  name: string
  description: string
  translations: Translations<{ name: string; description: string }>
}

export interface Level extends ProfileOption {
  code: string
}

/** `goals` and `interests` contain ids, in the order in which the learner chose them. */
interface LearnerProfile extends Row {
  user_id: number
  style_id: number | null
  level_id: number
  weekly_hours: number
  goals: number[]
  interests: number[]
}

type Texts = [name: string, description: string, vi: string, viDescription: string]

const newOption = ([name, description, vi, viDescription]: Texts) => ({
  name,
  description,
  translations: { vi: { name: vi, description: viDescription } },
})

const initialLevels: [code: string, ...Texts][] = [
  ['A1', 'Beginner', 'Simple words and greetings', 'Mới bắt đầu', 'Từ đơn giản và lời chào hỏi'],
  ['A2', 'Elementary', 'Everyday topics', 'Sơ cấp', 'Trao đổi về những việc quen thuộc hằng ngày'],
  ['B1', 'Intermediate', 'Travel, work and plans', 'Trung cấp', 'Xoay xở khi đi lại và làm việc'],
  [
    'B2',
    'Upper intermediate',
    'Fluent talk',
    'Trung cao cấp',
    'Trò chuyện trôi chảy, hiểu ý chính',
  ],
  ['C1', 'Advanced', 'Demanding texts and nuances', 'Cao cấp', 'Hiểu văn bản khó và những ý ngầm'],
  ['C2', 'Proficient', 'Nearly like a native speaker', 'Thành thạo', 'Dùng gần như người bản ngữ'],
]

const initialGoals: Texts[] = [
  [
    'Everyday talk',
    'Speak with confidence',
    'Giao tiếp hằng ngày',
    'Tự tin nói chuyện với mọi người',
  ],
  ['Work', 'Meetings, e-mails, interviews', 'Công việc', 'Họp, viết thư và phỏng vấn'],
  ['Travel', 'Find your way abroad', 'Du lịch', 'Tự xoay xở ở nước ngoài'],
  ['Exams', 'Prepare for a certificate', 'Thi chứng chỉ', 'Ôn luyện cho các kỳ thi quốc tế'],
  ['Studying abroad', 'Lectures and papers', 'Du học', 'Nghe giảng và viết bài luận'],
  ['Films and music', 'Understand the originals', 'Phim và âm nhạc', 'Hiểu mà không cần phụ đề'],
]

const initialInterests: Texts[] = [
  ['Food', 'Dishes and recipes', 'Ẩm thực', 'Món ăn và công thức nấu'],
  ['Technology', 'Devices and the internet', 'Công nghệ', 'Thiết bị và mạng internet'],
  ['Sports', 'Matches and training', 'Thể thao', 'Trận đấu và luyện tập'],
  ['Business', 'Companies and markets', 'Kinh doanh', 'Doanh nghiệp và thị trường'],
  ['Nature', 'Animals, plants, climate', 'Thiên nhiên', 'Động vật, cây cối và khí hậu'],
  ['Culture', 'Customs and history', 'Văn hóa', 'Phong tục và lịch sử'],
  ['Health', 'Body and well-being', 'Sức khỏe', 'Cơ thể và lối sống lành mạnh'],
]

const initialStyles: Texts[] = [
  ['Visual', 'With pictures and diagrams', 'Thị giác', 'Học qua hình ảnh và sơ đồ'],
  ['Auditory', 'With talks and recordings', 'Thính giác', 'Học qua bài giảng và bản ghi âm'],
  ['Reading and writing', 'With books and notes', 'Đọc/Viết', 'Học qua sách báo và ghi chép'],
  ['Kinaesthetic', 'By doing', 'Vận động', 'Học qua đóng vai và trải nghiệm'],
  ['Multimodal', 'A bit of everything', 'Đa phương thức', 'Kết hợp nhiều cách học khác nhau'],
]

export const levels = (store: Store) => store.table<Level>('levels')

const toResponse = (c: Context, row?: ProfileOption) => {
  const user = c.get('user')
  return row && { ...row, translations: user ? translationFor(user, row.translations) : null }
}

const parseIds = (text: unknown) =>
  String(text ?? '')
    .split(',')
    .filter(Boolean)
    .map(Number)

export const learnerProfile: Feature = {
  name: 'learnerProfile',

  seed(store) {
    for (const [code, ...texts] of initialLevels)
      levels(store).insert({ code, ...newOption(texts) })
    const insertOptions = (kind: string, rows: Texts[]) => {
      for (const row of rows) store.table<ProfileOption>(kind).insert(newOption(row))
    }
    insertOptions('goals', initialGoals)
    insertOptions('interest_areas', initialInterests)
    insertOptions('learning_styles', initialStyles)
  },

  routes({ open, learner }, store) {
    const goals = store.table<ProfileOption>('goals')
    const interests = store.table<ProfileOption>('interest_areas')
    const styles = store.table<ProfileOption>('learning_styles')
    const profiles = store.table<LearnerProfile>('learner_profiles')
    const profileOf = (c: Context) => profiles.find((row) => row.user_id === signedInUser(c).id)

    const addListEndpoint = (path: string, table: Table<ProfileOption>) =>
      open.get(path, (c) => c.json({ data: table.all().map((row) => toResponse(c, row)) }))
    addListEndpoint('/levels', store.table<ProfileOption>('levels'))
    addListEndpoint('/goals', goals)
    addListEndpoint('/interest-areas', interests)
    addListEndpoint('/learning-styles', styles)

    learner.get('/learner-profile/my-profile', (c) => {
      const profile = profileOf(c)
      if (!profile) throw notFound('Bạn chưa thiết lập hồ sơ học tập')
      const { style_id, level_id, weekly_hours } = profile
      return c.json({
        learner_profile: {
          style_id,
          level_id,
          weekly_hours,
          learning_style: toResponse(c, styles.get(style_id ?? 0)),
          level: toResponse(c, levels(store).get(level_id)),
        },
        learner_goals: profile.goals.map((id) => ({
          goal_id: id,
          goal: toResponse(c, goals.get(id)),
        })),
        learner_interests: profile.interests.map((id) => ({
          interest_id: id,
          interest: toResponse(c, interests.get(id)),
        })),
      })
    })

    learner.post('/learner-profile', async (c) => {
      const body = await readBody(c)
      profiles.insert({
        id: profileOf(c)?.id,
        user_id: signedInUser(c).id,
        style_id: Number(body.style_id) || null,
        level_id: Number(body.level_id),
        weekly_hours: Number(body.weekly_hours),
        goals: parseIds(body.goals).filter((id) => goals.get(id)),
        interests: parseIds(body.interests).filter((id) => interests.get(id)),
      })
      return c.json({ message: 'Đã lưu hồ sơ học tập' })
    })
  },
}
