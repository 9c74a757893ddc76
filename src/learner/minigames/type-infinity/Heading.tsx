import { ArrowLeft } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/ui/Button'
import { ResponsiveText } from '../parts'

interface HeadingProps {
  title: string
  shortTitle: string
  subtitle: string
  onBack: () => void
}

export function Heading({ title, shortTitle, subtitle, onBack }: HeadingProps) {
  const { t } = useTranslation()
  return (
    <header className="flex items-center gap-2">
      <IconButton icon={ArrowLeft} label={t('common:back')} onClick={onBack} />
      <div className="min-w-0 grow pr-10 text-center">
        <h1 className="text-xl font-bold sm:text-2xl">
          <ResponsiveText full={title} short={shortTitle} />
        </h1>
        <p className="text-sm text-slate-700">{subtitle}</p>
      </div>
    </header>
  )
}
