/*
 * Browsers keep scripts compiled once they have run them from the worker's cache. That would be at the second
 * visit, before they draw it. So the first one runs them once more, in a frame that nobody sees.
 */

/** Whether this is that frame, where the client itself must not start. */
export const isCompilation = window.location.href === 'about:srcdoc'

/** Enough for a slow phone. */
const lifetime = 10_000

export function compileStart(entry: string) {
  const compile = () => {
    const frame = document.createElement('iframe')
    frame.hidden = true
    frame.srcdoc = `<script type="module" src="${entry}"></script>`
    document.body.append(frame)
    setTimeout(() => frame.remove(), lifetime)
  }
  // The files come from its cache only once the worker is in charge.
  navigator.serviceWorker.addEventListener('controllerchange', compile, { once: true })
}
