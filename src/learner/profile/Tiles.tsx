import { Check } from 'lucide-react'
import { type ComponentProps, useId } from 'react'
import { useTranslation } from '@/i18n'
import { descriptionOf, nameOf } from '@/records/names'
import type { Choice } from '@/session/learnerProfile'
import { tileInputClass } from '@/ui/fields'
import { IfLoadFailed } from '@/ui/LoadFailure'
import { findTilePicture } from './tilePicture'

interface TilesProps {
  /** The question, for screen readers. */
  label: string
  options: Choice[]
  /** The request for the options. If there are none because it has failed, the learner can load them again. */
  request: ComponentProps<typeof IfLoadFailed>['of']
  chosen: number[]
  onChange: (chosen: number[]) => void
  /** Whether several options can be chosen. */
  several: boolean
  /** CSS classes for the description of each option. If undefined, the tiles show only names. */
  descriptions: string | undefined
}

/** Shows options as tiles. The tiles are check boxes or radio buttons, so the keyboard works as usual. */
export function Tiles({
  label,
  options,
  request,
  chosen,
  onChange,
  several,
  descriptions,
}: TilesProps) {
  const { t } = useTranslation()
  const name = useId()
  const toggleOption = (id: number) => {
    if (!several) onChange([id])
    else if (chosen.includes(id)) onChange(chosen.filter((other) => other !== id))
    else onChange([...chosen, id])
  }
  return (
    <fieldset className="grid grid-cols-2 gap-3 low:gap-2">
      <legend className="sr-only">{label}</legend>
      {options.map((option) => (
        <label
          key={option.id}
          className={`relative flex min-h-14 cursor-pointer items-center gap-x-3 rounded-2xl border px-3 py-3 max-sm:flex-col max-sm:text-center sm:px-4 transition-colors low:py-2 ${chosen.includes(option.id) ? 'border-brand-strong bg-orange-50 ring-1 ring-brand-strong' : 'border-field bg-white hover:bg-slate-50'}`}
        >
          <input
            type={several ? 'checkbox' : 'radio'}
            name={name}
            checked={chosen.includes(option.id)}
            onChange={() => toggleOption(option.id)}
            className={`peer scroll-mt-28 ${tileInputClass}`}
          />
          <span
            aria-hidden
            data-picture={findTilePicture(option.name)}
            className="text-3xl before:content-[attr(data-picture)]"
          />
          <span className="min-w-0 grow">
            <span className="block font-semibold wrap-anywhere text-slate-900">
              {nameOf(option)}
            </span>
            {descriptions !== undefined && (
              <span className={`block text-sm text-slate-600 ${descriptions}`}>
                {descriptionOf(option)}
              </span>
            )}
          </span>
          <Check
            aria-hidden
            className="size-5 shrink-0 text-brand-strong opacity-0 peer-checked:opacity-100 max-sm:absolute max-sm:top-2 max-sm:right-2"
          />
        </label>
      ))}
      {!options.length && (
        <div className="col-span-full">
          <IfLoadFailed of={request} retryLabel={t('common:refresh')}>
            {t('learnerProfileSetup:loadError')}
          </IfLoadFailed>
        </div>
      )}
    </fieldset>
  )
}
