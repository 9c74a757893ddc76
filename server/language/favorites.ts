import type { User } from '../accounts/records'
import { type Api, type Context, readBody, idFromPath, notFound, signedInUser } from '../http'
import { type ListRules, paginateRows } from '../lists'
import { fileUrl } from '../media'
import type { Row, Store, Table } from '../store'
import { type ItemKind, dueForReview } from './reviews'

interface Favorite extends Row {
  user_id: number
  /** The id of the word or sentence. */
  of: number
  note: string | null
  created_at: string
}

const favorites = (store: Store, kind: ItemKind): Table<Favorite> => store.table(`favorite_${kind}`)

const findFavorite = (store: Store, kind: ItemKind, user: User, id: unknown) =>
  favorites(store, kind).find((row) => row.user_id === user.id && row.of === Number(id))

export const isFavorite = (store: Store, kind: ItemKind, user: User, id: number) =>
  Boolean(findFavorite(store, kind, user, id))

/** Returns the ids of a learner's favorite words or sentences, the oldest favorite first. */
export const favoriteIds = (store: Store, kind: ItemKind, user: User) =>
  favorites(store, kind)
    .all()
    .flatMap((row) => (row.user_id === user.id ? row.of : []))

/** Adds the endpoints for favorite words or sentences. `toResponse` returns the word or sentence with this id. */
export function addFavoriteEndpoints<Item extends Row>(
  api: Api,
  store: Store,
  {
    kind,
    table,
    path,
    search,
    toResponse,
  }: {
    kind: ItemKind
    table: Table<Item>
    path: string
    search: ListRules<Item>['search']
    toResponse: (id: number, user: User) => { image: string | null } | null
  },
) {
  table.owns(favorites(store, kind), 'of')
  const idName = `${kind}_id`
  const findOwnFavorite = (c: Context, id: unknown) =>
    findFavorite(store, kind, signedInUser(c), id)
  const ownFavorites = (user: User) =>
    favorites(store, kind).filter((row) => row.user_id === user.id)
  const toFavoriteResponse = (c: Context, { of, ...favorite }: Favorite) => {
    const item = toResponse(of, signedInUser(c))
    return {
      ...favorite,
      [idName]: of,
      [kind]: item && { ...item, image_url: fileUrl(c, item.image) },
      is_favorite: true,
    }
  }

  api.get(path, (c) => {
    const items = ownFavorites(signedInUser(c)).flatMap(({ of }) => table.get(of) ?? [])
    const { data, meta } = paginateRows(c, items, { search, perPage: items.length || 1 })
    return c.json({
      data: data.map(({ id }) => toFavoriteResponse(c, findOwnFavorite(c, id)!)),
      meta,
    })
  })

  api.post(path, async (c) => {
    const { [idName]: id, note = null } = await readBody(c)
    const user = signedInUser(c)
    if (!toResponse(Number(id), user)) throw notFound()
    if (!findOwnFavorite(c, id)) {
      favorites(store, kind).insert({
        user_id: user.id,
        of: Number(id),
        note: note as string | null,
        created_at: new Date().toISOString(),
      })
    }
    return c.json({ message: 'Đã thêm vào yêu thích' }, 201)
  })

  api.delete(path, async (c) => {
    const favorite = findOwnFavorite(c, (await readBody(c))[idName])
    if (favorite) favorites(store, kind).remove(favorite.id)
    return c.json({ message: 'Đã bỏ yêu thích' })
  })

  api.get(`${path}/review/list`, (c) => {
    const user = signedInUser(c)
    const due = dueForReview(store, kind, user.id, favoriteIds(store, kind, user))
    const data = due.slice(0, Number(c.req.query('limit')) || 10)
    return c.json({ data: data.map((id) => toFavoriteResponse(c, findOwnFavorite(c, id)!)) })
  })

  api.get(`${path}/:id/check`, (c) =>
    c.json({ is_favorite: Boolean(findOwnFavorite(c, idFromPath(c))) }),
  )
}
