/**
 * Ignores timers that fire after the end of a test file. The DOM no longer exists then, so React
 * and fading toasts would fail. React reads the timer functions when it loads, so this module must
 * be imported before React.
 */
for (const name of ['setTimeout', 'setInterval', 'setImmediate'] as const) {
  const schedule = globalThis[name] as (act: () => void, ...rest: unknown[]) => unknown
  const scheduleWhileDocumentExists = (
    callback: (...args: unknown[]) => void,
    ...rest: unknown[]
  ) =>
    schedule(
      (...args) => {
        if ('document' in globalThis) callback(...args)
      },
      ...rest,
    )
  Object.assign(globalThis, { [name]: scheduleWhileDocumentExists })
}
