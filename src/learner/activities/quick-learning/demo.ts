import { storageUrl } from '@/api/media'
import type { QuickLearningMode, Topic, TopicStudyItem, TopicStudyList } from './service'

/** Shown when the topic can't be loaded, so that the activity still works. */
export const DEMO_TOPIC: Topic = {
  id: 4,
  name: 'Weather - Thời tiết',
  description: 'Learn about weather expressions',
}

const createAudios = (path: string) => [
  { audio_url: path, full_url: storageUrl(path), is_default: true },
]

const createSentence = (
  id: number,
  name: string,
  ipa: string,
  meaning: string,
  audio: string,
): TopicStudyItem => ({
  type: 'sentence',
  data: {
    id,
    name,
    ipa,
    translate_vn: meaning,
    translations: { name: meaning },
    audios: createAudios(`sentences/${audio}.mp3`),
  },
})

const createWord = (id: number, text: string, ipa: string, meaning: string): TopicStudyItem => ({
  type: 'vocabulary',
  data: {
    id,
    word: text,
    ipa,
    meanings: [{ meaning }],
    audios: createAudios(`vocabulary/${text}/${text}-en.mp3`),
  },
})

const createStudyList = (method: QuickLearningMode, items: TopicStudyItem[]): TopicStudyList => ({
  topic_id: DEMO_TOPIC.id,
  method,
  algorithm: 'spaced_repetition',
  total: items.length,
  items,
})

export const DEMO_SENTENCE_STUDY_LIST = createStudyList('sentence', [
  createSentence(
    94,
    "It's humid.",
    '/ɪts ˈhjuːmɪd/',
    'Trời ẩm.',
    'its-humid/its-humid-en-1746456106',
  ),
  createSentence(
    115,
    "It's chilly and rainy.",
    '/ɪts ˈtʃɪli ənd ˈreɪni/',
    'Trời se lạnh và mưa.',
    'its-chilly-and-rainy/its-chilly-and-rainy-en-1746455999',
  ),
  createSentence(
    107,
    "It's stormy.",
    '/ɪts ˈstɔːrmi/',
    'Trời giông bão.',
    'its-stormy/its-stormy-en-1746533789',
  ),
  createSentence(96, "It's hot.", '/ɪts hɒt/', 'Trời nóng.', 'its-hot/its-hot-en-1746456114'),
  createSentence(
    108,
    "It's cloudy.",
    '/ɪts ˈklaʊdi/',
    'Trời nhiều mây.',
    'its-cloudy/its-cloudy-en-1746533790',
  ),
])

export const DEMO_VOCABULARY_STUDY_LIST = createStudyList('vocabulary', [
  createWord(1, 'humid', '/ˈhjuːmɪd/', 'ẩm ướt, có độ ẩm cao'),
  createWord(2, 'stormy', '/ˈstɔːrmi/', 'có giông bão, động'),
  createWord(3, 'chilly', '/ˈtʃɪli/', 'se lạnh, lạnh nhẹ'),
])
