import {
  type Feature,
  type Request,
  Refusal,
  readBody,
  checkAdmin,
  idFromPath,
  notFound,
  parseJson,
} from '../http'
import { written } from '../language/made'
import { type Sentence, sentenceSaying, sentences } from '../language/sentences'
import { newVocabulary, spelling, vocabularies } from '../language/vocabulary'
import { sortByOrder } from '../lists'
import { courseTables } from './courses'
import { taughtIn } from './lessonContent'
import { makers } from './madeContent'
import { showLesson } from './structure'

interface SentLessonSet {
  title_en?: string
  title_vi?: string
  listening?: { english?: string; vietnamese?: string }
  qa?: Record<'q_en' | 'q_vi' | 'q_ipa' | 'a_en' | 'a_vi' | 'a_ipa', string>[]
  vocabulary?: { word: string; ipa?: string; meaning?: string }[]
  sentences?: { en: string; ipa?: string; vi?: string }[]
}

async function lessonSetIn(file: unknown): Promise<SentLessonSet> {
  const text = file instanceof File ? await file.text() : ''
  let lesson: SentLessonSet | undefined
  try {
    lesson = (parseJson(text) as { lesson?: SentLessonSet } | null)?.lesson
  } catch {
    // Refused below.
  }
  const lists = [lesson?.qa, lesson?.vocabulary, lesson?.sentences]
  if (!lesson?.title_en || !lists.every((list) => list === undefined || Array.isArray(list))) {
    throw new Refusal(422, 'File JSON không đúng cấu trúc')
  }
  return lesson
}

/** Lessons whose content is made for them, from what their topic teaches or from a file. */
export const lessonSets: Feature = {
  name: 'lesson-sets',

  routes({ admin, learner }, store) {
    const { topics, lessons } = courseTables(store)
    const topicOf = (id: number) => {
      const topic = topics.get(id)
      if (!topic) throw notFound()
      return topic
    }

    const addLesson = (topic_id: number, type: string, name: string, content_id: number) => {
      const beside = sortByOrder(lessons.filter((lesson) => lesson.topic_id === topic_id))
      const lesson = lessons.insert({
        topic_id,
        type,
        name,
        content_id,
        order: (beside.at(-1)?.order ?? 0) + 1,
        is_active: true,
        translations: {},
      })
      return showLesson(store, lesson)
    }

    admin.post('/topics/:id{[0-9]+}/generate-lesson', async (c) => {
      const topic = topicOf(idFromPath(c))
      const taught = sentences(store).filter(taughtIn(store, 'sentence', topic.id))
      const said = taught.length
        ? taught
        : [1, 2, 3, 4].map((i) => sentenceSaying(store, { name: written(`${topic.name} ${i}`) }))
      const words = vocabularies(store).filter(taughtIn(store, 'vocabulary', topic.id))
      const made = Object.keys(await readBody(c)).flatMap((type) => {
        const name = written(`${topic.name}: ${type}`)
        const id = makers[type]?.(store, { name, said, words })
        return id ? [addLesson(topic.id, type, name, id)] : []
      })
      return c.json({ data: made }, 201)
    })

    admin.post('/topics/:id{[0-9]+}/lessons/import-effortless-json', async (c) => {
      const topic = topicOf(idFromPath(c))
      const sent = await lessonSetIn((await readBody(c)).json_file)
      const name = sent.title_en!
      const saying = (text = '', translate_vn = '', ipa = ''): Sentence[] =>
        text.trim() ? [sentenceSaying(store, { name: text.trim(), translate_vn, ipa })] : []
      const { english = '', vietnamese = '' } = sent.listening ?? {}
      const vietnameseLines = vietnamese.split('\n')
      const material = {
        words: (sent.vocabulary ?? []).map(
          ({ word, ipa = '', meaning = '' }) =>
            vocabularies(store).find((known) => spelling(known.word) === spelling(word)) ??
            vocabularies(store).insert(newVocabulary({ word, ipa, word_vn: meaning })),
        ),
        passage: english.split('\n').flatMap((line, i) => saying(line, vietnameseLines[i])),
        sentences: (sent.sentences ?? []).flatMap(({ en, vi, ipa }) => saying(en, vi, ipa)),
        qa: (sent.qa ?? []).flatMap((pair) => [
          ...saying(pair.q_en, pair.q_vi, pair.q_ipa),
          ...saying(pair.a_en, pair.a_vi, pair.a_ipa),
        ]),
      }
      const add = (type: string, kind: string, said: Sentence[], words = material.words) =>
        addLesson(
          topic.id,
          type,
          `${name}: ${kind}`,
          makers[type]!(store, { name: `${name}: ${kind}`, said, words }),
        )
      const made = [
        add('flashcard', 'Vocabulary', []),
        add('listening', 'Listening', material.passage),
        add('flashcard', 'Sentences', material.sentences, []),
        add('conversation', 'Conversation', material.qa),
      ]
      return c.json({ lessons: made }, 201)
    })

    /** Fills what a lesson links, or makes it. `count` names the field that limits how much. */
    const fromSentences = (type: string, field: string, count: string) => async (c: Request) => {
      checkAdmin(c)
      const lesson = lessons.get(idFromPath(c))
      if (!lesson) throw notFound()
      const body = await readBody(c)
      const limit = Number(body[count]) || 10
      const chosen = (body.sentence_ids as number[]).flatMap((id) => sentences(store).get(id) ?? [])
      const said = chosen.length
        ? chosen
        : sentences(store).filter(taughtIn(store, 'sentence', lesson.topic_id))
      const text = said.map(({ name }) => name.toLowerCase()).join('\n')
      const words = vocabularies(store).filter(({ word }) => text.includes(word.toLowerCase()))
      const id = makers[type]!(
        store,
        { name: lesson.name, said: said.slice(0, limit), words: words.slice(0, limit) },
        Number(body[field]) || undefined,
      )
      lessons.update(lesson.id, { content_id: id })
      return c.json({ data: { id } })
    }
    const path = ':id{[0-9]+}/generate/from-sentences'
    admin.post(`/flashcards/${path}`, fromSentences('flashcard', 'flashcard_id', 'count'))
    admin.post(`/tasks/${path}-simple`, fromSentences('task', 'task_id', 'review_count'))
    admin.post(
      `/conversations/${path}`,
      fromSentences('conversation', 'conversation_id', 'message_count'),
    )
    admin.post(
      `/listening/exercises/${path}`,
      fromSentences('listening', 'exercise_id', 'question_count'),
    )
    learner.post(`/exams/${path}`, fromSentences('exam', 'exam_id', 'question_count'))
  },
}
