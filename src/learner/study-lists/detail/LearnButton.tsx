import { Play } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { RadioGroup } from '@/ui/fields'
import { BoundedNumberField } from '../BoundedNumberField'
import { type LearningMode, type StudyPlan, learningModes } from '../study/plan'
import type { StudyList } from '../types'

const quantityBounds = { min: 5, max: 100 }

/** Lets the learner choose a study mode and the number of cards before the study page opens. */
export function LearnButton({ list: { slug, title } }: { list: StudyList }) {
  const { t } = useTranslation()
  const text = (key: string) => t(`studyLists:learningMode.${key}`)
  const navigate = useNavigate()
  const [isOpen, setOpen] = useState(false)
  const [mode, setMode] = useState<LearningMode>('random')
  const [quantity, setQuantity] = useState(10)
  const close = () => setOpen(false)

  const start = () => {
    const state: StudyPlan = {
      studyListSlug: slug,
      studyListTitle: title ?? '',
      learningMode: mode,
      quantity,
    }
    void navigate(addresses.learnStudyList, { state })
  }
  const label = (
    <>
      <Play aria-hidden className="size-5" /> {t('studyLists:startLearning')}
    </>
  )
  return (
    <>
      <Button onClick={() => setOpen(true)}>{label}</Button>
      <Dialog
        open={isOpen}
        title={text('title')}
        closeLabel={t('common:close')}
        width="max-w-md sideways:max-w-3xl"
        onClose={close}
        footer={
          <>
            <Button look="secondary" onClick={close}>
              {t('common:cancel')}
            </Button>
            <Button onClick={start}>{label}</Button>
          </>
        }
      >
        <div className="sideways:columns-2">
          <RadioGroup
            label={<span className="sr-only">{text('selectMode')}</span>}
            value={mode}
            options={learningModes.map((learningMode) => ({
              value: learningMode,
              label: text(learningMode),
              description: text(`${learningMode}Desc`),
            }))}
            onChange={setMode}
          />
          <div className="mt-4 flex items-end gap-4 sideways:mt-0 sideways:break-before-column">
            <BoundedNumberField
              {...quantityBounds}
              label={text('quantity')}
              value={quantity}
              onChange={setQuantity}
              className="w-32 shrink-0"
            />
            <input
              {...quantityBounds}
              type="range"
              aria-label={text('quantity')}
              value={quantity}
              onChange={({ target }) => setQuantity(Number(target.value))}
              className="h-12 min-w-0 grow cursor-pointer accent-brand-strong"
            />
          </div>
          <p className="mt-2 text-sm text-slate-600">{text('quantityRange')}</p>
        </div>
      </Dialog>
    </>
  )
}
