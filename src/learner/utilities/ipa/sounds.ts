export interface IpaSound {
  symbol: string
  /** An example word that contains the sound. Learners hear this word. */
  word: string
  transcription: string
}

type Row = [symbol: string, word: string, transcription: string]

const toSounds = (rows: Row[]): IpaSound[] =>
  rows.map(([symbol, word, transcription]) => ({ symbol, word, transcription }))

export const IPA_VOWELS = toSounds([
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

export const IPA_DIPHTHONGS = toSounds([
  ['eɪ', 'day', '/deɪ/'],
  ['aɪ', 'my', '/maɪ/'],
  ['ɔɪ', 'boy', '/bɔɪ/'],
  ['aʊ', 'now', '/naʊ/'],
  ['əʊ', 'go', '/ɡəʊ/'],
  ['ɪə', 'here', '/hɪər/'],
  ['eə', 'hair', '/heər/'],
  ['ʊə', 'sure', '/ʃʊər/'],
])

export const IPA_CONSONANTS = toSounds([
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

/** Pairs of sounds that learners often confuse. The titles and descriptions are text keys. */
export const CONFUSING_PAIRS = [
  {
    title: 'utilities:ipaPronunciation.confusingPairs.iLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description1',
    pair: toSounds([
      ['iː', 'sheep', '/ʃiːp/'],
      ['ɪ', 'ship', '/ʃɪp/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.aeLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description2',
    pair: toSounds([
      ['æ', 'cat', '/kæt/'],
      ['ʌ', 'cut', '/kʌt/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.thLong',
    description: 'utilities:ipaPronunciation.confusingPairs.description3',
    pair: toSounds([
      ['θ', 'think', '/θɪŋk/'],
      ['ð', 'this', '/ðɪs/'],
    ]),
  },
  {
    title: 'utilities:ipaPronunciation.confusingPairs.lr',
    description: 'utilities:ipaPronunciation.confusingPairs.description4',
    pair: toSounds([
      ['l', 'light', '/laɪt/'],
      ['r', 'right', '/raɪt/'],
    ]),
  },
]

interface PronunciationRule {
  /** A text key. `sounds` lists the sounds to which the condition applies. */
  condition: string
  sounds?: string | null
  /** A transcription such as "/ɪd/", or a text key. */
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
