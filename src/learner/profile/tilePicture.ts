/** Emoji for options whose name contains one of the words. The first match counts. */
const pictures: [RegExp, string][] = [
  [/talk|conversation|giao tiếp/i, '💬'],
  [/work|job|career|công việc/i, '💼'],
  [/travel|du lịch/i, '✈️'],
  [/exam|certificate|thi /i, '📝'],
  [/study|school|abroad|du học/i, '🎓'],
  [/film|movie|phim/i, '🎬'],
  [/food|cook|ẩm thực/i, '🍜'],
  [/tech|công nghệ/i, '💻'],
  [/sport|thể thao/i, '⚽'],
  [/business|kinh doanh/i, '📈'],
  [/nature|thiên nhiên/i, '🌿'],
  [/culture|art|văn hóa/i, '🎭'],
  [/health|sức khỏe/i, '🍎'],
  [/music|audi|âm nhạc|nghe/i, '🎧'],
  [/visual|hình ảnh/i, '👀'],
  [/read|writ|đọc/i, '📖'],
  [/kina?esthetic|vận động/i, '🙌'],
  [/beginner|mới bắt đầu/i, '🌱'],
  [/elementary|sơ cấp/i, '🌿'],
  [/upper|trung cao/i, '🌳'],
  [/intermediate|trung cấp/i, '🪴'],
  [/advanced|cao cấp/i, '⛰️'],
  [/proficient|thành thạo/i, '🏆'],
]

/**
 * The order of the table matters: "Upper intermediate" matches `upper` before `intermediate` and
 * gets 🌳, not 🪴. A name without a match gets ⭐. The expressions have no `g` flag, so `test` keeps
 * no position between calls and they can be reused.
 */
export const findTilePicture = (name: string) =>
  pictures.find(([words]) => words.test(name))?.[1] ?? '⭐'
