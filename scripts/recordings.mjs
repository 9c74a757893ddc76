// Creates the recordings for the initial data (in server/media/audio) and for the words of a game
// (in public/audio). Also writes the start and end times of all sentences to
// server/seed/timings.json. Needs espeak-ng and ffmpeg. Run this script after changing the texts:
//   node --import tsx scripts/recordings.mjs
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getRecordingPath, topics } from '../server/seed/curriculum.ts'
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
const encode = (target, ...ffmpegInput) =>
  run('ffmpeg', '-loglevel', 'error', '-y', ...ffmpegInput, '-ac', '1', '-b:a', '24k', target)
const getFile = (kind, id) => join('server/media', getRecordingPath(kind, id))
const saveRecording = (kind, id, file) => encode(getFile(kind, id), '-i', file)

const readDuration = (file) =>
  Number(run('ffprobe', '-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', file))

/** Joins the recordings of a topic's sentences, with a pause after each of them. */
function saveExercise(topicId, files) {
  const padFilters = files.map((_, i) => `[${i}]apad=pad_dur=${pause}[p${i}]`).join(';')
  const paddedLabels = files.map((_, i) => `[p${i}]`).join('')
  encode(
    getFile('exercise', topicId),
    ...files.flatMap((file) => ['-i', file]),
    '-filter_complex',
    `${padFilters};${paddedLabels}concat=n=${files.length}:v=0:a=1`,
  )
}

let sentenceId = 0
let wordId = 0

/** Records the sentences and words of a topic. Returns the start and end time of each sentence. */
function recordTopic(topic, topicId) {
  const files = []
  const times = []
  let start = 0
  for (const [i, [text]] of topic.sentences.entries()) {
    sentenceId += 1
    const file = speak(text, `s${sentenceId}.wav`, i % 2 ? 'en-gb' : 'en-us')
    saveRecording('sentence', sentenceId, file)
    files.push(file)
    const end = start + readDuration(file)
    times.push([Number(start.toFixed(2)), Number(end.toFixed(2))])
    start = end + pause
  }
  saveExercise(topicId, files)
  for (const { word } of topic.words) {
    wordId += 1
    saveRecording('word', wordId, speak(word, `w${wordId}.wav`, 'en-us'))
  }
  return times
}
const timings = topics.map((topic, i) => recordTopic(topic, i + 1))

/** Records the texts that aren't null. The id of a recording is the position of its text. */
function saveRecordings(kind, texts) {
  for (const [i, text] of texts.entries()) {
    const id = i + 1
    if (text !== null) saveRecording(kind, id, speak(text, `${kind}${id}.wav`, 'en-us'))
  }
}
saveRecordings(
  'sound',
  soundWords.slice(0, spokenSoundCount).map(([word]) => word),
)
saveRecordings(
  'idiom',
  idioms.map(({ idiom, isSpoken }) => (isSpoken ? idiom : null)),
)
saveRecordings(
  'story',
  seedStories.map(({ text, isSpoken }) =>
    isSpoken ? text.map(([english]) => english).join('\n\n') : null,
  ),
)

for (const word of ['apple', 'book', 'cat', 'dog', 'house', 'car']) {
  encode(`public/audio/${word}.mp3`, '-i', speak(word, `${word}.wav`, 'en-us'))
}

writeFileSync(
  'server/seed/timings.json',
  `[\n${timings.map((times) => `  ${JSON.stringify(times)}`).join(',\n')}\n]\n`,
)
