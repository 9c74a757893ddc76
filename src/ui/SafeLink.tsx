import type { ComponentProps } from 'react'

/** Whether an address that somebody typed leads to a page: "javascript:" and its like would run in ours. */
export function isWebAddress(address: string, base?: string): boolean {
  try {
    return /^https?:$/.test(new URL(address, base).protocol)
  } catch {
    return false
  }
}

/** A link that opens a new tab, for addresses that come from records. Any other address is only text. */
export const SafeLink = ({
  href,
  children,
  ...rest
}: Omit<ComponentProps<'a'>, 'href'> & { href: string | null | undefined }) =>
  href && isWebAddress(href, window.location.origin) ? (
    <a {...rest} href={href} target="_blank" rel="noopener noreferrer">
      {children}
    </a>
  ) : (
    <span className={rest.className}>{children}</span>
  )
