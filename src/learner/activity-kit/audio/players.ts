/**
 * Safari lets a player sound by itself only once a press has woken it, and a lesson's next sound comes long after
 * the last press. So players are kept from sound to sound, and each press wakes those that rest.
 */
const idlePlayers: HTMLAudioElement[] = []
/** A line, and the sound of a right answer beside it. */
const simultaneousSounds = 2

function unlockPlayers() {
  while (idlePlayers.length < simultaneousSounds) idlePlayers.push(new Audio())
  for (const player of idlePlayers) player.load()
}
window.addEventListener('click', unlockPlayers, true)

/** A player for this address. Whoever takes it plays it with `playToEnd`, which puts it back. */
export const takePlayer = (address: string, volume = 1): HTMLAudioElement =>
  Object.assign(idlePlayers.pop() ?? new Audio(), { src: address, volume })

/** Ends the sound, and the download with it. */
export function releasePlayer(player: HTMLAudioElement) {
  player.pause()
  URL.revokeObjectURL(player.src)
  player.removeAttribute('src')
  player.load()
  player.currentTime = 0 // where the next sound begins
  idlePlayers.push(player)
}

/** Browsers play nothing before the user has touched the page. */
export const isAutoplayRefusal = (error: unknown) =>
  error instanceof Error && error.name === 'NotAllowedError'
