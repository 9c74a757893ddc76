import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useSentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { KeyList, SentenceGrid } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { TranslationForm } from './TranslationForm'

const keys = ['[Ctrl + ⏎ (Enter)]: Kiểm tra câu.', '[Enter] Kiểm tra câu.']

function TranslationPage() {
  const { t } = useTranslation()
  const { translationId = '' } = useParams()
  const [hintIndex, setHintIndex] = useState(0)
  const texts = {
    title: t('standardPages:translation.title'),
    loading: 'Đang tải bài học...',
    error: t('standardPages:translation.loadError'),
    notFound: 'Không tìm thấy bài học',
  }
  return (
    <SentenceLesson exerciseId={translationId} texts={texts} ofExercise>
      {(lesson) => <Translation {...lesson} hintIndex={hintIndex} setHintIndex={setHintIndex} />}
    </SentenceLesson>
  )
}
export default lessonPage(TranslationPage)

const asSentence = (text: string) => (/[.!?…]$/.test(text) ? text : `${text}.`)

interface Props extends SentenceLessonProps {
  hintIndex: number
  setHintIndex: (index: number) => void
}

function Translation({ exercise, sentences, attempt, hintIndex, setHintIndex }: Props) {
  const steps = useSentenceSteps(sentences, attempt)
  /** By position, the accepted text that the learner's answer matched. */
  const [matched, setMatched] = useState<Record<number, string>>({})

  return (
    <>
      <ActivityHeader
        title={exercise.title || 'Bài viết'}
        backUrl={addresses.lessons}
        lessonId={exercise.lesson_id}
        guide={{
          title: 'Phím tắt',
          content: <KeyList lines={keys} />,
          close: 'Đã hiểu',
          lang: 'vi',
        }}
      />
      <SentenceGrid>
        <p className="rounded-2xl bg-white p-4 leading-9 wrap-anywhere shadow-sm">
          {sentences.map((sentence, place) => (
            <button
              key={sentence.id}
              type="button"
              lang={matched[place] ? 'en' : 'vi'}
              aria-current={place === steps.position || undefined}
              onClick={() => steps.moveTo(place)}
              className={`inline rounded-lg px-1.5 py-0.5 text-left hover:bg-slate-100 aria-[current]:bg-orange-100 aria-[current]:font-semibold ${
                steps.done.has(place) ? 'text-green-700' : ''
              }`}
            >
              {steps.done.has(place) && '✓ '}
              {matched[place] ? asSentence(matched[place]) : sentence.text_vi}
            </button>
          ))}
        </p>
        <TranslationForm
          steps={steps}
          hintIndex={hintIndex}
          setHintIndex={setHintIndex}
          onRight={(text) => setMatched({ ...matched, [steps.position]: text })}
        />
      </SentenceGrid>
    </>
  )
}
