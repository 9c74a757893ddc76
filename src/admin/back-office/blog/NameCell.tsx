import type { ReactNode } from 'react'

interface NameCellProps {
  picture: string | null | undefined
  name: ReactNode
  /** Truncated to one line. */
  text: string | null | undefined
  children?: ReactNode
}

export const NameCell = ({ picture, name, text, children }: NameCellProps) => (
  <div className="flex max-w-xs items-center gap-3">
    {picture && (
      <img
        src={picture}
        alt=""
        className="size-10 shrink-0 rounded-lg object-cover max-md:hidden"
      />
    )}
    <div className="min-w-0">
      <p className="font-semibold break-words">{name}</p>
      {text && <p className="truncate text-slate-600">{text}</p>}
      {children}
    </div>
  </div>
)
