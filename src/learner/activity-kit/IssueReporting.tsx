import { type ReactNode, createContext, use, useMemo, useState } from 'react'
import { IssueReportModal } from './IssueReportModal'

interface Reporting {
  isReporting: boolean
  /** Opens the dialog to report a problem with a lesson. */
  openReport?: (lessonId?: number | null) => void
}

const Context = createContext<Reporting>({ isReporting: false })

export const useIssueReporting = () => use(Context)

/**
 * Renders the dialog for problem reports outside the activity, so that the dialog stays open when the lesson ends
 * while the learner is still writing.
 */
export function IssueReporting({ children }: { children: ReactNode }) {
  const [isReporting, setReporting] = useState(false)
  const [lessonId, setLessonId] = useState<number | null>()
  const contextValue = useMemo<Reporting>(
    () => ({
      isReporting,
      openReport(id) {
        setLessonId(id)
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
        lessonId={lessonId}
      />
    </Context>
  )
}
