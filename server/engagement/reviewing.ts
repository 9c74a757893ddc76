/*
 * Lets learners review the words and sentences they have met and records how well they remember
 * each one. The same endpoints are registered once for each kind, and the kind selects the tables,
 * the path and the field names. The encountered items feed both the statistics and the list of due
 * reviews, so an item can appear there before it has a review. A posted result goes into the
 * learner's review of that item, which later requests read again.
 */
import type { User } from '../accounts/records'
import { courseTables, progresses } from '../courses/courses'
import { createTopicFilter } from '../courses/lessonContent'
import { type Api, type Feature, readBody, invalidFieldsError, signedInUser } from '../http'
import { isFavorite } from '../language/favorites'
import { type ItemKind, dueForReview, findReview, reviews } from '../language/reviews'
import { sentences, sentenceForLearner } from '../language/sentences'
import { vocabularyForLearner, vocabularies } from '../language/vocabulary'
import type { Row, Store, Table } from '../store'

const itemTables = (store: Store): Record<ItemKind, Table<Row & { topic_id: number | null }>> => ({
  vocabulary: vocabularies(store),
  sentence: sentences(store),
})

/**
 * Returns the words or sentences that a learner has met: in the topic of a completed lesson, as a favorite or in a
 * review.
 */
function findEncounteredItems(store: Store, kind: ItemKind, user: User) {
  const { lessons } = courseTables(store)
  // A set, because several completed lessons can share a topic and each topic needs just one
  // filter.
  const topicIds = new Set(
    progresses(store)
      .filter((row) => row.user_id === user.id && row.completed)
      .map(({ lesson_id }) => lessons.get(lesson_id)?.topic_id ?? 0), // no item has topic 0
  )
  // Built once before the scan, so that the filters aren't created again for each item.
  const topicFilters = [...topicIds].map((topicId) => createTopicFilter(store, kind, topicId))
  return itemTables(store)[kind].filter(
    (item) =>
      topicFilters.some((isInTopic) => isInTopic(item)) ||
      isFavorite(store, kind, user, item.id) ||
      findReview(store, kind, user.id, item.id) !== undefined,
  )
}

/** Counts the learner's words or sentences at each level of familiarity. Mastered ones have a count of their own. */
export function countByLevel(store: Store, kind: ItemKind, user: User) {
  const encounteredItems = findEncounteredItems(store, kind, user)
  const levels: Record<string, number> = {}
  // An item without a review counts as `level_0`. Mastery takes precedence over the level: a
  // mastered review at level 4 adds to `mastered` and not to `level_4`, so the counts add up to
  // `total`.
  for (const { id } of encounteredItems) {
    const review = findReview(store, kind, user.id, id)
    const level = review?.mastered ? 'mastered' : `level_${review?.familiarity_level ?? 0}`
    levels[level] = (levels[level] ?? 0) + 1
  }
  return { levels, total: encounteredItems.length, mastered: levels.mastered ?? 0 }
}

/** Adds the endpoints to review words or sentences. `toResponse` returns the word or sentence with this id. */
function addReviewEndpoints(
  api: Api,
  store: Store,
  kind: ItemKind,
  toResponse: (id: number, user: User) => object | null,
) {
  const itemTable = itemTables(store)[kind]
  const table = reviews(store, kind)
  const path = `/${kind}-progress`
  const idName = `${kind}_id`
  itemTable.owns(table, 'of')

  api.get(`${path}/stats/user`, (c) => {
    const { total, mastered } = countByLevel(store, kind, signedInUser(c))
    return c.json({ data: { total, mastered } })
  })

  api.get(`${path}/review/list`, (c) => {
    const user = signedInUser(c)
    const encounteredIds = findEncounteredItems(store, kind, user).map(({ id }) => id)
    const due = dueForReview(store, kind, user.id, encounteredIds)
    // A limit that is missing, zero or not a number becomes 10. The cut comes before the mapping,
    // so only the returned items are loaded.
    const data = due.slice(0, Number(c.req.query('limit')) || 10).map((id) => ({
      [idName]: id,
      [kind]: toResponse(id, user),
      is_favorite: isFavorite(store, kind, user, id),
    }))
    return c.json({ data })
  })

  api.post(path, async (c) => {
    const { [idName]: id, familiarity_level: level, mastered } = await readBody(c)
    const itemId = Number(id)
    if (!itemTable.get(itemId))
      throw invalidFieldsError({ [idName]: ['Không tìm thấy mục cần ôn'] })
    // `Number.isInteger` doesn't convert its argument, so the text "3" is refused while the number
    // 3 passes. Both ends of the range, 0 and 5, are valid.
    if (!Number.isInteger(level) || Number(level) < 0 || Number(level) > 5) {
      throw invalidFieldsError({ familiarity_level: ['Mức độ ghi nhớ không hợp lệ'] })
    }
    const user_id = signedInUser(c).id
    const previous = findReview(store, kind, user_id, itemId)
    // The count goes from 0 to 1 with the first review. A request that omits `mastered` sets it to
    // false, even if the previous review had it.
    const review = {
      user_id,
      of: itemId,
      familiarity_level: Number(level),
      mastered: mastered === true,
      review_count: (previous?.review_count ?? 0) + 1,
      reviewed_at: new Date().toISOString(),
    }
    // Updating the previous row keeps one review for each learner and item, which `findReview`
    // relies on.
    if (previous) table.update(previous.id, review)
    else table.insert(review)
    return c.json({ data: review })
  })
}

export const reviewing: Feature = {
  name: 'reviewing',
  routes({ learner }, store) {
    addReviewEndpoints(learner, store, 'vocabulary', (id, user) =>
      vocabularyForLearner(store, id, user),
    )
    addReviewEndpoints(learner, store, 'sentence', (id, user) =>
      sentenceForLearner(store, id, user),
    )
  },
}
