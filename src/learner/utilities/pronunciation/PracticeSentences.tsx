/*
 * Offers a fixed list of sentences to practice, each a button with its level, category and
 * phonetic transcription. The choice lives in the parent: a click reports the sentence's text
 * through onSelect, and the sentence equal to selectedText is drawn as pressed.
 */
import { useTranslation } from '@/i18n'

/**
 * The text identifies a sentence: it is the list key, the value passed to onSelect and the value
 * compared for the pressed state. Two entries therefore must not share a text.
 */
const practiceSentences = [
  {
    text: 'Hello, how are you today?',
    level: 'Beginner',
    category: 'Greeting',
    phonetic: '/həˈloʊ, haʊ ɑr ju təˈdeɪ/',
  },
  {
    text: 'The weather is beautiful today.',
    level: 'Beginner',
    category: 'Weather',
    phonetic: '/ðə ˈwɛðər ɪz ˈbjutəfəl təˈdeɪ/',
  },
  {
    text: 'I would like to order a coffee, please.',
    level: 'Intermediate',
    category: 'Restaurant',
    phonetic: '/aɪ wʊd laɪk tu ˈɔrdər ə ˈkɔfi, pliz/',
  },
  {
    text: 'Technology has revolutionized our daily lives.',
    level: 'Advanced',
    category: 'Technology',
    phonetic: '/tɛkˈnɑləʤi hæz ˌrɛvəˈluʃəˌnaɪzd aʊər ˈdeɪli laɪvz/',
  },
  {
    text: 'The quick brown fox jumps over the lazy dog.',
    level: 'Advanced',
    category: 'Tongue Twister',
    phonetic: '/ðə kwɪk braʊn fɑks ʤʌmps ˈoʊvər ðə ˈleɪzi dɔg/',
  },
]

/**
 * "Advanced" has no entry here and gets the red fallback at the point of use, as would any new
 * level until it is added.
 */
const levelColors: Record<string, string> = {
  Beginner: 'bg-green-100 text-green-900',
  Intermediate: 'bg-yellow-100 text-yellow-900',
}

interface PracticeSentencesProps {
  /**
   * This may also be a text that the learner typed in the other tab. A text outside the list
   * leaves all buttons unpressed.
   */
  selectedText: string
  onSelect: (text: string) => void
}

export function PracticeSentences({ selectedText, onSelect }: PracticeSentencesProps) {
  const { t } = useTranslation()
  return (
    <>
      <h2 className="mb-3 text-lg font-semibold">
        {t('utilities:pronunciationTrainer.practice.title')}
      </h2>
      <div className="space-y-3">
        {practiceSentences.map(({ text, level, category, phonetic }) => (
          <button
            key={text}
            type="button"
            lang="en"
            aria-pressed={text === selectedText}
            onClick={() => onSelect(text)}
            className="block w-full rounded-xl border-2 border-line bg-white p-4 text-left hover:border-slate-400 aria-pressed:border-brand-strong aria-pressed:bg-orange-50"
          >
            <span className="flex items-center gap-2 text-sm text-slate-600">
              <span
                className={`rounded-full px-2.5 py-0.5 text-xs font-semibold ${levelColors[level] ?? 'bg-red-100 text-red-900'}`}
              >
                {level}
              </span>
              {category}
            </span>
            <span className="mt-1 block font-medium">{text}</span>
            <span className="block text-sm text-slate-600">{phonetic}</span>
          </button>
        ))}
      </div>
    </>
  )
}
