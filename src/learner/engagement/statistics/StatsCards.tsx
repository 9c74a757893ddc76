import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { FigureTiles } from '@/ui/FigureTiles'
import { ProgressBar } from '@/ui/ProgressBar'
import type { Percentage, UserStatsDashboard } from './service'
import { formatDuration, formatPercentage } from './texts'

interface StatsCardProps {
  title: string
  progress: [label: string, percentage: Percentage]
  figures: [label: string, figure: number][]
  children?: ReactNode
}

const StatsCard = ({ title, progress: [label, percentage], figures, children }: StatsCardProps) => (
  <section className="space-y-4 rounded-2xl bg-white p-5 shadow-sm">
    <h2 className="text-lg font-bold">{title}</h2>
    <div>
      <p className="mb-1.5 flex justify-between text-sm">
        <span>{label}</span>
        <span className="font-semibold">{formatPercentage(percentage)}</span>
      </p>
      <ProgressBar percent={percentage} />
    </div>
    <FigureTiles figures={figures} />
    {children}
  </section>
)

export function StatsCards({ stats }: { stats: UserStatsDashboard }) {
  const { t } = useTranslation()
  const text = (key: string) => t(`userStats:dashboard.${key}`)
  const { learning_progress: learning, vocabulary_stats: words, sentence_stats: sentences } = stats
  return (
    <div className="grid gap-4 md:grid-cols-3">
      {learning && (
        <StatsCard
          title={text('learningProgress')}
          progress={[text('completed'), learning.completion_percentage]}
          figures={[
            [text('completedLessons'), learning.completed_lessons],
            [text('studyStreak'), learning.study_streak ?? 0],
          ]}
        >
          <p className="text-sm text-slate-600">
            {text('totalStudyTime')}
            <b className="block text-base text-slate-800">
              {formatDuration(t, learning.total_study_time)}
            </b>
          </p>
        </StatsCard>
      )}
      {words && (
        <StatsCard
          title={text('vocabulary')}
          progress={[text('masteryLevel'), words.mastery_percentage]}
          figures={[
            [text('mastered'), words.mastered_vocabularies],
            [text('total'), words.total_vocabularies],
          ]}
        />
      )}
      {sentences && (
        <StatsCard
          title={text('sentences')}
          progress={[text('masteryLevel'), sentences.mastery_percentage]}
          figures={[
            [text('mastered'), sentences.mastered_sentences],
            [text('total'), sentences.total_sentences],
          ]}
        />
      )}
    </div>
  )
}
