import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { path, post } from '@/api/request'

export interface IssueReport {
  lesson_id: number | null
  content: string
  browser_info: string
  device_info: string
  screenshot?: File
}

export const createIssueReport = ({ screenshot, ...report }: IssueReport) =>
  post<Data<IssueReport & { id: number }>>(
    path`/issue-reports`,
    'Error creating issue report:',
    screenshot ? toFormData([...Object.entries(report), ['screenshot', screenshot]]) : report,
    screenshot && { headers: { 'Content-Type': 'multipart/form-data' } },
  )

/** The first match counts. Chrome comes before Safari, because Chrome's user agent also contains "Safari". */
const browsers: [RegExp, string][] = [
  [/chrome|chromium|crios/i, 'Chrome'],
  [/firefox|fxios/i, 'Firefox'],
  [/safari/i, 'Safari'],
  [/opr\//i, 'Opera'],
  [/edg/i, 'Edge'],
]

export function describeBrowser({ userAgent, appVersion, platform }: Navigator) {
  const [, name] = browsers.find(([agent]) => agent.test(userAgent)) ?? [null, 'Unknown']
  return { browser_info: `${name} ${appVersion}`, device_info: platform || 'Unknown' }
}
