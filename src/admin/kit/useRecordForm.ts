import { useRef, useState } from 'react'
import { fieldErrors, serverMessage, statusOf } from '@/api/request'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'

export type Errors = Partial<Record<string, string[]>>

/** Why the server refused to save. */
export interface Refusal {
  failure: unknown
  /** Texts by field; absent when the server sent none. */
  errors?: Record<string, string[]>
  /** The server's own text. */
  message?: string
  /** Whether a field shows one of the texts. If none does, the page has to say that the save failed. */
  isShown: boolean
}

interface RecordFormOptions<Values, Answer> {
  initial: Values | (() => Values)
  /** The form's own rules: a text for each field that breaks one. Any text stops the save. */
  validate?: (values: Values) => { [field: string]: string | false | undefined }
  /** After a save that the form's own rules stopped, with their texts by field. */
  onInvalid?: (errors: Errors) => void
  save: (values: Values) => Promise<Answer>
  /** The write alone decides success: whatever the page does here can't make the save fail. */
  onSaved: (answer: Answer) => void
  onRefused: (refusal: Refusal) => void
}

const checkAgain = () => toast.error('Vui lòng kiểm tra lại thông tin')

/** For the forms that say by toast that they weren't saved, with the texts beside their fields. */
export const failureToasts = {
  onInvalid: checkAgain,
  onRefused({ failure, isShown }: Refusal) {
    console.error('Form submission error:', failure)
    if (isShown) checkAgain()
    else toast.error('Đã xảy ra lỗi. Vui lòng thử lại sau.')
  },
}

/** For the forms whose fields alone show what is wrong with them. The service has logged the failure. */
export function toastRefusal({ isShown, message }: Refusal) {
  if (!isShown) toast.error(message ?? 'Có lỗi xảy ra')
}

/** One text for a failure: that no answer came, else the server's reasons, else the page's own text. */
export function refusalText(failure: unknown, other: string): string {
  if (statusOf(failure) === undefined) return 'Không thể kết nối đến server'
  const errors = fieldErrors(failure)
  return errors ? Object.values(errors).flat().join('\n') : (serverMessage(failure) ?? other)
}

/** For pages that say by alert what failed. Without an answer, the log tells why. */
export const alertFailure = (inLog: string, other: string) => (failure: unknown) => {
  if (statusOf(failure) === undefined) console.error(inLog, failure)
  window.alert(refusalText(failure, other))
}

/** The names of those values that have this type, so that a field can't turn a number into a text. */
type Named<Values, Type> = {
  [Name in keyof Values]: Values[Name] extends Type ? Name : never
}[keyof Values] &
  string

const wrongOnly = (rules: { [field: string]: string | false | undefined }): Errors =>
  Object.fromEntries(
    Object.entries(rules).flatMap(([field, text]) => (text ? [[field, [text]]] : [])),
  )

/** The state of a form that creates or edits one record. Render the form anew for each record. */
export function useRecordForm<Values extends object, Answer = unknown>(
  options: RecordFormOptions<Values, Answer>,
) {
  const [values, setValues] = useState(options.initial)
  const [errors, setErrors] = useState<Errors>({})
  const shownFields = useRef(new Set<string>())

  const set = <Name extends keyof Values & string>(name: Name, value: Values[Name]) => {
    setValues((old) => ({ ...old, [name]: value }))
    setErrors((old) => ({ ...old, [name]: undefined }))
  }

  const [submit, busy] = useAction(async () => {
    const wrong = wrongOnly(options.validate?.(values) ?? {})
    setErrors(wrong)
    if (Object.keys(wrong).length) return options.onInvalid?.(wrong)
    let answer: Answer
    try {
      answer = await options.save(values)
    } catch (failure) {
      const refused = fieldErrors(failure)
      if (refused) setErrors(refused)
      return options.onRefused({
        failure,
        errors: refused,
        message: serverMessage(failure),
        isShown: Object.keys(refused ?? {}).some((name) => shownFields.current.has(name)),
      })
    }
    options.onSaved(answer)
  })

  return {
    values,
    setValues,
    set,
    errors,
    submit,
    busy,
    /** The properties of a text field or a select. Numbers are text until they are sent. */
    field<Name extends Named<Values, string>>(name: Name) {
      shownFields.current.add(name)
      return {
        name,
        value: values[name] as string,
        onChange: (value: string) => set(name, value as Values[Name]),
        errors: errors[name],
      }
    },
    checkbox: <Name extends Named<Values, boolean>>(name: Name) => ({
      name,
      checked: values[name] as boolean,
      onChange: (checked: boolean) => set(name, checked as Values[Name]),
    }),
  }
}
