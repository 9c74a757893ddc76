import type { ComponentProps } from 'react'

/** Checks that an address opens a web page. A "javascript:" address would run code in our page. */
export function isWebAddress(address: string, base?: string): boolean {
  try {
    return /^https?:$/.test(new URL(address, base).protocol)
  } catch {
    return false
  }
}

/** Links to an address from a record, in a new tab. An unsafe address appears as plain text. */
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
