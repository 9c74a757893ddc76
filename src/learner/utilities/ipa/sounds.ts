export interface IpaSound {
  symbol: string
  /** A word that has the sound; it is what learners hear. */
  word: string
  transcription: string
}

type Row = [symbol: string, word: string, transcription: string]

const sounds = (rows: Row[]): IpaSound[] =>
  rows.map(([symbol, word, transcription]) => ({ symbol, word, transcription }))

export const IPA_VOWELS = sounds([
  ['iː', 'see', '/siː/'],
  ['ɪ', 'sit', '/sɪt/'],
  ['e', 'bed', '/bed/'],
  ['æ', 'cat', '/kæt/'],
  ['ɑː', 'car', '/kɑːr/'],
  ['ɒ', 'hot', '/hɒt/'],
  ['ɔː', 'saw', '/sɔː/'],
  ['ʊ', 'put', '/pʊt/'],
  ['uː', 'too', '/tuː/'],
  ['ʌ', 'cup', '/kʌp/'],
  ['ɜː', 'bird', '/bɜːrd/'],
  ['ə', 'about', '/əˈbaʊt/'],
])

export const IPA_DIPHTHONGS = sounds([
  ['eɪ', 'day', '/deɪ/'],
  ['aɪ', 'my', '/maɪ/'],
  ['ɔɪ', 'boy', '/bɔɪ/'],
  ['aʊ', 'now', '/naʊ/'],
  ['əʊ', 'go', '/ɡəʊ/'],
  ['ɪə', 'here', '/hɪər/'],
  ['eə', 'hair', '/heər/'],
  ['ʊə', 'sure', '/ʃʊər/'],
])

export const IPA_CONSONANTS = sounds([
  ['p', 'pen', '/pen/'],
  ['b', 'bad', '/bæd/'],
  ['t', 'tea', '/tiː/'],
  ['d', 'did', '/dɪd/'],
  ['k', 'cat', '/kæt/'],
  ['ɡ', 'get', '/ɡet/'],
  ['f', 'fat', '/fæt/'],
  ['v', 'van', '/væn/'],
  ['θ', 'thin', '/θɪn/'],
  ['ð', 'this', '/ðɪs/'],
  ['s', 'see', '/siː/'],
  ['z', 'zoo', '/zuː/'],
  ['ʃ', 'she', '/ʃiː/'],
  ['ʒ', 'vision', '/ˈvɪʒən/'],
  ['h', 'hat', '/hæt/'],
  ['m', 'man', '/mæn/'],
  ['n', 'no', '/nəʊ/'],
  ['ŋ', 'sing', '/sɪŋ/'],
  ['l', 'leg', '/leɡ/'],
  ['r', 'red', '/red/'],
  ['j', 'yes', '/jes/'],
  ['w', 'wet', '/wet/'],
  ['tʃ', 'chair', '/tʃeər/'],
  ['dʒ', 'jump', '/dʒʌmp/'],
])

/** Sounds that learners take for one another. Titles and descriptions are keys. */
export const CONFUSING_PAIRS = [
  {
    title: 'utilities:ipaPronunciation.confusingPairs.iLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description1',
    pair: sounds([
      ['iː', 'sheep', '/ʃiːp/'],
      ['ɪ', 'ship', '/ʃɪp/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.aeLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description2',
    pair: sounds([
      ['æ', 'cat', '/kæt/'],
      ['ʌ', 'cut', '/kʌt/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.thLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description3',
    pair: sounds([
      ['θ', 'think', '/θɪŋk/'],
      ['ð', 'this', '/ðɪs/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.lr',
    description: 'utilities:ipaPronunciation.confusingPairs.description4',
    pair: sounds([
      ['l', 'light', '/laɪt/'],
      ['r', 'right', '/raɪt/'],
    ]),
  },
]

interface PronunciationRule {
  /** A key, and the sounds that it is about. */
  condition: string
  sounds?: string | null
  /** A transcription or a key. */
  pronunciation: string
  examples: [word: string, transcription: string][]
}

export const PRONUNCIATION_RULE_GROUPS: { title: string; rules: PronunciationRule[] }[] = [
  {
    title: 'utilities:ipaPronunciation.sEnding',
    rules: [
      {
        condition: 'utilities:ipaPronunciation.afterVoiceless',
        sounds: '(p, t, k, f, θ)',
        pronunciation: '/s/',
        examples: [
          ['cats', '/kæts/'],
          ['books', '/bʊks/'],
          ['laughs', '/læfs/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.afterVoiced',
        sounds: '(b, d, g, v, ð, m, n, ŋ, l, r)',
        pronunciation: '/z/',
        examples: [
          ['dogs', '/dɒgz/'],
          ['runs', '/rʌnz/'],
          ['plays', '/pleɪz/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.afterSibilants',
        sounds: '(s, z, ʃ, ʒ, tʃ, dʒ)',
        pronunciation: '/ɪz/',
        examples: [
          ['houses', '/ˈhaʊzɪz/'],
          ['watches', '/ˈwɒtʃɪz/'],
          ['judges', '/ˈdʒʌdʒɪz/'],
        ],
      },
    ],
  },
  {
    title: 'utilities:ipaPronunciation.edEnding',
    rules: [
      {
        condition: 'utilities:ipaPronunciation.afterVoiceless',
        sounds: '(p, k, f, s, ʃ, tʃ, θ)',
        pronunciation: '/t/',
        examples: [
          ['worked', '/wɜːkt/'],
          ['laughed', '/læft/'],
          ['watched', '/wɒtʃt/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.afterVoicelessConsonants',
        pronunciation: '/d/',
        examples: [
          ['played', '/pleɪd/'],
          ['lived', '/lɪvd/'],
          ['called', '/kɔːld/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.afterTD',
        pronunciation: '/ɪd/',
        examples: [
          ['wanted', '/ˈwɒntɪd/'],
          ['needed', '/ˈniːdɪd/'],
          ['decided', '/dɪˈsaɪdɪd/'],
        ],
      },
    ],
  },
  {
    title: 'utilities:ipaPronunciation.tionEnding',
    rules: [
      {
        condition: 'utilities:ipaPronunciation.mostTionWords',
        pronunciation: '/ʃən/',
        examples: [
          ['nation', '/ˈneɪʃən/'],
          ['station', '/ˈsteɪʃən/'],
          ['education', '/ˌedjʊˈkeɪʃən/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.specialWords',
        pronunciation: '/tʃən/',
        examples: [
          ['question', '/ˈkwestʃən/'],
          ['suggestion', '/səˈdʒestʃən/'],
        ],
      },
    ],
  },
  {
    title: 'utilities:ipaPronunciation.linking',
    rules: [
      {
        condition: 'utilities:ipaPronunciation.consonantVowel',
        pronunciation: 'utilities:ipaPronunciation.directLink',
        examples: [
          ['an apple', '/ən ˈæpəl/'],
          ['look at', '/lʊk æt/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.vowelVowel',
        pronunciation: 'utilities:ipaPronunciation.addGlide',
        examples: [
          ['see it', '/siː jɪt/'],
          ['go out', '/ɡəʊ waʊt/'],
        ],
      },
      {
        condition: 'utilities:ipaPronunciation.sameConsonant',
        pronunciation: 'utilities:ipaPronunciation.longerSound',
        examples: [
          ['big game', '/bɪɡ ɡeɪm/'],
          ['some money', '/sʌm mʌni/'],
        ],
      },
    ],
  },
]
