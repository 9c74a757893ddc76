/*
 * Serves the admin side of a blog: categories and posts in two store tables, their list, save and
 * bulk routes, post generation from course topics, and statistics. Posts point to categories
 * through category_id, while counts, picture URLs, plain text and reading time are worked out for
 * each response and not stored. Slugs are checked before a record is saved, and a category that
 * still has posts can't be deleted. The seed fills categories before posts, because the initial
 * posts refer to categories by number.
 */
import { html } from 'hono/html'
import { courseTables } from '../courses/courses'
import { initialContentIdOf } from '../courses/lessonContent'
import { vietnameseDay } from '../days'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  invalidFieldsError,
  signedInUser,
} from '../http'
import { markAsGenerated } from '../language/generated'
import { vocabularies } from '../language/vocabulary'
import { isTrue, paginateRows } from '../lists'
import { fileUrl } from '../media'
import { addResource } from '../resource'
import { newSlug } from '../slugs'
import type { Fields, Row, Store, Table } from '../store'

/**
 * Both tables share these fields, so checkSlug can work on either one.
 */
interface RecordWithSlug extends Row {
  slug: string
  created_at: string
}

interface Category extends RecordWithSlug {
  name: string
  description?: string
  /** The path of the stored picture. */
  image?: string | null
  is_active: boolean
  sort_order: number
}

interface Post extends RecordWithSlug {
  title: string
  excerpt?: string
  content: string
  /** The path of the stored picture. */
  featured_image?: string | null
  status: string
  is_featured: boolean
  category_id: number | null
  author: { name: string }
  views_count: number
  published_at: string | null
}

const blogTables = (store: Store) => ({
  categories: store.table<Category>('blog_categories'),
  posts: store.table<Post>('blog_posts'),
})

/** Refuses a slug that another record has: pages find their record by its slug. */
function checkSlug<T extends RecordWithSlug>(table: Table<T>, { id, slug }: T) {
  // Comparing ids lets a record keep its own slug when it is edited; a match counts only if it
  // belongs to another record.
  if (table.find((other) => other.slug === slug && other.id !== id)) {
    throw invalidFieldsError({ slug: ['Slug đã được sử dụng'] })
  }
}

const toPictureObject = (c: Context, path: string | null | undefined) =>
  path ? { url: fileUrl(c, path) } : null

/**
 * removeMarkup decodes these signs after it has removed the tags. In the other order, the visible
 * text "&lt;b&gt;" would turn into "<b>" and vanish as a tag. One pass handles all four names, so
 * "&amp;lt;" becomes the text "&lt;" and isn't decoded again.
 */
const escapedSigns: Record<string, string> = { amp: '&', lt: '<', gt: '>', nbsp: ' ' }

/** Returns the text that readers see. */
const removeMarkup = (content: string) =>
  content
    .replace(/<(br|\/(p|li|h\d|pre|blockquote))\b[^<>]*>/g, ' ') // ends a line
    .replace(/<[^<>]*>/g, '')
    .replace(/&(amp|lt|gt|nbsp);/g, (_, name) => escapedSigns[name]!)
    .replace(/\s+/g, ' ')

/**
 * Assumes 200 words a minute and rounds up: 150 words give 1 and 250 words give 2. Empty content
 * still gives 1, because splitting an empty string returns one piece.
 */
const minutesToRead = (content: string) => Math.ceil(removeMarkup(content).split(' ').length / 200)

/**
 * Sorts a copy, so the caller's rows keep their order. The sort is stable, so the earliest of
 * several equal rows wins. Without rows the result is undefined, and JSON then leaves the field
 * out.
 */
const findHighest = <T>(rows: T[], valueOf: (row: T) => number) =>
  rows.toSorted((a, b) => valueOf(b) - valueOf(a))[0]

const initialCategories = ['Ngữ pháp', 'Từ vựng', 'Mẹo học']

/**
 * The number is stored as category_id without any lookup, so it must equal the id that the store
 * gives to the category: 1 for "Ngữ pháp", 2 for "Từ vựng", 3 for "Mẹo học".
 */
const initialPosts: [title: string, category: number, status: string, content: string][] = [
  [
    'Thì hiện tại đơn trong năm phút',
    1,
    'published',
    '<h2>Khi nào dùng</h2><ul><li>Thói quen: <strong>I drink tea every morning.</strong></li><li>Sự thật: <strong>Water boils at 100°C.</strong></li></ul><p>Đừng quên thêm <em>s</em> sau he, she và it.</p>',
  ],
  [
    'Học mười từ mới mỗi ngày',
    2,
    'published',
    '<p>Mười từ một ngày là ba trăm từ một tháng. Hãy đọc to, viết lại và ôn vào ngày hôm sau.</p>',
  ],
  ['Nghe tiếng Anh khi nấu ăn', 3, 'draft', '<p>Chọn một câu chuyện ngắn và nghe hai lần.</p>'],
]

export const blog: Feature = {
  name: 'blog',

  seed(store) {
    const { categories, posts } = blogTables(store)
    const created_at = new Date().toISOString()
    // Positions start at 0 but sort_order starts at 1. newSlug gets the table, and each category
    // is inserted before the next slug is made.
    for (const [i, name] of initialCategories.entries()) {
      categories.insert({
        name,
        slug: newSlug(categories, name),
        is_active: true,
        sort_order: i + 1,
        created_at,
      })
    }
    // View counts fall with the position: three posts get 36, 24 and 12. The first post is the
    // featured one, and a draft gets no publication day.
    for (const [i, [title, category_id, status, content]] of initialPosts.entries()) {
      posts.insert({
        title,
        slug: newSlug(posts, title),
        content,
        status,
        is_featured: i === 0,
        category_id,
        author: { name: 'Ovelta' },
        views_count: (initialPosts.length - i) * 12,
        published_at: status === 'published' ? vietnameseDay() : null,
        created_at,
      })
    }
  },

  routes({ admin }, store) {
    const { categories, posts } = blogTables(store)

    const postsIn = ({ id }: Category) => posts.filter((post) => post.category_id === id)
    // Both counts are taken from the posts on each call, so they need no upkeep when posts change.
    // posts_count includes drafts and archived posts; active_posts_count has published ones only.
    const toCategoryResponse = (category: Category, c: Context) => ({
      ...category,
      image: toPictureObject(c, category.image),
      posts_count: postsIn(category).length,
      active_posts_count: postsIn(category).filter(({ status }) => status === 'published').length,
    })
    // Takes category_id out of the post and sends a small category object in its place. A post
    // with a null category_id is looked up under 0.
    const toPostResponse = ({ category_id, ...post }: Post, c: Context) => {
      const category = categories.get(category_id ?? 0)
      return {
        ...post,
        featured_image: toPictureObject(c, post.featured_image),
        category: category && { id: category.id, name: category.name },
        reading_time: minutesToRead(post.content),
      }
    }
    // Serves both single and bulk deletion. Without it, posts could keep the id of a category that
    // is gone. A post of any status blocks the deletion.
    const refuseIfUsed = (category: Category) => {
      if (postsIn(category).length) {
        throw new Refusal(400, `Danh mục "${category.name}" đang có bài viết`)
      }
    }

    /** Returns the records with these ids and skips deleted ones. */
    const findByIds = <T extends Row>(table: Table<T>, ids: unknown) =>
      (ids as number[]).flatMap((id) => table.get(id) ?? [])
    const respondSaved = (c: Context) => c.json({ message: 'Đã lưu' })

    // Hono tries handlers in the order of registration, so this list comes before whatever
    // addResource registers for the same path further down.
    admin.get('/blog/categories', (c) => {
      const rows = categories.all().map((category) => toCategoryResponse(category, c))
      const { data, meta } = paginateRows(c, rows, {
        search: ['name'],
        filters: [['is_active', 'active']],
        perPage: 15,
      })
      // Here the paging fields stand next to data, while the posts list below nests them one level
      // deeper, inside data. Clients depend on this difference.
      return c.json({ data, ...meta })
    })
    admin.post('/blog/categories/update-sort-order', async (c) => {
      const { categories: sentCategories } = (await readBody(c)) as { categories: Category[] }
      // Writes sort_order alone, so other fields sent with a category have no effect.
      for (const { id, sort_order } of sentCategories) categories.update(id, { sort_order })
      return respondSaved(c)
    })
    admin.post('/blog/categories/bulk-update-status', async (c) => {
      const { category_ids, is_active } = await readBody(c)
      for (const { id } of findByIds(categories, category_ids)) {
        categories.update(id, { is_active: isTrue(is_active) })
      }
      return respondSaved(c)
    })
    admin.post('/blog/categories/bulk-delete', async (c) => {
      const { category_ids } = await readBody(c)
      const removedCategories = findByIds(categories, category_ids)
      // Checks every category before the first removal. If one of three is in use, the request is
      // refused and all three stay.
      removedCategories.forEach(refuseIfUsed)
      for (const { id } of removedCategories) categories.remove(id)
      return respondSaved(c)
    })
    addResource(admin, '/blog/categories', categories, {
      required: ['name', 'slug'],
      numbers: ['sort_order'],
      switches: ['is_active'],
      defaults: () => ({ is_active: true, sort_order: 0 }),
      // Runs the slug check before the record is saved and adds no fields of its own, hence the
      // empty object.
      deriveFields(category) {
        checkSlug(categories, category)
        return {}
      },
      toResponse: toCategoryResponse,
      beforeDelete: refuseIfUsed,
    })

    admin.get('/blog/posts', (c) => {
      // Adds two fields that exist just for paginateRows. The text without markup lets a search
      // for "strong" find the word but not the tag.
      const rows = posts.all().map((post) => ({
        ...post,
        popular: post.views_count,
        text: removeMarkup(post.content),
      }))
      const { data, meta } = paginateRows(c, rows, {
        search: ['title', 'excerpt', 'text'],
        filters: ['status', 'category_id', ['is_featured', 'featured']],
        perPage: 15,
      })
      // Reads the posts of this page again by id, so that the helper fields popular and text don't
      // reach the response. Nothing is awaited in between, so each id is still in the table.
      const shownPosts = data.map(({ id }) => toPostResponse(posts.get(id)!, c))
      return c.json({ data: { data: shownPosts, ...meta } })
    })
    // Keeps a day that is already set, whatever the status. A post published on 2026-03-01,
    // archived and then published again still shows 2026-03-01. A post without a day gets today's
    // when its status is published, otherwise null.
    const publicationDay = ({ status, published_at }: Post) =>
      published_at || (status === 'published' ? vietnameseDay() : null)
    admin.post('/blog/posts/bulk-update-status', async (c) => {
      const { post_ids, status } = (await readBody(c)) as { post_ids: number[]; status: string }
      for (const post of findByIds(posts, post_ids)) {
        // The new status is merged into the post first, because publicationDay must judge by the
        // status being set and not by the stored one.
        posts.update(post.id, { status, published_at: publicationDay({ ...post, status }) })
      }
      return respondSaved(c)
    })
    admin.post('/blog/posts/bulk-delete', async (c) => {
      const { post_ids } = await readBody(c)
      for (const { id } of findByIds(posts, post_ids)) posts.remove(id)
      return respondSaved(c)
    })
    // Shared by the form's defaults and the generated posts, so both start as drafts that aren't
    // featured and have no views.
    const newPost = () => ({ status: 'draft', is_featured: false, views_count: 0 })
    addResource(admin, '/blog/posts', posts, {
      required: ['title', 'slug', 'content', 'category_id'],
      numbers: ['category_id'],
      switches: ['is_featured'],
      defaults: newPost,
      // On an edit the first author stays, even if another admin saves the post. The signed-in
      // user becomes the author only if there is no earlier author to keep.
      deriveFields(post, old, c) {
        checkSlug(posts, post)
        return {
          published_at: publicationDay(post),
          author: old?.author ?? { name: signedInUser(c).name },
        }
      },
      toResponse: toPostResponse,
    })

    admin.post('/blog/posts/generate/from-topics', async (c) => {
      const { use_ai, all, topic_id } = await readBody(c)
      // A true "all" selects every topic and makes topic_id irrelevant. Otherwise the id is
      // compared without conversion, so the string "3" doesn't match the number 3.
      const topics = courseTables(store).topics.filter(({ id }) => isTrue(all) || id === topic_id)
      // One request creates at most ten posts, and each lists at most ten words. Posts are
      // inserted one at a time, so newSlug sees the slugs of those made earlier in the loop.
      for (const { id, name } of topics.slice(0, 10)) {
        // Words don't hold the course topic's id itself but the one that initialContentIdOf
        // derives from it, so comparing with the plain id would select the wrong words.
        const words = vocabularies(store).filter((word) => word.topic_id === initialContentIdOf(id))
        // The html tag escapes each word, and the finished items go into the outer template
        // without being escaped a second time.
        const items = words.slice(0, 10).map(({ word }) => html`<li>${word}</li>`)
        // The mark goes into the title, and so into the slug; the heading in the content keeps the
        // plain topic name.
        const title = isTrue(use_ai) ? markAsGenerated(name) : name
        // The post goes to the first active category in table order, or to none if all are
        // inactive. String turns the html result into plain text for the store.
        posts.insert({
          ...newPost(),
          title,
          slug: newSlug(posts, title),
          content: String(
            html`<h2>${name}</h2>
              <p>Những từ nên biết về chủ đề này:</p>
              <ul>
                ${items}
              </ul>`,
          ),
          category_id: categories.find(({ is_active }) => is_active)?.id ?? null,
          author: { name: signedInUser(c).name },
          published_at: null,
          created_at: new Date().toISOString(),
        } satisfies Fields<Post>)
      }
      return c.json({ message: 'Đang tạo bài viết' }, 202)
    })

    admin.get('/blog/reports/statistics/categories', (c) => {
      // Reuses the list's response rows, because the statistics need the post counts that
      // toCategoryResponse adds. The most popular category is the one with the most published
      // posts, not the most views.
      const rows = categories.all().map((category) => toCategoryResponse(category, c))
      const active = rows.filter(({ is_active }) => is_active).length
      const used = rows.filter(({ posts_count }) => posts_count).length
      return c.json({
        total_categories: rows.length,
        active_categories: active,
        inactive_categories: rows.length - active,
        categories_with_posts: used,
        empty_categories: rows.length - used,
        most_popular_category: findHighest(rows, (row) => row.active_posts_count),
      })
    })
    admin.get('/blog/reports/statistics/posts', (c) => {
      const rows = posts.all()
      const count = (test: (post: Post) => boolean) => rows.filter(test).length
      // The first seven characters are year and month, such as "2026-03". Each created_at also
      // goes through vietnameseDay before the comparison, so both sides use the same calendar even
      // where the UTC date still lies in the previous month.
      const month = vietnameseDay().slice(0, 7)
      return c.json({
        total_posts: rows.length,
        published_posts: count(({ status }) => status === 'published'),
        draft_posts: count(({ status }) => status === 'draft'),
        archived_posts: count(({ status }) => status === 'archived'),
        featured_posts: count(({ is_featured }) => is_featured),
        posts_this_month: count(({ created_at }) => vietnameseDay(created_at).startsWith(month)),
        total_views: rows.reduce((sum, { views_count }) => sum + views_count, 0),
        most_viewed_post: findHighest(rows, ({ views_count }) => views_count),
        recent_posts: rows
          .toReversed()
          .slice(0, 5)
          .map((post) => toPostResponse(post, c)),
      })
    })
  },
}
