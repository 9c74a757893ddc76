import type { ComponentType } from 'react'
import { useLocation, useSearchParams } from 'react-router'

/**
 * "Next" often opens another lesson on the same page. Wrapped in this, the page then starts afresh, as
 * if it had been opened from elsewhere.
 */
export function lessonPage(Page: ComponentType) {
  return function LessonPage() {
    const { pathname } = useLocation()
    const [query] = useSearchParams()
    return <Page key={`${pathname} ${query.get('lesson')}`} />
  }
}
