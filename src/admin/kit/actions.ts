import { useCallback, useRef, useState } from 'react'

interface WithId {
  id: number
}

/**
 * What the buttons of a row do: one run at a time for each record, while the other rows' buttons keep
 * working. `onFailure` shows the failure as the page wants it.
 */
export function useRecordAction<T extends WithId>(
  action: (record: T) => Promise<unknown>,
  onFailure: (failure: unknown, record: T) => void = () => {},
): [run: (record: T) => Promise<void>, isBusy: (record: T) => boolean] {
  const [busy, setBusy] = useState<ReadonlySet<number>>(new Set())
  const running = useRef(new Set<number>())
  const latest = useRef({ action, onFailure })
  latest.current = { action, onFailure }

  const run = useCallback(async (record: T) => {
    if (running.current.has(record.id)) return
    running.current.add(record.id)
    setBusy(new Set(running.current))
    try {
      await latest.current.action(record)
    } catch (failure) {
      latest.current.onFailure(failure, record)
    } finally {
      running.current.delete(record.id)
      setBusy(new Set(running.current))
    }
  }, [])
  return [run, (record) => busy.has(record.id)]
}

export interface Opening<T> {
  /** New for each opening: give it to the form as `key`, so that it starts afresh. */
  key: number
  record: T
  /** Closes this opening, and nothing that was opened since. */
  close: () => void
}

/** A dialog about a record: what is open, and the operation that opens it. */
export function useOpening<T>(): [Opening<T> | null, (record: T) => void] {
  const [opening, setOpening] = useState<Opening<T> | null>(null)
  const count = useRef(0)
  const open = useCallback((record: T) => {
    const key = (count.current += 1)
    const close = () => setOpening((now) => (now?.key === key ? null : now))
    setOpening({ key, record, close })
  }, [])
  return [opening, open]
}
