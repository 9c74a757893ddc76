/*
 * Lets learners report problems and admins work through them. A report stores only ids and the
 * path of a screenshot; the admin responses look up the user and the lesson and build the URL.
 * Each new report starts as pending and without notes.
 */
import { users } from '../accounts/accounts'
import { courseTables } from '../courses/courses'
import { type Feature, readBody, readRequiredTexts, signedInUser } from '../http'
import { fileUrl, storeFile } from '../media'
import { addResource } from '../resource'
import type { Row, Store, Table } from '../store'

export interface IssueReport extends Row {
  user_id: number
  lesson_id: number | null
  content: string
  browser_info: string
  device_info: string
  /** The path of the stored screenshot. */
  screenshot: string | null
  status: 'pending' | 'in_progress' | 'resolved' | 'rejected'
  admin_notes: string | null
  created_at: string
}

export const reports = (store: Store): Table<IssueReport> => store.table('issue_reports')

export const issueReports: Feature = {
  name: 'issue reports',
  routes({ learner, admin }, store) {
    addResource(admin, '/issue-reports', reports(store), {
      paging: 'none',
      filters: ['status'],
      newestFirst: true,
      // Swaps the stored path for a URL and sends only the name and email of the user. If the
      // account is gone, the report still appears, without a user.
      toResponse({ screenshot, ...report }, c) {
        const user = users(store).get(report.user_id)
        return {
          ...report,
          user: user && { name: user.name, email: user.email },
          lesson: courseTables(store).lessons.get(report.lesson_id ?? 0),
          screenshot_url: fileUrl(c, screenshot),
        }
      },
    })
    learner.post('/issue-reports', async (c) => {
      const body = await readBody(c)
      const { content, browser_info, device_info } = readRequiredTexts(
        body,
        'content',
        'browser_info',
        'device_info',
      )
      const { screenshot, lesson_id } = body
      // The reporter comes from the session, not from the body. A screenshot is stored only if a
      // real file was sent; anything else gives null, as does a missing or non-numeric lesson_id.
      const data = reports(store).insert({
        content,
        browser_info,
        device_info,
        user_id: signedInUser(c).id,
        lesson_id: Number(lesson_id) || null,
        screenshot: screenshot instanceof File ? await storeFile(screenshot, 'reports') : null,
        status: 'pending',
        admin_notes: null,
        created_at: new Date().toISOString(),
      })
      return c.json({ data }, 201)
    })
  },
}
