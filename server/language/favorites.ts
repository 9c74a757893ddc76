import type { User } from '../accounts/accounts'
import { type Api, type Request, bodyOf, idOf, notFound, userOf } from '../http'
import type { Row, Store, Table } from '../store'

interface Favorite extends Row {
  user_id: number
  /** The id of the word or sentence. */
  of: number
  note: string | null
  created_at: string
}

type Kind = 'vocabulary' | 'sentence'

const favorites = (store: Store, kind: Kind): Table<Favorite> => store.table(`favorite_${kind}`)

const findFavorite = (store: Store, kind: Kind, user: User, id: unknown) =>
  favorites(store, kind).find((row) => row.user_id === user.id && row.of === Number(id))

export const isFavorite = (store: Store, kind: Kind, user: User, id: number) =>
  Boolean(findFavorite(store, kind, user, id))

/** What learners do with their favorites of one kind; `show` gives a record as they see it. */
export function favoriteRoutes(
  api: Api,
  store: Store,
  {
    kind,
    table,
    path,
    show,
  }: {
    kind: Kind
    table: Pick<Table<Row>, 'owns'>
    path: string
    show: (id: number, user: User) => object | null
  },
) {
  table.owns(favorites(store, kind), 'of')
  const idName = `${kind}_id`
  const find = (c: Request, id: unknown) => findFavorite(store, kind, userOf(c), id)

  api.post(path, async (c) => {
    const { [idName]: id, note = null } = await bodyOf(c)
    const user = userOf(c)
    if (!show(Number(id), user)) throw notFound()
    if (!find(c, id)) {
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
    const favorite = find(c, (await bodyOf(c))[idName])
    if (favorite) favorites(store, kind).remove(favorite.id)
    return c.json({ message: 'Đã bỏ yêu thích' })
  })

  api.get(`${path}/review/list`, (c) => {
    const user = userOf(c)
    const own = favorites(store, kind).filter((row) => row.user_id === user.id)
    const data = own.slice(0, Number(c.req.query('limit')) || 10).map(({ of, ...favorite }) => ({
      ...favorite,
      [idName]: of,
      [kind]: show(of, user),
    }))
    return c.json({ data })
  })

  api.get(`${path}/:id/check`, (c) => c.json({ is_favorite: Boolean(find(c, idOf(c))) }))
}
