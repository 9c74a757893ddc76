/*
 * Manages sales leads for administrators: statistics, bulk changes, spreadsheet import, and the
 * usual list and edit endpoints from `addResource`. All routes work on the same `leads` table. An
 * email address identifies a lead regardless of upper and lower case, and both the import and the
 * edit endpoints enforce this before they write. A lead can be assigned to a user with the role
 * `admin`, whose name is looked up when the lead is sent.
 */
import { users } from '../accounts/accounts'
import { type Body, type Feature, readBody, invalidFieldsError, notFound } from '../http'
import { addResource } from '../resource'
import { readAllRows, removeRowsWithoutText } from '../spreadsheets'
import type { Row, Store, Table } from '../store'

export interface Lead extends Row {
  name: string
  email: string
  phone: string
  source: string
  status: string
  assigned_to: number | null
  notes: string
  created_at: string
}

export const leadRecords = (store: Store): Table<Lead> => store.table('leads')

const firstNames = ['An', 'Bình', 'Chi', 'Dũng', 'Giang', 'Hà', 'Khánh', 'Lan']
const familyNames = ['Nguyễn', 'Trần', 'Lê']
const statuses = ['new', 'contacted', 'qualified', 'converted']
/**
 * The empty text stands for a lead without a known source. It is left out of the list that the
 * import page shows.
 */
const sources = ['website', 'facebook', 'google', 'referral', 'other', '']

const importColumns = {
  required_fields: { name: 'Tên lead', email: 'Email, không trùng với lead đã có' },
  optional_fields: {
    phone: 'Số điện thoại',
    source: `Nguồn: ${sources.filter(Boolean).join(', ')}`,
    status: `Trạng thái: ${statuses.join(', ')}`,
    notes: 'Ghi chú',
  },
}
const importTemplate = [
  'name,email,phone,source,status,notes',
  'Nguyễn Văn A,nguyenvana@example.com,0900000000,website,new,Quan tâm khóa học',
].join('\n')

/** Returns the errors in a row of an imported spreadsheet. */
const validateRow = ({ name, email = '', source, status }: Record<string, string>) => [
  ...(name ? [] : ['Thiếu tên']),
  ...(/^[^\s@]+@[^\s@]+$/.test(email) ? [] : ['Email không hợp lệ']),
  ...(!source || sources.includes(source) ? [] : ['Nguồn không hợp lệ']),
  ...(!status || statuses.includes(status) ? [] : ['Trạng thái không hợp lệ']),
]

/**
 * Used both for choosing assignees and for listing them, so the two agree on who can receive a
 * lead.
 */
const isAdmin = ({ role }: { role: string }) => role === 'admin'

export const leads: Feature = {
  name: 'leads',

  seed(store) {
    // Combines 3 family names with 8 first names, which gives 24 leads.
    const names = familyNames.flatMap((family) => firstNames.map((name) => `${family} ${name}`))
    for (const [i, name] of names.entries()) {
      // The remainders vary the examples: every third lead has no phone number, and every fifth
      // one is assigned to the first admin, or to nobody if there is no admin. Creation times are
      // an hour apart, from 24 hours ago for the first lead to 1 hour ago for the last.
      leadRecords(store).insert({
        name,
        email: `lead${i + 1}@example.com`,
        phone: i % 3 ? `09000000${10 + i}` : '',
        source: sources[i % sources.length]!,
        status: statuses[i % statuses.length]!,
        assigned_to: i % 5 ? null : (users(store).find(isAdmin)?.id ?? null),
        notes: '',
        created_at: new Date(Date.now() - (names.length - i) * 3_600_000).toISOString(),
      })
    }
  },

  routes({ admin }, store) {
    const table = leadRecords(store)
    // Counts on every request, so the statistics need no stored counters. New leads appear only in
    // the total.
    const countByStatus = (status: string) => table.filter((lead) => lead.status === status).length
    const findByEmail = (email: string) =>
      table.find((lead) => lead.email.toLowerCase() === email.toLowerCase())

    admin.get('/leads/stats', (c) =>
      c.json({
        data: {
          total: table.all().length,
          contacted: countByStatus('contacted'),
          qualified: countByStatus('qualified'),
          converted: countByStatus('converted'),
        },
      }),
    )
    admin.get('/leads/admins', (c) =>
      c.json({
        data: users(store)
          .filter(isAdmin)
          .map(({ id, name, email }) => ({ id, name, email })),
      }),
    )

    const updateLeads = ({ lead_ids }: Body, change: Partial<Lead>) => {
      const ids = (lead_ids as number[]).map(Number)
      // Checks all ids before the first update, so one unknown id refuses the whole request and
      // leaves every lead unchanged.
      if (ids.some((id) => !table.get(id))) throw notFound()
      for (const id of ids) table.update(id, change)
      return { message: 'Đã cập nhật' }
    }
    admin.post('/leads/bulk-update-status', async (c) => {
      const body = await readBody(c)
      const status = String(body.status)
      // Validates the status here because `updateLeads` writes the change as it gets it.
      if (!statuses.includes(status))
        throw invalidFieldsError({ status: ['Trạng thái không hợp lệ'] })
      return c.json(updateLeads(body, { status }))
    })
    admin.post('/leads/assign-to-admin', async (c) => {
      const body = await readBody(c)
      const assignee = users(store).get(Number(body.admin_id))
      // A user who exists but isn't an admin gives the same error as an unknown id.
      if (!assignee || !isAdmin(assignee)) throw notFound('Không tìm thấy admin')
      return c.json(updateLeads(body, { assigned_to: assignee.id }))
    })

    admin.get('/leads/import/info', (c) => c.json({ data: importColumns }))
    admin.get('/leads/import/template', (c) =>
      // Spreadsheet programs need this byte order mark to recognize UTF-8.
      c.body(`\uFEFF${importTemplate}`, 200, { 'Content-Type': 'text/csv' }),
    )
    admin.post('/leads/import', async (c) => {
      // Keeps the rows without text in `allRows`, because the row numbers in the error messages
      // must match the spreadsheet.
      const allRows = await readAllRows((await readBody(c)).file)
      const rows = removeRowsWithoutText(allRows)
      const failures: { row: number; errors: string[] }[] = []
      // Starts with the stored addresses and grows with each imported row, so an address that
      // occurs twice in the same file is imported once.
      const knownEmails = new Set(table.all().map(({ email }) => email.toLowerCase()))
      let imported = 0
      for (const row of rows) {
        const errors = validateRow(row)
        // Columns that the spreadsheet doesn't have become empty texts. An empty status becomes
        // `new` below.
        const { name = '', email = '', phone = '', source = '', status, notes = '' } = row
        // The index starts at 0 and the header takes the first line of the spreadsheet, so index 0
        // is row 2. Invalid rows are reported and don't stop the import of the others.
        if (errors.length) failures.push({ row: allRows.indexOf(row) + 2, errors })
        else if (!knownEmails.has(email.toLowerCase())) {
          imported += 1
          knownEmails.add(email.toLowerCase())
          table.insert({
            name,
            email,
            phone,
            source,
            status: status || 'new',
            assigned_to: null,
            notes,
            created_at: new Date().toISOString(),
          })
        }
      }
      // What is neither imported nor invalid is a duplicate: 10 rows with 5 imported and 2
      // failures give 3 skipped.
      return c.json({
        data: {
          imported,
          skipped: rows.length - imported - failures.length,
          total_processed: rows.length,
          errors: failures.length,
          validation_failures: failures,
        },
      })
    })

    addResource(admin, '/leads', table, {
      perPage: 15,
      search: ['name', 'email', 'phone'],
      filters: ['status', 'source', 'assigned_to'],
      required: ['name', 'email'],
      numbers: ['assigned_to'],
      deriveFields(lead) {
        // Saving a lead without changing its address finds the lead itself, so only a match with a
        // different id is refused.
        const other = findByEmail(lead.email)
        if (other && other.id !== lead.id)
          throw invalidFieldsError({ email: ['Email này đã có một lead'] })
        return {}
      },
      toResponse(lead) {
        // If no user is found, `assigned_admin` is undefined and therefore missing from the JSON.
        const assignedAdmin = users(store).get(lead.assigned_to ?? 0)
        return { ...lead, assigned_admin: assignedAdmin && { name: assignedAdmin.name } }
      },
    })
  },
}
