/*
 * Browsers store the compiled version of a script in their code cache when they run the script from
 * the service worker's cache. Normally, this happens during the second visit and delays its first
 * render. To avoid the delay, the first visit runs the scripts again in a hidden frame.
 */

/** True inside the hidden frame, where the client must not start. */
export const isCodeCacheFrame = window.location.href === 'about:srcdoc'

/**
 * How long the hidden frame exists, in milliseconds. A slow phone can compile the scripts in this
 * time.
 */
const frameLifetime = 10_000

export function fillCodeCacheWithServiceWorker(entryUrl: string) {
  const runScriptsAgainInHiddenFrame = () => {
    const frame = document.createElement('iframe')
    frame.hidden = true
    frame.srcdoc = `<script type="module" src="${entryUrl}"></script>`
    document.body.append(frame)
    setTimeout(() => frame.remove(), frameLifetime)
  }
  // The scripts come from the cache only after the worker has taken control of the page.
  navigator.serviceWorker.addEventListener('controllerchange', runScriptsAgainInHiddenFrame, {
    once: true,
  })
}
