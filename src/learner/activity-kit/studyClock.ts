/** Milliseconds during which the page was hidden and silent. */
let timeAway = 0
let lastReading = 0
let isAway = false

/** Returns whether a long recording is playing. Short sounds have no `<audio>` element in the page and are ignored. */
const isAudioPlaying = () => [...document.querySelectorAll('audio')].some(({ paused }) => !paused)

/**
 * Like `performance.now()`, but the clock stops while the page is hidden and silent, so that a lesson left open
 * overnight doesn't count as studied.
 */
export function readStudyClock(): number {
  const now = performance.now()
  if (isAway) timeAway += now - lastReading
  lastReading = now
  isAway = document.hidden && !isAudioPlaying()
  return now - timeAway
}

// `play` and `pause` events don't bubble, so listen in the capture phase.
for (const event of ['visibilitychange', 'play', 'pause'])
  document.addEventListener(event, readStudyClock, true)
