/*
 * Fills a new store with one exam for each topic and with completed attempts for learners.
 * `seedExams` creates an exam, derives its questions from the words and sentences of the topic,
 * and stores them with their options through `addQuestion`. Accounts, words and sentences must be
 * in the store before it runs. Exam ids equal topic ids, and the attempts are spread over the
 * exams by that rule.
 */
import type { ExamQuestionType } from '@/records/exam'
import { demoAccounts, users } from '../accounts/accounts'
import { sentences } from '../language/sentences'
import { type Vocabulary, vocabularies } from '../language/vocabulary'
import { topics } from '../seed/curriculum'
import type { Store } from '../store'
import { splitWords } from './grading'
import { type ExamOption, type ExamQuestion, examTables, newExam } from './records'

type SeedOption = Partial<ExamOption> & { content: string }
type SeedQuestion = Partial<ExamQuestion> & {
  type: ExamQuestionType
  content: string
  options?: SeedOption[]
}

/**
 * Creates one question of each type from the words and sentences of a topic. Returns none if administrators have deleted
 * too many of them.
 */
export function createTopicQuestions(store: Store, topicId: number): SeedQuestion[] {
  const topicSentences = sentences(store).filter((sentence) => sentence.topic_id === topicId)
  const words = vocabularies(store).filter((word) => word.topic_id === topicId)
  // Pairs every sentence with every word of the topic and looks for the word in the sentence.
  // `splitWords` strips punctuation: in "Good morning!", part 1 becomes "morning". It also
  // lowercases the part, so only a single word stored in lower case is found.
  const gaps = topicSentences.flatMap((sentence) =>
    words.map(({ word }) => ({
      sentence,
      blank_position: sentence.name.split(' ').findIndex((part) => splitWords(part)[0] === word),
    })),
  )
  const gap = gaps.find(({ blank_position }) => blank_position >= 0)
  // The code below reads up to the fourth word and the fourth sentence, and needs one sentence
  // with a gap. If these are lacking, the exam is stored without questions and can't be started.
  if (!gap || words.length < 4 || topicSentences.length < 4) return []
  const [first, second, third, fourth] = words as [Vocabulary, Vocabulary, Vocabulary, Vocabulary]
  // The first, third and fourth word are each the answer to one question, so the correct option
  // stands second, first and third in turn.
  const choices = [third, first, fourth]

  return [
    {
      type: 'fill_blank',
      content: gap.sentence.name,
      audio_path: gap.sentence.audio,
      image_path: `images/topic-${topicId}.webp`,
      metadata: { blank_position: gap.blank_position },
    },
    {
      type: 'sentence_reorder',
      content: topicSentences[1]!.translate_vn,
      metadata: { original_sentence: topicSentences[1]!.name },
      options: topicSentences[1]!.name.split(' ').map((content) => ({ content })),
    },
    {
      type: 'audio_choice',
      content: first.word,
      audio_path: first.audio,
      options: choices.map((word) => ({ content: word.word, is_correct: word === first })),
    },
    {
      type: 'word_meaning',
      content: third.word,
      audio_path: third.audio,
      metadata: { context_sentence: third.example },
      options: choices.map((word) => ({ content: word.word_vn, is_correct: word === third })),
    },
    {
      type: 'word_definition_matching',
      content: topics[topicId - 1]!.name,
      options: [
        ...[first, second, third].map(({ id, word }) => ({
          content: word,
          metadata: { type: 'word', matches_with: `${id}` },
        })),
        ...[third, first, second].map(({ id, word_vn }) => ({
          content: word_vn,
          metadata: { type: 'definition', id: `${id}` },
        })),
      ],
    },
    {
      type: 'pronunciation_choice',
      content: fourth.word,
      metadata: { phonetic_transcription: fourth.ipa },
      options: choices.map((word) => ({
        content: word.audio!,
        content_type: 'audio',
        is_correct: word === fourth,
      })),
    },
    {
      type: 'read_aloud',
      content: topicSentences[3]!.name,
      metadata: { language: 'en-US' },
      audio_path: topicSentences[3]!.audio,
    },
  ]
}

export function addQuestion(store: Store, exam_id: number, order: number, seed: SeedQuestion) {
  const { options = [], ...fields } = seed
  // The fields of the seed come last, so they replace the defaults. A seed states only what
  // differs from them.
  const question = examTables(store).questions.insert({
    exam_id,
    audio_path: null,
    image_path: null,
    points: 1,
    order,
    sentence_id: null,
    metadata: {},
    ...fields,
  })
  for (const [i, option] of options.entries()) {
    // Options of a sentence to reorder stay marked as incorrect. That question is graded by
    // `original_sentence` in its metadata, as pairs are by `matches_with`.
    examTables(store).options.insert({
      question_id: question.id,
      content_type: 'text',
      is_correct: false,
      order: i + 1,
      metadata: {},
      ...option,
    })
  }
}

/** Adds one completed attempt for each learner except the demo learner. Most of them passed. */
function seedAttempts(store: Store) {
  const { exams, attempts } = examTables(store)
  for (const { id, email, created_at } of users(store).all()) {
    if (demoAccounts.includes(email)) continue
    // If there were ten topics, learner 23 would get exam 23 % 10 + 1 = 4.
    const exam = exams.get((id % topics.length) + 1)! // each topic has one exam
    const questionCount = 7 // one point for each question
    // Scores run from 3 to 7. Of the percentages 43, 57, 71, 86 and 100, the last three reach the
    // default passing score of 70.
    const score = 3 + (id % 5)
    const score_percentage = Math.round((score / questionCount) * 100)
    const time_spent = 150 + (id % 11) * 25
    attempts.insert({
      exam_id: exam.id,
      user_id: id,
      status: 'completed',
      started_at: created_at,
      completed_at: new Date(Date.parse(created_at) + time_spent * 1000).toISOString(),
      score,
      max_score: questionCount,
      score_percentage,
      is_passed: score_percentage >= exam.passing_score,
      time_spent,
      created_at,
    })
  }
}

export function seedExams(store: Store) {
  // Exam 1 gets ten minutes, exam 2 no limit, and so on in turn.
  const noTimeLimit = 0
  const tenMinutes = 600
  for (const [i, topic] of topics.entries()) {
    const id = i + 1 // of the topic and of its exam
    const exam = examTables(store).exams.insert(
      newExam({
        id,
        title: `Kiểm tra: ${topic.vi}`,
        description: 'Bảy câu hỏi về từ vựng và mẫu câu của chủ đề.',
        level_id: 1, // the form refuses an exam without a level
        duration: i % 2 ? noTimeLimit : tenMinutes,
      }),
    )
    for (const [j, question] of createTopicQuestions(store, id).entries()) {
      addQuestion(store, exam.id, j + 1, question)
    }
  }
  // Must come after the loop, as each attempt reads the passing score of its exam.
  seedAttempts(store)
}
