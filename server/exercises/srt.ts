export interface Cue {
  /** Seconds. */
  start_time: number
  end_time: number
  text: string
}

const time = String.raw`(\d+):(\d{2}):(\d{2})[,.](\d{1,3})`
const times = new RegExp(`^\\s*${time}\\s*-->\\s*${time}`)

function secondsOf([hours, minutes, seconds, rest]: string[]) {
  const whole = (Number(hours) * 60 + Number(minutes)) * 60 + Number(seconds)
  return Number(`${whole}.${rest}`)
}

/** The cues of a subtitle file. What isn't one is passed over. */
export const readSrt = (file: string): Cue[] =>
  file
    .replaceAll('\r', '')
    .split(/\n\s*\n/)
    .flatMap((block) => {
      const lines = block.split('\n')
      const at = lines.findIndex((line) => times.test(line))
      const found = at >= 0 && times.exec(lines[at]!)
      const text = lines
        .slice(at + 1)
        .join(' ')
        .replace(/<[^<>]+>/g, '')
        .trim()
      if (!found || !text) return []
      return [
        {
          start_time: secondsOf(found.slice(1, 5)),
          end_time: secondsOf(found.slice(5, 9)),
          text,
        },
      ]
    })
