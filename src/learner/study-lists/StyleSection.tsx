import { ChevronDown, Palette } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { toCssStyle } from './looks'
import { DEFAULT_STUDY_LIST_STYLE, type StudyListStyle } from './types'

const fontFamilies = [
  'Arial',
  'Georgia',
  'Times New Roman',
  'Helvetica',
  'Verdana',
  'Inter',
  'Roboto',
]
const fontSizes = ['12px', '14px', '16px', '18px', '20px', '24px']

interface StyleSectionProps {
  value: StudyListStyle
  onChange: (style: StudyListStyle) => void
  previewText?: string
}

/** Form fields for the font and the colours of a list or an item. They start collapsed. */
export function StyleSection({ value, onChange, previewText }: StyleSectionProps) {
  const { t } = useTranslation()
  const text = (key: string) => t(`studyLists:form.${key}`)
  const { font, colors } = value
  const setFont = (change: Partial<typeof font>) =>
    onChange({ ...value, font: { ...font, ...change } })
  const setColors = (change: Partial<typeof colors>) =>
    onChange({ ...value, colors: { ...colors, ...change } })

  const renderOptions = (values: string[]) =>
    values.map((value) => (
      <option key={value} value={value}>
        {value}
      </option>
    ))
  return (
    <details className="group rounded-xl border border-line">
      <summary className="flex min-h-12 cursor-pointer list-none items-center gap-3 rounded-xl px-4 font-medium hover:bg-slate-100">
        <Palette aria-hidden className="size-5" />
        <span className="grow">{text('advancedStyling')}</span>
        <ChevronDown aria-hidden className="size-5 transition-transform group-open:rotate-180" />
      </summary>
      <div className="space-y-4 p-4">
        <div>
          <p className="mb-1 text-sm font-medium text-slate-700">{text('stylePreview')}</p>
          <p className="rounded-xl border border-line p-4 wrap-anywhere" style={toCssStyle(value)}>
            {previewText || text('sampleText')}
          </p>
        </div>
        <fieldset className="grid gap-3 sm:grid-cols-3">
          <legend className="mb-2 font-semibold">{text('fontSettings')}</legend>
          <SelectField
            label={text('fontFamily')}
            value={font.family}
            onChange={(family) => setFont({ family })}
          >
            {renderOptions(fontFamilies)}
          </SelectField>
          <SelectField
            label={text('fontSize')}
            value={font.size}
            onChange={(size) => setFont({ size })}
          >
            {renderOptions(fontSizes)}
          </SelectField>
          <SelectField
            label={text('fontWeight')}
            value={font.weight}
            onChange={(weight) => setFont({ weight })}
          >
            <option value="normal">{text('normal')}</option>
            <option value="bold">{text('bold')}</option>
            <option value="600">Semi-bold</option>
            <option value="300">Light</option>
          </SelectField>
        </fieldset>
        <fieldset className="grid gap-3 sm:grid-cols-2">
          <legend className="mb-2 font-semibold">{text('colorSettings')}</legend>
          <ColorField
            label={text('textColor')}
            placeholder={DEFAULT_STUDY_LIST_STYLE.colors.text}
            value={colors.text}
            onChange={(color) => setColors({ text: color })}
          />
          <ColorField
            label={text('backgroundColor')}
            placeholder={DEFAULT_STUDY_LIST_STYLE.colors.background}
            value={colors.background}
            onChange={(background) => setColors({ background })}
          />
        </fieldset>
        <Button look="secondary" onClick={() => onChange(DEFAULT_STUDY_LIST_STYLE)}>
          {text('resetStyle')}
        </Button>
      </div>
    </details>
  )
}

interface ColorFieldProps {
  label: string
  placeholder: string
  value: string
  onChange: (color: string) => void
}

/** Combines a colour picker with a text field, which also accepts names such as "red". */
const ColorField = ({ label, value, onChange, placeholder }: ColorFieldProps) => (
  <div className="flex items-end gap-2">
    <input
      type="color"
      aria-label={label}
      // The browser's colour picker only accepts #rrggbb. For any other value, it shows black.
      value={/^#[\da-f]{6}$/i.test(value) ? value : '#000000'}
      onChange={({ target }) => onChange(target.value)}
      className="h-12 w-14 shrink-0 cursor-pointer rounded-xl border border-field bg-white p-1"
    />
    <TextField
      label={label}
      placeholder={placeholder}
      value={value}
      onChange={onChange}
      className="min-w-0 grow"
    />
  </div>
)
