// Creates the recordings for the initial data (in server/media/audio) and for the words of a game
// (in public/audio). Also writes the start and end times of all sentences to
// server/seed/timings.json. Needs espeak-ng and ffmpeg. Run this script after changing the texts:
//   node --import tsx scripts/recordings.mjs
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { recording, topics } from '../server/seed/curriculum.ts'
import { idioms, soundWords, spokenSoundCount } from '../server/seed/sounds.ts'
import { seedStories } from '../server/seed/stories.ts'

const folder = mkdtempSync(join(tmpdir(), 'speech-'))
const pause = 0.6
mkdirSync('server/media/audio', { recursive: true })

const run = (command, ...args) => execFileSync(command, args, { encoding: 'utf8' })

function speak(text, name, voice) {
  const file = join(folder, name)
  run('espeak-ng', '-v', voice, '-s', '140', '-w', file, text)
  return file
}

/** Converts a recording to MP3. Every browser can play this format and read its duration. */
const encode = (target, ...input) =>
  run('ffmpeg', '-loglevel', 'error', '-y', ...input, '-ac', '1', '-b:a', '24k', target)
const saveRecording = (kind, id, ...input) =>
  encode(join('server/media', recording(kind, id)), ...input)

const readDuration = (file) =>
  Number(run('ffprobe', '-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', file))

let sentenceId = 0
let wordId = 0
const timings = topics.map((topic, i) => {
  let position = 0
  const files = []
  const times = topic.sentences.map(([text], j) => {
    const file = speak(text, `s${(sentenceId += 1)}.wav`, j % 2 ? 'en-gb' : 'en-us')
    saveRecording('sentence', sentenceId, '-i', file)
    files.push(file)
    const start = position
    const end = start + readDuration(file)
    position = end + pause
    return [Number(start.toFixed(2)), Number(end.toFixed(2))]
  })
  for (const { word: text } of topic.words) {
    saveRecording('word', (wordId += 1), '-i', speak(text, `w${wordId}.wav`, 'en-us'))
  }
  const paddedParts = files.map((_, j) => `[${j}]apad=pad_dur=${pause}[p${j}]`).join(';')
  const parts = files.map((_, j) => `[p${j}]`).join('')
  saveRecording(
    'exercise',
    i + 1,
    ...files.flatMap((file) => ['-i', file]),
    '-filter_complex',
    `${paddedParts};${parts}concat=n=${files.length}:v=0:a=1`,
  )
  return times
})

const saveRecordings = (kind, texts) => {
  for (const [i, text] of texts.entries()) {
    if (text) saveRecording(kind, i + 1, '-i', speak(text, `${kind}${i}.wav`, 'en-us'))
  }
}
saveRecordings(
  'sound',
  soundWords.slice(0, spokenSoundCount).map(([word]) => word),
)
saveRecordings(
  'idiom',
  idioms.map(({ idiom, isSpoken }) => isSpoken && idiom),
)
saveRecordings(
  'story',
  seedStories.map(
    ({ text, isSpoken }) => isSpoken && text.map(([english]) => english).join('\n\n'),
  ),
)

for (const word of ['apple', 'book', 'cat', 'dog', 'house', 'car']) {
  encode(`public/audio/${word}.mp3`, '-i', speak(word, `${word}.wav`, 'en-us'))
}

writeFileSync(
  'server/seed/timings.json',
  `[\n${timings.map((times) => `  ${JSON.stringify(times)}`).join(',\n')}\n]\n`,
)
