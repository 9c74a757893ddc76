/**
 * What a file has planned ends with its document, which it would reach for: a toast that fades, the rest of
 * React's work. React takes its timer when it loads, so this comes before every other import.
 */
for (const name of ['setTimeout', 'setInterval', 'setImmediate'] as const) {
  const plan = globalThis[name] as (act: () => void, ...rest: unknown[]) => unknown
  const planned = (act: (...given: unknown[]) => void, ...rest: unknown[]) =>
    plan(
      (...given) => {
        if ('document' in globalThis) act(...given)
      },
      ...rest,
    )
  Object.assign(globalThis, { [name]: planned })
}
