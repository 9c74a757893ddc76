import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { KeyList, SentenceGrid } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { TranslationForm } from './TranslationForm'

const shortcutLines = ['[Ctrl + ⏎ (Enter)]: Kiểm tra câu.', '[Enter] Kiểm tra câu.']

function TranslationPage() {
  const { t } = useTranslation()
  const { translationId = '' } = useParams()
  // The page holds the index, because `Translation` unmounts at the end of the lesson and a retry continues with the
  // same hint.
  const [hintIndex, setHintIndex] = useState(0)
  const texts = {
    title: t('standardPages:translation.title'),
    loading: 'Đang tải bài học...',
    error: t('standardPages:translation.loadError'),
    notFound: 'Không tìm thấy bài học',
  }
  return (
    <SentenceLesson exerciseId={translationId} texts={texts} lessonIdFrom="exercise">
      {(lesson) => <Translation {...lesson} hintIndex={hintIndex} setHintIndex={setHintIndex} />}
    </SentenceLesson>
  )
}
export default lessonPage(TranslationPage)

const addFullStop = (text: string) => (/[.!?…]$/.test(text) ? text : `${text}.`)

interface Props extends SentenceLessonProps {
  hintIndex: number
  setHintIndex: (index: number) => void
}

function Translation({ exercise, sentences, attempt, hintIndex, setHintIndex }: Props) {
  const progress = useExerciseProgress(sentences, attempt)
  const { matchedTexts } = progress

  return (
    <>
      <ActivityHeader
        title={exercise.title || 'Bài viết'}
        backUrl={addresses.lessons}
        lessonId={exercise.lesson_id}
        guide={{
          title: 'Phím tắt',
          content: <KeyList lines={shortcutLines} />,
          closeLabel: 'Đã hiểu',
          lang: 'vi',
        }}
      />
      <SentenceGrid className="sideways:grid-cols-2">
        <p className="rounded-2xl bg-white p-4 leading-9 wrap-anywhere shadow-sm sideways:col-span-2">
          {sentences.map((sentence, index) => (
            <button
              key={sentence.id}
              type="button"
              lang={matchedTexts[index] ? 'en' : 'vi'}
              aria-current={index === progress.position || undefined}
              onClick={() => progress.moveTo(index)}
              className={`inline rounded-lg px-1.5 py-0.5 text-left hover:bg-slate-100 aria-[current]:bg-orange-100 aria-[current]:font-semibold ${
                progress.done.has(index) ? 'text-green-700' : ''
              }`}
            >
              {progress.done.has(index) && '✓ '}
              {matchedTexts[index] ? addFullStop(matchedTexts[index]) : sentence.text_vi}
            </button>
          ))}
        </p>
        <TranslationForm progress={progress} hintIndex={hintIndex} setHintIndex={setHintIndex} />
      </SentenceGrid>
    </>
  )
}
