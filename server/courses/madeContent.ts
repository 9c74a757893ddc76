/*
 * Builds lesson content out of sentences and words, with one maker for each kind of content. A
 * maker opens or inserts its record, reads the rows already attached to it, and numbers the new
 * rows from the last order found there, so a second call appends to the content instead of
 * replacing it. The record's own rows are read before the loop that inserts, which is why the
 * loops add their index to that starting order. Writing and speaking use the plain exercise maker,
 * while listening wraps it to add a recording.
 */
import { newExam, examTables } from '../exams/records'
import { addQuestion } from '../exams/firstExams'
import {
  conversationMessages,
  conversations,
  newConversation,
  newConversationMessage,
} from '../exercises/conversations'
import {
  flashcardSets,
  newFlashcardSet,
  sentenceCards,
  vocabularyCards,
} from '../exercises/flashcards'
import { exercises, newExercise, newSubtitle, subtitles } from '../exercises/listening'
import { addDrillSteps, tasks } from '../exercises/tasks'
import { sampleExerciseRecording } from '../language/generated'
import { findAudioUrl } from '../language/recordings'
import type { Sentence } from '../language/sentences'
import type { Vocabulary } from '../language/vocabulary'
import { lastOrder } from '../order'
import type { Row, Store } from '../store'

interface Material {
  /** The name for a new record. */
  name: string
  sourceSentences: Sentence[]
  words: Vocabulary[]
}

/** Adds the material to the record with this id, or to a new record. Returns the record's id. */
type ContentMaker = (store: Store, material: Material, id?: number) => number

const fillExercise: ContentMaker = (store, { name: title, sourceSentences }, id) => {
  // An id that matches no row leads to a new exercise too, so the returned id can differ from the
  // one passed in. The title is used only for a new exercise.
  const exercise = exercises(store).get(id ?? 0) ?? exercises(store).insert(newExercise({ title }))
  const lines = subtitles(store).filter((line) => line.listening_exercise_id === exercise.id)
  // The 0 covers an exercise without lines, where `Math.max` would otherwise return -Infinity.
  const previousEnd = Math.max(0, ...lines.map(({ end_time }) => end_time))
  const secondsPerLine = 4
  for (const [i, sentence] of sourceSentences.entries()) {
    const { name: text_en, translate_vn: text_vi, ipa } = sentence
    // Lines follow each other without a gap. With a previous end of 8, the third new sentence (i =
    // 2) runs from 16 to 20.
    const [start_time, end_time] = [
      previousEnd + i * secondsPerLine,
      previousEnd + (i + 1) * secondsPerLine,
    ]
    subtitles(store).insert(
      newSubtitle({
        listening_exercise_id: exercise.id,
        order: lastOrder(lines) + i + 1,
        text_en,
        text_vi,
        ipa,
        audio: findAudioUrl(store, 'Sentence', sentence),
        start_time,
        end_time,
      }),
    )
  }
  // Both texts keep the same number of lines, because a meaning belongs to the sentence in the same line.
  const previousTexts = exercise.subtitle ? exercise.subtitle.split('\n') : []
  // An empty `subtitle` counts as no lines above, because splitting it would give one empty line
  // and shift the new sentences away from their meanings.
  const previousMeanings = exercise.subtitle_vn.split('\n')
  // Walks over the texts, not the meanings: a text without a meaning gets an empty line, and
  // surplus meanings are dropped. "Hi.\nBye." with only "Chào." becomes "Chào.", an empty line,
  // then the new meanings.
  const subtitle_vn = [
    ...previousTexts.map((_, i) => previousMeanings[i] ?? ''),
    ...sourceSentences.map(({ translate_vn }) => translate_vn),
  ].join('\n')
  // The Vietnamese text is stored twice, as a field and as a translation, so both must be written
  // together. The spreads keep other languages and other Vietnamese fields.
  exercises(store).update(exercise.id, {
    subtitle: [...previousTexts, ...sourceSentences.map(({ name }) => name)].join('\n'),
    subtitle_vn,
    translations: {
      ...exercise.translations,
      vi: { ...exercise.translations.vi, subtitle: subtitle_vn },
    },
    duration_seconds: previousEnd + sourceSentences.length * secondsPerLine,
  })
  return exercise.id
}

/** Also adds a recording if there is none: learners finish a listening lesson by playing its recording to the end. */
const fillListeningExercise: ContentMaker = (store, material, id) => {
  // Reads the exercise again after filling it. The row must exist, since its id was just returned,
  // hence the `!`.
  const exercise = exercises(store).get(fillExercise(store, material, id))!
  if (!findAudioUrl(store, 'ListeningExercise', exercise)) {
    exercises(store).update(exercise.id, { audio: sampleExerciseRecording })
  }
  return exercise.id
}

/** Returns each word or sentence that has no card yet, once: a file can contain the same one twice. */
const selectNewItems = <Item extends Row>(items: Item[], knownIds: number[]) =>
  [...new Map(items.map((item) => [item.id, item])).values()].filter(
    ({ id }) => !knownIds.includes(id),
  )

/**
 * The value type includes undefined, so a caller must handle a kind without an entry, such as
 * `translation`.
 */
export const contentMakers: Record<string, ContentMaker | undefined> = {
  task(store, { name, sourceSentences }, id) {
    const task =
      tasks(store).get(id ?? 0) ??
      tasks(store).insert({
        name,
        description: '',
        lesson_id: null,
        order: 0,
        is_active: true,
        thumbnail: null,
        translations: {},
        created_at: new Date().toISOString(),
      })
    addDrillSteps(
      store,
      task.id,
      sourceSentences.map((sentence) => sentence.id),
    )
    return task.id
  },
  flashcard(store, { name, sourceSentences, words }, id) {
    // Words win when both are given. This choice matters only for a new set; an existing one keeps
    // its type, and the branch below follows the stored type.
    const type = words.length ? 'vocabulary' : 'sentence'
    const set =
      flashcardSets(store).get(id ?? 0) ??
      flashcardSets(store).insert(newFlashcardSet({ name, type }))
    const isInSet = (card: { flashcard_id: number }) => card.flashcard_id === set.id
    const newCardFields = (i: number, cards: { order: number }[]) => ({
      flashcard_id: set.id,
      order: lastOrder(cards) + i + 1,
      context: '',
    })
    if (set.type === 'sentence') {
      const cards = sentenceCards(store).filter(isInSet)
      const knownIds = cards.map(({ sentence_id }) => sentence_id)
      // Items are filtered before they are numbered, so skipped ones leave no gaps. If the last
      // order is 4, card 7 exists and the items are 7, 7 and 9, then only 9 is added, with order
      // 5.
      for (const [i, sentence] of selectNewItems(sourceSentences, knownIds).entries()) {
        sentenceCards(store).insert({ ...newCardFields(i, cards), sentence_id: sentence.id })
      }
    } else {
      const cards = vocabularyCards(store).filter(isInSet)
      const knownIds = cards.map(({ vocabulary_id }) => vocabulary_id)
      for (const [i, word] of selectNewItems(words, knownIds).entries()) {
        vocabularyCards(store).insert({ ...newCardFields(i, cards), vocabulary_id: word.id })
      }
    }
    return set.id
  },
  conversation(store, { name: title, sourceSentences }, id) {
    const conversation =
      conversations(store).get(id ?? 0) ?? conversations(store).insert(newConversation({ title }))
    const lines = conversationMessages(store).filter(
      (line) => line.conversation_id === conversation.id,
    )
    for (const [i, { id: sentence_id, name: message, translations }] of sourceSentences.entries()) {
      // Counts the existing lines so that the speakers keep alternating across calls: after three
      // lines, the next one gets 3 % 2 = 1, which is `b`.
      const role = (lines.length + i) % 2 ? 'b' : 'a'
      conversationMessages(store).insert(
        newConversationMessage({
          conversation_id: conversation.id,
          order: lastOrder(lines) + i + 1,
          role,
          message,
          sentence_id,
          translations,
        }),
      )
    }
    return conversation.id
  },
  listening: fillListeningExercise,
  writing: fillExercise,
  speaking: fillExercise,
  exam(store, { name: title, sourceSentences }, id) {
    const { exams, questions } = examTables(store)
    const exam = exams.get(id ?? 0) ?? exams.insert(newExam({ title }))
    const lastPosition = lastOrder(questions.filter(({ exam_id }) => exam_id === exam.id))
    for (const [i, { id: sentence_id, name, translate_vn }] of sourceSentences.entries()) {
      addQuestion(store, exam.id, lastPosition + i + 1, {
        type: 'sentence_reorder',
        content: translate_vn || name,
        sentence_id,
        metadata: { original_sentence: name },
        options: name
          .split(' ')
          .toSorted()
          .map((content) => ({ content })),
      })
    }
    return exam.id
  },
}
