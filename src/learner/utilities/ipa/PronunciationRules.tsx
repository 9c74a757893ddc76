/*
 * Lists the pronunciation rules by group, with each example as a button that plays it. The
 * component keeps no state: a click hands the example text to the parent through onPlay, and the
 * parent passes back highlightedExample, which decides where the highlight colors and the pulsing
 * note appear. The rules come from PRONUNCIATION_RULE_GROUPS as text keys and transcriptions.
 */
import { useTranslation } from '@/i18n'
import { PRONUNCIATION_RULE_GROUPS } from './sounds'

interface PronunciationRulesProps {
  /**
   * Matched against the example text itself, so an example listed under two rules would light up
   * in both places. Undefined matches no example.
   */
  highlightedExample: string | undefined
  onPlay: (example: string) => void
}

/**
 * A pronunciation that starts with a slash, such as "/s/", is shown as it is; anything else, such
 * as the "directLink" key of a linking rule, goes through t(). A new transcription therefore needs
 * its leading slash. Conditions need to be unique within one group only: "afterVoiceless" occurs
 * in both the s and the ed group.
 */
export function PronunciationRules({ highlightedExample, onPlay }: PronunciationRulesProps) {
  const { t } = useTranslation()
  return (
    <>
      <h2 className="text-xl font-semibold">
        {t('utilities:ipaPronunciation.pronunciationRules')}
      </h2>
      <p className="mt-1 text-slate-600">{t('utilities:ipaPronunciation.description')}</p>
      <div className="mt-4 grid items-start gap-4 lg:grid-cols-2">
        {PRONUNCIATION_RULE_GROUPS.map((group) => (
          <section key={group.title} className="space-y-5 rounded-2xl bg-white p-5 shadow-sm">
            <h3 className="text-lg font-semibold">{t(group.title)}</h3>
            {group.rules.map((rule) => (
              <div key={rule.condition}>
                <h4 className="font-medium">
                  {t(rule.condition)} {rule.sounds}
                </h4>
                <p>
                  {t('utilities:ipaPronunciation.pronunciation')}:{' '}
                  <strong className="text-link">
                    {rule.pronunciation.startsWith('/')
                      ? rule.pronunciation
                      : t(rule.pronunciation)}
                  </strong>
                </p>
                <p className="mt-1 text-sm text-slate-600">
                  {t('utilities:ipaPronunciation.examples')}:
                </p>
                <div className="mt-1 flex flex-wrap gap-2">
                  {rule.examples.map(([word, transcription]) => (
                    <button
                      key={word}
                      type="button"
                      title={t('utilities:ipaPronunciation.clickToListen')}
                      onClick={() => onPlay(word)}
                      className={`min-h-11 rounded-xl border px-3 py-1.5 text-left ${
                        word === highlightedExample
                          ? 'border-brand-strong bg-orange-50'
                          : 'border-line bg-slate-50 hover:bg-slate-100'
                      }`}
                    >
                      <span aria-hidden>🔊</span>{' '}
                      <span lang="en" className="font-medium">
                        {word}
                      </span>{' '}
                      <span className="text-sm text-slate-600">{transcription}</span>
                      {word === highlightedExample && (
                        <span aria-hidden className="ml-1 inline-block animate-pulse">
                          ♪
                        </span>
                      )}
                    </button>
                  ))}
                </div>
              </div>
            ))}
          </section>
        ))}
      </div>
    </>
  )
}
