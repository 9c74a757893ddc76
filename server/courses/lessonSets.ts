/*
 * Creates lessons together with the content that they open, or fills the content of an existing
 * lesson. The three kinds of endpoint differ in where sentences and words come from: the topic, an
 * imported JSON file or a list of chosen ids. They all pass this material to the maker in
 * `contentMakers` for the lesson's type, which returns the content's id. That id must exist before
 * the lesson is inserted or updated, because the lesson stores it as `content_id`.
 */
import { containsWords } from '../exams/grading'
import { type Feature, type Context, readBody, checkAdmin, rowFromPath } from '../http'
import {
  entryList,
  invalidEntry,
  optionalEntry,
  optionalText,
  readEntry,
  requiredText,
} from '../importedEntries'
import { markAsGenerated } from '../language/generated'
import { type Sentence, findOrAddSentence, sentences } from '../language/sentences'
import { type Vocabulary, findOrAddVocabulary, vocabularies } from '../language/vocabulary'
import { lastOrder } from '../order'
import { readJsonFile } from '../spreadsheets'
import { courseTables } from './courses'
import { createTopicFilter } from './lessonContent'
import { contentMakers } from './madeContent'
import type { Lesson } from './records'
import { toAdminLesson } from './structure'

/** The lesson in an import file. */
const lessonSetFields = {
  title_en: requiredText,
  title_vi: optionalText,
  listening: optionalEntry({ english: optionalText, vietnamese: optionalText }),
  qa: entryList({
    q_en: optionalText,
    q_vi: optionalText,
    q_ipa: optionalText,
    a_en: optionalText,
    a_vi: optionalText,
    a_ipa: optionalText,
  }),
  vocabulary: entryList({ word: requiredText, ipa: optionalText, meaning: optionalText }),
  sentences: entryList({ en: optionalText, ipa: optionalText, vi: optionalText }),
}

/** Endpoints that create lessons with new content, from the topic's sentences and words or from a file. */
export const lessonSets: Feature = {
  name: 'lesson-sets',

  routes({ admin, learner }, store) {
    const { topics, lessons } = courseTables(store)

    // Appends a lesson to the end of a topic. Calls for the same topic must run one after another
    // in the wanted order, since each call reads the siblings that earlier calls inserted. After a
    // last order of 3, the new lesson gets 4.
    const addLesson = (
      topic_id: number,
      type: string,
      name: string,
      content_id: number,
      translations: Lesson['translations'] = {},
    ) => {
      const siblings = lessons.filter((lesson) => lesson.topic_id === topic_id)
      const lesson = lessons.insert({
        topic_id,
        type,
        name,
        content_id,
        order: lastOrder(siblings) + 1,
        is_active: true,
        translations,
      })
      return toAdminLesson(store, lesson)
    }

    admin.post('/topics/:id{[0-9]+}/generate-lesson', async (c) => {
      const topic = rowFromPath(c, topics)
      const taughtSentences = sentences(store).filter(
        createTopicFilter(store, 'sentence', topic.id),
      )
      // A topic that teaches no sentences still needs material, so four are made from its name: a
      // topic called Food gives "Food 1" to "Food 4", each marked as generated.
      const sourceSentences = taughtSentences.length
        ? taughtSentences
        : [1, 2, 3, 4].map((i) =>
            findOrAddSentence(store, { name: markAsGenerated(`${topic.name} ${i}`) }),
          )
      const words = vocabularies(store).filter(createTopicFilter(store, 'vocabulary', topic.id))
      // The keys of the body are the lesson types to create, and their values aren't read. A type
      // without a maker, or a maker that returns no id, adds no lesson.
      const newLessons = Object.keys(await readBody(c)).flatMap((type) => {
        const name = markAsGenerated(`${topic.name}: ${type}`)
        const id = contentMakers[type]?.(store, { name, sourceSentences, words })
        return id ? [addLesson(topic.id, type, name, id)] : []
      })
      return c.json({ data: newLessons }, 201)
    })

    admin.post('/topics/:id{[0-9]+}/lessons/import-effortless-json', async (c) => {
      const topic = rowFromPath(c, topics)
      const { json_file } = await readBody(c)
      const content = (await readJsonFile(json_file)) as { lesson?: unknown } | null
      const lessonSet = readEntry(content?.lesson, lessonSetFields, 'lesson')
      // Returns a list so that `flatMap` drops blank texts. Missing translations and
      // pronunciations become empty strings.
      const toSentences = (text = '', translate_vn = '', ipa = ''): Sentence[] =>
        text.trim() ? [findOrAddSentence(store, { name: text.trim(), translate_vn, ipa })] : []
      const { english = '', vietnamese = '' } = lessonSet.listening ?? {}
      // Lines are paired by their position in the original text, before blank ones are dropped.
      // With the English lines "A", "" and "B", the last one has index 2 and gets the third
      // Vietnamese line. Filtering first would shift the translations.
      const vietnameseLines = vietnamese.split('\n')
      const material = {
        words: lessonSet.vocabulary.map(({ word, ipa = '', meaning = '' }) =>
          findOrAddVocabulary(store, word, { ipa, word_vn: meaning }),
        ),
        passage: english.split('\n').flatMap((line, i) => toSentences(line, vietnameseLines[i])),
        sentences: lessonSet.sentences.flatMap(({ en, vi, ipa }) => toSentences(en, vi, ipa)),
        qa: lessonSet.qa.flatMap((pair) => [
          ...toSentences(pair.q_en, pair.q_vi, pair.q_ipa),
          ...toSentences(pair.a_en, pair.a_vi, pair.a_ipa),
        ]),
      }
      const { title_en, title_vi } = lessonSet
      // Returns either one lesson or an empty list, which `flat()` below removes. The Vietnamese
      // name is set only if the file has a Vietnamese title.
      const addNamedLesson = (
        type: string,
        [kind, vietnameseKind]: [string, string],
        sourceSentences: Sentence[],
        words: Vocabulary[] = [],
      ) => {
        // Learners can't finish a lesson without content, so skip the parts that the file doesn't have.
        if (!sourceSentences.length && !words.length) return []
        const name = `${title_en}: ${kind}`
        const id = contentMakers[type]!(store, { name, sourceSentences, words })
        const translations = title_vi ? { vi: { name: `${title_vi}: ${vietnameseKind}` } } : {}
        return addLesson(topic.id, type, name, id, translations)
      }
      // The lessons are inserted in this order, which also becomes their order in the topic. An
      // import can give two flashcard lessons, one for words and one for sentences.
      const newLessons = [
        addNamedLesson('flashcard', ['Vocabulary', 'Từ vựng'], [], material.words),
        addNamedLesson('listening', ['Listening', 'Bài nghe'], material.passage),
        addNamedLesson('flashcard', ['Sentences', 'Mẫu câu'], material.sentences),
        addNamedLesson('conversation', ['Conversation', 'Hội thoại'], material.qa),
      ].flat()
      // If no lesson was made, all parts of the material were empty, so no words or sentences were
      // added before this error.
      if (!newLessons.length) throw invalidEntry('lesson')
      return c.json({ lessons: newLessons }, 201)
    })

    /**
     * Creates an endpoint that adds sentences to a lesson's content. `field` is the name of the request's field with
     * the content's id, and `count` the name of the field with the maximum number of sentences.
     */
    const fillFromSentences =
      (type: string, field: string, count: string) => async (c: Context) => {
        // Checked in the handler itself because the exam endpoint below is registered on
        // `learner`, unlike the others.
        checkAdmin(c)
        const lesson = rowFromPath(c, lessons)
        const body = await readBody(c)
        // A count that is missing, zero or not a number becomes 10.
        const limit = Number(body[count]) || 10
        // Unknown ids are skipped. If none are left, the sentences that the lesson's topic teaches
        // are used instead.
        const chosenSentences = (body.sentence_ids as number[]).flatMap(
          (id) => sentences(store).get(id) ?? [],
        )
        const sourceSentences = chosenSentences.length
          ? chosenSentences
          : sentences(store).filter(createTopicFilter(store, 'sentence', lesson.topic_id))
        // Keeps the words that occur in the sentences, also with an added "s", so that "apple" is
        // found through "apples".
        const words = vocabularies(store).filter(({ word }) =>
          sourceSentences.some(
            ({ name }) => containsWords(name, word) || containsWords(name, `${word}s`),
          ),
        )
        const id = contentMakers[type]!(
          store,
          {
            name: lesson.name,
            sourceSentences: sourceSentences.slice(0, limit),
            words: words.slice(0, limit),
          },
          Number(body[field]) || undefined,
        )
        // Links the lesson to the id that the maker returned, which may differ from the content
        // that the lesson opened before.
        lessons.update(lesson.id, { content_id: id })
        return c.json({ data: { id } })
      }
    // The id in this path is the lesson's. The content's id comes from the body.
    const path = ':id{[0-9]+}/generate/from-sentences'
    admin.post(`/flashcards/${path}`, fillFromSentences('flashcard', 'flashcard_id', 'count'))
    admin.post(`/tasks/${path}-simple`, fillFromSentences('task', 'task_id', 'review_count'))
    admin.post(
      `/conversations/${path}`,
      fillFromSentences('conversation', 'conversation_id', 'message_count'),
    )
    admin.post(
      `/listening/exercises/${path}`,
      fillFromSentences('listening', 'exercise_id', 'question_count'),
    )
    learner.post(`/exams/${path}`, fillFromSentences('exam', 'exam_id', 'question_count'))
  },
}
