import { useEffect, useMemo, useState } from 'react'
import { type StoreApi, useStore } from 'zustand'
import { onUserChange, createSameUserCheck } from './userChange'

type SetState<State> = (change: Partial<State> | ((old: State) => Partial<State>)) => void

/** Returns a `setState` for the response to a request. After a user change it does nothing. */
export function createSetStateForCurrentUser<State>({
  setState,
}: StoreApi<State>): SetState<State> {
  const isSameUser = createSameUserCheck()
  return (change) => {
    if (isSameUser()) setState(change)
  }
}

/**
 * For loads that can overlap: call the returned function when a load starts. It returns a
 * `setState` that works only for the latest load.
 */
export function createLatestLoadStarter<State>(store: StoreApi<State>): () => SetState<State> {
  let latestLoad = 0
  return () => {
    const thisLoad = (latestLoad += 1)
    const updateState = createSetStateForCurrentUser(store)
    return (change) => {
      if (thisLoad === latestLoad) updateState(change)
    }
  }
}

/**
 * Creates the state of a provider and the functions that change it. The state resets when another
 * user signs in.
 */
export function useUserState<State extends object, Operations extends object>(
  stateName: string,
  create: () => { store: StoreApi<State>; operations: Operations },
) {
  const [{ store, operations }] = useState(create)
  const state = useStore(store)
  useEffect(
    () => onUserChange(stateName, () => store.setState(store.getInitialState(), true)),
    [stateName, store],
  )
  const contextValue = useMemo(() => ({ ...state, ...operations }), [state, operations])
  return { store, operations, contextValue }
}
