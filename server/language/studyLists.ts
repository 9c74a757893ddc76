import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import {
  type Body,
  type Feature,
  type Request,
  Refusal,
  readBody,
  idFromPath,
  malformedField,
  notFound,
  optionalTexts,
  requiredTexts,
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
import { showVocabulary, vocabularies } from './vocabulary'

/** The families, sizes and colours that its owner typed. */
interface Style {
  font: Partial<Record<'family' | 'size' | 'weight', string>>
  colors: Partial<Record<'text' | 'background', string>>
}

interface StudyList extends Row {
  user_id: number
  slug: string
  title: string
  description: string
  /** Stored path. */
  image: string | null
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
  /** Stored paths; a picture can also be an address from elsewhere. */
  image: string | null
  audio: string | null
  style: Style | null
  order: number
}

const studyListsOf = (store: Store): Table<StudyList> => store.table('study_lists')
const studyListItems = (store: Store): Table<StudyListItem> => store.table('study_list_items')

const itemsOf = (store: Store, { id }: StudyList) =>
  sortByOrder(studyListItems(store).filter((item) => item.study_list_id === id))

function addItems(store: Store, list: StudyList, items: Partial<StudyListItem>[]) {
  const place = 1 + Math.max(-1, ...itemsOf(store, list).map(({ order }) => order))
  for (const [i, item] of items.entries()) {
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
      order: place + i,
    })
  }
}

function addList(store: Store, fields: Partial<StudyList> & { user_id: number; title: string }) {
  return studyListsOf(store).insert({
    description: '',
    image: null,
    is_public: false,
    style: null,
    ...fields,
    slug: newSlug(studyListsOf(store), fields.title, ['public']),
    created_at: new Date().toISOString(),
  })
}

/** What a word or a sentence of the language bank becomes in a list. */
const itemFrom = {
  vocabulary(store: Store, id: number, user: User): Partial<StudyListItem>[] {
    const word = showVocabulary(store, id, user)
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
    return [{ name, ipa, meaning: translations?.name || sentence.translate_vn, image, audio }]
  },
}

/** Each line is "word | meaning | transcription | level". */
function rowsOfText(text: string) {
  const lines = text.split('\n').filter((line) => line.trim())
  if (!lines.length) throw new Refusal(422, 'Không có dòng nào để nhập')
  checkRowCount(lines)
  return lines.map((line) => {
    const [name = '', meaning = '', ipa = ''] = line.split('|').map((part) => part.trim())
    return { name, meaning, ipa }
  })
}

/** Everybody who sees a public list gets its style, so nothing else is kept with it. */
function styleIn({ style }: Body): Style | null {
  if (!style) return null
  if (typeof style !== 'object') throw malformedField('style')
  const { font, colors } = style as Record<string, Body | null | undefined>
  return {
    font: optionalTexts(font ?? {}, 'family', 'size', 'weight'),
    colors: optionalTexts(colors ?? {}, 'text', 'background'),
  }
}

const answer = (c: Request, data: unknown, message = '') => c.json({ success: true, message, data })

export const studyLists: Feature = {
  name: 'study-lists',

  seed(store) {
    const [learner, admin] = users(store).all() as [User, User]
    for (const [i, user] of [admin, learner, admin].entries()) {
      const list = addList(store, {
        user_id: user.id,
        title: `Từ vựng: ${topics[i]!.vi}`,
        description: `${topics[i]!.name} – những từ đầu tiên`,
        is_public: true,
      })
      const words = vocabularies(store).filter((word) => word.topic_id === i + 1)
      addItems(
        store,
        list,
        words.flatMap(({ id }) => itemFrom.vocabulary(store, id, user)),
      )
    }
  },

  routes({ open, learner }, store) {
    const lists = studyListsOf(store)
    const items = studyListItems(store)
    users(store).owns(lists, 'user_id')
    lists.owns(items, 'study_list_id')
    const path = '/studio/study-lists'

    const showCard = (c: Request, list: StudyList) => {
      const image = fileUrl(c, list.image)
      const { name } = users(store).get(list.user_id)!
      return {
        ...list,
        image,
        avatar: image,
        items_count: itemsOf(store, list).length,
        user: { name },
      }
    }
    const showItem = (c: Request, item: StudyListItem) => ({
      ...item,
      image: fileUrl(c, item.image),
    })

    const visibleList = (c: Request) => {
      const list = lists.find(({ slug }) => slug === c.req.param('slug'))
      if (!list || (!list.is_public && list.user_id !== c.get('user')?.id)) {
        throw notFound('Không tìm thấy danh sách học')
      }
      return list
    }
    const ownList = (c: Request) => {
      const list = visibleList(c)
      if (list.user_id !== signedInUser(c).id) {
        throw new Refusal(403, 'Bạn không có quyền thay đổi danh sách này')
      }
      return list
    }
    const ownItem = (c: Request) => {
      const { id } = ownList(c)
      const item = items.get(idFromPath(c, 'item'))
      if (item?.study_list_id !== id) throw notFound()
      return item
    }

    async function sentList(c: Request) {
      const body = await readBody(c)
      const { title } = requiredTexts(body, 'title')
      const { description = '' } = optionalTexts(body, 'description')
      const { is_public, image } = body
      return {
        title,
        description,
        is_public: isTrue(is_public),
        style: styleIn(body),
        // Without a new picture the old one stays.
        ...(image instanceof File && { image: await storeFile(image, 'study-lists') }),
      }
    }

    async function sentItem(c: Request) {
      const body = await readBody(c)
      const { name, meaning } = requiredTexts(body, 'name', 'meaning')
      const {
        ipa = '',
        note = '',
        image = null,
        audio = null,
      } = optionalTexts(body, 'ipa', 'note', 'image', 'audio')
      return {
        name,
        meaning,
        ipa,
        note,
        image: await storeDataUrl(image && pathFromUrl(c, image), 'study-lists'),
        audio: await storeDataUrl(audio, 'study-lists'),
        style: styleIn(body),
      }
    }

    function importRows(c: Request, rows: Record<string, string>[]) {
      const isWhole = ({ name, meaning }: Record<string, string>) => name && meaning
      const good = rows.filter(isWhole)
      const errors = rows.flatMap((row, i) =>
        isWhole(row) ? [] : `Mục ${i + 1}: thiếu từ hoặc nghĩa`,
      )
      addItems(
        store,
        ownList(c),
        good.map(({ name, ipa = '', meaning, note = '' }) => ({ name, ipa, meaning, note })),
      )
      return answer(
        c,
        { imported_count: good.length, skipped_count: errors.length, errors },
        `Đã nhập ${good.length} mục`,
      )
    }

    open.get(`${path}/public`, (c) => {
      const found = lists.filter((list) => list.is_public).toReversed()
      const limit = Number(c.req.query('limit')) || 20
      return answer(
        c,
        found.slice(0, limit).map((list) => showCard(c, list)),
      )
    })
    open.get(`${path}/:slug`, (c) => {
      const list = visibleList(c)
      return answer(c, {
        ...showCard(c, list),
        can_edit: list.user_id === c.get('user')?.id,
        items: itemsOf(store, list).map((item) => showItem(c, item)),
      })
    })

    learner.get(path, (c) => {
      const isWanted = ({ user_id, is_public }: StudyList) =>
        user_id === signedInUser(c).id || (is_public && isTrue(c.req.query('include_public')))
      const found = lists.filter(isWanted).toReversed()
      return answer(
        c,
        found.map((list) => showCard(c, list)),
      )
    })
    learner.post(path, async (c) => {
      const list = addList(store, { ...(await sentList(c)), user_id: signedInUser(c).id })
      return answer(c, showCard(c, list), 'Đã tạo danh sách học')
    })
    learner.post(`${path}/:slug`, async (c) => {
      const list = lists.update(ownList(c).id, await sentList(c))!
      return answer(c, showCard(c, list), 'Đã cập nhật danh sách học')
    })
    learner.delete(`${path}/:slug`, (c) => {
      lists.remove(ownList(c).id)
      return answer(c, null, 'Đã xóa danh sách học')
    })
    learner.post(`${path}/:slug/clone`, async (c) => {
      const { title } = await readBody(c)
      const { id: _, ...original } = visibleList(c)
      const copy = addList(store, {
        ...original,
        user_id: signedInUser(c).id,
        title: String(title || `${original.title} (bản sao)`),
        is_public: false,
      })
      addItems(
        store,
        copy,
        itemsOf(store, visibleList(c)).map(({ id: __, ...item }) => item),
      )
      return answer(c, showCard(c, copy), 'Đã tạo bản sao')
    })

    learner.post(`${path}/:slug/items/add`, async (c) => {
      addItems(store, ownList(c), [await sentItem(c)])
      return answer(c, null, 'Đã thêm mục')
    })
    learner.put(`${path}/:slug/items/:item{[0-9]+}/update`, async (c) => {
      const item = items.update(ownItem(c).id, await sentItem(c))!
      return answer(c, showItem(c, item), 'Đã cập nhật mục')
    })
    learner.delete(`${path}/:slug/items/:item{[0-9]+}/remove`, (c) => {
      items.remove(ownItem(c).id)
      return answer(c, null, 'Đã xóa mục')
    })
    learner.put(`${path}/:slug/items/reorder`, async (c) => {
      const list = ownList(c)
      const { items: places = [] } = (await readBody(c)) as {
        items?: { id: number; order: number }[]
      }
      for (const { id, order } of places) {
        if (items.get(id)?.study_list_id === list.id) items.update(id, { order: Number(order) })
      }
      return answer(c, null, 'Đã sắp xếp')
    })
    learner.post(`${path}/:slug/items/add-from-favorites`, async (c) => {
      const { type, ids = [] } = (await readBody(c)) as { type?: string; ids?: number[] }
      const kind = type === 'sentences' ? 'sentence' : 'vocabulary'
      const user = signedInUser(c)
      const added = favoriteIds(store, kind, user)
        .filter((id) => !ids.length || ids.includes(id))
        .flatMap((id) => itemFrom[kind](store, id, user))
      addItems(store, ownList(c), added)
      return answer(c, null, `Đã thêm ${added.length} mục yêu thích`)
    })

    learner.post(`${path}/:slug/import/json`, async (c) =>
      importRows(c, await readJsonRows((await readBody(c)).file)),
    )
    learner.post(`${path}/:slug/import/excel`, async (c) => {
      const { file } = await readBody(c)
      return importRows(
        c,
        typeof file === 'string' ? rowsOfText(file) : await readSpreadsheet(file),
      )
    })
  },
}
