import { type ComponentType, lazy } from 'react'

/** A page whose code loads with its first visit. */
export const page = (load: () => Promise<{ default: ComponentType }>) => lazy(load)
