import { ChevronDown, Languages } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { useSubmitBlock } from '@/ui/Form'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { TabBar } from '@/ui/TabBar'
import {
  type StoredTranslations,
  TRANSLATION_LANGUAGES,
  parseTranslations,
  translateText,
  readTranslationsOrEmpty,
  addMissingTranslations,
  setTranslation,
} from './translations'

export interface TranslatableField {
  /** The form field that contains the text to translate. */
  name: string
  label: string
  /** "textarea" or an input type. */
  type?: string
  required?: boolean
  /**
   * Marks the field with a star. If `required` is missing, the form can still be saved with an
   * empty field.
   */
  hasRequiredMark?: boolean
  placeholder?: string
}

interface TranslationFieldsEditorProps<Form> {
  formData: Form
  setFormData: (form: Form) => void
  fields: TranslatableField[]
}

const allLanguages = TRANSLATION_LANGUAGES.map(({ code }) => code)

/** Edits the translations of a record's texts, and can translate them automatically. */
export function TranslationFieldsEditor<Form extends { translations?: StoredTranslations }>({
  formData,
  setFormData,
  fields,
}: TranslationFieldsEditorProps<Form>) {
  const [language, setLanguage] = useState('vi')
  const [chosenFields, setChosenFields] = useState<string[]>([])
  const [chosenLanguages, setChosenLanguages] = useState<string[]>([])
  const [isChoosing, setIsChoosing] = useState(false)

  // The form can change while a translation is running, and two translations can finish together.
  // So changes must start from the latest values.
  const latestFormData = useRef(formData)
  latestFormData.current = formData
  const setTranslations = (translations: StoredTranslations) => {
    latestFormData.current = { ...latestFormData.current, translations }
    setFormData(latestFormData.current)
  }
  const getSourceText = (field: string) => String(formData[field as keyof Form] ?? '')

  async function translate(languages: string[], isLatestRun: () => boolean, onDone?: () => void) {
    const fieldsToTranslate = chosenFields.filter((field) => getSourceText(field).trim())
    const validationError =
      (!chosenFields.length && 'Vui lòng chọn ít nhất một trường để dịch') ||
      (!languages.length && 'Vui lòng chọn ít nhất một ngôn ngữ để dịch') ||
      (!fieldsToTranslate.length && 'Các trường đã chọn không có nội dung để dịch')
    if (validationError) return window.alert(validationError)

    const results: [field: string, texts: Record<string, string>][] = []
    const addResults = () =>
      setTranslations(
        results.reduce(
          (map, [field, texts]) => addMissingTranslations(map, field, texts),
          parseTranslations(latestFormData.current.translations),
        ),
      )
    try {
      parseTranslations(formData.translations)
      for (const field of fieldsToTranslate) {
        const { success, data } = await translateText({
          text: getSourceText(field),
          languages,
          provider: 'gemini',
          source_language: 'en',
        })
        if (!isLatestRun()) return
        if (success && data?.translations) results.push([field, data.translations])
      }
      addResults()
      onDone?.()
    } catch (failure) {
      if (!isLatestRun()) return
      console.error('Translation error:', failure)
      if (results.length) addResults() // keep the fields that were translated before the failure
      window.alert('Failed to translate text. Please try again.')
    }
  }
  const startRunForAll = useLatestRunCheck()
  const startRunForChosen = useLatestRunCheck()
  const [translateAll, translatingAll] = useAction(() => translate(allLanguages, startRunForAll()))
  const [translateChosen, translatingChosen] = useAction(() =>
    translate(chosenLanguages, startRunForChosen(), () => setIsChoosing(false)),
  )
  useSubmitBlock((translatingAll || translatingChosen) && 'Đang dịch...')

  const translations = readTranslationsOrEmpty(formData.translations)
  return (
    <section className="space-y-4 rounded-xl border border-line p-4">
      <Choices
        title="Chọn trường cần dịch:"
        options={fields.map(({ name, label }) => ({
          value: name,
          label: `${label} (${getSourceText(name) ? 'Có nội dung' : 'Trống'})`,
        }))}
        chosen={chosenFields}
        onChange={setChosenFields}
        height="max-h-32"
      />

      <div className="relative flex flex-wrap justify-end gap-2">
        <Button
          look="secondary"
          disabled={translatingAll || !chosenFields.length}
          onClick={translateAll}
        >
          <Languages aria-hidden className="size-5" />
          {translatingAll ? 'Đang dịch...' : `Dịch tất cả (${chosenFields.length})`}
        </Button>
        <Button
          look="secondary"
          aria-expanded={isChoosing}
          disabled={!chosenFields.length}
          onClick={() => setIsChoosing(!isChoosing)}
        >
          <Languages aria-hidden className="size-5" />
          Dịch chọn lọc
          <ChevronDown aria-hidden className="size-4" />
        </Button>
        {isChoosing && (
          <div className="absolute top-full right-0 z-10 mt-1 w-64 rounded-xl border border-line bg-white p-3 shadow-lg">
            <Choices
              title="Chọn ngôn ngữ dịch:"
              options={languageTabs}
              chosen={chosenLanguages}
              onChange={setChosenLanguages}
              height="max-h-48"
            />
            <Button
              className="mt-3 w-full"
              disabled={translatingChosen || !chosenLanguages.length || !chosenFields.length}
              onClick={translateChosen}
            >
              {translatingChosen ? 'Đang dịch...' : `Dịch (${chosenLanguages.length} ngôn ngữ)`}
            </Button>
          </div>
        )}
      </div>

      <TabBar
        tabs={languageTabs}
        value={language}
        onChange={setLanguage}
        panelClass="space-y-4 pt-4"
        tabPadding="px-3 dense:px-1" // with a mouse, all languages fit into a dialog
      >
        {fields.map(({ name, label, type = 'text', required = false, ...more }) => {
          const { hasRequiredMark = required, placeholder = label } = more
          const field = {
            label,
            hasRequiredMark,
            required,
            placeholder,
            value: translations[language]?.[name] ?? '',
            onChange: (text: string) =>
              setTranslations(setTranslation(translations, language, name, text)),
          }
          return type === 'textarea' ? (
            <TextArea key={name} rows={2} {...field} />
          ) : (
            <TextField key={name} type={type} {...field} />
          )
        })}
      </TabBar>
    </section>
  )
}

const Language = ({ code, name }: { code: string; name: string }) => (
  <span className="inline-flex items-center gap-2 dense:gap-1">
    <img
      src={`/images/flags/${code}.svg`}
      alt=""
      className="w-4.5 shrink-0 ring-1 ring-line dense:w-3.5"
    />
    {name}
  </span>
)

const languageTabs = TRANSLATION_LANGUAGES.map(({ code, name }) => ({
  value: code,
  label: <Language code={code} name={name} />,
}))

interface ChoicesProps {
  title: string
  options: { value: string; label: ReactNode }[]
  /** In the order in which the user chose them. */
  chosen: string[]
  onChange: (chosen: string[]) => void
  height: string
}

const Choices = ({ title, options, chosen, onChange, height }: ChoicesProps) => (
  <fieldset>
    <legend className="mb-1 text-sm font-medium">{title}</legend>
    <div className={`overflow-y-auto text-sm ${height}`}>
      {options.map(({ value, label }) => (
        <CheckboxField
          key={value}
          label={label}
          checked={chosen.includes(value)}
          onChange={(isChosen) =>
            onChange(isChosen ? [...chosen, value] : chosen.filter((other) => other !== value))
          }
        />
      ))}
    </div>
  </fieldset>
)
