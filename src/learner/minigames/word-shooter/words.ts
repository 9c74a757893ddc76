export interface ShooterWord {
  word: string
  /** What stands under it while it falls. */
  meaning: string
  isCorrect: boolean
  correctMeaning: string
}

const right = (word: string, meaning: string): ShooterWord => ({
  word,
  meaning,
  isCorrect: true,
  correctMeaning: meaning,
})
const wrong = (word: string, meaning: string, correctMeaning: string): ShooterWord => ({
  word,
  meaning,
  isCorrect: false,
  correctMeaning,
})

export const levels = [
  {
    title: 'Basic Vocabulary',
    description: 'Shoot the words with WRONG meanings!',
    speed: 2,
    spawnRate: 2000,
    words: [
      wrong('Happy', 'Buồn', 'Vui vẻ'),
      right('Cat', 'Con mèo'),
      right('Book', 'Cuốn sách'),
      wrong('Red', 'Màu xanh', 'Màu đỏ'),
      wrong('Water', 'Lửa', 'Nước'),
      right('Sun', 'Mặt trời'),
      wrong('Cold', 'Nóng', 'Lạnh'),
      right('Big', 'To lớn'),
      wrong('Fast', 'Chậm', 'Nhanh'),
      right('Good', 'Tốt'),
    ],
  },
  {
    title: 'Intermediate Phrases',
    description: 'Shoot the phrases with WRONG meanings!',
    speed: 2.5,
    spawnRate: 1800,
    words: [
      wrong('How are you?', 'Bạn tên gì?', 'Bạn khỏe không?'),
      right('Thank you', 'Cảm ơn'),
      wrong('Good morning', 'Chúc ngủ ngon', 'Chào buổi sáng'),
      right('I love you', 'Tôi yêu bạn'),
      wrong('See you later', 'Tạm biệt', 'Hẹn gặp lại'),
      right('Excuse me', 'Xin lỗi'),
      wrong('Nice to meet you', 'Tôi ghét bạn', 'Rất vui được gặp bạn'),
      right('Have a nice day', 'Chúc một ngày tốt lành'),
      wrong("What's your name?", 'Bạn bao nhiêu tuổi?', 'Tên bạn là gì?'),
      right('Welcome', 'Chào mừng'),
    ],
  },
  {
    title: 'Advanced Expressions',
    description: 'Shoot the expressions with WRONG meanings!',
    speed: 3,
    spawnRate: 1500,
    words: [
      wrong('Break a leg', 'Gãy chân', 'Chúc may mắn'),
      right("It's raining cats and dogs", 'Trời mưa to'),
      wrong('Piece of cake', 'Miếng bánh', 'Dễ dàng'),
      wrong('Hit the books', 'Đánh sách', 'Học bài'),
      wrong('Spill the beans', 'Làm đổ đậu', 'Tiết lộ bí mật'),
      right('Under the weather', 'Không khỏe'),
      right('Cost an arm and a leg', 'Rất đắt'),
      wrong('Bite the bullet', 'Cắn đạn', 'Chấp nhận khó khăn'),
      wrong('Kill two birds with one stone', 'Giết hai con chim', 'Một mũi tên trúng hai đích'),
      right('The ball is in your court', 'Quyết định thuộc về bạn'),
    ],
  },
]
