import { storageUrl } from '@/api/media'
import type { QuickLearningMode, Topic, TopicStudyItem, TopicStudyList } from './service'

/** Stands in where the server can't be reached, so that the activity still runs. */
export const DEMO_TOPIC: Topic = {
  id: 4,
  name: 'Weather - Thời tiết',
  description: 'Learn about weather expressions',
}

const sound = (path: string) => [{ audio_url: path, full_url: storageUrl(path), is_default: true }]

const sentence = (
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
    audios: sound(`sentences/${audio}.mp3`),
  },
})

const word = (id: number, text: string, ipa: string, meaning: string): TopicStudyItem => ({
  type: 'vocabulary',
  data: {
    id,
    word: text,
    ipa,
    meanings: [{ meaning }],
    audios: sound(`vocabulary/${text}/${text}-en.mp3`),
  },
})

const list = (method: QuickLearningMode, items: TopicStudyItem[]): TopicStudyList => ({
  topic_id: DEMO_TOPIC.id,
  method,
  algorithm: 'spaced_repetition',
  total: items.length,
  items,
})

export const DEMO_SENTENCE_STUDY_LIST = list('sentence', [
  sentence(94, "It's humid.", '/ɪts ˈhjuːmɪd/', 'Trời ẩm.', 'its-humid/its-humid-en-1746456106'),
  sentence(
    115,
    "It's chilly and rainy.",
    '/ɪts ˈtʃɪli ənd ˈreɪni/',
    'Trời se lạnh và mưa.',
    'its-chilly-and-rainy/its-chilly-and-rainy-en-1746455999',
  ),
  sentence(
    107,
    "It's stormy.",
    '/ɪts ˈstɔːrmi/',
    'Trời giông bão.',
    'its-stormy/its-stormy-en-1746533789',
  ),
  sentence(96, "It's hot.", '/ɪts hɒt/', 'Trời nóng.', 'its-hot/its-hot-en-1746456114'),
  sentence(
    108,
    "It's cloudy.",
    '/ɪts ˈklaʊdi/',
    'Trời nhiều mây.',
    'its-cloudy/its-cloudy-en-1746533790',
  ),
])

export const DEMO_VOCABULARY_STUDY_LIST = list('vocabulary', [
  word(1, 'humid', '/ˈhjuːmɪd/', 'ẩm ướt, có độ ẩm cao'),
  word(2, 'stormy', '/ˈstɔːrmi/', 'có giông bão, động'),
  word(3, 'chilly', '/ˈtʃɪli/', 'se lạnh, lạnh nhẹ'),
])
