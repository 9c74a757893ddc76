import type { ComponentType } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { IssueReporting } from './IssueReporting'

/**
 * Wraps the page of a lesson activity, so that learners can report problems. The `key` resets the page's state when
 * the next lesson uses the same page.
 */
export function lessonPage<Props extends object>(Page: ComponentType<Props>) {
  return function LessonPage(props: Props) {
    const { pathname } = useLocation()
    const [query] = useSearchParams()
    return (
      <IssueReporting key={`${pathname} ${query.get('lesson')}`}>
        <Page {...props} />
      </IssueReporting>
    )
  }
}
