import { type ReactNode, createContext, use, useEffect, useRef, useState } from 'react'
import {
  fieldErrors,
  mayHaveSucceeded,
  serverError,
  serverMessage,
  statusOf,
  withTimeout,
} from '@/api/request'
import { useAction, useStableCallback } from '@/ui/action'
import { toast } from '@/ui/toast'
import { refreshAfterFailure, withLostResponseWarning } from './actions'
import { containsFile, findChangedFiles } from './checks'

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
   * The form stays busy until the function has finished. If it returns a text, `FormButtons` shows
   * the text, or a toast does if the user has left the form.
   */
  onSaved: (response: Result) => unknown
  /**
   * Called after a failed save. `FormButtons` shows the returned text together with the errors that
   * belong to no visible field. Without a text, this function must report the failure itself.
   * The form stays busy until this function has finished. If the user has left the form, a toast with
   * the title from `FormContext` reports the failure instead. Without such a title, this function is
   * called then, too, and must show a toast.
   */
  onRefused: (refusal: Refusal) => string | void | Promise<string | void>
}

const notSavedText = 'Chưa lưu được. Vui lòng thử lại.'

const oldRowText =
  'Chưa tải được phiên bản mới nhất của mục này. Nếu ai đó vừa thay đổi mục này, việc lưu sẽ ghi đè thay đổi đó. Nhấn lần nữa để vẫn lưu.'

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
const joinErrors = (errors: Errors) =>
  Object.values(errors)
    .map((texts) => texts?.join(','))
    .join('\n')

/** Returns the errors that belong to no visible field. */
const joinHiddenErrors = (errors: Errors, isFieldVisible: (field: string) => boolean) =>
  joinErrors(
    Object.fromEntries(Object.entries(errors).filter(([field]) => !isFieldVisible(field))),
  ) || undefined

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

/**
 * After this time, a save counts as a lost response, in milliseconds. Without a limit, its form would
 * stay locked on a network that is connected but transmits nothing. Forms that generate or import
 * have no limit, and their dialogs have `canLeave`.
 */
const saveTimeout = 60_000
const uploadTimeout = 10 * 60_000

/** Names of the values with this type. `field` accepts only names of texts, `checkbox` only names of booleans. */
type Named<Values, Type> = {
  [Name in keyof Values]: Values[Name] extends Type ? Name : never
}[keyof Values] &
  string

/** Adds the lines of `details` that the text doesn't contain yet. */
const addMissingLines = (text: string, details = '') =>
  [text, ...details.split('\n').filter((line) => !text.includes(line))].join('\n')

const isEmpty = (errors: Errors) => Object.keys(errors).length === 0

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
  const hiddenErrorText = joinHiddenErrors(errors, isFieldVisible)
  return {
    failure,
    errors,
    errorSummary: hiddenErrorText ?? generalMessage,
    hasVisibleErrors: Object.keys(errors).some(isFieldVisible),
    hiddenErrorText,
  }
}

/** The load of an edited row. Each change is a new object, so that effects notice a second failure. */
export interface RowLoad {
  status: 'loading' | 'loaded' | 'failed'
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
  /** The latest loaded version of the edited row. */
  latestRow?: unknown
  /** Whether `latestRow` is also the latest version on the server. */
  rowLoad?: RowLoad
  loadLatestRow?: () => void
  /** The page with the list, if the form has a page of its own. A warning after a lost response links to it. */
  listAddress?: string
}

export const FormContext = createContext<FormContext | undefined>(undefined)

/**
 * Lets fields that the user hasn't edited follow the latest version of the row, which can arrive
 * after the form has opened.
 */
function useLatestRowValues<Values extends object>(
  initial: Values | (() => Values),
  values: Values,
  setValues: (values: Values) => void,
  editedFields: ReadonlySet<keyof Values>,
) {
  const latestRow = use(FormContext)?.latestRow
  const [adopted, setAdopted] = useState({ row: latestRow, values })
  if (adopted.row === latestRow) return
  const latestValues = typeof initial === 'function' ? initial() : initial
  setAdopted({ row: latestRow, values: latestValues })
  const names = Object.keys(values) as (keyof Values)[]
  const newValues = { ...values }
  for (const name of names) {
    const isEdited = editedFields.has(name) || values[name] !== adopted.values[name]
    if (!isEdited) newValues[name] = latestValues[name]
  }
  if (names.some((name) => newValues[name] !== values[name])) setValues(newValues)
}

/**
 * Holds the values and errors of a form that creates or edits a record, and saves them. Mount the
 * form again for each record, so that it starts with the right values.
 */
export function useRecordForm<Values extends object, Result = unknown>(
  options: RecordFormOptions<Values, Result>,
) {
  const [values, setValues] = useState(options.initial)
  const [errors, setErrors] = useState<Errors>({})
  /** The text about a failed save. Undefined if the last save hasn't failed. */
  const [failedSaveText, setFailedSaveText] = useState<string>()
  const [successText, setSuccessText] = useState<string>()
  /** The failure of the last save if its response was lost: the server may have created the record. */
  const [lostResponse, setLostResponse] = useState<unknown>()
  const formContext = use(FormContext)
  /** The fields that `set` has changed, also those that have their first value again. */
  const editedFields = useRef(new Set<keyof Values>())
  useLatestRowValues(options.initial, values, setValues, editedFields.current)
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
    editedFields.current.add(name)
    setValues((old) => ({ ...old, [name]: value }))
    setErrors((old) => ({ ...old, [name]: undefined }))
  }

  const clearResult = () => {
    setFailedSaveText(undefined)
    setSuccessText(undefined)
  }

  const findInvalidFields = (form: HTMLFormElement) => ({
    ...toErrors(findIncompleteDates(form)),
    ...toErrors(options.validate?.(values) ?? {}),
  })
  const showInvalidFields = (form: HTMLFormElement, invalidFields: Errors) => {
    clearResult()
    setErrors(invalidFields)
    formToFocus.current = form
    options.onInvalid?.(invalidFields)
  }
  const save = useStableCallback(async (form: HTMLFormElement) => {
    let invalidFields: Errors = findInvalidFields(form)
    if (isEmpty(invalidFields)) invalidFields = toErrors(await findChangedFiles(values))
    if (!isEmpty(invalidFields)) return showInvalidFields(form, invalidFields)
    clearResult()
    setErrors({})
    setLostResponse(undefined)
    let response: Result
    try {
      const request = options.save(values)
      const timeout = containsFile(values) ? uploadTimeout : saveTimeout
      response = await (formContext?.canLeave ? request : withTimeout(request, timeout))
    } catch (failure) {
      refreshAfterFailure(failure, () => formContext?.reload?.())
      if (!form.isConnected) {
        const reason = refusalText(failure, serverError(failure) ?? 'Có lỗi xảy ra')
        const hiddenErrorText = withLostResponseWarning(reason, failure)
        if (formContext?.title) return toast.error(formContext.title, hiddenErrorText)
        await options.onRefused({ failure, hasVisibleErrors: false, hiddenErrorText })
        return
      }
      const refusal = readRefusal(failure, isFieldVisible)
      if (refusal.errors) setErrors(refusal.errors)
      formToFocus.current = form
      const isUnsure = mayHaveSucceeded(failure) && !formContext?.isEdit
      if (isUnsure) setLostResponse(failure)
      const text = await options.onRefused(refusal)
      // Texts in toasts disappear, so a lasting one says that the record isn't saved.
      const generalText = refusal.hasVisibleErrors
        ? ''
        : refusalText(failure, isUnsure ? '' : notSavedText)
      setFailedSaveText(addMissingLines(text || generalText, refusal.hiddenErrorText).trim())
      return
    }
    const text = await options.onSaved(response)
    if (typeof text !== 'string') return
    if (form.isConnected) setSuccessText(text)
    else toast.success(text)
  })

  const { rowLoad, loadLatestRow } = formContext ?? {}
  const continueSave = useRef<(hasLatestRow: boolean) => void>(null)
  const waitForLatestRow = () =>
    new Promise<boolean>((resolve) => {
      continueSave.current = resolve
      if (rowLoad?.status === 'failed') loadLatestRow?.()
    })
  const hasWarned = useRef(false)
  const [send, busy] = useAction(async (form: HTMLFormElement) => {
    const mayHaveOldRow = rowLoad && rowLoad.status !== 'loaded' && !hasWarned.current
    if (mayHaveOldRow && !(await waitForLatestRow())) {
      hasWarned.current = true
      return setFailedSaveText(oldRowText)
    }
    await save(form)
  })
  /** Returns a promise only if the form is sent, because the promise locks the form's fields. */
  function submit(form: HTMLFormElement) {
    const invalidFields = findInvalidFields(form)
    return isEmpty(invalidFields) ? send(form) : showInvalidFields(form, invalidFields)
  }
  useEffect(() => {
    if (rowLoad && rowLoad.status !== 'loading') continueSave.current?.(rowLoad.status === 'loaded')
  }, [rowLoad])

  const setSaving = formContext?.setSaving
  useEffect(() => {
    setSaving?.(busy)
    return () => setSaving?.(false)
  }, [busy, setSaving])

  // Focus the first invalid field, which may be out of sight. While the form is busy, its fields
  // can't receive the focus.
  useEffect(() => {
    if (busy || !formToFocus.current) return
    formToFocus.current.inert = false // its next render would unlock it too late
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
    /**
     * The text about a failed save, or the errors of invalid fields that aren't visible. This is a
     * getter, because the form has to render its fields first.
     */
    get errorText() {
      return failedSaveText ?? joinHiddenErrors(errors, isFieldVisible)
    },
    /** The text that `onSaved` has returned. */
    successText,
    /** Removes the texts about the last save, for example when another file is chosen. */
    clearResult,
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
