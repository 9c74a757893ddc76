import { ArrowLeft, Flag } from 'lucide-react'
import type { ReactNode } from 'react'
import { useIssueReporting } from '@/learner/activity-kit/IssueReporting'
import { Button, IconButton } from '@/ui/Button'
import { fullWidthBarClass, useStatusBarMargin } from '@/ui/topBar'
import { useGoBack } from '@/ui/navigation'

interface ExamFrameProps {
  /** The back button. `fallbackAddress` is used if the browser history has no earlier page. */
  backButton?: { label: string; fallbackAddress: string }
  reportButton?: { lessonId: number | null | undefined }
  headerContent?: ReactNode
  /** The language of the page's texts, which don't follow the interface language. */
  lang?: 'vi' | 'en'
  children: ReactNode
}

/** The header and layout that all exam pages share. */
export function ExamFrame({
  backButton,
  reportButton,
  headerContent,
  lang = 'vi',
  children,
}: ExamFrameProps) {
  const statusBarMargin = useStatusBarMargin()
  const reporting = useIssueReporting()
  return (
    <div lang={lang} className="mx-auto flex w-full max-w-4xl grow flex-col">
      <header className={`sticky top-0 z-30 w-full bg-white px-2 sm:px-4 ${fullWidthBarClass}`}>
        <div className={`flex h-14 items-center justify-between gap-2 ${statusBarMargin}`}>
          {backButton && <BackButton {...backButton} />}
          {headerContent}
          {reportButton && (
            <IconButton
              icon={Flag}
              label="Báo cáo lỗi"
              className="ml-auto"
              onClick={() => reporting.openReport?.(reportButton.lessonId)}
            />
          )}
        </div>
      </header>
      <div className="flex grow flex-col gap-5 px-3 py-5 sm:px-4 low:gap-3 low:py-3">
        {children}
      </div>
    </div>
  )
}

function BackButton({ label, fallbackAddress }: { label: string; fallbackAddress: string }) {
  const goBack = useGoBack(fallbackAddress)
  return (
    <Button look="quiet" className="-ml-2" onClick={() => void goBack()}>
      <ArrowLeft aria-hidden className="size-5" /> {label}
    </Button>
  )
}

export const Card = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className="space-y-3 rounded-2xl border border-line bg-white p-4 sm:p-6 low:p-4">
    {title && <h2 className="text-lg font-semibold">{title}</h2>}
    {children}
  </section>
)
