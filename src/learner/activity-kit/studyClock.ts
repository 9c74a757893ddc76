/** How long the page was hidden and silent, up to the last look at it. */
let timeAway = 0
let lastReading = 0
let isAway = false

/** Recordings with a player of their own. Single words and sentences are over too soon to matter. */
const isAudioPlaying = () => [...document.querySelectorAll('audio')].some(({ paused }) => !paused)

/**
 * Like `performance.now()`, but it stands still while the page is hidden and silent: a lesson left open overnight
 * was not studied all night.
 */
export function studyClock(): number {
  const now = performance.now()
  if (isAway) timeAway += now - lastReading
  lastReading = now
  isAway = document.hidden && !isAudioPlaying()
  return now - timeAway
}

// Players tell only those who listen on the way down.
for (const event of ['visibilitychange', 'play', 'pause'])
  document.addEventListener(event, studyClock, true)
