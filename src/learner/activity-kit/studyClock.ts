let studied = 0
let since = performance.now()
let isRunning = !document.hidden

/** Recordings with a player of their own. Single words and sentences are over too soon to matter. */
const isSounding = () => [...document.querySelectorAll('audio')].some(({ paused }) => !paused)

/**
 * Like `performance.now()`, but it stands still while the page is hidden and silent: a lesson left open overnight
 * was not studied all night.
 */
export function studyClock(): number {
  const now = performance.now()
  if (isRunning) studied += now - since
  since = now
  isRunning = !document.hidden || isSounding()
  return studied
}

// Players tell only those who listen on the way down.
for (const event of ['visibilitychange', 'play', 'pause'])
  document.addEventListener(event, studyClock, true)
