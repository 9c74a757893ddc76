import type { Feature } from '../http'
import { addResource } from '../resource'
import { topics } from '../seed/curriculum'
import { newSlug } from '../slugs'
import { vocabularies, vocabularyCategories } from './vocabulary'

export const categories: Feature = {
  name: 'vocabularyCategories',

  seed(store) {
    const table = vocabularyCategories(store)
    const names = [...topics.map(({ name, vi }) => [name, vi]), ['Idioms', 'Thành ngữ']]
    for (const [i, [name = '', vi = '']] of names.entries()) {
      table.insert({
        name,
        slug: newSlug(table, name),
        description: '',
        image: i < topics.length ? `images/topic-${i + 1}.webp` : null,
        order: i + 1,
        is_active: true,
        translations: { vi: { name: vi } },
      })
    }
  },

  routes({ admin }, store) {
    const table = vocabularyCategories(store)
    addResource(admin, '/vocabulary-categories', table, {
      hasOrderField: true,
      perPage: 15,
      search: ['name', 'slug', 'description'],
      searchParameter: 'keyword',
      filters: ['is_active'],
      required: ['name'],
      switches: ['is_active'],
      json: ['translations'],
      deriveFields: ({ name }, old) => (old ? {} : { slug: newSlug(table, name) }),
      toResponse: (category) => ({
        ...category,
        vocabularies: vocabularies(store)
          .filter((word) => word.categories?.includes(category.id))
          .map(({ id, word }) => ({ id, word })),
      }),
    })
  },
}
