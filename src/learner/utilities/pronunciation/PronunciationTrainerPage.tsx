/*
 * Lets the learner choose a listed sentence or type a text, then record it. Both tabs write to the
 * same selectedText, which feeds the preview and the RecordingPanel, so the panel does not know
 * which tab the text came from. The panel is mounted outside the tabs and keeps its state when the
 * tab changes. On large screens it takes the right column.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextArea } from '@/ui/fields'
import { TabBar } from '@/ui/TabBar'
import { UtilityHeader } from '../UtilityHeader'
import { PracticeSentences } from './PracticeSentences'
import { RecordingPanel } from './RecordingPanel'

type Tab = 'practice' | 'custom'

export default function PronunciationTrainerPage() {
  const { t } = useTranslation()
  const [tab, setTab] = useState<Tab>('practice')
  // Switching tabs does not change it: a sentence chosen in the practice tab stays the text to
  // record until another one is chosen or the custom text is edited.
  const [selectedText, setSelectedText] = useState('')
  // Kept apart from selectedText and outside the text area, so a typed draft is still there after
  // the learner has chosen a sentence and come back.
  const [customText, setCustomText] = useState('')

  // Each edit selects the text at once, with no confirming step. Clearing the field therefore also
  // empties selectedText, which hides the preview and disables starting a recording.
  const changeCustomText = (text: string) => {
    setCustomText(text)
    setSelectedText(text)
  }
  return (
    <>
      <UtilityHeader
        title={t('utilities:pronunciationTrainer.header.title')}
        subtitle={t('utilities:pronunciationTrainer.header.subtitle')}
        backLabel={t('utilities:pronunciationTrainer.back')}
      />
      <div className="mt-4 grid items-start gap-x-6 gap-y-4 lg:grid-cols-2 lg:grid-rows-[auto_1fr]">
        <div className="min-w-0">
          <TabBar<Tab>
            tabs={[
              { value: 'practice', label: t('utilities:pronunciationTrainer.tabs.practice') },
              { value: 'custom', label: t('utilities:pronunciationTrainer.tabs.custom') },
            ]}
            value={tab}
            onChange={setTab}
          >
            {tab === 'practice' ? (
              <PracticeSentences selectedText={selectedText} onSelect={setSelectedText} />
            ) : (
              <>
                <TextArea
                  label={t('utilities:pronunciationTrainer.custom.title')}
                  placeholder={t('utilities:pronunciationTrainer.custom.placeholder')}
                  rows={6}
                  value={customText}
                  onChange={changeCustomText}
                />
                <p className="mt-1 text-sm text-slate-600">
                  {t('utilities:pronunciationTrainer.custom.hint')}
                </p>
              </>
            )}
          </TabBar>
        </div>
        {/* On phones, the text and the record button are above the sentences, which are taller than the screen. */}
        {selectedText && (
          <section className="rounded-xl border border-line bg-white p-4 max-lg:-order-1">
            <h2 className="text-sm text-slate-600">
              {t('utilities:pronunciationTrainer.selected')}
            </h2>
            <p lang="en" className="font-medium break-words">
              "{selectedText}"
            </p>
          </section>
        )}
        <div className="space-y-6 max-lg:-order-1 lg:col-start-2 lg:row-span-2 lg:row-start-1">
          <RecordingPanel text={selectedText} />
        </div>
      </div>
      <Tips />
    </>
  )
}

/**
 * A const may be used above its declaration here because the page renders only after the whole
 * module has been evaluated. The tips are fixed Vietnamese text and do not go through t().
 */
const Tips = () => (
  <section lang="vi" className="mt-6 rounded-2xl border border-sky-300 bg-sky-50 p-5 text-sky-950">
    <h2 className="text-lg font-semibold">💡 Mẹo luyện phát âm hiệu quả</h2>
    <div className="mt-3 grid gap-4 sm:grid-cols-2">
      <div>
        <h3 className="font-medium">Trước khi ghi âm:</h3>
        <p>• Đọc kỹ văn bản và tra cứu từ khó</p>
        <p>• Luyện tập âm thanh khó phát âm</p>
        <p>• Chú ý đến trọng âm và nhịp điệu</p>
      </div>
      <div>
        <h3 className="font-medium">Khi ghi âm:</h3>
        <p>• Nói chậm và rõ ràng</p>
        <p>• Giữ khoảng cách phù hợp với micro</p>
        <p>• Tránh tiếng ồn xung quanh</p>
      </div>
    </div>
  </section>
)
