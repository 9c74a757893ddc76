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
 * Edits the sort order of the visible categories. Typed numbers show at once. Only one request runs at a
 * time, so that the newest order is stored last.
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
  /** Sends the order of all categories. Typed numbers are kept while another request has to follow. */
  const send = useStableCallback(async () => {
    const stored = new Map(rows.map(({ id, sort_order }) => [id, sort_order ?? 0]))
    // Include categories that have left the list since then, because of a new page or filter.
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
        // The cast is needed because another call can set 'again' during the request.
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
    /** Call on blur: replaces an invalid text by the stored number. */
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
