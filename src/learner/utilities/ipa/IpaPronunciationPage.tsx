/*
 * Shows English sounds in three tabs: a chart, pairs to compare, and pronunciation rules. A click
 * on a symbol in the chart or in a pair opens its dialog and plays its example word, while the
 * listen buttons only play. The page calls useWordSounds once, so the tabs and the dialog share
 * one player and one highlight, and receive callbacks instead of playing anything themselves. The
 * dialog sits outside the tabs and follows selectedSound.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { TabBar } from '@/ui/TabBar'
import { UtilityHeader } from '../UtilityHeader'
import { PronunciationRules } from './PronunciationRules'
import { SoundButton } from './SoundButton'
import { SoundDetailModal } from './SoundDetailModal'
import {
  CONFUSING_PAIRS,
  IPA_CONSONANTS,
  IPA_DIPHTHONGS,
  IPA_VOWELS,
  type IpaSound,
} from './sounds'
import { useWordSounds } from './wordSounds'

type Tab = 'chart' | 'comparison' | 'rules'

const sixColumns = 'grid-cols-3 sm:grid-cols-4 lg:grid-cols-6'
/**
 * The column classes are written out in full because Tailwind finds class names by scanning source
 * text; a name assembled at run time would get no CSS. The titles are text keys that Chart
 * translates while rendering.
 */
const sections = [
  {
    letter: 'V',
    title: 'utilities:ipaPronunciation.vowels',
    sounds: IPA_VOWELS,
    columns: sixColumns,
  },
  {
    letter: 'D',
    title: 'utilities:ipaPronunciation.diphthongs',
    sounds: IPA_DIPHTHONGS,
    columns: 'grid-cols-2 sm:grid-cols-4',
  },
  {
    letter: 'C',
    title: 'utilities:ipaPronunciation.consonants',
    sounds: IPA_CONSONANTS,
    columns: sixColumns,
  },
]

interface SoundsProps {
  onSelect: (sound: IpaSound) => void
}

/**
 * Symbols serve as list keys, so they must be unique within a section. Across sections nothing
 * clashes, as each section renders its own list.
 */
function Chart({ onSelect }: SoundsProps) {
  const { t } = useTranslation()
  return (
    <div className="space-y-8">
      {sections.map(({ letter, title, sounds, columns }) => (
        <section key={letter}>
          <h2 className="mb-4 flex items-center gap-3 text-xl font-semibold">
            <span
              aria-hidden
              className="flex size-9 items-center justify-center rounded-full bg-blue-700 text-base text-white"
            >
              {letter}
            </span>
            {t(title)}
          </h2>
          <ul className={`grid gap-4 ${columns}`}>
            {sounds.map((sound) => (
              <li key={sound.symbol} className="text-center">
                <SoundButton sound={sound} onClick={onSelect} />
                <span lang="en" className="mt-1 block text-sm text-slate-700">
                  {sound.word}
                </span>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}

/**
 * Each sound has two controls: the large symbol calls onSelect, which also opens the dialog, and
 * the listen button calls onPlay, which leaves it closed. Learners can thus hear "sheep" and
 * "ship" in turn without a dialog in between.
 */
function Comparison({ onSelect, onPlay }: SoundsProps & { onPlay: (sound: IpaSound) => void }) {
  const { t } = useTranslation()
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      {CONFUSING_PAIRS.map(({ title, description, pair }) => (
        <section key={title} className="rounded-2xl bg-white p-5 shadow-sm">
          <h2 className="text-lg font-semibold">{t(title)}</h2>
          <p className="text-slate-600">{t(description)}</p>
          <div className="mt-4 grid grid-cols-2 gap-4 text-center">
            {pair.map((sound) => (
              <div key={sound.symbol}>
                <SoundButton sound={sound} size="large" onClick={onSelect} />
                <p lang="en" className="mt-2">
                  <span className="block font-semibold">/{sound.symbol}/</span>
                  {sound.word} <span className="text-slate-600">{sound.transcription}</span>
                </p>
                <Button look="secondary" className="mt-2 text-sm" onClick={() => onPlay(sound)}>
                  {t('utilities:ipaPronunciation.listenSample')}
                </Button>
              </div>
            ))}
          </div>
        </section>
      ))}
    </div>
  )
}

export default function IpaPronunciationPage() {
  const { t } = useTranslation()
  const [tab, setTab] = useState<Tab>('chart')
  // Undefined means that no dialog is open. Closing sets it back to undefined, and
  // SoundDetailModal derives its open state from it.
  const [selectedSound, setSelectedSound] = useState<IpaSound>()
  const { playWord, playExample, highlightedExample } = useWordSounds()

  // Only the word is passed on, so /iː/ in the chart is heard as "see", not as an isolated sound.
  // `void` marks the promise as deliberately not awaited.
  const play = ({ word }: IpaSound) => void playWord(word)
  const select = (sound: IpaSound) => {
    setSelectedSound(sound)
    play(sound)
  }
  return (
    <>
      <UtilityHeader
        title={t('utilities:ipaPronunciation.title')}
        subtitle={t('utilities:ipaPronunciation.description')}
        backLabel={t('common:back')}
      />
      <div className="mt-4">
        <TabBar<Tab>
          tabs={[
            { value: 'chart', label: `🔤 ${t('utilities:ipaPronunciation.tabs.chart')}` },
            { value: 'comparison', label: `⚖ ${t('utilities:ipaPronunciation.tabs.comparison')}` },
            { value: 'rules', label: `📚 ${t('utilities:ipaPronunciation.tabs.rules')}` },
          ]}
          value={tab}
          onChange={setTab}
          panelClass="py-6"
        >
          {tab === 'chart' && <Chart onSelect={select} />}
          {tab === 'comparison' && <Comparison onSelect={select} onPlay={play} />}
          {tab === 'rules' && (
            <PronunciationRules
              highlightedExample={highlightedExample}
              onPlay={(example) => void playExample(example)}
            />
          )}
        </TabBar>
      </div>
      <SoundDetailModal
        sound={selectedSound}
        onPlay={play}
        onClose={() => setSelectedSound(undefined)}
      />
    </>
  )
}
