/**
 * Turns .srt text into cues with times in seconds. Blank lines split the text into blocks, and a
 * block yields a cue only if it has a line with times and some text after it.
 */
export interface Cue {
  /** In seconds. */
  start_time: number
  end_time: number
  text: string
}

const timePattern = String.raw`(\d+):(\d{2}):(\d{2})[,.](\d{1,3})`
const timesPattern = new RegExp(`^\\s*${timePattern}\\s*-->\\s*${timePattern}`)

function toSeconds([hours, minutes, seconds, fraction]: string[]) {
  const wholeSeconds = (Number(hours) * 60 + Number(minutes)) * 60 + Number(seconds)
  // Joining the digits as a decimal keeps the scale of a short fraction: "00:01:02,5" gives
  // "62.5", while dividing by 1000 would give 62.005.
  return Number(`${wholeSeconds}.${fraction}`)
}

/** Reads the subtitles in an .srt file. Skips text that isn't a subtitle. */
export const readSrt = (srtText: string): Cue[] =>
  srtText
    .replaceAll('\r', '')
    .split(/\n\s*\n/)
    .flatMap((block) => {
      const lines = block.split('\n')
      const timesIndex = lines.findIndex((line) => timesPattern.test(line))
      if (timesIndex < 0) return []
      const [, ...timeParts] = timesPattern.exec(lines[timesIndex]!)!
      const text = lines
        .slice(timesIndex + 1)
        .join(' ')
        .replace(/<[^<>]+>/g, '')
        .trim()
      if (!text) return []
      return [
        {
          start_time: toSeconds(timeParts.slice(0, 4)),
          end_time: toSeconds(timeParts.slice(4)),
          text,
        },
      ]
    })
