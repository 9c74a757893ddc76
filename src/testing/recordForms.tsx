import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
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
  /** What the server answers where the form loads its record by the id, if not the record itself. */
  loaded?: unknown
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
  { record, form, loaded = record, sent }: RecordForm<Row>,
) =>
  test(`${name}: a stored record is sent as it was`, async () => {
    const { id, ...fields } = record
    const server = watchServer(id, loaded)
    const user = renderAt('/admin', form(record))
    await server.isQuiet()
    expect(await save(user, server.writes)).toEqual(asSent({ ...fields, ...sent }, server.writes))
  })

export const testNewRecord = <Row extends { id: number }>(
  name: string,
  { record, form, entered = {}, sent, sentNew }: RecordForm<Row>,
) =>
  test(`${name}: a new record is sent as it was entered`, async () => {
    const { id, ...fields } = record
    const server = watchServer(id, record)
    const user = renderAt('/admin', form())
    await server.isQuiet()
    for (const [field, value] of Object.entries(entered)) {
      await waitFor(() => expect(controlsOf(field, currentForm())).not.toEqual([]))
      await enter(user, controlsOf(field, currentForm())[0]!, value)
    }
    for (const [field, value] of Object.entries(fields)) {
      const [control] = controlsOf(field, currentForm())
      if (field === 'translations') enterTranslations((value as Record<string, Fields>).vi!)
      else if (control && !(field in entered)) await enter(user, control, value)
    }
    const wanted = { ...fields, ...sent, ...sentNew }
    expect(await save(user, server.writes)).toEqual(asSent(wanted, server.writes))
  })

type Body = string | FormData

/** Answers in the local server's place what is saved, and the record with this id. */
function watchServer(id: number, record: unknown) {
  const { send } = transport
  onTestFinished(() => void (transport.send = send))
  const writes: Body[] = []
  const running = new Set<Promise<Incoming>>()
  transport.send = (request) => {
    const { method, url, body } = request
    const isRead = method === 'GET'
    if (!isRead) writes.push(body as Body)
    const answer = { status: 200, headers: '', body: JSON.stringify({ data: record }) }
    const isOwn = new URL(url).pathname.endsWith(`/${id}`)
    const exchange = isRead && !isOwn ? send(request) : Promise.resolve(answer)
    running.add(exchange)
    void exchange.finally(() => running.delete(exchange))
    return exchange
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
const controlsOf = (field: string, form: HTMLElement) => [
  ...form.querySelectorAll<HTMLElement>(`[name="${field}"]`),
  ...within(form).queryAllByLabelText(field),
  ...within(form).queryAllByText(field, { selector: 'button' }),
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
  expect(controls).toHaveLength(Object.keys(texts).length)
  Object.values(texts).forEach((text, i) => type(controls[i]!, text))
}
