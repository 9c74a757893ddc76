import { useEffect, useMemo, useState } from 'react'
import { type StoreApi, useStore } from 'zustand'
import { onUserChange, createSameUserCheck } from './userChange'

type SetState<State> = (change: Partial<State> | ((old: State) => Partial<State>)) => void

/** Stores what a request answers; it does nothing once the user who asked has left. */
export function whileSameUser<State>({ setState }: StoreApi<State>): SetState<State> {
  const isSameUser = createSameUserCheck()
  return (change) => {
    if (isSameUser()) setState(change)
  }
}

/** For loads that may overlap: call it when one begins, and only the newest can store its answer. */
export function newestLoad<State>(store: StoreApi<State>): () => SetState<State> {
  let newest = 0
  return () => {
    const load = (newest += 1)
    const keep = whileSameUser(store)
    return (change) => {
      if (load === newest) keep(change)
    }
  }
}

/**
 * What a provider shares about the signed-in user: a state and the operations on it, as one record. The
 * state begins anew for the next user.
 */
export function useUserState<State extends object, Operations extends object>(
  name: string,
  create: () => { store: StoreApi<State>; operations: Operations },
) {
  const [{ store, operations }] = useState(create)
  const state = useStore(store)
  useEffect(
    () => onUserChange(name, () => store.setState(store.getInitialState(), true)),
    [name, store],
  )
  const shared = useMemo(() => ({ ...state, ...operations }), [state, operations])
  return { store, operations, shared }
}
