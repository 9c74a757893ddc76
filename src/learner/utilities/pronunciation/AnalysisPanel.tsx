/*
 * Displays a finished pronunciation analysis: the overall score, three partial scores, suggestions
 * and a word-by-word list. It computes no scores and stores nothing; everything comes from the
 * `analysis` prop, and getScoreColors turns each score into its colors. An effect moves the focus
 * to the heading on mount and whenever the parent passes a different analysis object.
 */
import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { type PronunciationAnalysis, getScoreColors } from './analysis'

export function AnalysisPanel({ analysis }: { analysis: PronunciationAnalysis }) {
  const { t } = useTranslation()
  const overallColors = getScoreColors(analysis.overallScore)
  // The h2 carries tabIndex -1 because a heading cannot otherwise take the focus; with -1 it can
  // be focused from code but stays out of the Tab order.
  const heading = useRef<HTMLHeadingElement>(null)
  // Focus the heading, because the analysis appears late and, on phones, below the visible part of the page. Learners who
  // are already typing the next text keep the focus.
  useEffect(() => {
    // The check looks at the focus at the moment the analysis changes. In a text area the focus
    // stays put; from a button or from nothing it moves to the heading, and the browser scrolls
    // the heading into view.
    if (!document.activeElement?.matches('input, textarea')) heading.current?.focus()
  }, [analysis])
  // Suggestions and words double as list keys, so each must occur only once in its list. The lang
  // attributes let screen readers pronounce the Vietnamese suggestions and issues and the English
  // words correctly.
  return (
    <section className="space-y-5 rounded-2xl bg-white p-5 shadow-sm">
      <div>
        <h2
          ref={heading}
          tabIndex={-1}
          className="scroll-mb-60 text-lg font-semibold outline-none sideways:scroll-mb-32"
        >
          {t('utilities:pronunciationTrainer.feedback.title')}
        </h2>
        <p className="text-sm text-slate-600">
          {t('utilities:pronunciationTrainer.feedback.example')}
        </p>
      </div>
      <p className={`rounded-xl p-4 text-center ${overallColors.tint}`}>
        <span className={`block text-4xl font-bold ${overallColors.text}`}>
          {analysis.overallScore}/100
        </span>
        {t('utilities:pronunciationTrainer.feedback.overallScore')}
      </p>
      <div className="grid grid-cols-3 gap-3 text-center text-sm">
        {(['accuracy', 'fluency', 'pronunciation'] as const).map((scoreName) => (
          <p key={scoreName}>
            <span className={`block text-xl font-bold ${getScoreColors(analysis[scoreName]).text}`}>
              {analysis[scoreName]}%
            </span>
            {t(`utilities:pronunciationTrainer.feedback.${scoreName}`)}
          </p>
        ))}
      </div>
      <div>
        <h3 className="font-semibold">
          {t('utilities:pronunciationTrainer.feedback.suggestions')}
        </h3>
        {analysis.suggestions.map((suggestion) => (
          <p key={suggestion} lang="vi">
            • {suggestion}
          </p>
        ))}
      </div>
      <div>
        <h3 className="mb-1 font-semibold">
          {t('utilities:pronunciationTrainer.feedback.details')}
        </h3>
        <ul className="space-y-2">
          {analysis.detailedAnalysis.map(({ word, score, issue }) => (
            <li key={word} className="flex flex-wrap items-center gap-x-3">
              <span lang="en" className="w-[3.5rem] font-medium">
                {word}
              </span>
              <span className={`font-semibold ${getScoreColors(score).text}`}>{score}%</span>
              {issue && (
                <span
                  lang="vi"
                  className="rounded-full bg-red-50 px-2.5 py-0.5 text-sm text-red-800"
                >
                  {issue}
                </span>
              )}
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}
