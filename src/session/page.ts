import { type ComponentType, type ReactNode, createElement, lazy, useEffect } from 'react'
import { PageUnavailable } from './PageUnavailable'
import { forgetPages } from '@/platform/worker'

type PageModule<Props = object> = { default: ComponentType<Props> }
type StandIn = () => ReactNode

/** Session storage: the version that was last left because a page's code was gone. */
const leftVersionKey = 'left-version'
const thisVersion = import.meta.url

/**
 * After an update the server no longer has the files of the version that runs here. A reload gets the new
 * one; if that fails too, the same version never tries it again.
 */
async function getNewVersion(failure: unknown, Instead: StandIn): Promise<{ default: StandIn }> {
  console.error('The code of a page could not be loaded:', failure)
  if (!navigator.onLine || sessionStorage.getItem(leftVersionKey) === thisVersion) {
    return { default: Instead }
  }
  sessionStorage.setItem(leftVersionKey, thisVersion)
  // Or the service worker would answer with the old version once more.
  if ('caches' in window) await forgetPages()
  window.location.reload()
  return new Promise(() => {})
}

/** A page whose code loads with its first visit. If that fails, the next visit tries again. */
export function page<Props extends object>(
  load: () => Promise<PageModule<Props>>,
  Instead: StandIn = PageUnavailable,
): ComponentType<Props> {
  function ForThisVisit() {
    useEffect(() => () => void (Page = loaded()), [])
    return createElement(Instead)
  }
  const loaded = (): ComponentType<Props> =>
    lazy(() => load().catch((failure: unknown) => getNewVersion(failure, ForThisVisit)))
  let Page = loaded()
  return (props) => createElement(Page, props)
}

/** A bar that only signed-in learners see. Where its code cannot be fetched, the page does without it. */
export const bar = (load: () => Promise<PageModule>) => page(load, () => null)
