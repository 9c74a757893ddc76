import { type ComponentType, lazy } from 'react'

/** A page whose code loads with its first visit. */
export const page = (load: () => Promise<{ default: ComponentType }>) => lazy(load)

/** A bar that only signed-in learners see. Where its code cannot be fetched, the page does without it. */
export const bar = (load: () => Promise<{ default: ComponentType }>) =>
  lazy(() => load().catch(() => ({ default: () => null })))
