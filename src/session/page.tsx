import { type ComponentType, useEffect, useState } from 'react'
import { loadAllTexts } from '@/i18n'
import { deleteCachedPages } from '@/platform/worker'
import { Loading } from '@/ui/states'
import { PageUnavailable } from './PageUnavailable'

type Load<Props = object> = () => Promise<{ default: ComponentType<Props> }>

/** A page whose code loads at its first render, or earlier with `load`. */
export type Page<Props = object> = ComponentType<Props> & { load: () => Promise<unknown> }

/** Session storage key for the time of the last reload because of missing code. */
const reloadTimeKey = 'reloaded-for-missing-code'
const minPauseBetweenReloads = 3 * 60_000

const wasReloadedRecently = () =>
  Date.now() - Number(sessionStorage.getItem(reloadTimeKey)) < minPauseBetweenReloads

/**
 * Reloads the client after a module could not be loaded. A reload helps if the server has only the
 * modules of a newer version, or if the browser never requests a failed module again. This
 * happens at most once in three minutes, because several servers can have different versions during
 * a release. The returned promise resolves only if the client isn't reloaded.
 */
export async function tryReloadForMissingChunk(failure: unknown) {
  console.error('The code of a page could not be loaded:', failure)
  try {
    if (!navigator.onLine || wasReloadedRecently()) return
    sessionStorage.setItem(reloadTimeKey, String(Date.now()))
  } catch {
    return // The browser stores nothing for this site, so the client could reload without end.
  }
  // A cached page from the service worker would load the old version again. Private windows can refuse
  // caches, but have no service worker then.
  if ('caches' in window) await deleteCachedPages().catch(() => {})
  window.location.reload()
  await new Promise(() => {}) // never continue: the page is reloading
}

/**
 * Creates a component that loads its code at the first render. With React's `lazy`, the loading
 * sign would stay visible for at least 300 ms.
 */
function createPreloadableComponent<Props extends object>(
  fetchCode: Load<Props>,
  LoadingView: ComponentType,
  FailureView: ComponentType,
): Page<Props> {
  let LoadedComponent: ComponentType<Props> | undefined
  let codeRequest: Promise<unknown> | undefined
  const load = () =>
    (codeRequest ??= fetchCode().then(
      (module) => (LoadedComponent = module.default),
      (failure: unknown) => {
        codeRequest = undefined // the next visit tries again
        throw failure
      },
    ))

  function LazyComponent(props: Props) {
    const [ShownComponent, setShownComponent] = useState(() => LoadedComponent)
    const [hasFailed, setFailed] = useState(false)
    useEffect(() => {
      if (ShownComponent) return undefined
      let isMounted = true
      load().then(
        () => isMounted && setShownComponent(() => LoadedComponent),
        async (failure: unknown) => {
          if (!isMounted) return
          await tryReloadForMissingChunk(failure) // never resolves if the client reloads
          setFailed(true)
        },
      )
      return () => void (isMounted = false)
    }, [ShownComponent])
    if (ShownComponent) return <ShownComponent {...props} />
    return hasFailed ? <FailureView /> : <LoadingView />
  }
  return Object.assign(LazyComponent, { load })
}

/** Creates a page that may use only the texts that load at the start. A test checks this rule. */
export const startPage = <Props extends object>(load: Load<Props>) =>
  createPreloadableComponent(load, Loading, PageUnavailable)

const withAllTexts =
  <Props extends object>(load: Load<Props>): Load<Props> =>
  async () =>
    (await Promise.all([load(), loadAllTexts()]))[0]

export const page = <Props extends object>(load: Load<Props>) => startPage(withAllTexts(load))

/**
 * Creates a navigation bar for signed-in learners. If its code can't be loaded, the page appears
 * without the bar.
 */
export const navigationBar = <Props extends object>(load: Load<Props>) =>
  createPreloadableComponent(
    load,
    () => null,
    () => null,
  )

/** Creates a dialog that can open above any page. */
export const lazyDialog = <Props extends object>(load: Load<Props>) =>
  navigationBar(withAllTexts(load))
