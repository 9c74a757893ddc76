import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import type { UserEvent } from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { beforeAll, beforeEach, expect, onTestFinished, test } from 'vitest'
import { type Incoming, transport } from '@/api/transport'
import { connectLocalServer, signInAs } from './localServer'
import { renderAt } from './render'

type Fields = Record<string, unknown>

interface RecordForm<Row> {
  /** As the server has it. No field has the value with which the form begins a new record. */
  record: Row
  /** Draws the form for a stored record, or for a new one. */
  form: (record?: Row) => ReactNode
  /** What the server answers to addresses with these ends, if that isn't the record at the end of its id. */
  loaded?: Fields
  /** For a form that stands in its page: where that is, and the button that opens the record. */
  at?: string
  opener?: string
  /**
   * What people enter for a new record before all other fields, where that isn't the stored value: by the control's
   * name or label, or `press` for a button.
   */
  entered?: Fields
  /** What is sent in the place of the stored value. Undefined stands for a field that isn't sent. */
  sent?: Fields
  /** The same for a new record alone. */
  sentNew?: Fields
}

export const press = Symbol('press')
export const picture = new File(['picture'], 'new.png', { type: 'image/png' })
export const recording = new File(['sound'], 'new.mp3', { type: 'audio/mpeg' })
export const ignore = () => {}

/** The forms only read from the server, so one serves all tests of a file. */
export function connectRecordForms() {
  beforeAll(() => void connectLocalServer())
  beforeEach(() => signInAs('admin'))
}

/** Tests that a form loses and changes nothing of its record, whichever field that is. */
export function testRecordForm<Row extends { id: number }>(name: string, tested: RecordForm<Row>) {
  testStoredRecord(name, tested)
  testNewRecord(name, tested)
}

export const testStoredRecord = <Row extends { id: number }>(
  name: string,
  { record, form, loaded, at = '/admin', opener, sent }: RecordForm<Row>,
) =>
  test(`${name}: a stored record is sent as it was`, async () => {
    const { id, ...fields } = record
    const server = watchServer(record, loaded)
    const user = renderAt(at, form(record))
    await server.isQuiet()
    if (opener) await user.click(controlsOf(opener)[0]!)
    expect(await save(user, server.writes)).toEqual(asSent({ ...fields, ...sent }, server.writes))
  })

export const testNewRecord = <Row extends { id: number }>(
  name: string,
  { record, form, loaded, at = '/admin', entered = {}, sent, sentNew }: RecordForm<Row>,
) =>
  test(`${name}: a new record is sent as it was entered`, async () => {
    const { id, ...fields } = record
    const server = watchServer(record, loaded)
    const user = renderAt(at, form())
    await server.isQuiet()
    for (const [field, value] of Object.entries(entered)) {
      await waitFor(() => expect(controlsOf(field)).not.toEqual([]))
      await enter(user, controlsOf(field)[0]!, value)
    }
    for (const [field, value] of Object.entries(fields)) {
      const [control] = controlsOf(field)
      if (field === 'translations') enterTranslations((value as Record<string, Fields>).vi!)
      else if (control && !(field in entered)) await enter(user, control, value)
    }
    const wanted = { ...fields, ...sent, ...sentNew }
    expect(await save(user, server.writes)).toEqual(asSent(wanted, server.writes))
  })

type Body = string | FormData

/** Takes what is saved, and answers for the record, in the local server's place. */
function watchServer(record: { id: number }, loaded: Fields = { [`/${record.id}`]: record }) {
  const { send } = transport
  onTestFinished(() => void (transport.send = send))
  const writes: Body[] = []
  const running = new Set<Promise<Incoming>>()
  const answerWith = (data: unknown) =>
    Promise.resolve({ status: 200, headers: '', body: JSON.stringify({ data }) })
  const answerTo = (request: Parameters<typeof send>[0]) => {
    if (request.method !== 'GET') {
      writes.push(request.body as Body)
      return answerWith(record)
    }
    const { pathname } = new URL(request.url)
    const known = Object.entries(loaded).find(([end]) => pathname.endsWith(end))
    return known ? answerWith(known[1]) : send(request)
  }
  transport.send = (request) => {
    const answer = answerTo(request)
    running.add(answer)
    void answer.finally(() => running.delete(answer))
    return answer
  }
  /** Waits until the form has all that it loads. */
  const isQuiet = async () => {
    while (running.size) await act(() => Promise.allSettled(running))
  }
  return { writes, isQuiet }
}

const currentForm = () => document.querySelector('form')!

async function save(user: UserEvent, writes: Body[]) {
  const form = currentForm()
  const controls = [...form.querySelectorAll<HTMLInputElement>('input, select, textarea')]
  // The test document finds that 19 is no multiple of 0.01.
  for (const control of controls) if (Number(control.step) % 1) control.step = 'any'
  const refused = form.noValidate ? [] : controls.filter((control) => !control.checkValidity())
  expect(refused.map(({ name, value }) => `${name}: ${value}`)).toEqual([])
  const button = form.querySelector('[type=submit]')!
  await waitFor(() => expect(button).toBeEnabled())
  await user.click(button)
  await waitFor(() => expect(writes).toHaveLength(1), {
    onTimeout: () => new Error(`Nothing was sent of this form: ${form.textContent}`),
  })
  const body = writes[0]!
  return typeof body === 'string' ? JSON.parse(body) : Object.fromEntries(Array.from(body, shown))
}

const shown = ([name, value]: [string, FormDataEntryValue]) => [
  name,
  typeof value === 'string' ? value : value.name,
]

/** The fields as a body of this type has them. */
function asSent(fields: Fields, [body]: Body[]) {
  if (typeof body === 'string') return fields
  return Object.fromEntries(
    Object.entries(fields).flatMap(([name, value]) =>
      value == null ? [] : [[name, asText(value)]],
    ),
  )
}

function asText(value: unknown) {
  if (value instanceof File) return value.name
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** The controls of a field by its name or label, or the button with this text. */
const controlsOf = (field: string) => [
  ...document.querySelectorAll<HTMLElement>(`[name="${field}"]`),
  ...screen.queryAllByLabelText(field),
  ...screen.queryAllByText(field, { selector: 'button' }),
]

async function enter(user: UserEvent, control: HTMLElement, value: unknown) {
  if (value === press) return user.click(control)
  if (value instanceof File) return user.upload(control, value)
  if (control.matches('[type=checkbox], [type=radio]')) {
    expect(control, notNew).toHaveProperty('checked', !value)
    return user.click(control)
  }
  if (control.role === 'combobox') {
    await user.click(control)
    await user.paste(String(value))
    await user.click(await screen.findByRole('option', { name: new RegExp(`^${value}`) }))
    return user.keyboard('{Escape}')
  }
  if (control.role === 'textbox') {
    control.innerHTML = String(value)
    // The editor hears of it a moment later.
    return act(() => new Promise((done) => setTimeout(done)))
  }
  type(control, value)
}

const notNew = 'a new record begins with the same value'

function type(control: Element, value: unknown) {
  const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
  expect(control, notNew).not.toHaveProperty('value', text)
  fireEvent.change(control, { target: { value: text } })
  expect(control).toHaveProperty('value', text)
}

/** Each text goes into the field in its place. */
function enterTranslations(texts: Fields) {
  const controls = currentForm().querySelectorAll('[role=tabpanel] :is(input, textarea)')
  controls.forEach((control, i) => type(control, Object.values(texts)[i]))
}
