/**
 * Holds the teaching content of the demo courses as plain constants and builds the path of a
 * numbered recording. The entries carry no ids of their own: a topic, sentence or word gets its
 * number from its place in the arrays, and the course units name topics by that number. Inserting,
 * removing or reordering entries therefore shifts the numbers after them, and with them the units,
 * the pictures of idioms and stories, and the recording paths. The vocabulary is built by a small
 * helper while the module loads, so that helper has to be defined before the topics.
 */
export interface Word {
  /**
   * The base form, which can differ from the form in the topic's sentences: 'small' stands for
   * "smaller" and 'try on' for "try it on". A plain text search for the entry can therefore miss
   * its sentence.
   */
  word: string
  /**
   * The slashes belong to the string, as in '/tiː/', so code that displays it must not add its own
   * pair. An entry of several words keeps its spaces, as in '/ˈθæŋk juː/'.
   */
  ipa: string
  /**
   * The union lets the compiler reject a misspelled type in the seed data. It has no value for
   * pronouns or determiners, so `soundWords` puts 'she', 'my' and 'this' under 'phrase' next to
   * real phrases such as 'an apple'.
   */
  type: 'noun' | 'verb' | 'adjective' | 'adverb' | 'phrase'
  /**
   * One string even where it gives several meanings, which are then separated by a comma, as in
   * 'chị, em gái' for 'sister'. Code that compares an answer with it has to allow for that.
   */
  vi: string
}

/**
 * There is no id field, because the position in `topics` decides it: the entry at index 4, 'At the
 * airport', is topic 5. A new topic belongs at the end of the array if the existing numbers are to
 * stay valid.
 */
export interface SeedTopic {
  /**
   * The English title. Courses, idioms and stories refer to a topic by number and not by this
   * text, so rewording it leaves those references intact, while moving the topic does not.
   */
  name: string
  /**
   * The Vietnamese title. It is required, so a topic without a translation does not compile.
   */
  vi: string
  /** Read in this order, the sentences form a conversation. */
  sentences: [text: string, vi: string][]
  /**
   * The order matters beyond display, because word ids run on across topics. Each topic has six
   * words, so the ids 1 to 6 belong to the first topic and 7 to 12 to the second, and 'tea', the
   * second word of the third topic, is 14 with the recording 'audio/word-14.mp3'. A seventh word
   * in the first topic would move it to 15.
   */
  words: Word[]
}

/**
 * Lets the topics list a word on one line instead of as an object with four keys. Since `topics`
 * calls it while the module is loading, moving this constant below that array would throw a
 * ReferenceError. The compiler notices a type in the wrong place, but not a swapped word and
 * pronunciation, as both are strings. Inside the function, `word` means the parameter, which hides
 * the function of the same name.
 */
const word = (word: string, ipa: string, type: Word['type'], vi: string): Word => ({
  word,
  ipa,
  type,
  vi,
})

/**
 * The content of the demo courses. The server creates its initial lessons, exercises and flashcards from these topics,
 * and `scripts/recordings.mjs` creates their recordings. The first topic has the id 1, the second one 2, and so on.
 * The exercises for a topic have the same id as the topic.
 */
export const topics: SeedTopic[] = [
  {
    name: 'Greetings',
    vi: 'Chào hỏi',
    sentences: [
      ['Good morning, my name is Anna.', 'Chào buổi sáng, tôi tên là Anna.'],
      ['Nice to meet you, Anna. I am Minh.', 'Rất vui được gặp bạn, Anna. Tôi là Minh.'],
      ['Where do you come from?', 'Bạn đến từ đâu?'],
      ['I come from Hanoi.', 'Tôi đến từ Hà Nội.'],
      ['How are you today?', 'Hôm nay bạn thế nào?'],
      ["I'm very well, thank you.", 'Tôi rất khỏe, cảm ơn bạn.'],
    ],
    words: [
      word('morning', '/ˈmɔːrnɪŋ/', 'noun', 'buổi sáng'),
      word('name', '/neɪm/', 'noun', 'tên'),
      word('meet', '/miːt/', 'verb', 'gặp'),
      word('nice', '/naɪs/', 'adjective', 'tốt, dễ chịu'),
      word('today', '/təˈdeɪ/', 'adverb', 'hôm nay'),
      word('thank you', '/ˈθæŋk juː/', 'phrase', 'cảm ơn bạn'),
    ],
  },
  {
    name: 'Family',
    vi: 'Gia đình',
    sentences: [
      ['How many people are there in your family?', 'Gia đình bạn có mấy người?'],
      ['There are four people in my family.', 'Gia đình tôi có bốn người.'],
      ['My sister is a teacher.', 'Chị tôi là giáo viên.'],
      ['Do your parents live with you?', 'Bố mẹ bạn có sống cùng bạn không?'],
      ['No, they live in the countryside.', 'Không, họ sống ở nông thôn.'],
      ['We visit them every month.', 'Chúng tôi thăm họ mỗi tháng.'],
    ],
    words: [
      word('family', '/ˈfæməli/', 'noun', 'gia đình'),
      word('sister', '/ˈsɪstər/', 'noun', 'chị, em gái'),
      word('parents', '/ˈperənts/', 'noun', 'bố mẹ'),
      word('teacher', '/ˈtiːtʃər/', 'noun', 'giáo viên'),
      word('live', '/lɪv/', 'verb', 'sống'),
      word('visit', '/ˈvɪzɪt/', 'verb', 'thăm'),
    ],
  },
  {
    name: 'Food and drinks',
    vi: 'Đồ ăn và thức uống',
    sentences: [
      ['What would you like to drink?', 'Bạn muốn uống gì?'],
      ["I'd like a cup of green tea, please.", 'Cho tôi một tách trà xanh.'],
      ['Are you hungry?', 'Bạn có đói không?'],
      ['Yes, the soup smells delicious.', 'Có, món súp thơm quá.'],
      ['This dish is a little spicy.', 'Món này hơi cay.'],
      ['Could we have the bill, please?', 'Cho chúng tôi xin hóa đơn.'],
    ],
    words: [
      word('drink', '/drɪŋk/', 'verb', 'uống'),
      word('tea', '/tiː/', 'noun', 'trà'),
      word('hungry', '/ˈhʌŋɡri/', 'adjective', 'đói'),
      word('soup', '/suːp/', 'noun', 'súp'),
      word('spicy', '/ˈspaɪsi/', 'adjective', 'cay'),
      word('bill', '/bɪl/', 'noun', 'hóa đơn'),
    ],
  },
  {
    name: 'Daily routine',
    vi: 'Thói quen hằng ngày',
    sentences: [
      ['What time do you get up?', 'Bạn dậy lúc mấy giờ?'],
      ['I get up at six in the morning.', 'Tôi dậy lúc sáu giờ sáng.'],
      ['Do you go to work by bus?', 'Bạn đi làm bằng xe buýt à?'],
      ['No, I usually ride my bike.', 'Không, tôi thường đi xe đạp.'],
      ['What do you do in the evening?', 'Buổi tối bạn làm gì?'],
      ['I cook dinner and read a book.', 'Tôi nấu bữa tối và đọc sách.'],
    ],
    words: [
      word('get up', '/ˌɡet ˈʌp/', 'phrase', 'thức dậy'),
      word('work', '/wɜːrk/', 'noun', 'công việc'),
      word('bike', '/baɪk/', 'noun', 'xe đạp'),
      word('usually', '/ˈjuːʒuəli/', 'adverb', 'thường thường'),
      word('cook', '/kʊk/', 'verb', 'nấu ăn'),
      word('dinner', '/ˈdɪnər/', 'noun', 'bữa tối'),
    ],
  },
  {
    name: 'At the airport',
    vi: 'Ở sân bay',
    sentences: [
      ['May I see your passport, please?', 'Cho tôi xem hộ chiếu của bạn.'],
      ['Here you are.', 'Đây ạ.'],
      ['Would you like a window seat?', 'Bạn có muốn ngồi cạnh cửa sổ không?'],
      ['Yes, please. Is the flight on time?', 'Vâng. Chuyến bay có đúng giờ không?'],
      ['It leaves from gate twelve.', 'Máy bay khởi hành từ cổng mười hai.'],
      ['Have a pleasant journey!', 'Chúc bạn có chuyến đi vui vẻ!'],
    ],
    words: [
      word('passport', '/ˈpæspɔːrt/', 'noun', 'hộ chiếu'),
      word('window', '/ˈwɪndoʊ/', 'noun', 'cửa sổ'),
      word('seat', '/siːt/', 'noun', 'chỗ ngồi'),
      word('flight', '/flaɪt/', 'noun', 'chuyến bay'),
      word('gate', '/ɡeɪt/', 'noun', 'cổng'),
      word('journey', '/ˈdʒɜːrni/', 'noun', 'chuyến đi'),
    ],
  },
  {
    name: 'At the hotel',
    vi: 'Ở khách sạn',
    sentences: [
      ['I have a reservation for two nights.', 'Tôi đã đặt phòng hai đêm.'],
      ['Could you spell your last name?', 'Bạn đánh vần họ của bạn được không?'],
      ['Your room is on the third floor.', 'Phòng của bạn ở tầng ba.'],
      ['Is breakfast included?', 'Có bao gồm bữa sáng không?'],
      ['Yes, it starts at seven.', 'Có, bắt đầu từ bảy giờ.'],
      ['The air conditioner is not working.', 'Máy điều hòa không hoạt động.'],
    ],
    words: [
      word('reservation', '/ˌrezərˈveɪʃn/', 'noun', 'sự đặt trước'),
      word('spell', '/spel/', 'verb', 'đánh vần'),
      word('floor', '/flɔːr/', 'noun', 'tầng'),
      word('breakfast', '/ˈbrekfəst/', 'noun', 'bữa sáng'),
      word('night', '/naɪt/', 'noun', 'đêm'),
      word('included', '/ɪnˈkluːdɪd/', 'adjective', 'đã bao gồm'),
    ],
  },
  {
    name: 'Asking the way',
    vi: 'Hỏi đường',
    sentences: [
      ['Excuse me, how do I get to the station?', 'Xin lỗi, đến nhà ga đi đường nào?'],
      ['Go straight and turn left at the bank.', 'Đi thẳng rồi rẽ trái ở ngân hàng.'],
      ['Is it far from here?', 'Từ đây có xa không?'],
      ['It takes about ten minutes on foot.', 'Đi bộ mất khoảng mười phút.'],
      ['Can I take a bus?', 'Tôi đi xe buýt được không?'],
      ['Yes, the stop is across the street.', 'Được, trạm ở bên kia đường.'],
    ],
    words: [
      word('station', '/ˈsteɪʃn/', 'noun', 'nhà ga'),
      word('straight', '/streɪt/', 'adverb', 'thẳng'),
      word('left', '/left/', 'adverb', 'bên trái'),
      word('far', '/fɑːr/', 'adjective', 'xa'),
      word('street', '/striːt/', 'noun', 'con đường'),
      word('on foot', '/ɒn fʊt/', 'phrase', 'đi bộ'),
    ],
  },
  {
    name: 'Shopping',
    vi: 'Mua sắm',
    sentences: [
      ['How much is this shirt?', 'Cái áo này bao nhiêu tiền?'],
      ["It's fifteen dollars.", 'Mười lăm đô la.'],
      ['Do you have it in a smaller size?', 'Có cỡ nhỏ hơn không?'],
      ['Let me check for you.', 'Để tôi kiểm tra giúp bạn.'],
      ['Can I try it on?', 'Tôi mặc thử được không?'],
      ['Of course, the fitting room is over there.', 'Tất nhiên, phòng thử đồ ở đằng kia.'],
    ],
    words: [
      word('shirt', '/ʃɜːrt/', 'noun', 'áo sơ mi'),
      word('size', '/saɪz/', 'noun', 'kích cỡ'),
      word('check', '/tʃek/', 'verb', 'kiểm tra'),
      word('try on', '/ˌtraɪ ˈɒn/', 'phrase', 'mặc thử'),
      word('small', '/smɔːl/', 'adjective', 'nhỏ'),
      word('dollar', '/ˈdɒlər/', 'noun', 'đô la'),
    ],
  },
]

/** The demo courses. `topics` contains the ids of each unit's topics. */
export const courses = [
  {
    slug: 'everyday-conversations',
    name: 'Everyday Conversations',
    vi: 'Giao tiếp hằng ngày',
    description: 'Say hello, talk about your family and order a meal.',
    viDescription: 'Chào hỏi, kể về gia đình và gọi món ăn.',
    units: [
      { name: 'Getting to know each other', vi: 'Làm quen', topics: [1, 2] },
      { name: 'At home', vi: 'Cuộc sống thường ngày', topics: [3, 4] },
    ],
  },
  {
    slug: 'travel',
    name: 'On the Road',
    vi: 'Đi du lịch',
    description: 'Find your way from the airport to the shops.',
    viDescription: 'Tự tin từ sân bay đến cửa hàng.',
    units: [
      { name: 'Arriving', vi: 'Đến nơi', topics: [5, 6] },
      { name: 'In the city', vi: 'Trong thành phố', topics: [7, 8] },
    ],
  },
]

/** Returns the path of a recording. The ids of each kind start at 1 and continue from topic to topic. */
export const getRecordingPath = (
  kind: 'sentence' | 'word' | 'exercise' | 'sound' | 'idiom' | 'story',
  id: number,
) => `audio/${kind}-${id}.mp3`
