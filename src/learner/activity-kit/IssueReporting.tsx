import { type ReactNode, createContext, use, useMemo, useState } from 'react'
import { IssueReportModal } from './IssueReportModal'

interface Reporting {
  isReporting: boolean
  /** Opens the report of a problem with a lesson. */
  report?: (lessonId?: number | null) => void
}

const Context = createContext<Reporting>({ isReporting: false })

export const useIssueReporting = () => use(Context)

/**
 * Holds the report for a whole page: a lesson may end by itself, and its header with it, while the learner still
 * writes.
 */
export function IssueReporting({ children }: { children: ReactNode }) {
  const [isReporting, setReporting] = useState(false)
  const [lessonId, setLessonId] = useState<number | null>()
  const reporting = useMemo<Reporting>(
    () => ({
      isReporting,
      report(id) {
        setLessonId(id)
        setReporting(true)
      },
    }),
    [isReporting],
  )
  return (
    <Context value={reporting}>
      {children}
      <IssueReportModal
        isOpen={isReporting}
        onClose={() => setReporting(false)}
        lessonId={lessonId}
      />
    </Context>
  )
}
