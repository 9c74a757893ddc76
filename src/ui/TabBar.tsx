import { Tabs } from '@base-ui/react/tabs'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

interface TabBarProps<Value extends string> {
  tabs: readonly { value: Value; label: ReactNode; icon?: LucideIcon }[]
  value: Value
  onChange: (value: Value) => void
  /** The content of the open tab. It mounts again when another tab opens. */
  children: ReactNode
  panelClass?: string
  /** The horizontal padding of each tab. */
  tabPadding?: string
  /** Disables the other tabs, because changes in the open tab would be lost. */
  isHeld?: boolean
}

export const TabBar = <Value extends string>({
  tabs,
  value,
  onChange,
  children,
  panelClass = 'pt-4',
  tabPadding = 'px-3',
  isHeld = false,
}: TabBarProps<Value>) => (
  <Tabs.Root value={value} onValueChange={onChange}>
    {/* The list must be `relative`: the library measures the position of the tabs from here. */}
    <Tabs.List className="relative flex overflow-x-auto border-b border-line">
      {tabs.map(({ value: own, label, icon: Icon }) => (
        <Tabs.Tab
          key={own}
          value={own}
          disabled={isHeld && own !== value}
          className={`inline-flex min-h-11 items-center dense:min-h-10 gap-2 shrink-0 border-b-2 border-transparent ${tabPadding} text-sm data-disabled:opacity-55 data-active:border-brand-strong data-active:font-semibold`}
        >
          {Icon && <Icon aria-hidden className="size-4" />}
          {label}
        </Tabs.Tab>
      ))}
    </Tabs.List>
    <Tabs.Panel key={value} value={value} className={panelClass}>
      {children}
    </Tabs.Panel>
  </Tabs.Root>
)
