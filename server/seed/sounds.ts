/*
 * Supplies the example words for the sounds of English and a list of idioms, both as constants
 * with Vietnamese meanings. The two lists mark their recorded entries differently: the sound words
 * by a count from the start of the list, the idioms by a flag on each entry. With a count of 12,
 * 'see' to 'about' have recordings and 'day' is the first word left to the device, so moving a
 * word across that border changes how it is spoken. The import is type-only and disappears at
 * runtime, so loading this module does not load the curriculum.
 */
import type { Word } from './curriculum'

/** Words that demonstrate the sounds of the language, with their meanings. */
export const soundWords: [word: string, ipa: string, type: Word['type'], vi: string][] = [
  ['see', '/siː/', 'verb', 'nhìn thấy'],
  ['sit', '/sɪt/', 'verb', 'ngồi'],
  ['bed', '/bed/', 'noun', 'giường'],
  ['cat', '/kæt/', 'noun', 'con mèo'],
  ['car', '/kɑːr/', 'noun', 'xe hơi'],
  ['hot', '/hɒt/', 'adjective', 'nóng'],
  ['saw', '/sɔː/', 'noun', 'cái cưa'],
  ['put', '/pʊt/', 'verb', 'đặt'],
  ['too', '/tuː/', 'adverb', 'cũng'],
  ['cup', '/kʌp/', 'noun', 'cái tách'],
  ['bird', '/bɜːrd/', 'noun', 'con chim'],
  ['about', '/əˈbaʊt/', 'adverb', 'khoảng'],
  ['day', '/deɪ/', 'noun', 'ngày'],
  ['my', '/maɪ/', 'phrase', 'của tôi'],
  ['boy', '/bɔɪ/', 'noun', 'con trai'],
  ['now', '/naʊ/', 'adverb', 'bây giờ'],
  ['go', '/ɡəʊ/', 'verb', 'đi'],
  ['here', '/hɪər/', 'adverb', 'ở đây'],
  ['hair', '/heər/', 'noun', 'tóc'],
  ['sure', '/ʃʊər/', 'adjective', 'chắc chắn'],
  ['pen', '/pen/', 'noun', 'cây bút'],
  ['bad', '/bæd/', 'adjective', 'xấu'],
  ['tea', '/tiː/', 'noun', 'trà'],
  ['did', '/dɪd/', 'verb', 'đã làm'],
  ['get', '/ɡet/', 'verb', 'nhận được'],
  ['fat', '/fæt/', 'adjective', 'béo'],
  ['van', '/væn/', 'noun', 'xe tải nhỏ'],
  ['thin', '/θɪn/', 'adjective', 'mỏng, gầy'],
  ['this', '/ðɪs/', 'phrase', 'này'],
  ['zoo', '/zuː/', 'noun', 'sở thú'],
  ['she', '/ʃiː/', 'phrase', 'cô ấy'],
  ['vision', '/ˈvɪʒən/', 'noun', 'tầm nhìn'],
  ['hat', '/hæt/', 'noun', 'cái mũ'],
  ['man', '/mæn/', 'noun', 'người đàn ông'],
  ['no', '/nəʊ/', 'adverb', 'không'],
  ['sing', '/sɪŋ/', 'verb', 'hát'],
  ['leg', '/leɡ/', 'noun', 'chân'],
  ['red', '/red/', 'adjective', 'màu đỏ'],
  ['yes', '/jes/', 'adverb', 'vâng'],
  ['wet', '/wet/', 'adjective', 'ướt'],
  ['chair', '/tʃeər/', 'noun', 'cái ghế'],
  ['jump', '/dʒʌmp/', 'verb', 'nhảy'],
  ['sheep', '/ʃiːp/', 'noun', 'con cừu'],
  ['ship', '/ʃɪp/', 'noun', 'con tàu'],
  ['cut', '/kʌt/', 'verb', 'cắt'],
  ['think', '/θɪŋk/', 'verb', 'nghĩ'],
  ['light', '/laɪt/', 'noun', 'ánh sáng'],
  ['right', '/raɪt/', 'adjective', 'đúng'],
  ['an apple', '/ən ˈæpəl/', 'phrase', 'một quả táo'],
  ['some money', '/sʌm mʌni/', 'phrase', 'một ít tiền'],
]

/**
 * The number of words in `soundWords` that have a recording, counted from the first one. The learner's device speaks
 * the other words.
 */
export const spokenSoundCount = 12

/**
 * The optional fields are independent of each other, so code must check each one separately. 'bite
 * off more than you can chew' has a pronunciation but no example, and 'better late than never' has
 * just the idiom and its meaning.
 */
export interface Idiom {
  /**
   * Written in lower case and without a full stop. Where an entry has an example, the English
   * sentence contains exactly this text, so the idiom can be found in it by a plain search.
   */
  idiom: string
  /**
   * Covers the whole expression, with the slashes included, as in the vocabulary of the topics.
   */
  ipa?: string
  /**
   * Gives the sense and not a literal translation, often through a Vietnamese saying: 'kill two
   * birds with one stone' becomes one arrow that hits two targets.
   */
  vi: string
  /**
   * Either both languages or nothing, since the tuple does not allow a sentence without its
   * translation. Both parts are strings, so the compiler does not notice if they are swapped.
   */
  example?: [en: string, vi: string]
  /** The id of the topic whose picture the idiom uses. */
  picture?: number
  /**
   * Leaving it out counts as false in a plain condition. Unlike the sound words, a recorded idiom
   * may stand anywhere in the list.
   */
  isSpoken?: boolean
}

/**
 * The pictures are topic numbers, so 8 on 'cost an arm and a leg' means 'Shopping'. The compiler
 * accepts any number there, but only 1 to 8 match a topic. Recording ids start at 1, so entries
 * are best added at the end, where they don't renumber the others.
 */
export const idioms: Idiom[] = [
  {
    idiom: 'a piece of cake',
    ipa: '/ə piːs əv keɪk/',
    vi: 'dễ như ăn bánh',
    example: ['The exam was a piece of cake.', 'Bài kiểm tra dễ như ăn bánh.'],
    picture: 3,
    isSpoken: true,
  },
  {
    idiom: 'break the ice',
    ipa: '/breɪk ði aɪs/',
    vi: 'phá vỡ bầu không khí ngại ngùng',
    example: ['He told a joke to break the ice.', 'Anh ấy kể chuyện cười để bớt ngại ngùng.'],
    picture: 1,
    isSpoken: true,
  },
  {
    idiom: 'under the weather',
    ipa: '/ˈʌndər ðə ˈweðər/',
    vi: 'không được khỏe',
    example: ["I'm a bit under the weather today.", 'Hôm nay tôi hơi mệt.'],
    isSpoken: true,
  },
  {
    idiom: 'once in a blue moon',
    ipa: '/wʌns ɪn ə bluː muːn/',
    vi: 'năm thì mười họa',
    example: ['We eat out once in a blue moon.', 'Năm thì mười họa chúng tôi mới đi ăn ngoài.'],
  },
  {
    idiom: 'cost an arm and a leg',
    ipa: '/kɒst ən ɑːrm ənd ə leɡ/',
    vi: 'đắt cắt cổ',
    example: ['This phone cost an arm and a leg.', 'Cái điện thoại này đắt cắt cổ.'],
    picture: 8,
  },
  {
    idiom: 'hit the road',
    ipa: '/hɪt ðə rəʊd/',
    vi: 'lên đường',
    example: ["It's late, let's hit the road.", 'Muộn rồi, lên đường thôi.'],
    picture: 6,
  },
  {
    idiom: 'let the cat out of the bag',
    ipa: '/let ðə kæt aʊt əv ðə bæɡ/',
    vi: 'lỡ miệng để lộ bí mật',
    example: [
      'She let the cat out of the bag about the party.',
      'Cô ấy lỡ miệng để lộ chuyện bữa tiệc.',
    ],
  },
  {
    idiom: 'the early bird catches the worm',
    ipa: '/ði ˈɜːrli bɜːrd ˈkætʃɪz ðə wɜːrm/',
    vi: 'trâu chậm uống nước đục',
    example: [
      'Be there at six: the early bird catches the worm.',
      'Sáu giờ có mặt nhé: trâu chậm uống nước đục.',
    ],
  },
  { idiom: 'better late than never', vi: 'thà muộn còn hơn không' },
  {
    idiom: 'kill two birds with one stone',
    ipa: '/kɪl tuː bɜːrdz wɪð wʌn stəʊn/',
    vi: 'một mũi tên trúng hai đích',
    example: [
      'I cycle to work and kill two birds with one stone.',
      'Tôi đạp xe đi làm, một mũi tên trúng hai đích.',
    ],
  },
  {
    idiom: 'spill the beans',
    ipa: '/spɪl ðə biːnz/',
    vi: 'tiết lộ bí mật',
    example: ['Come on, spill the beans!', 'Nào, kể hết đi!'],
  },
  {
    idiom: 'on cloud nine',
    ipa: '/ɒn klaʊd naɪn/',
    vi: 'sung sướng như trên mây',
    example: ['She has been on cloud nine since Monday.', 'Từ thứ Hai cô ấy vui như trên mây.'],
  },
  {
    idiom: 'bite off more than you can chew',
    ipa: '/baɪt ɒf mɔːr ðən juː kən tʃuː/',
    vi: 'ôm đồm quá sức',
  },
  {
    idiom: 'actions speak louder than words',
    ipa: '/ˈækʃənz spiːk ˈlaʊdər ðən wɜːrdz/',
    vi: 'nói hay không bằng làm tốt',
  },
]
