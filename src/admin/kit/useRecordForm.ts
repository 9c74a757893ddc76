import { createContext, use, useEffect, useRef, useState } from 'react'
import { fieldErrors, mayHaveSucceeded, serverError, serverMessage, statusOf } from '@/api/request'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { duplicateWarning } from './actions'

export type Errors = Partial<Record<string, string[]>>

/** Why the server refused to save. */
export interface Refusal {
  failure: unknown
  /** Texts by field; absent when the server sent none. */
  errors?: Record<string, string[]>
  /** What a page with one text for every refusal says: `reason`, else the server's own text. */
  message?: string
  /** Whether a field shows one of the texts. If none does, the page has to say that the save failed. */
  isShown: boolean
  /** What the server says and no field shows. */
  reason?: string
}

interface RecordFormOptions<Values, Answer> {
  initial: Values | (() => Values)
  /** The form's own rules: a text for each field that breaks one. Any text stops the save. */
  validate?: (values: Values) => { [field: string]: string | false | undefined }
  /** After a save that the form's own rules stopped, with their texts by field. */
  onInvalid?: (errors: Errors) => void
  save: (values: Values) => Promise<Answer>
  /**
   * The write alone decides success: whatever the page does here can't make the save fail. The form stays busy until it
   * is done.
   */
  onSaved: (answer: Answer) => unknown
  /** The form stays busy until it is done. After its dialog was closed, a toast gives the reason instead. */
  onRefused: (refusal: Refusal) => void | Promise<void>
}

const checkAgain = 'Vui lòng kiểm tra lại thông tin'

/** For the forms that say by toast that they weren't saved, with the texts beside their fields. */
export const failureToasts = {
  onInvalid: () => toast.error(checkAgain),
  onRefused({ failure, errors, reason }: Refusal) {
    console.error('Form submission error:', failure)
    toast.error(errors ? checkAgain : 'Đã xảy ra lỗi. Vui lòng thử lại sau.', reason)
  },
}

/** For the forms whose fields alone show what is wrong with them. The service has logged the failure. */
export function toastRefusal({ isShown, reason }: Refusal) {
  if (reason || !isShown) toast.error(reason ?? 'Có lỗi xảy ra')
}

/** For the forms with one text for every refusal. */
export const notSavedToast =
  (text: string) =>
  ({ reason }: Refusal) =>
    toast.error(text, reason)

/** For those that say by alert that they weren't saved. */
export function alertRefusal({ isShown, reason }: Refusal) {
  if (reason) toast.error(reason)
  if (!isShown) window.alert('Có lỗi xảy ra. Vui lòng thử lại sau.')
}

/** A line for each field. */
const linesOf = (errors: Record<string, string[]>) =>
  Object.values(errors)
    .map((texts) => texts.join(','))
    .join('\n')

/** One text for a failure: that no answer came, else the server's reasons, else the page's own text. */
export function refusalText(failure: unknown, other: string): string {
  if (statusOf(failure) === undefined) return 'Không thể kết nối đến server'
  const errors = fieldErrors(failure)
  return errors ? linesOf(errors) : (serverMessage(failure) ?? other)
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

/** A date of which only a part is typed has an empty value, as if it were none. Its field alone knows better. */
const halfTypedIn = (form: HTMLFormElement) =>
  Object.fromEntries(
    [...form.querySelectorAll<HTMLInputElement>('input[type^=date]')]
      .filter(({ validity }) => validity.badInput)
      .map(({ name }) => [name, 'Vui lòng nhập đầy đủ hoặc để trống']),
  )

/** A field that is marked as wrong, or the first control of one that has several. */
const wrongField = '[aria-invalid=true], [data-invalid] :is(button, input)'

/** The server names an entry of a list "recipients.1": the field that has the list shows its texts. */
function byField(refused: Record<string, string[]>, isOnShow: (field: string) => boolean) {
  const errors: Record<string, string[]> = {}
  for (const [name, texts] of Object.entries(refused)) {
    const whole = name.split('.')[0]!
    const field = !isOnShow(name) && isOnShow(whole) ? whole : name
    errors[field] = [...new Set([...(errors[field] ?? []), ...texts])]
  }
  return errors
}

function readRefusal(failure: unknown, isOnShow: (field: string) => boolean): Refusal {
  const message = serverMessage(failure)
  const sent = fieldErrors(failure)
  if (!sent) return { failure, message, isShown: false, reason: message }
  const errors = byField(sent, isOnShow)
  const hidden = Object.entries(errors).filter(([field]) => !isOnShow(field))
  const reason = linesOf(Object.fromEntries(hidden)) || undefined
  return {
    failure,
    errors,
    message: reason ?? message,
    isShown: Object.keys(errors).some(isOnShow),
    reason,
  }
}

/** What stands around a form and shows the records that it changes. */
interface FormFrame {
  /** The form edits an existing record, so a second save does no harm. */
  isEdit?: boolean
  /** The form may be closed while it saves, because its request can take minutes. */
  canLeave?: boolean
  /** Hears when a form begins to save, and when it has ended. */
  hold?: (isSaving: boolean) => void
  /** Loads the records again. */
  reload?: () => void
  /** The page that lists them, for a form on a page of its own. */
  listAt?: string
}

export const FormFrame = createContext<FormFrame | undefined>(undefined)

/** The state of a form that creates or edits one record. Render the form anew for each record. */
export function useRecordForm<Values extends object, Answer = unknown>(
  options: RecordFormOptions<Values, Answer>,
) {
  const [values, setValues] = useState(options.initial)
  const [errors, setErrors] = useState<Errors>({})
  /** Why the last save failed, if the server may have made the record nevertheless. */
  const [doubt, setDoubt] = useState<unknown>()
  const frame = use(FormFrame)
  /** The fields whose errors were read for the drawing on show. */
  const shownFields = useRef(new Set<string>())
  shownFields.current = new Set()
  const isOnShow = (field: string) => shownFields.current.has(field)
  /** The form, until its first wrong field has got the focus. */
  const refused = useRef<HTMLFormElement>(null)

  const set = <Name extends keyof Values & string>(name: Name, value: Values[Name]) => {
    setValues((old) => ({ ...old, [name]: value }))
    setErrors((old) => ({ ...old, [name]: undefined }))
  }

  const [submit, busy] = useAction(async (form: HTMLFormElement) => {
    const wrong = {
      ...wrongOnly(halfTypedIn(form)),
      ...wrongOnly(options.validate?.(values) ?? {}),
    }
    setErrors(wrong)
    if (Object.keys(wrong).length) {
      refused.current = form
      return options.onInvalid?.(wrong)
    }
    setDoubt(undefined)
    let answer: Answer
    try {
      answer = await options.save(values)
    } catch (failure) {
      if (mayHaveSucceeded(failure)) frame?.reload?.()
      if (!form.isConnected) {
        const reason = refusalText(failure, serverError(failure) ?? 'Có lỗi xảy ra')
        return toast.error(reason, duplicateWarning(failure))
      }
      const refusal = readRefusal(failure, isOnShow)
      if (refusal.errors) setErrors(refusal.errors)
      refused.current = form
      if (mayHaveSucceeded(failure) && !frame?.isEdit) setDoubt(failure)
      return options.onRefused(refusal)
    }
    await options.onSaved(answer)
  })

  const hold = frame?.hold
  useEffect(() => {
    hold?.(busy)
    return () => hold?.(false)
  }, [busy, hold])

  // The first wrong field may be far above the button. While the form is busy it can't have the focus.
  useEffect(() => {
    if (busy || !refused.current) return
    refused.current.querySelector<HTMLElement>(wrongField)?.focus()
    refused.current = null
  }, [busy, errors])

  return {
    values,
    setValues,
    set,
    errors: new Proxy(errors, {
      get(texts, field: string) {
        shownFields.current.add(field)
        return texts[field]
      },
    }),
    submit,
    busy,
    doubt,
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
