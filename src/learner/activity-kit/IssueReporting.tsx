import { type ReactNode, createContext, use, useEffect, useMemo, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { IssueReportModal } from './IssueReportModal'

interface Reporting {
  isReporting: boolean
  /** Opens the dialog to report a problem. Pass the lesson of the content, in case the address names no lesson. */
  openReport?: (lessonId?: number | null) => void
}

const Context = createContext<Reporting>({ isReporting: false })

export const useIssueReporting = () => use(Context)

/**
 * Returns a ref to the heading of a screen that replaces an activity. The heading receives the focus, because the
 * focused button was removed with the activity. An open problem report keeps the focus until it is closed.
 */
export function useFocusedHeading() {
  const heading = useRef<HTMLHeadingElement>(null)
  const { isReporting } = useIssueReporting()
  useEffect(() => {
    if (!isReporting) heading.current?.focus()
  }, [isReporting])
  return heading
}

/**
 * Renders the dialog for problem reports outside the activity, so that the dialog stays open when the lesson ends
 * while the learner is still writing.
 */
export function IssueReporting({ children }: { children: ReactNode }) {
  const [isReporting, setReporting] = useState(false)
  const [contentLessonId, setContentLessonId] = useState<number | null>()
  // Several lessons can share the same content, so the lesson in the address comes first.
  const addressLessonId = Number(useSearchParams()[0].get('lesson'))
  const contextValue = useMemo<Reporting>(
    () => ({
      isReporting,
      openReport(id) {
        setContentLessonId(id)
        setReporting(true)
      },
    }),
    [isReporting],
  )
  return (
    <Context value={contextValue}>
      {children}
      <IssueReportModal
        isOpen={isReporting}
        onClose={() => setReporting(false)}
        lessonId={addressLessonId || contentLessonId}
      />
    </Context>
  )
}
