import { useEffect, useMemo, useState } from 'react'
import { type StoreApi, useStore } from 'zustand'
import { onUserChange, createSameUserCheck } from './userChange'

type SetState<State> = (change: Partial<State> | ((old: State) => Partial<State>)) => void

/**
 * Returns a `setState` that does nothing once the signed-in user has changed. Create it when a
 * request starts, and use it to store the response.
 */
export function createSetStateForCurrentUser<State>({
  setState,
}: StoreApi<State>): SetState<State> {
  const isSameUser = createSameUserCheck()
  return (change) => {
    if (isSameUser()) setState(change)
  }
}

/**
 * Returns a function to call at the start of each load. That function returns a `setState` that
 * does nothing after a newer load has started, so that a late response can't replace newer data.
 */
export function createLoadStarter<State>(store: StoreApi<State>): () => SetState<State> {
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
 * Creates the state of a provider and the functions that change it. The state resets when the user
 * signs out or another user signs in.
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
