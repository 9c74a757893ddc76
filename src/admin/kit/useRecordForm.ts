import { use, useEffect, useRef, useState } from 'react'
import { mayHaveSucceeded, serverError } from '@/api/request'
import { trackSave } from '@/api/runningSaves'
import { useAction, useStableCallback } from '@/ui/action'
import { hasLeftForm } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { refreshAfterFailure } from './listChanges'
import { findChangedFiles, findThousandsSeparator } from './checks'
import { FormContext, useDialogLock } from './formContext'
import { useLatestRow } from './latestRow'
import { describeFailure, withReason } from './failures'
import {
  type Errors,
  type Refusal,
  joinErrors,
  joinHiddenErrors,
  readRefusal,
  reasonInAlert,
} from './formErrors'

interface RecordFormOptions<Values, Result> {
  /**
   * The values with which the form starts. Compute them from the record: they are read again when a newer
   * version of the record has loaded.
   */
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
   * Called after a failed save, unless the user has left the form. New forms don't need this function:
   * `FormButtons` shows why the save has failed. If the function returns a text, the form shows this text
   * instead. It returns `reasonInAlert` if an alert has already given the reason. The form stays busy until
   * the function has finished.
   */
  onRefused?: (failure: unknown, refusal: Refusal) => string | void | Promise<string | void>
  /**
   * Title of the toast about a save that fails after the user has left the form. Only forms without a title in
   * their `FormContext` need this text.
   */
  failureTitle?: string
}

const notSavedText = 'Chưa lưu được. Vui lòng thử lại.'

interface SaveResult {
  errorText?: string
  /** Whether a toast or alert has already announced the failure. */
  isErrorSilent?: boolean
  /** The text that `onSaved` has returned. */
  successText?: string
  /** The failure if the response to a new record was lost: the server may have created the record. */
  lostResponse?: unknown
}

/** Names of the values with this type: `field` accepts only texts, and `checkbox` only booleans. */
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

/** Finds fields for whole numbers that contain a point. Their `step` tells them from fields for decimal numbers. */
const findThousandsSeparators = (form: HTMLFormElement) =>
  Object.fromEntries(
    [...form.querySelectorAll<HTMLInputElement>('input[type=number]')]
      .filter(({ step }) => Number(step || 1) % 1 === 0)
      .map(({ name, value }) => [name, findThousandsSeparator(value)]),
  )

/** Selects an invalid field, or the first control of an invalid group. */
const invalidFieldSelector = '[aria-invalid=true], [data-invalid] :is(button, input)'

/**
 * Holds the values and errors of a form that creates or edits a record, and saves them. Mount the
 * form again for each record, so that it starts with the right values.
 */
export function useRecordForm<Values extends object, Result = unknown>(
  options: RecordFormOptions<Values, Result>,
) {
  const [values, setValues] = useState(options.initial)
  const [errors, setErrors] = useState<Errors>({})
  const [lastSave, setLastSave] = useState<SaveResult>({})
  const formContext = use(FormContext)
  /** The fields that `set` has changed since the last save, including those that have their first value again. */
  const editedFields = useRef(new Set<keyof Values>())
  const { adoptLatestRow, noteSavedValues } = useLatestRow(
    options.initial,
    values,
    setValues,
    editedFields.current,
  )
  /**
   * Names of the visible fields. Each render collects them anew: a field counts as visible if the
   * render calls `field` or `errorsOf` with its name.
   */
  const visibleFields = useRef(new Set<string>())
  visibleFields.current = new Set()
  const isFieldVisible = (field: string) => visibleFields.current.has(field)
  /**
   * The form whose first invalid field must be shown. The field also gets the focus, unless the user has
   * left the form.
   */
  const invalidForm = useRef<{ form: HTMLFormElement; hasLeft: boolean }>(null)

  const set = <Name extends keyof Values & string>(name: Name, value: Values[Name]) => {
    editedFields.current.add(name)
    setValues((old) => ({ ...old, [name]: value }))
    setErrors((old) => ({ ...old, [name]: undefined }))
  }

  const clearResult = () => setLastSave(({ lostResponse }) => ({ lostResponse }))

  const findInvalidFields = (form: HTMLFormElement) => ({
    ...toErrors(findIncompleteDates(form)),
    ...toErrors(options.validate?.(values) ?? {}),
    ...toErrors(findThousandsSeparators(form)),
  })
  const showInvalidFields = (form: HTMLFormElement, invalidFields: Errors) => {
    clearResult()
    setErrors(invalidFields)
    invalidForm.current = { form, hasLeft: false }
    options.onInvalid?.(invalidFields)
  }
  async function showRefusal(form: HTMLFormElement, failure: unknown) {
    const { hiddenErrorText, ...refusal } = readRefusal(failure, isFieldVisible)
    if (refusal.errors) setErrors(refusal.errors)
    invalidForm.current = { form, hasLeft: hasLeftForm(form) }
    const isUnsure = mayHaveSucceeded(failure) && !formContext?.isEdit
    const text = await options.onRefused?.(failure, refusal)
    const reason = text || (refusal.hasVisibleErrors ? '' : describeFailure(failure))
    const errorText = addMissingLines(reason, hiddenErrorText).trim()
    // Toasts disappear, so a lasting text says that the record isn't saved.
    const needsText = !errorText && !refusal.hasVisibleErrors && !isUnsure
    setLastSave({
      errorText: needsText ? notSavedText : errorText,
      isErrorSilent: text === reasonInAlert || (needsText && Boolean(options.onRefused)),
      lostResponse: isUnsure ? failure : undefined,
    })
  }
  const toastAfterLeaving = (reason: string) =>
    toast.error(formContext?.title ?? options.failureTitle ?? notSavedText, reason)
  const save = useStableCallback(async (form: HTMLFormElement) => {
    // `submit` has checked the fields, but some may have adopted newer values since.
    let invalidFields: Errors = findInvalidFields(form)
    if (isEmpty(invalidFields)) invalidFields = toErrors(await findChangedFiles(values))
    if (!isEmpty(invalidFields)) {
      if (form.isConnected) showInvalidFields(form, invalidFields)
      else toastAfterLeaving(joinErrors(invalidFields))
      return
    }
    setLastSave({})
    setErrors({})
    let response: Result
    try {
      response = await options.save(values)
    } catch (failure) {
      refreshAfterFailure(failure, () => formContext?.reload?.())
      if (form.isConnected) return showRefusal(form, failure)
      const reason = describeFailure(failure, serverError(failure) ?? 'Có lỗi xảy ra')
      return toastAfterLeaving(withReason(reason, failure))
    }
    if (formContext?.isEdit) noteSavedValues(values)
    const text = await options.onSaved(response)
    if (typeof text !== 'string') return
    if (form.isConnected) setLastSave({ successText: text })
    else toast.success(text)
  })

  async function saveLatest(form: HTMLFormElement) {
    const warning = await adoptLatestRow()
    // Nobody can confirm the warning after leaving the form, so save what was entered.
    if (warning && form.isConnected) setLastSave({ errorText: warning })
    else await save(form)
  }
  const runningSave = useRef<Promise<void>>(undefined)
  const [send, busy] = useAction(async (form: HTMLFormElement) => {
    runningSave.current = saveLatest(form)
    await runningSave.current.finally(() => (runningSave.current = undefined))
  })
  useEffect(() => {
    // The user may leave before the request is sent. The next page then loads the old values, and must load again.
    const trackRunningSave = () => {
      if (runningSave.current) trackSave(runningSave.current)
    }
    return trackRunningSave
  }, [])
  /** Returns a promise only if the form is sent, because the promise locks the form's fields. */
  function submit(form: HTMLFormElement) {
    const invalidFields = findInvalidFields(form)
    return isEmpty(invalidFields) ? send(form) : showInvalidFields(form, invalidFields)
  }

  useDialogLock(busy)

  // Show the first invalid field, which may be out of sight. While the form is busy, its fields can't
  // receive the focus.
  useEffect(() => {
    if (busy || !invalidForm.current) return
    const { form, hasLeft } = invalidForm.current
    form.inert = false // `Form` unlocks it only in its next render, which is too late
    const field = form.querySelector<HTMLElement>(invalidFieldSelector)
    if (hasLeft) field?.scrollIntoView({ block: 'nearest' })
    else field?.focus()
    invalidForm.current = null
  }, [busy, errors])

  /**
   * Returns the errors to show beside a field. `field` calls this function for text fields and selects. Errors of all
   * other fields appear above the form's buttons.
   */
  function errorsOf(field: string) {
    visibleFields.current.add(field)
    return errors[field]
  }

  return {
    values,
    setValues,
    set,
    errorsOf,
    submit,
    busy,
    /**
     * Returns the text about a failed save, or the errors of invalid fields that aren't visible. Call
     * this function only after the form has rendered its fields, as `FormButtons` does.
     */
    getErrorText: () => lastSave.errorText ?? joinHiddenErrors(errors, isFieldVisible),
    isErrorSilent: lastSave.isErrorSilent,
    successText: lastSave.successText,
    /** Removes the texts about the last save, for example when another file is chosen. */
    clearResult,
    /**
     * Removes all texts and errors of the last save. Used by forms that keep their values while their dialog
     * is closed.
     */
    forgetLastSave() {
      setLastSave({})
      setErrors({})
    },
    lostResponse: lastSave.lostResponse,
    /** Returns the properties of a text field or a select. Numbers stay texts until the form is sent. */
    field<Name extends Named<Values, string>>(name: Name) {
      return {
        name,
        value: values[name] as string,
        onChange: (value: string) => set(name, value as Values[Name]),
        errors: errorsOf(name),
      }
    },
    /** A value that is null or undefined looks unticked, and stays as it is until the user ticks the box. */
    checkbox: <Name extends Named<Values, boolean | null | undefined>>(name: Name) => ({
      name,
      checked: Boolean(values[name]),
      onChange: (checked: boolean) => set(name, checked as Values[Name]),
    }),
  }
}
