/** Sets a player's volume, from 0 to 1. iPhones ignore `volume`, but they support `muted`. */
export const applyVolume = (player: HTMLMediaElement, volume: number) =>
  void Object.assign(player, { volume, muted: volume === 0 })
