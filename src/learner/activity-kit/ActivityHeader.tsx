import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { useIssueReporting } from './IssueReporting'
import { LearningHeader, type LearningHeaderProps } from './LearningHeader'

interface Guide {
  title: string
  content: ReactNode
  /** Label of the button that closes the guide. */
  closeLabel: string
  /** Set this if the guide's texts are always Vietnamese. */
  lang?: 'vi'
}

type Props = Omit<LearningHeaderProps, 'onShowGuide' | 'onReportIssue'> & {
  /** The lesson of the content, for problem reports. Only used if the address names no lesson. */
  lessonId: number | null | undefined
  guide?: Guide
}

/** A `LearningHeader` with buttons to report a problem and to open the activity's guide. */
export function ActivityHeader({ lessonId, guide, ...header }: Props) {
  const { t } = useTranslation()
  const { openReport } = useIssueReporting()
  const [isGuideOpen, setGuideOpen] = useState(false)
  const closeGuide = () => setGuideOpen(false)
  return (
    <>
      <LearningHeader
        {...header}
        onReportIssue={openReport && (() => openReport(lessonId))}
        onShowGuide={guide && (() => setGuideOpen(true))}
      />
      {guide && (
        <Dialog
          open={isGuideOpen}
          title={<span lang={guide.lang}>💡 {guide.title}</span>}
          closeLabel={t('common:close')}
          isText
          onClose={closeGuide}
          footer={
            <Button lang={guide.lang} onClick={closeGuide}>
              {guide.closeLabel}
            </Button>
          }
        >
          <div lang={guide.lang}>{guide.content}</div>
        </Dialog>
      )}
    </>
  )
}
