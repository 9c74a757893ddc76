import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, useNavigate } from 'react-router'
import { Buffalo } from '@/ui/Buffalo'
import { Button, type ButtonLook, buttonClass } from '@/ui/Button'

const accents = {
  indigo: { background: 'var(--color-indigo-50)', text: 'text-indigo-800', line: 'bg-indigo-600' },
  red: { background: 'var(--color-red-50)', text: 'text-red-800', line: 'bg-red-600' },
  amber: { background: 'var(--color-amber-50)', text: 'text-amber-800', line: 'bg-amber-600' },
  purple: { background: 'var(--color-purple-50)', text: 'text-purple-800', line: 'bg-purple-600' },
}

export type Choice = { icon: LucideIcon; label: string } & (
  | { to: string }
  /** Goes back in the history, or reloads the page. */
  | { action: 'back' | 'reload' }
)

export interface ErrorPageProps {
  accent: keyof typeof accents
  number: string
  motion: 'animate-bounce' | 'animate-pulse'
  icon?: LucideIcon
  heading: string
  text: string
  choices: [Choice, Choice]
  help: ReactNode
  footnote?: string
}

function ChoiceButton({ choice, look }: { choice: Choice; look: ButtonLook }) {
  const navigate = useNavigate()
  const { icon: Icon, label } = choice
  const content = (
    <>
      <Icon aria-hidden className="size-5" /> {label}
    </>
  )
  if ('to' in choice) {
    return (
      <Link to={choice.to} className={buttonClass(look, 'w-full')}>
        {content}
      </Link>
    )
  }
  return (
    <Button
      look={look}
      className="w-full"
      onClick={() => (choice.action === 'back' ? void navigate(-1) : window.location.reload())}
    >
      {content}
    </Button>
  )
}

/** The layout that all error pages share. Their texts are Vietnamese in every interface language. */
export function ErrorPage(page: ErrorPageProps) {
  const { icon: Icon } = page
  const accent = accents[page.accent]
  // Fill the window's whole width, even if the layout around the page is narrower.
  const fullWidthBackground = {
    borderImage: `conic-gradient(${accent.background} 0 0) fill 0 // 100vmax`,
  }
  return (
    <main
      lang="vi"
      className="flex min-h-dvh flex-col items-center justify-center px-4 py-6 text-center"
      style={fullWidthBackground}
    >
      <div className="w-full max-w-md space-y-4">
        <p
          aria-hidden
          className={`text-[min(6rem,30vw)] leading-none font-black ${page.motion} ${accent.text}`}
        >
          {page.number}
        </p>
        <div className={`mx-auto h-1 w-20 rounded ${accent.line}`} />
        {!Icon && <Buffalo mood="puzzled" className="mx-auto w-40" />}
        {Icon && (
          <span
            className={`inline-flex size-16 items-center justify-center rounded-full bg-white shadow-sm ${accent.text}`}
          >
            <Icon aria-hidden className="size-8" />
          </span>
        )}
        <h1 className="text-3xl font-bold">{page.heading}</h1>
        <p className="text-slate-700">{page.text}</p>
        <ChoiceButton choice={page.choices[0]} look="primary" />
        <ChoiceButton choice={page.choices[1]} look="secondary" />
        <section className="rounded-xl bg-white p-4 text-sm shadow-sm">{page.help}</section>
        {page.footnote && <p className="text-sm text-slate-600">{page.footnote}</p>}
      </div>
    </main>
  )
}

export function HelpBox(props: { title: string; text: string; link: string; to: string }) {
  return (
    <>
      <h2 className="font-semibold">{props.title}</h2>
      <p className="my-1">{props.text}</p>
      <HelpLink to={props.to}>{props.link}</HelpLink>
    </>
  )
}

export const HelpLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className="inline-block px-2 py-1 font-semibold text-link underline">
    {children}
  </Link>
)
