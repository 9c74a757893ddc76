import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { readStudyClock } from '@/learner/activity-kit/studyClock'
import { Button } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { Ring } from '@/ui/Ring'

interface Props {
  correctAnswers: number
  totalAnswers: number
  /** In milliseconds, as returned by `readStudyClock`. */
  lessonStartTime: number
  onRestart: () => void
}

export function QuickLearningSummary(props: Props) {
  const { correctAnswers, totalAnswers, lessonStartTime, onRestart } = props
  const { t } = useTranslation()
  const [seconds] = useState(() => (readStudyClock() - lessonStartTime) / 1000)
  const accuracy = totalAnswers ? Math.round((correctAnswers * 100) / totalAnswers) : 0
  const studyTime = formatClock(seconds, 2) // such as 05:07
  return (
    <div className="mx-auto flex max-w-md grow flex-col items-center justify-center gap-5 p-5 text-center sideways:grid sideways:max-w-2xl sideways:grid-cols-2 sideways:content-center sideways:justify-items-center">
      <h1 className="text-3xl font-bold">{t('standardPages:interactive.excellent')}</h1>
      <p className="text-slate-700">{t('standardPages:interactive.lessonComplete')}</p>
      <div className="relative sideways:order-first sideways:row-span-4">
        <Ring percent={accuracy} radius={88} stroke={12} colour="#10b981" />
        <p className="absolute inset-0 flex flex-col items-center justify-center">
          <span className="text-4xl font-bold">{accuracy}%</span>
          <span className="text-sm text-slate-600">{t('standardPages:interactive.accuracy')}</span>
        </p>
      </div>
      <div className="rounded-2xl bg-orange-100 px-6 py-3 text-ink">
        <p className="text-lg font-semibold">
          ⏱ {t('standardPages:interactive.time')}: {studyTime}
        </p>
        <p className="text-sm">{t('standardPages:interactive.faster')}</p>
      </div>
      <Button onClick={onRestart}>{t('standardPages:interactive.nextLesson')}</Button>
    </div>
  )
}
