import { ArrowDown, ArrowUp } from 'lucide-react'
import { useRef, useState } from 'react'
import { type EditableRows, refreshAfterFailure } from '@/admin/kit/actions'
import { useStableCallback } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { updateAdminBlogCategorySortOrder } from './service'
import type { BlogCategory } from './types'

interface Categories extends EditableRows<BlogCategory> {
  rows: BlogCategory[]
}

const isWhole = (text: string | undefined) => /^\d+$/.test(text ?? '')

/**
 * Changes the places of the categories on show. What is typed stands in its field at once. Requests go one
 * after the other, so that the newest places are stored last.
 */
export function useCategoryOrder({ rows, setRows, refreshSilently }: Categories) {
  const [typed, setTyped] = useState<Record<number, string>>({})
  const newest = useRef(typed)
  const change = (next: Record<number, string>) => {
    newest.current = next
    setTyped(next)
  }
  const forget = (isDone: (id: number, text: string) => boolean) =>
    change(
      Object.fromEntries(
        Object.entries(newest.current).filter(([id, text]) => !isDone(Number(id), text)),
      ),
    )

  const sending = useRef<'no' | 'yes' | 'again'>('no')
  /** What was typed stays until the last request of a row of changes: each one sends all places. */
  const send = useStableCallback(async () => {
    const stored = new Map(rows.map(({ id, sort_order }) => [id, sort_order ?? 0]))
    // Also of categories that a new page or filter has taken away meanwhile.
    for (const [id, text] of Object.entries(newest.current)) {
      if (isWhole(text)) stored.set(Number(id), Number(text))
    }
    await updateAdminBlogCategorySortOrder(
      [...stored].map(([id, sort_order]) => ({ id, sort_order })),
    )
    setRows((old) =>
      old.map((row) => ({ ...row, sort_order: stored.get(row.id) ?? row.sort_order })),
    )
    if (sending.current === 'yes') {
      forget((id, text) => isWhole(text) && Number(text) === stored.get(id))
    }
    toast.success('Cập nhật thứ tự thành công')
  })
  async function sendInTurn() {
    if (sending.current !== 'no') {
      sending.current = 'again'
      return
    }
    try {
      do {
        sending.current = 'yes'
        // oxlint-disable-next-line no-await-in-loop
        await send()
        // Read anew: a change may have come while the request ran.
      } while ((sending.current as string) === 'again')
    } catch (failure) {
      change({})
      toast.error('Không thể cập nhật thứ tự')
      refreshAfterFailure(failure, refreshSilently)
    } finally {
      sending.current = 'no'
    }
  }

  return {
    text: (row: BlogCategory) => typed[row.id] ?? String(row.sort_order ?? 0),
    type(row: BlogCategory, text: string) {
      change({ ...newest.current, [row.id]: text })
      if (isWhole(text)) void sendInTurn()
    },
    /** What was no number gives way to the stored one. */
    leave: (row: BlogCategory) => forget((id, text) => id === row.id && !isWhole(text)),
  }
}

interface OrderEditorProps {
  category: BlogCategory
  order: ReturnType<typeof useCategoryOrder>
}

export function OrderEditor({ category, order }: OrderEditorProps) {
  const text = order.text(category)
  const place = Number(text)
  const moveTo = (next: number) => order.type(category, String(Math.max(0, next)))
  return (
    <div className="flex items-center">
      <TextField
        label={<span className="sr-only">Thứ tự của {category.name}</span>}
        type="number"
        min={0}
        value={text}
        onChange={(typed) => order.type(category, typed)}
        onBlur={() => order.leave(category)}
        className="w-20"
      />
      <IconButton
        icon={ArrowUp}
        label="Chuyển lên"
        disabled={place <= 0}
        onClick={() => moveTo(place - 1)}
      />
      <IconButton icon={ArrowDown} label="Chuyển xuống" onClick={() => moveTo(place + 1)} />
    </div>
  )
}
