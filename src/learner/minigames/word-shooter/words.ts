export interface ShooterWord {
  word: string
  /** The meaning shown below the word. Some words have a wrong meaning, and the player shoots them. */
  meaning: string
  isCorrect: boolean
  correctMeaning: string
}

const createRightWord = (word: string, meaning: string): ShooterWord => ({
  word,
  meaning,
  isCorrect: true,
  correctMeaning: meaning,
})
const createWrongWord = (word: string, meaning: string, correctMeaning: string): ShooterWord => ({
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
      createWrongWord('Happy', 'Buồn', 'Vui vẻ'),
      createRightWord('Cat', 'Con mèo'),
      createRightWord('Book', 'Cuốn sách'),
      createWrongWord('Red', 'Màu xanh', 'Màu đỏ'),
      createWrongWord('Water', 'Lửa', 'Nước'),
      createRightWord('Sun', 'Mặt trời'),
      createWrongWord('Cold', 'Nóng', 'Lạnh'),
      createRightWord('Big', 'To lớn'),
      createWrongWord('Fast', 'Chậm', 'Nhanh'),
      createRightWord('Good', 'Tốt'),
    ],
  },
  {
    title: 'Intermediate Phrases',
    description: 'Shoot the phrases with WRONG meanings!',
    speed: 2.5,
    spawnRate: 1800,
    words: [
      createWrongWord('How are you?', 'Bạn tên gì?', 'Bạn khỏe không?'),
      createRightWord('Thank you', 'Cảm ơn'),
      createWrongWord('Good morning', 'Chúc ngủ ngon', 'Chào buổi sáng'),
      createRightWord('I love you', 'Tôi yêu bạn'),
      createWrongWord('See you later', 'Tạm biệt', 'Hẹn gặp lại'),
      createRightWord('Excuse me', 'Xin lỗi'),
      createWrongWord('Nice to meet you', 'Tôi ghét bạn', 'Rất vui được gặp bạn'),
      createRightWord('Have a nice day', 'Chúc một ngày tốt lành'),
      createWrongWord("What's your name?", 'Bạn bao nhiêu tuổi?', 'Tên bạn là gì?'),
      createRightWord('Welcome', 'Chào mừng'),
    ],
  },
  {
    title: 'Advanced Expressions',
    description: 'Shoot the expressions with WRONG meanings!',
    speed: 3,
    spawnRate: 1500,
    words: [
      createWrongWord('Break a leg', 'Gãy chân', 'Chúc may mắn'),
      createRightWord("It's raining cats and dogs", 'Trời mưa to'),
      createWrongWord('Piece of cake', 'Miếng bánh', 'Dễ dàng'),
      createWrongWord('Hit the books', 'Đánh sách', 'Học bài'),
      createWrongWord('Spill the beans', 'Làm đổ đậu', 'Tiết lộ bí mật'),
      createRightWord('Under the weather', 'Không khỏe'),
      createRightWord('Cost an arm and a leg', 'Rất đắt'),
      createWrongWord('Bite the bullet', 'Cắn đạn', 'Chấp nhận khó khăn'),
      createWrongWord(
        'Kill two birds with one stone',
        'Giết hai con chim',
        'Một mũi tên trúng hai đích',
      ),
      createRightWord('The ball is in your court', 'Quyết định thuộc về bạn'),
    ],
  },
]
