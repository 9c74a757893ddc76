/*
 * Manages the email templates that campaigns take their text from. Campaigns refer to a template
 * by its slug, so the slug is fixed at creation and a template in use can't be deleted.
 * Placeholders such as {{name}} are read from subject and content by one function, which serves
 * the seed, the responses and a preview route.
 */
import { users } from '../accounts/accounts'
import {
  type Feature,
  Refusal,
  readBody,
  invalidFieldsError,
  signedInUser,
  rowFromPath,
} from '../http'
import { addResource } from '../resource'
import { newSlug } from '../slugs'
import {
  type EmailTemplate,
  campaignRecords,
  createCopyFields,
  templateRecords,
} from './emailRecords'

/**
 * Returns each placeholder name once, in order of first appearance: "{{name}}, {{ date }},
 * {{name}}" gives name and date. Names may have ASCII letters, digits, "_", "." and "-", so
 * {{tên}} isn't recognised.
 */
const extractVariables = (text: string) => [
  ...new Set([...text.matchAll(/\{\{\s*([\w.-]+)\s*\}\}/g)].map(([, name]) => name!)),
]

const relativeTime = new Intl.RelativeTimeFormat('vi', { numeric: 'auto' })
/**
 * Must stay ordered from longest to shortest, because formatAge takes the first unit that fits.
 */
const units = [
  ['day', 86_400_000],
  ['hour', 3_600_000],
  ['minute', 60_000],
] as const

/**
 * An age of 90 minutes is less than a day but more than an hour, so it is given as one hour ago,
 * rounded down. Below one minute no unit fits, and the fallback gives zero minutes.
 */
function formatAge(time: string) {
  const age = Date.now() - Date.parse(time)
  const [unit, unitLength] = units.find((candidate) => age >= candidate[1]) ?? units[2]
  return relativeTime.format(-Math.floor(age / unitLength), unit)
}

const initialTemplates = [
  ['Chào mừng học viên', 'Chào mừng {{name}}!', '<p>Bài học đầu tiên đang chờ {{name}}.</p>'],
  ['Nhắc lịch học', '{{name}} ơi, học tiếp nhé', '<p>Chuỗi {{streak}} ngày của bạn sắp dừng.</p>'],
  ['Ưu đãi tháng', 'Giảm {{discount}} cho gói năm', '<p>Chào {{name}}, ưu đãi đến {{date}}.</p>'],
] as const

export const emailTemplates: Feature = {
  name: 'emailTemplates',

  seed(store) {
    const table = templateRecords(store)
    const created_at = new Date().toISOString()
    // The first two templates start active and the third inactive. Their creator is the first
    // admin found, so an admin account must exist before this runs.
    for (const [i, [name, subject, content]] of initialTemplates.entries()) {
      table.insert({
        name,
        slug: newSlug(table, name),
        subject,
        content,
        variables: extractVariables(`${subject}\n${content}`),
        is_active: i < 2,
        created_by: users(store).find(({ role }) => role === 'admin')!.id,
        created_at,
        updated_at: created_at,
      })
    }
  },

  routes({ admin }, store) {
    const table = templateRecords(store)
    const path = '/email-templates'
    // Counts by slug, the one link from a campaign to its template. Campaigns of any state count,
    // including sent ones.
    const countCampaigns = ({ slug }: EmailTemplate) =>
      campaignRecords(store).filter(({ template }) => template === slug).length
    // extracted_variables is worked out from the current text each time, next to the stored
    // variables field. The creator's name is left out of the JSON if that user no longer exists.
    const toResponse = (template: EmailTemplate) => ({
      ...template,
      extracted_variables: extractVariables(`${template.subject}\n${template.content}`),
      campaigns_count: countCampaigns(template),
      creator: { name: users(store).get(template.created_by)?.name },
      created_at_human: formatAge(template.created_at),
    })
    const activeTemplates = () => table.filter(({ is_active }) => is_active)

    admin.get(`${path}/stats`, (c) => {
      const total = table.all().length
      const { length } = activeTemplates()
      return c.json({ data: { total, active: length, inactive: total - length } })
    })
    admin.get(`${path}/active`, (c) => c.json({ data: activeTemplates().map(toResponse) }))
    admin.post(`${path}/extract-variables`, async (c) => {
      const { subject, content } = await readBody(c)
      // A missing field becomes the text "undefined", which has no braces and so adds no variable.
      return c.json({ data: extractVariables(`${String(subject)}\n${String(content)}`) })
    })
    admin.post(`${path}/:id{[0-9]+}/duplicate`, (c) => {
      const template = rowFromPath(c, table)
      // The copy needs its own slug, or campaigns of the original would count for both. The new
      // slug is made from the old one, not from the changed name.
      const slug = newSlug(table, template.slug)
      const copy = {
        ...template,
        ...createCopyFields(template),
        slug,
        created_by: signedInUser(c).id,
      }
      return c.json({ data: toResponse(table.insert(copy)) }, 201)
    })

    addResource(admin, path, table, {
      search: ['name', 'subject', 'slug'],
      filters: ['is_active'],
      required: ['name', 'subject', 'content'],
      switches: ['is_active'],
      deriveFields({ name, slug }, old, c) {
        // An edit puts the old slug back whatever the form sends, since a new one would cut off
        // the campaigns that refer to it.
        if (old) return { slug: old.slug }
        if (table.find((other) => other.slug === slug)) {
          throw invalidFieldsError({ slug: ['Slug này đã được dùng'] })
        }
        // An empty or missing slug is made from the name; one that was sent is kept, as the check
        // above found it free.
        return { slug: slug || newSlug(table, name), created_by: signedInUser(c).id }
      },
      toResponse,
      // Deleting a template in use would leave its campaigns with a slug that leads nowhere, so
      // the refusal tells the admin how many there are.
      beforeDelete(template) {
        const count = countCampaigns(template)
        if (count) throw new Refusal(400, `Template này đang được ${count} campaign sử dụng`)
      },
    })
  },
}
