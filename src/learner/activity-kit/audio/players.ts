/**
 * Safari plays a sound without a press only if the same player was loaded during an earlier press. So players are
 * reused for all sounds, and each press unlocks the idle ones.
 */
const idlePlayers: HTMLAudioElement[] = []
/** Allows a recording and a sound effect at the same time. */
const maxSounds = 2

function unlockPlayers() {
  while (idlePlayers.length < maxSounds) idlePlayers.push(new Audio())
  for (const player of idlePlayers) player.load()
}
window.addEventListener('click', unlockPlayers, true)

/** Returns an idle player with this URL. Play it with `playToEnd`, which releases the player afterwards. */
export const takePlayer = (address: string, volume = 1): HTMLAudioElement =>
  Object.assign(idlePlayers.pop() ?? new Audio(), { src: address, volume, muted: false })

/**
 * Ends a running recording, because the microphone would record the sound that follows. `<audio>` elements in the page
 * dispatch this event themselves.
 */
export const announceSound = () => document.dispatchEvent(new Event('play'))

/** Stops the sound and its download, and keeps the player for the next sound. */
export function releasePlayer(player: HTMLAudioElement) {
  player.pause()
  URL.revokeObjectURL(player.src)
  player.removeAttribute('src')
  player.load()
  player.currentTime = 0 // the next sound must start at its beginning
  idlePlayers.push(player)
}

/** Browsers refuse to play sounds until the user has pressed something in the page. */
export const isAutoplayRefusal = (error: unknown) =>
  error instanceof Error && error.name === 'NotAllowedError'
