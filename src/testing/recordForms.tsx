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
  /** Draws the form for the stored record, or for a new one. */
  form: (record?: Row) => ReactNode
  /** For a form that stands in a page: the page's address, and the button that opens the stored record. */
  at?: string
  opener?: string
  /** What the server answers to addresses with these ends, if that isn't the record at its own address. */
  loaded?: Fields
  /**
   * What people enter for a new record before its other fields, by the name or label of the control: the fields that
   * others depend on, and those that show something else than the stored value. A button is pressed.
   */
  entered?: Fields
  /** The fields that aren't sent as they are stored. Undefined stands for one that isn't sent. */
  sent?: Fields
  /** The same for a new record alone. */
  sentNew?: Fields
}

export const press = Symbol('press')
export const picture = new File(['picture'], 'new.png', { type: 'image/png' })
export const recording = new File(['sound'], 'new.mp3', { type: 'audio/mpeg' })
export const ignore = () => {}

/** What the forms save never arrives, so one server does for all tests of a file. */
export function connectRecordForms() {
  beforeAll(() => void connectLocalServer())
  beforeEach(() => signInAs('admin'))
}

/** Tests that a form loses and changes nothing of its record. */
export function testRecordForm<Row extends { id: number }>(name: string, tested: RecordForm<Row>) {
  testStoredRecord(name, tested)
  testNewRecord(name, tested)
}

export const testStoredRecord = <Row extends { id: number }>(
  name: string,
  { record, form, at = '/admin', opener, loaded, sent }: RecordForm<Row>,
) =>
  test(`${name}: a stored record is sent as it was`, async () => {
    const server = watchServer(record, loaded)
    const user = renderAt(at, form(record))
    await server.isQuiet()
    if (opener) await user.click(controlsOf(opener)[0]!)
    const body = await save(user, server.bodies)
    expect(fieldsOf(body)).toEqual(asIn(body, { ...record, id: undefined, ...sent }))
  })

export const testNewRecord = <Row extends object>(
  name: string,
  { record, form, at = '/admin', loaded, entered = {}, sent, sentNew }: RecordForm<Row>,
) =>
  test(`${name}: a new record is sent as it was entered`, async () => {
    const server = watchServer(record, loaded)
    const user = renderAt(at, form())
    await server.isQuiet()
    for (const [field, value] of Object.entries(entered)) {
      await waitFor(() => expect(controlsOf(field)).not.toEqual([]))
      await enter(user, controlsOf(field)[0]!, value)
    }
    for (const [field, value] of Object.entries(record as Fields)) {
      const [control] = controlsOf(field)
      if (field === 'translations') enterTranslations(value as { vi: Fields })
      else if (control && !(field in entered)) await enter(user, control, value)
    }
    const body = await save(user, server.bodies)
    expect(fieldsOf(body)).toEqual(asIn(body, { ...record, id: undefined, ...sent, ...sentNew }))
  })

type Body = string | FormData

/** Takes what is saved, and answers for the record, in the local server's place. */
function watchServer(record: { id?: number }, loaded: Fields = { [`/${record.id}`]: record }) {
  const { send } = transport
  onTestFinished(() => void (transport.send = send))
  const bodies: Body[] = []
  const running = new Set<Promise<Incoming>>()
  const respondWith = (data: unknown) =>
    Promise.resolve({ status: 200, headers: '', body: JSON.stringify({ data }) })
  const answerTo = (request: Parameters<typeof send>[0]) => {
    if (request.method !== 'GET') {
      bodies.push(request.body as Body)
      return respondWith(record)
    }
    const { pathname } = new URL(request.url)
    const known = Object.entries(loaded).find(([end]) => pathname.endsWith(end))
    return known ? respondWith(known[1]) : send(request)
  }
  transport.send = (request) => {
    const answer = answerTo(request)
    const end = () => running.delete(answer)
    running.add(answer)
    answer.then(end, end)
    return answer
  }
  /** Waits until the page has all that it loads. */
  const isQuiet = async () => {
    while (running.size) await act(() => Promise.allSettled(running))
  }
  return { bodies, isQuiet }
}

async function save(user: UserEvent, bodies: Body[]) {
  const form = document.querySelector('form')!
  const controls = [...form.querySelectorAll<HTMLInputElement>('input, select, textarea')]
  // The test document finds that 19 is no multiple of 0.01.
  for (const control of controls) if (Number(control.step) % 1) control.step = 'any'
  const refused = form.noValidate ? [] : controls.filter((control) => !control.checkValidity())
  expect(refused.map(({ name, value }) => `${name}: ${value}`)).toEqual([])

  // In a dialog the button stands below the form, and names the form by its id.
  const button = document.querySelector(`[form="${form.id}"]`)!
  await waitFor(() => expect(button).toBeEnabled())
  await user.click(button)
  await waitFor(() => expect(bodies).toHaveLength(1), {
    onTimeout: () => new Error(`Nothing was sent of this form: ${form.textContent}`),
  })
  return bodies[0]!
}

const fieldsOf = (body: Body): unknown =>
  typeof body === 'string'
    ? JSON.parse(body)
    : Object.fromEntries(Array.from(body, ([name, value]) => [name, asText(value)]))

/** The fields as such a body has them: a form's are texts, and it has none for what is absent. */
const asIn = (body: Body, fields: Fields) =>
  typeof body === 'string'
    ? fields
    : Object.fromEntries(
        Object.entries(fields).flatMap(([name, value]) =>
          value == null ? [] : [[name, asText(value)]],
        ),
      )

function asText(value: unknown) {
  if (value instanceof File) return value.name
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** The controls with this name or label, and the buttons with this text. */
const controlsOf = (field: string) => [
  ...document.querySelectorAll<HTMLElement>(`[name="${field}"]`),
  ...screen.queryAllByLabelText(field),
  ...screen.queryAllByText(field, { selector: 'button' }),
]

async function enter(user: UserEvent, control: HTMLElement, value: unknown) {
  if (value === press) await user.click(control)
  else if (value instanceof File) await user.upload(control, value)
  else if (control.matches('[type=checkbox], [type=radio]')) {
    expect(control, isDefault).toHaveProperty('checked', !value)
    await user.click(control)
  } else if (control.role === 'combobox') await choose(user, control, asText(value))
  else if (control.role === 'textbox') {
    control.innerHTML = asText(value)
    // The editor hears of it a moment later.
    await act(() => new Promise((done) => setTimeout(done)))
  } else type(control, asText(value))
}

const isDefault = 'A new record begins with the same value'

function type(control: Element, text: string) {
  expect(control, isDefault).not.toHaveProperty('value', text)
  fireEvent.change(control, { target: { value: text } })
  expect(control).toHaveProperty('value', text)
}

/** Searches for an option and chooses it. A second line may follow its text. */
async function choose(user: UserEvent, control: HTMLElement, text: string) {
  await user.click(control)
  await user.paste(text)
  await user.click(await screen.findByRole('option', { name: (name) => name.startsWith(text) }))
  await user.keyboard('{Escape}')
}

/** Vietnamese is on show first. Its texts stand in the order of their fields. */
function enterTranslations({ vi }: { vi: Fields }) {
  const texts = Object.values(vi)
  const controls = document.querySelectorAll('[role=tabpanel] :is(input, textarea)')
  controls.forEach((control, i) => type(control, asText(texts[i])))
}
