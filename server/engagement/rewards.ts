/*
 * Gives administrators a list of rewards to manage, with statistics about their purchases, and
 * seeds the first few. The statistics are calculated from the same table that the resource
 * endpoints edit, so a changed price or status shows in the next request. The stored picture path
 * stays internal, and responses carry a URL instead.
 */
import type { Feature } from '../http'
import { fileUrl } from '../media'
import { addResource } from '../resource'
import type { Row } from '../store'

interface Reward extends Row {
  name: string
  description: string
  category: string
  price: number
  is_active: boolean
  metadata: unknown
  /** The path of the stored picture. */
  image_file: string | null
  purchase_count: number
}

const initialRewards: [
  name: string,
  description: string,
  category: string,
  price: number,
  bought: number,
][] = [
  ['Avatar phi hành gia', 'Một bộ đồ phi hành gia cho ảnh đại diện', 'avatar', 50, 12],
  ['Sticker trâu vui vẻ', 'Mười sticker trâu cho mọi tâm trạng', 'sticker', 20, 31],
  ['Pháo hoa', 'Pháo hoa khi hoàn thành bài học', 'effect', 80, 5],
  ['Giao diện hoàng hôn', 'Màu cam và tím cho buổi tối', 'theme', 120, 3],
]

export const rewards: Feature = {
  name: 'rewards',

  seed(store) {
    for (const [name, description, category, price, purchase_count] of initialRewards) {
      const row = { name, description, category, price, purchase_count, is_active: true }
      store.table<Reward>('rewards').insert({ ...row, metadata: null, image_file: null })
    }
  },

  routes({ admin }, store) {
    const table = store.table<Reward>('rewards')
    admin.get('/rewards/statistics/overview', (c) => {
      const all = table.all()
      // `toSorted` leaves `all` untouched. With an empty table `mostPurchased` is undefined and
      // the response has null. The seeded rewards give 51 purchases and a revenue of 600 + 620 +
      // 400 + 360 = 1980, at their current prices.
      const [mostPurchased] = all.toSorted((a, b) => b.purchase_count - a.purchase_count)
      return c.json({
        total_rewards: all.length,
        active_rewards: all.filter((row) => row.is_active).length,
        most_purchased_reward: mostPurchased ?? null,
        total_revenue: all.reduce((sum, row) => sum + row.price * row.purchase_count, 0),
        total_purchases: all.reduce((sum, row) => sum + row.purchase_count, 0),
      })
    })
    addResource(admin, '/rewards', table, {
      paging: 'pagination',
      perPage: 15,
      search: ['name', 'description'],
      filters: ['category', ['is_active', 'is_available']],
      required: ['name', 'description'],
      numbers: ['price'],
      switches: ['is_active'],
      json: ['metadata'],
      // A new reward starts with no purchases and no picture, so the sums above can count on a
      // number.
      defaults: () => ({ purchase_count: 0, image_file: null }),
      // Takes `image_file` out of the row, and repeats `is_active` under the name `is_available`.
      toResponse: ({ image_file, ...row }, c) => ({
        ...row,
        is_available: row.is_active,
        image_url: fileUrl(c, image_file),
      }),
    })
  },
}
