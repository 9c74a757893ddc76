import { Combobox } from '@base-ui/react/combobox'
import { Check, ChevronDown, LoaderCircle, X } from 'lucide-react'
import { type KeyboardEvent, type MouseEvent, type ReactNode, useId, useState } from 'react'
import { Field } from './fields'
import type { Loaded } from './useLoaded'

export interface ChoiceOption {
  value: string
  label: string
  /** A second line in the menu. */
  detail?: string
  /** The text of the closed field, if it isn't the same as in the menu. */
  chosenLabel?: string
}

interface CommonProps {
  label: ReactNode
  hasRequiredMark?: boolean
  errors?: string[]
  className?: string
  placeholder?: string
  /** The chosen value must be among the options, otherwise the field appears empty. */
  options: readonly ChoiceOption[]
  /** The loading state of the options, if they come from the server. */
  load?: Pick<Loaded<unknown>, 'loading' | 'failure'>
  disabled?: boolean
  /**
   * Called with the typed text if the server searches the options. The field then doesn't filter
   * them itself. The text is null when the search has ended.
   */
  onSearch?: (text: string | null) => void
  /** The text of a menu without options. */
  empty?: string
  /** False if the user can change the choice, but not remove it. */
  clearable?: boolean
}

type SingleProps = CommonProps & { value: string; onChange: (value: string) => void }
type MultipleProps = CommonProps & { value: string[]; onChange: (value: string[]) => void }

/** A select whose options can be searched by typing. */
export function ChoiceField({ value, onChange, ...common }: SingleProps) {
  const chosen = common.options.find((option) => option.value === value) ?? null
  return (
    <SearchableChoice
      {...common}
      hasChoice={chosen !== null}
      chosenLabel={chosen?.chosenLabel ?? chosen?.label}
      rootProps={{
        value: chosen,
        onValueChange(option: ChoiceOption | null, change: Combobox.Root.ChangeEventDetails) {
          // Deleting the text starts a search, but keeps the current choice.
          const isOnlyTextDeleted = change.reason === 'input-clear'
          if (isOnlyTextDeleted) change.cancel()
          else onChange(option?.value ?? '')
        },
      }}
    />
  )
}

/**
 * Selects several options, in the order in which the user chose them. Chosen values that aren't
 * among the options stay chosen.
 */
export function ChoicesField({ value, onChange, ...common }: MultipleProps) {
  const optionsByValue = new Map(common.options.map((option) => [option.value, option]))
  const hiddenValues = value.filter((chosenValue) => !optionsByValue.has(chosenValue))
  const visibleChoices = value.flatMap((chosenValue) => optionsByValue.get(chosenValue) ?? [])
  return (
    <SearchableChoice
      {...common}
      hasChoice={visibleChoices.length > 0}
      chips={visibleChoices}
      rootProps={{
        multiple: true,
        value: visibleChoices,
        onValueChange(newChoices: ChoiceOption[]) {
          const looksEmpty = newChoices.length === 0 // an empty field must not keep hidden values
          const newValues = newChoices.map((option) => option.value)
          onChange(looksEmpty ? [] : [...hiddenValues, ...newValues])
        },
      }}
    />
  )
}

/** The library's props for both a single choice and several choices. */
interface RootProps {
  multiple?: true
  value: ChoiceOption | ChoiceOption[] | null
  onValueChange: (chosen: never, change: Combobox.Root.ChangeEventDetails) => void
}

interface SearchableChoiceProps extends CommonProps {
  hasChoice: boolean
  /** The field's text while the user types nothing. */
  chosenLabel?: string
  chips?: ChoiceOption[]
  rootProps: RootProps
}

function SearchableChoice({
  label,
  hasRequiredMark,
  errors,
  className,
  placeholder,
  options,
  load: { loading, failure } = { loading: false, failure: undefined },
  disabled,
  onSearch,
  empty = 'Không có lựa chọn phù hợp',
  clearable = true,
  hasChoice,
  chosenLabel = '',
  chips = [],
  rootProps,
}: SearchableChoiceProps) {
  const id = useId()
  const hasFailed = Boolean(failure) && !loading
  const [isOpen, setIsOpen] = useState(false)
  const [typedText, setTypedText] = useState<string | null>(null)
  const updateTypedText = (newText: string | null) => {
    setTypedText(newText)
    // The library opens the menu when letters are typed, but not when the text is deleted.
    if (newText === '') setIsOpen(true)
    if (newText !== typedText) onSearch?.(newText)
  }

  const handleKeyDown = (event: KeyboardEvent & { preventBaseUIHandler: () => void }) => {
    // In a closed field, Escape should only close the surrounding dialog. The library would also
    // clear the field.
    if (event.key === 'Escape' && !isOpen) event.preventBaseUIHandler()
    if (event.key !== 'Enter') return
    const isInSearchForm = event.currentTarget.closest('form[role=search]')
    if (isInSearchForm && !isOpen) return // starts the search
    // Enter chooses the highlighted option or opens the menu, but never submits another form.
    event.preventDefault()
    const hasHighlightedOption = event.currentTarget.hasAttribute('aria-activedescendant')
    if (!isOpen) setIsOpen(true)
    else if (!hasHighlightedOption) event.preventBaseUIHandler() // it would discard the typed text
  }
  /** Selects the whole text, so that typing replaces it. */
  const selectText = ({ currentTarget: input }: MouseEvent<HTMLInputElement>) => {
    if (typedText === null && input.selectionStart === input.selectionEnd) input.select()
  }
  return (
    <Combobox.Root<ChoiceOption, boolean>
      {...(rootProps as object)}
      items={options}
      open={isOpen}
      onOpenChange={(willBeOpen) => {
        setIsOpen(willBeOpen)
        if (!willBeOpen) updateTypedText(null)
      }}
      disabled={disabled}
      filter={onSearch && null}
      itemToStringLabel={(option) => option.label}
      isItemEqualToValue={(a, b) => a.value === b.value}
      inputValue={typedText ?? chosenLabel}
      onInputValueChange={(newText, { reason }) =>
        updateTypedText(reason === 'input-change' ? newText : null)
      }
    >
      <Field
        id={id}
        label={label}
        hasRequiredMark={hasRequiredMark}
        errors={errors}
        className={className}
      >
        {(control) => (
          <Combobox.InputGroup
            className={`flex items-center gap-1 !py-1 focus-within:outline-3 focus-within:outline-brand-strong ${control.className}`}
          >
            <Combobox.Chips className="flex min-w-0 grow flex-wrap gap-1">
              {chips.map((option) => (
                <Combobox.Chip
                  key={option.value}
                  aria-label={option.label}
                  className="flex items-center gap-1 rounded-lg bg-slate-200 py-0.5 pr-1 pl-2 text-sm data-highlighted:bg-brand"
                >
                  {option.label}
                  <Combobox.ChipRemove
                    aria-label={`Bỏ ${option.label}`}
                    className="inline-flex size-6 items-center justify-center"
                  >
                    <X aria-hidden className="size-4" />
                  </Combobox.ChipRemove>
                </Combobox.Chip>
              ))}
              <Combobox.Input
                id={id}
                aria-invalid={control['aria-invalid']}
                aria-describedby={control['aria-describedby']}
                placeholder={hasChoice ? undefined : placeholder}
                onKeyDown={handleKeyDown}
                onClick={selectText}
                className="min-h-9 min-w-16 grow outline-none dense:min-h-6.5 dense:w-34"
              />
            </Combobox.Chips>
            {loading && <LoaderCircle aria-hidden className="size-5 shrink-0 animate-spin" />}
            {clearable && hasChoice && (
              <Combobox.Clear aria-label="Xóa lựa chọn" className={iconButtonClass}>
                <X aria-hidden className="size-4" />
              </Combobox.Clear>
            )}
            <Combobox.Trigger aria-label="Mở danh sách" className={iconButtonClass}>
              <ChevronDown aria-hidden className="size-4" />
            </Combobox.Trigger>
          </Combobox.InputGroup>
        )}
      </Field>
      <Combobox.Portal>
        {/* Show the menu above dialogs. */}
        <Combobox.Positioner sideOffset={4} className="z-60">
          <Combobox.Popup className="w-(--anchor-width) rounded-xl border border-line bg-white shadow-lg">
            <Combobox.Empty className="text-sm text-slate-600">
              {!hasFailed && <div className="px-3 py-2.5">{loading ? 'Đang tải...' : empty}</div>}
            </Combobox.Empty>
            {hasFailed && (
              <div className="px-3 py-2.5 text-sm text-red-700">Không thể tải danh sách</div>
            )}
            <Combobox.List className="max-h-[min(18rem,var(--available-height))] overflow-y-auto overscroll-contain">
              {(option: ChoiceOption) => (
                <Combobox.Item
                  key={option.value}
                  value={option}
                  className="flex min-h-10 cursor-pointer items-center gap-2 px-3 py-1.5 text-sm data-highlighted:bg-orange-100 data-selected:font-semibold"
                >
                  <span className="min-w-0 grow break-words">
                    {option.label}
                    {option.detail && (
                      <i className="block font-normal text-slate-600">{option.detail}</i>
                    )}
                  </span>
                  <Combobox.ItemIndicator>
                    <Check aria-hidden className="size-4 text-brand-strong" />
                  </Combobox.ItemIndicator>
                </Combobox.Item>
              )}
            </Combobox.List>
          </Combobox.Popup>
        </Combobox.Positioner>
      </Combobox.Portal>
    </Combobox.Root>
  )
}

const iconButtonClass =
  'inline-flex size-8 shrink-0 dense:size-6.5 items-center justify-center rounded-lg text-slate-600 hover:bg-slate-100'
