import { isSwitchedOn, toText } from './configValues'
import type { SystemConfig } from './types'

export function ConfigValue({ type, value }: Pick<SystemConfig, 'type' | 'value'>) {
  if (type === 'boolean') return isSwitchedOn(value) ? 'True' : 'False'
  if (type === 'json') {
    return (
      <pre
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- scrollable content must be reachable by keyboard
        tabIndex={0}
        className="max-h-28 max-w-80 overflow-auto rounded-lg bg-slate-100 p-2 text-xs"
      >
        {JSON.stringify(value, null, 2)}
      </pre>
    )
  }
  if (type === 'color') {
    return (
      <span className="flex items-center gap-2">
        <span
          aria-hidden
          className="size-5 rounded border border-line"
          style={{ backgroundColor: toText(value) }}
        />
        {toText(value)}
      </span>
    )
  }
  return <span className="wrap-anywhere">{toText(value)}</span>
}
