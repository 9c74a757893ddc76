import { Coffee } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { settings } from '@/settings'

const pages = [
  ['/terms', 'footer:terms'],
  ['/privacy', 'footer:privacy'],
  ['/disclaimer', 'footer:disclaimer'],
  ['/faq', 'footer:faq'],
  ['/roadmap', 'footer:roadmap'],
  ['/contact', 'footer:contact'],
  ['/buy-me-a-coffee', 'footer:support'],
] as const

/** Links to the product's web site. The footer shows only on wide screens. */
export function Footer() {
  const { t } = useTranslation()
  return (
    <footer className="hidden border-t border-line bg-white lg:block">
      <ul className="mx-auto flex max-w-frame flex-wrap justify-center gap-x-6 gap-y-2 px-4 py-4 text-sm text-slate-600">
        {pages.map(([page, label]) => (
          <li key={page}>
            <a
              href={settings.siteBase + page}
              target="_blank"
              rel="noopener noreferrer"
              className="flex min-h-6 items-center gap-1.5 hover:text-link hover:underline"
            >
              {page === '/buy-me-a-coffee' && <Coffee aria-hidden className="size-4" />}
              {t(label)}
            </a>
          </li>
        ))}
      </ul>
    </footer>
  )
}
