import type { ComponentType } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { IssueReporting } from './IssueReporting'

/**
 * What every page with an activity is wrapped in. It holds the report of a problem. And "next" often opens another
 * lesson on the same page, which then starts afresh, as if it had been opened from elsewhere.
 */
export function lessonPage(Page: ComponentType) {
  return function LessonPage() {
    const { pathname } = useLocation()
    const [query] = useSearchParams()
    return (
      <IssueReporting key={`${pathname} ${query.get('lesson')}`}>
        <Page />
      </IssueReporting>
    )
  }
}
