import { type ReactNode, createContext, use, useEffect, useRef, useState } from 'react'
import { fieldErrors, mayHaveSucceeded, serverError, serverMessage, statusOf } from '@/api/request'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { getLostResponseWarning } from './actions'

export type Errors = Partial<Record<string, string[]>>

/** A failed save with the server's errors. */
export interface Refusal {
  failure: unknown
  /** Error texts by field. Undefined if the server sent none. */
  errors?: Record<string, string[]>
  /** The text for pages that show a single error: `hiddenErrorText`, or else the server's general message. */
  errorSummary?: string
  /**
   * Whether at least one of the errors is visible beside its field. If none is, the page has to
   * report the failed save.
   */
  hasVisibleErrors: boolean
  /** The errors that are not visible beside a field. */
  hiddenErrorText?: string
}

interface RecordFormOptions<Values, Result> {
  initial: Values | (() => Values)
  /**
   * Checks the values before the save. Returns an error text for each invalid field; any error
   * prevents the save.
   */
  validate?: (values: Values) => { [field: string]: string | false | undefined }
  /** Called with the errors if `validate` has prevented the save. */
  onInvalid?: (errors: Errors) => void
  save: (values: Values) => Promise<Result>
  /**
   * Called after a successful save. If this function fails, the save still counts as successful.
   * The form stays busy until the function has finished.
   */
  onSaved: (response: Result) => unknown
  /**
   * Called after a failed save. The form stays busy until this function has finished. If the user has
   * left the form, a toast with the title from `FormContext` reports the failure instead. Without such
   * a title, this function is called then, too, and must show a toast.
   */
  onRefused: (refusal: Refusal) => void | Promise<void>
}

const checkFieldsText = 'Vui lòng kiểm tra lại thông tin'

/**
 * Options for `useRecordForm` that report invalid fields and failed saves in a toast. Use them when
 * you write a new form.
 */
export const failureToasts = {
  onInvalid: () => toast.error(checkFieldsText),
  onRefused({ failure, errors, hiddenErrorText }: Refusal) {
    console.error('Form submission error:', failure)
    toast.error(errors ? checkFieldsText : 'Đã xảy ra lỗi. Vui lòng thử lại sau.', hiddenErrorText)
  },
}

/**
 * Shows a toast with the errors that belong to no visible field, or with a general text if the server
 * sent no errors. The service function has already logged the failure.
 */
export function toastRefusal({ hasVisibleErrors, hiddenErrorText }: Refusal) {
  if (hiddenErrorText || !hasVisibleErrors) toast.error(hiddenErrorText ?? 'Có lỗi xảy ra')
}

/** Returns an `onRefused` function that shows the same text in a toast after every failed save. */
export const notSavedToast =
  (text: string) =>
  ({ hiddenErrorText }: Refusal) =>
    toast.error(text, hiddenErrorText)

/**
 * Reports a failed save by `window.alert` if no field shows an error. A toast shows the errors that
 * belong to no visible field.
 */
export function alertRefusal({ hasVisibleErrors, hiddenErrorText }: Refusal) {
  if (hiddenErrorText) toast.error(hiddenErrorText)
  if (!hasVisibleErrors) window.alert('Có lỗi xảy ra. Vui lòng thử lại sau.')
}

/** Returns one line for each field. */
const joinErrors = (errors: Record<string, string[]>) =>
  Object.values(errors)
    .map((texts) => texts.join(','))
    .join('\n')

/**
 * Returns one text that describes a failure: a missing connection, the server's errors, or `fallback`
 * if the server sent none.
 */
export function refusalText(failure: unknown, fallback = ''): string {
  if (statusOf(failure) === undefined) return 'Không thể kết nối đến server'
  const errors = fieldErrors(failure)
  return errors ? joinErrors(errors) : (serverMessage(failure) ?? fallback)
}

/** Returns a handler that reports a failure by `window.alert`. Failures without a response are logged. */
export const alertFailure = (logText: string, fallback: string) => (failure: unknown) => {
  if (statusOf(failure) === undefined) console.error(logText, failure)
  window.alert(refusalText(failure, fallback))
}

/** Names of the values with this type. `field` accepts only names of texts, `checkbox` only names of booleans. */
type Named<Values, Type> = {
  [Name in keyof Values]: Values[Name] extends Type ? Name : never
}[keyof Values] &
  string

const toErrors = (rules: { [field: string]: string | false | undefined }): Errors =>
  Object.fromEntries(
    Object.entries(rules).flatMap(([field, text]) => (text ? [[field, [text]]] : [])),
  )

/**
 * Finds date fields that are only partly filled in. Their value is empty, so only the browser's
 * validation can tell them from empty fields.
 */
const findIncompleteDates = (form: HTMLFormElement) =>
  Object.fromEntries(
    [...form.querySelectorAll<HTMLInputElement>('input[type^=date]')]
      .filter(({ validity }) => validity.badInput)
      .map(({ name }) => [name, 'Vui lòng nhập đầy đủ hoặc để trống']),
  )

/** Selects an invalid field, or the first control of an invalid group. */
const invalidFieldSelector = '[aria-invalid=true], [data-invalid] :is(button, input)'

/**
 * Assigns the server's errors to the form's fields. An error in a list entry, such as
 * "recipients.1", belongs to the field "recipients" if the entry has no field of its own.
 */
function assignToFields(
  serverErrors: Record<string, string[]>,
  isFieldVisible: (field: string) => boolean,
) {
  const errors: Record<string, string[]> = {}
  for (const [name, texts] of Object.entries(serverErrors)) {
    const listField = name.split('.')[0]!
    const field = !isFieldVisible(name) && isFieldVisible(listField) ? listField : name
    errors[field] = [...new Set([...(errors[field] ?? []), ...texts])]
  }
  return errors
}

function readRefusal(failure: unknown, isFieldVisible: (field: string) => boolean): Refusal {
  const generalMessage = serverMessage(failure)
  const serverErrors = fieldErrors(failure)
  if (!serverErrors) {
    return {
      failure,
      errorSummary: generalMessage,
      hasVisibleErrors: false,
      hiddenErrorText: generalMessage, // belongs to no field
    }
  }
  const errors = assignToFields(serverErrors, isFieldVisible)
  const hiddenErrors = Object.entries(errors).filter(([field]) => !isFieldVisible(field))
  const hiddenErrorText = joinErrors(Object.fromEntries(hiddenErrors)) || undefined
  return {
    failure,
    errors,
    errorSummary: hiddenErrorText ?? generalMessage,
    hasVisibleErrors: Object.keys(errors).some(isFieldVisible),
    hiddenErrorText,
  }
}

/** Describes what surrounds a form: a dialog or page, and the list that the form changes. */
interface FormContext {
  /** Says what failed, in the toast about a save that fails after the user has left the form. */
  title?: ReactNode
  /** Whether the form edits an existing record. Saving again then can't create a duplicate. */
  isEdit?: boolean
  /** Whether the form can be closed while it saves, because its request can take minutes. */
  canLeave?: boolean
  /** Called with true when the form starts to save, and with false when it has finished. */
  setSaving?: (isSaving: boolean) => void
  /** Reloads the list. */
  reload?: () => void
  /** The page with the list, if the form has a page of its own. A warning after a lost response links to it. */
  listAddress?: string
}

export const FormContext = createContext<FormContext | undefined>(undefined)

/**
 * Holds the values and errors of a form that creates or edits a record, and saves them. Mount the
 * form again for each record, so that it starts with the right values.
 */
export function useRecordForm<Values extends object, Result = unknown>(
  options: RecordFormOptions<Values, Result>,
) {
  const [values, setValues] = useState(options.initial)
  const [errors, setErrors] = useState<Errors>({})
  /** The failure of the last save if its response was lost: the server may have created the record. */
  const [lostResponse, setLostResponse] = useState<unknown>()
  const formContext = use(FormContext)
  /**
   * Names of the visible fields. Each render collects them anew: a field counts as visible if the
   * render reads its errors.
   */
  const visibleFields = useRef(new Set<string>())
  visibleFields.current = new Set()
  const isFieldVisible = (field: string) => visibleFields.current.has(field)
  /** The form whose first invalid field should receive the focus. */
  const formToFocus = useRef<HTMLFormElement>(null)

  const set = <Name extends keyof Values & string>(name: Name, value: Values[Name]) => {
    setValues((old) => ({ ...old, [name]: value }))
    setErrors((old) => ({ ...old, [name]: undefined }))
  }

  const [submit, busy] = useAction(async (form: HTMLFormElement) => {
    const invalidFields = {
      ...toErrors(findIncompleteDates(form)),
      ...toErrors(options.validate?.(values) ?? {}),
    }
    setErrors(invalidFields)
    if (Object.keys(invalidFields).length) {
      formToFocus.current = form
      return options.onInvalid?.(invalidFields)
    }
    setLostResponse(undefined)
    let response: Result
    try {
      response = await options.save(values)
    } catch (failure) {
      if (mayHaveSucceeded(failure)) formContext?.reload?.()
      if (!form.isConnected) {
        const reason = refusalText(failure, serverError(failure) ?? 'Có lỗi xảy ra')
        const warning = getLostResponseWarning(failure)
        const hiddenErrorText = warning ? `${reason}\n${warning}` : reason
        if (formContext?.title) return toast.error(formContext.title, hiddenErrorText)
        return options.onRefused({ failure, hasVisibleErrors: false, hiddenErrorText })
      }
      const refusal = readRefusal(failure, isFieldVisible)
      if (refusal.errors) setErrors(refusal.errors)
      formToFocus.current = form
      if (mayHaveSucceeded(failure) && !formContext?.isEdit) setLostResponse(failure)
      return options.onRefused(refusal)
    }
    await options.onSaved(response)
  })

  const setSaving = formContext?.setSaving
  useEffect(() => {
    setSaving?.(busy)
    return () => setSaving?.(false)
  }, [busy, setSaving])

  // Focus the first invalid field, which may be out of sight. While the form is busy, its fields
  // can't receive the focus.
  useEffect(() => {
    if (busy || !formToFocus.current) return
    formToFocus.current.querySelector<HTMLElement>(invalidFieldSelector)?.focus()
    formToFocus.current = null
  }, [busy, errors])

  return {
    values,
    setValues,
    set,
    errors: new Proxy(errors, {
      get(texts, field: string) {
        visibleFields.current.add(field)
        return texts[field]
      },
    }),
    submit,
    busy,
    lostResponse,
    /** Returns the properties of a text field or a select. Numbers stay texts until the form is sent. */
    field<Name extends Named<Values, string>>(name: Name) {
      visibleFields.current.add(name)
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
