/*
 * Stores the study lists that users put together from words and sentences, and serves the
 * endpoints to read, edit, copy and fill them. A request names a list by its slug;
 * `findVisibleList` resolves it for reading and cloning, and `findOwnList` for changes. New rows
 * go through `addList` and `addItems`, which set the slug, creation time, list id and order
 * themselves, so that seeding, cloning, importing and adding favorites can hand over plain fields.
 * Pictures and recordings are kept as paths, and the response helpers turn the path of a picture
 * into a URL.
 */
import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import {
  type Body,
  type Feature,
  type Context,
  Refusal,
  readBody,
  idFromPath,
  malformedFieldError,
  notFound,
  readOptionalTexts,
  readRequiredTexts,
  signedInUser,
} from '../http'
import { sortByOrder, isTrue } from '../lists'
import { fileUrl, storeDataUrl, storeFile, pathFromUrl } from '../media'
import { topics } from '../seed/curriculum'
import { newSlug } from '../slugs'
import { checkRowCount, readJsonRows, readSpreadsheet } from '../spreadsheets'
import type { Row, Store, Table } from '../store'
import { favoriteIds } from './favorites'
import { sentenceForLearner } from './sentences'
import { vocabularyForLearner, vocabularies } from './vocabulary'

/** The fonts and colours that the owner of the list entered. */
interface Style {
  font: Partial<Record<'family' | 'size' | 'weight', string>>
  colors: Partial<Record<'text' | 'background', string>>
}

interface StudyList extends Row {
  user_id: number
  /**
   * Set once by `addList`. A later change of the title leaves it as it is, so links to the list
   * keep working.
   */
  slug: string
  title: string
  description: string
  /** The path of the stored picture. */
  image: string | null
  /**
   * Lets everybody read the list and signed-in users clone it. Changes stay reserved for the
   * owner.
   */
  is_public: boolean
  style: Style | null
  created_at: string
}

interface StudyListItem extends Row {
  study_list_id: number
  name: string
  ipa: string
  meaning: string
  note: string
  /** The path of a stored picture, or the URL of a picture on another website. */
  image: string | null
  /**
   * Sent to the client as it is stored, unlike the image, which `toItemResponse` turns into a URL.
   */
  audio: string | null
  style: Style | null
  /**
   * The position in the list. Only the relative size matters: removing items leaves gaps, and
   * reordering stores whatever numbers the client sends.
   */
  order: number
}

const studyListTable = (store: Store): Table<StudyList> => store.table('study_lists')
const studyListItems = (store: Store): Table<StudyListItem> => store.table('study_list_items')

const listItems = (store: Store, { id }: StudyList) =>
  sortByOrder(studyListItems(store).filter((item) => item.study_list_id === id))

/**
 * Appends items behind the existing ones. With the orders 0, 1 and 4 in the list, the new items
 * get 5, 6 and so on; in an empty list they start at 0.
 */
function addItems(store: Store, list: StudyList, items: Partial<StudyListItem>[]) {
  const nextOrder = Math.max(0, ...listItems(store, list).map(({ order }) => order + 1))
  for (const [i, item] of items.entries()) {
    // The item is spread between the defaults and the last two fields. It can therefore leave out
    // any text or file, but can't bring its own list id or order, which matters for items cloned
    // from another list.
    studyListItems(store).insert({
      name: '',
      ipa: '',
      meaning: '',
      note: '',
      image: null,
      audio: null,
      style: null,
      ...item,
      study_list_id: list.id,
      order: nextOrder + i,
    })
  }
}

/**
 * The slug and the creation time come after `fields`, so that a clone, which passes all the fields
 * of the original, still gets its own. The word `public` is reserved because a list with that slug
 * would be hidden behind the `/public` route.
 */
function addList(store: Store, fields: Partial<StudyList> & { user_id: number; title: string }) {
  return studyListTable(store).insert({
    description: '',
    image: null,
    is_public: false,
    style: null,
    ...fields,
    slug: newSlug(studyListTable(store), fields.title, ['public']),
    created_at: new Date().toISOString(),
  })
}

/** Copies a word or a sentence into a list item. Returns an empty array if the record doesn't exist. */
const createItemFrom = {
  vocabulary(store: Store, id: number, user: User): Partial<StudyListItem>[] {
    // The user is needed for the choice of the translation. If there is none, or it is empty, the
    // Vietnamese meaning of the word takes its place. The example sentence becomes the note of the
    // item.
    const word = vocabularyForLearner(store, id, user)
    if (!word) return []
    const { ipa, image, audio, example: note, translations } = word
    return [
      { name: word.word, ipa, meaning: translations?.word || word.word_vn, note, image, audio },
    ]
  },
  sentence(store: Store, id: number, user: User): Partial<StudyListItem>[] {
    const sentence = sentenceForLearner(store, id, user)
    if (!sentence) return []
    const { name, ipa, image, audio, translations } = sentence
    // Leaves out the note, which `addItems` then fills with an empty text.
    return [{ name, ipa, meaning: translations?.name || sentence.translate_vn, image, audio }]
  },
}

/** Parses lines in the format "word | meaning | transcription". Ignores further columns, such as the level. */
function parseTextRows(text: string) {
  // Blank lines go first, so they neither count towards the row limit nor show up as incomplete
  // rows. A text with nothing else in it is refused.
  const lines = text.split('\n').filter((line) => line.trim())
  if (!lines.length) throw new Refusal(422, 'Không có dòng nào để nhập')
  checkRowCount(lines)
  return lines.map((line) => {
    // "four | bốn | /fɔː/ | 1" gives the name "four", the meaning "bốn" and the transcription
    // "/fɔː/". Missing columns become empty texts, so a line without a separator has no meaning
    // and is later reported by `importRows`.
    const [name = '', meaning = '', ipa = ''] = line.split('|').map((part) => part.trim())
    return { name, meaning, ipa }
  })
}

/**
 * Reads the style from a request. Drops unknown fields, because everybody who opens a public list receives its style.
 */
function readStyle({ style }: Body): Style | null {
  // A missing or empty style counts as no style, while a non-empty value of another type, such as
  // a text, is an error.
  if (!style) return null
  if (typeof style !== 'object') throw malformedFieldError('style')
  const { font, colors } = style as Record<string, Body | null | undefined>
  return {
    font: readOptionalTexts(font ?? {}, 'family', 'size', 'weight'),
    colors: readOptionalTexts(colors ?? {}, 'text', 'background'),
  }
}

const respond = (c: Context, data: unknown, message = '') =>
  c.json({ success: true, message, data })

export const studyLists: Feature = {
  name: 'study-lists',

  // Needs the users and the vocabulary to be in the store already, with the learner as the first
  // user and the administrator as the second. The administrator gets the lists for the first and
  // third topic, the learner the one for the second.
  seed(store) {
    const [learner, admin] = users(store).all() as [User, User]
    for (const [i, user] of [admin, learner, admin].entries()) {
      const list = addList(store, {
        user_id: user.id,
        title: `Từ vựng: ${topics[i]!.vi}`,
        description: `${topics[i]!.name} – những từ đầu tiên`,
        is_public: true,
      })
      // Topic ids start at 1 and the index at 0, so the first list takes the words with topic id
      // 1.
      const words = vocabularies(store).filter((word) => word.topic_id === i + 1)
      addItems(
        store,
        list,
        words.flatMap(({ id }) => createItemFrom.vocabulary(store, id, user)),
      )
    }
  },

  routes({ open, learner }, store) {
    const lists = studyListTable(store)
    const items = studyListItems(store)
    // Tells the tables which column links a list to its user and an item to its list.
    users(store).owns(lists, 'user_id')
    lists.owns(items, 'study_list_id')
    const path = '/studio/study-lists'

    // Adds what the client shows beside the stored fields. Of the owner's record only the name
    // goes out, since public lists reach people who aren't signed in. The owner must still exist,
    // or reading the name fails.
    const toListResponse = (c: Context, list: StudyList) => {
      const image = fileUrl(c, list.image)
      const { name } = users(store).get(list.user_id)!
      return {
        ...list,
        image,
        avatar: image,
        items_count: listItems(store, list).length,
        user: { name },
      }
    }
    const toItemResponse = (c: Context, item: StudyListItem) => ({
      ...item,
      image: fileUrl(c, item.image),
    })

    // Finds the list in the path for reading. A private list of somebody else gives the same 404
    // as an unknown slug, so the answer doesn't reveal that it exists. A visitor has no user id
    // and thus sees public lists only.
    const findVisibleList = (c: Context) => {
      const list = lists.find(({ slug }) => slug === c.req.param('slug'))
      if (!list || (!list.is_public && list.user_id !== c.get('user')?.id)) {
        throw notFound('Không tìm thấy danh sách học')
      }
      return list
    }
    // Finds the list in the path for a change. Because it starts with `findVisibleList`, the 403
    // appears only for public lists of other users; their private lists remain a 404.
    const findOwnList = (c: Context) => {
      const list = findVisibleList(c)
      if (list.user_id !== signedInUser(c).id) {
        throw new Refusal(403, 'Bạn không có quyền thay đổi danh sách này')
      }
      return list
    }
    const findOwnItem = (c: Context) => {
      const { id } = findOwnList(c)
      const item = items.get(idFromPath(c, 'item'))
      // Compares the item with the list in the path, so that owning one list gives no access to
      // the items of another. A missing item has no list id and fails the same comparison.
      if (item?.study_list_id !== id) throw notFound()
      return item
    }

    // Reads the fields for both creating and updating. If no picture is uploaded, the `image` key
    // is absent altogether: an update then leaves the stored path alone, and a new list gets the
    // default null.
    async function readListFields(c: Context) {
      const body = await readBody(c)
      const { title } = readRequiredTexts(body, 'title')
      const { description = '' } = readOptionalTexts(body, 'description')
      const { is_public, image } = body
      return {
        title,
        description,
        is_public: isTrue(is_public),
        style: readStyle(body),
        // A form without a new picture keeps the old one.
        ...(image instanceof File && { image: await storeFile(image, 'study-lists') }),
      }
    }

    // Returns every editable field, so an update replaces the whole item: a transcription or note
    // that the request leaves out becomes empty. The client sends the picture back as the URL it
    // received, and `pathFromUrl` turns this into the stored path before `storeDataUrl` looks for
    // new data.
    async function readItemFields(c: Context) {
      const body = await readBody(c)
      const { name, meaning } = readRequiredTexts(body, 'name', 'meaning')
      const {
        ipa = '',
        note = '',
        image = null,
        audio = null,
      } = readOptionalTexts(body, 'ipa', 'note', 'image', 'audio')
      return {
        name,
        meaning,
        ipa,
        note,
        image: await storeDataUrl(image && pathFromUrl(c, image), 'study-lists'),
        audio: await storeDataUrl(audio, 'study-lists'),
        style: readStyle(body),
      }
    }

    // Adds the complete rows and reports the others instead of refusing the whole file. Other
    // columns are ignored, including an `order` in the file; the items keep the sequence of the
    // rows.
    function importRows(c: Context, rows: Record<string, string>[]) {
      const isComplete = ({ name, meaning }: Record<string, string>) => name && meaning
      const completeRows = rows.filter(isComplete)
      // Numbers the rows by their place among all the rows, not among the incomplete ones, so that
      // the user can find them. If only the second of two rows lacks a word, the message names
      // number 2.
      const errors = rows.flatMap((row, i) =>
        isComplete(row) ? [] : `Mục ${i + 1}: thiếu từ hoặc nghĩa`,
      )
      // The list is looked up before `addItems` starts, so nothing is inserted unless the user
      // owns it.
      addItems(
        store,
        findOwnList(c),
        completeRows.map(({ name, ipa = '', meaning, note = '' }) => ({
          name,
          ipa,
          meaning,
          note,
        })),
      )
      return respond(
        c,
        { imported_count: completeRows.length, skipped_count: errors.length, errors },
        `Đã nhập ${completeRows.length} mục`,
      )
    }

    // Must be registered before `/:slug`, which would otherwise take "public" for the slug of a
    // list.
    open.get(`${path}/public`, (c) => {
      const publicLists = lists.filter((list) => list.is_public).toReversed()
      // A limit that is missing, zero or not a number becomes 20.
      const limit = Number(c.req.query('limit')) || 20
      return respond(
        c,
        publicLists.slice(0, limit).map((list) => toListResponse(c, list)),
      )
    })
    open.get(`${path}/:slug`, (c) => {
      const list = findVisibleList(c)
      return respond(c, {
        ...toListResponse(c, list),
        can_edit: list.user_id === c.get('user')?.id,
        items: listItems(store, list).map((item) => toItemResponse(c, item)),
      })
    })

    learner.get(path, (c) => {
      // Without `include_public`, users get their own lists only, whether private or public.
      const isWanted = ({ user_id, is_public }: StudyList) =>
        user_id === signedInUser(c).id || (is_public && isTrue(c.req.query('include_public')))
      const visibleLists = lists.filter(isWanted).toReversed()
      return respond(
        c,
        visibleLists.map((list) => toListResponse(c, list)),
      )
    })
    learner.post(path, async (c) => {
      // The user id comes from the session and follows the fields of the form, so the form can't
      // choose the owner.
      const list = addList(store, { ...(await readListFields(c)), user_id: signedInUser(c).id })
      return respond(c, toListResponse(c, list), 'Đã tạo danh sách học')
    })
    learner.post(`${path}/:slug`, async (c) => {
      // The arguments are evaluated from left to right: ownership is checked before the form is
      // read, so no picture is stored for a request that is refused.
      const list = lists.update(findOwnList(c).id, await readListFields(c))!
      return respond(c, toListResponse(c, list), 'Đã cập nhật danh sách học')
    })
    learner.delete(`${path}/:slug`, (c) => {
      lists.remove(findOwnList(c).id)
      return respond(c, null, 'Đã xóa danh sách học')
    })
    learner.post(`${path}/:slug/clone`, async (c) => {
      const { title } = await readBody(c)
      // Drops the id, because the copy needs its own. The path of the picture is carried over, so
      // the original and the copy refer to the same stored file.
      const { id: _, ...original } = findVisibleList(c)
      const copy = addList(store, {
        ...original,
        user_id: signedInUser(c).id,
        title: String(title || `${original.title} (bản sao)`),
        is_public: false,
      })
      // The copied items lose their ids as well and are numbered afresh: the orders 0, 2 and 5
      // become 0, 1 and 2.
      addItems(
        store,
        copy,
        listItems(store, findVisibleList(c)).map(({ id: __, ...item }) => item),
      )
      return respond(c, toListResponse(c, copy), 'Đã tạo bản sao')
    })

    learner.post(`${path}/:slug/items/add`, async (c) => {
      addItems(store, findOwnList(c), [await readItemFields(c)])
      return respond(c, null, 'Đã thêm mục')
    })
    learner.put(`${path}/:slug/items/:item{[0-9]+}/update`, async (c) => {
      const item = items.update(findOwnItem(c).id, await readItemFields(c))!
      return respond(c, toItemResponse(c, item), 'Đã cập nhật mục')
    })
    learner.delete(`${path}/:slug/items/:item{[0-9]+}/remove`, (c) => {
      items.remove(findOwnItem(c).id)
      return respond(c, null, 'Đã xóa mục')
    })
    learner.put(`${path}/:slug/items/reorder`, async (c) => {
      const list = findOwnList(c)
      const { items: positions = [] } = (await readBody(c)) as {
        items?: { id: number; order: number }[]
      }
      // Skips ids that belong to another list or don't exist, without an error. Items that the
      // request doesn't mention keep their order.
      for (const { id, order } of positions) {
        if (items.get(id)?.study_list_id === list.id) items.update(id, { order: Number(order) })
      }
      return respond(c, null, 'Đã sắp xếp')
    })
    learner.post(`${path}/:slug/items/add-from-favorites`, async (c) => {
      const { type, ids = [] } = (await readBody(c)) as { type?: string; ids?: number[] }
      // Every type other than "sentences", including a missing one, means vocabulary.
      const kind = type === 'sentences' ? 'sentence' : 'vocabulary'
      const user = signedInUser(c)
      // An empty or missing `ids` adds all favorites of this kind. The ids must be numbers, since
      // `includes` doesn't match "5" with 5. Favorites whose record no longer exists yield no
      // item, so the message counts only what was added.
      const newItems = favoriteIds(store, kind, user)
        .filter((id) => !ids.length || ids.includes(id))
        .flatMap((id) => createItemFrom[kind](store, id, user))
      addItems(store, findOwnList(c), newItems)
      return respond(c, null, `Đã thêm ${newItems.length} mục yêu thích`)
    })

    learner.post(`${path}/:slug/import/json`, async (c) =>
      importRows(c, await readJsonRows((await readBody(c)).file)),
    )
    learner.post(`${path}/:slug/import/excel`, async (c) => {
      // The same field holds either an uploaded file or text that the user pasted.
      const { file } = await readBody(c)
      return importRows(
        c,
        typeof file === 'string' ? parseTextRows(file) : await readSpreadsheet(file),
      )
    })
  },
}
