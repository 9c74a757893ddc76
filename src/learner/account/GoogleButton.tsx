/*
 * Renders the "or" divider and the Google button below an account form. The component holds no
 * sign-in logic: the page passes the label, the busy flag and the click handler, and only the
 * preloading of the library happens here.
 */
import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { loadSignInService } from '@/platform/identity'
import { Button } from '@/ui/Button'

/**
 * Hidden from screen readers, so the button is announced by its text alone.
 */
const GoogleMark = () => (
  <svg aria-hidden viewBox="0 0 48 48" className="size-5">
    <path
      fill="#EA4335"
      d="M24 9.5c3.5 0 6.6 1.2 9 3.6l6.7-6.7C35.6 2.6 30.2 0 24 0 14.6 0 6.5 5.4 2.6 13.2l7.8 6.1C12.3 13.6 17.7 9.5 24 9.5z"
    />
    <path
      fill="#4285F4"
      d="M46.5 24.5c0-1.6-.1-3.1-.4-4.5H24v9h12.7c-.6 3-2.2 5.5-4.8 7.2l7.5 5.8c4.4-4.1 7.1-10.1 7.1-17.5z"
    />
    <path
      fill="#FBBC05"
      d="M10.4 28.7c-.5-1.5-.8-3-.8-4.7s.3-3.2.8-4.7l-7.8-6.1C.9 16.5 0 20.1 0 24s.9 7.5 2.6 10.8l7.8-6.1z"
    />
    <path
      fill="#34A853"
      d="M24 48c6.2 0 11.4-2 15.4-5.5l-7.5-5.8c-2.1 1.4-4.8 2.3-7.9 2.3-6.3 0-11.7-4.1-13.6-9.8l-7.8 6.1C6.5 42.6 14.6 48 24 48z"
    />
  </svg>
)

export function GoogleButton(props: { label: string; busy: boolean; onClick: () => void }) {
  const { t } = useTranslation()
  // Runs once after the first render. The empty `catch` keeps a failed preload from becoming an
  // unhandled rejection, and `void` makes the effect return nothing, since React would take a
  // returned value for a cleanup function.
  useEffect(() => void loadSignInService().catch(() => {}), []) // preloads the sign-in library
  return (
    <>
      <div className="flex items-center gap-3 text-sm text-slate-600 before:h-px before:grow before:bg-line after:h-px after:grow after:bg-line">
        {t('auth:or')}
      </div>
      <Button look="secondary" className="w-full" disabled={props.busy} onClick={props.onClick}>
        <GoogleMark />
        {props.busy ? t('auth:processing') : props.label}
      </Button>
    </>
  )
}
