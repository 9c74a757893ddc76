import { type Feature, idOf, notFound } from '../http'
import type { Row, Store, Table } from '../store'

export interface AffiliateLink extends Row {
  title: string
  url: string
  image_url: string
  description: string
  provider: string
  category: string
  position: number | null
  is_active: boolean
  /** The last day on which it shows. */
  expired_at: string | null
  click_count: number
  created_at: string
  updated_at: string
}

export const affiliateLinks = (store: Store): Table<AffiliateLink> => store.table('affiliates')

/** Whether learners see it. */
export const isInForce = ({ is_active, expired_at }: AffiliateLink) =>
  is_active && (!expired_at || expired_at.slice(0, 10) >= new Date().toISOString().slice(0, 10))

const firstLinks: [title: string, url: string, description: string, category: string][] = [
  ['Sổ tay từ vựng bỏ túi', 'https://example.com/notebook', 'Ghi lại từ mới ở bất cứ đâu', 'Sách'],
  ['Tai nghe luyện nghe', 'https://example.com/headphones', 'Nghe rõ từng âm', 'Thiết bị'],
  ['Vé xem phim phụ đề tiếng Anh', 'https://example.com/cinema', '', 'Giải trí'],
]

export const affiliates: Feature = {
  name: 'affiliates',

  seed(store) {
    const created_at = new Date().toISOString()
    for (const [i, [title, url, description, category]] of firstLinks.entries()) {
      affiliateLinks(store).insert({
        title,
        url,
        description,
        category,
        image_url: '',
        provider: 'Example',
        position: i + 1,
        is_active: true,
        expired_at: null,
        click_count: 0,
        created_at,
        updated_at: created_at,
      })
    }
  },

  routes({ open }, store) {
    const links = affiliateLinks(store)

    open.get('/affiliates/link/public', (c) => {
      const { category, limit } = c.req.query()
      const shown = links.filter(
        (link) => isInForce(link) && (!category || link.category === category),
      )
      return c.json({
        data: shown
          .toSorted((a, b) => (a.position ?? Infinity) - (b.position ?? Infinity) || a.id - b.id)
          .slice(0, Number(limit) || undefined)
          .map(({ id, title, url, description, image_url, category }) => ({
            id,
            title,
            url,
            description,
            image_url,
            category,
          })),
      })
    })

    open.post('/affiliates/:id/click', (c) => {
      const link = links.get(idOf(c))
      if (!link) throw notFound()
      links.update(link.id, { click_count: link.click_count + 1 })
      return c.json({ message: 'Đã ghi nhận' })
    })
  },
}
