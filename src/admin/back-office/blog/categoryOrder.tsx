import { ArrowDown, ArrowUp } from 'lucide-react'
import { useRef, useState } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { refreshAfterFailure } from '@/admin/kit/listChanges'
import { useStableCallback } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { updateAdminBlogCategorySortOrder } from './service'
import type { BlogCategory } from './types'

interface Categories extends EditableList<BlogCategory> {
  rows: BlogCategory[]
}

const isWholeNumber = (text: string | undefined) => /^\d+$/.test(text ?? '')

/**
 * Edits the sort order of the visible categories. Typed numbers show at once. Only one request runs at a
 * time, so that the newest order is stored last.
 */
export function useCategoryOrder({ rows, setRows, refreshSilently }: Categories) {
  const [typedOrders, setTypedOrders] = useState<Record<number, string>>({})
  const latestOrders = useRef(typedOrders)
  const updateOrders = (next: Record<number, string>) => {
    latestOrders.current = next
    setTypedOrders(next)
  }
  const removeOrders = (shouldRemove: (id: number, text: string) => boolean) =>
    updateOrders(
      Object.fromEntries(
        Object.entries(latestOrders.current).filter(
          ([id, text]) => !shouldRemove(Number(id), text),
        ),
      ),
    )

  const requestState = useRef<'idle' | 'sending' | 'sendAgain'>('idle')
  /** Sends the sort order. If another request has to follow, it needs the typed numbers, so they are kept. */
  const sendOrders = useStableCallback(async () => {
    const newOrders = new Map(rows.map(({ id, sort_order }) => [id, sort_order ?? 0]))
    // Include typed numbers of categories that have left the list after a change of page or filter.
    for (const [id, text] of Object.entries(latestOrders.current)) {
      if (isWholeNumber(text)) newOrders.set(Number(id), Number(text))
    }
    await updateAdminBlogCategorySortOrder(
      [...newOrders].map(([id, sort_order]) => ({ id, sort_order })),
    )
    setRows((old) =>
      old.map((row) => ({ ...row, sort_order: newOrders.get(row.id) ?? row.sort_order })),
    )
    if (requestState.current === 'sending') {
      removeOrders((id, text) => isWholeNumber(text) && Number(text) === newOrders.get(id))
    }
    toast.success('Cập nhật thứ tự thành công')
  })
  async function sendOneAtATime() {
    if (requestState.current !== 'idle') {
      requestState.current = 'sendAgain'
      return
    }
    try {
      do {
        requestState.current = 'sending'
        // oxlint-disable-next-line no-await-in-loop
        await sendOrders()
        // The cast is needed because another call can set 'sendAgain' during the request.
      } while ((requestState.current as string) === 'sendAgain')
    } catch (failure) {
      updateOrders({})
      toast.error('Không thể cập nhật thứ tự')
      refreshAfterFailure(failure, refreshSilently)
    } finally {
      requestState.current = 'idle'
    }
  }

  return {
    getText: (row: BlogCategory) => typedOrders[row.id] ?? String(row.sort_order ?? 0),
    setText(row: BlogCategory, text: string) {
      updateOrders({ ...latestOrders.current, [row.id]: text })
      if (isWholeNumber(text)) void sendOneAtATime()
    },
    /** Replaces invalid text with the stored number. Call this when the field loses the focus. */
    resetInvalidText: (row: BlogCategory) =>
      removeOrders((id, text) => id === row.id && !isWholeNumber(text)),
  }
}

interface OrderEditorProps {
  category: BlogCategory
  orderInputs: ReturnType<typeof useCategoryOrder>
}

export function OrderEditor({ category, orderInputs }: OrderEditorProps) {
  const text = orderInputs.getText(category)
  const sortOrder = Number(text)
  const moveTo = (next: number) => orderInputs.setText(category, String(Math.max(0, next)))
  return (
    <div data-fast-presses="all" className="flex items-center">
      <TextField
        label={`Thứ tự của ${category.name}`}
        type="number"
        min={0}
        value={text}
        onChange={(typed) => orderInputs.setText(category, typed)}
        onBlur={() => orderInputs.resetInvalidText(category)}
        className="w-20 [&>label]:sr-only"
      />
      <IconButton
        icon={ArrowUp}
        label="Chuyển lên"
        disabled={sortOrder <= 0}
        onClick={() => moveTo(sortOrder - 1)}
      />
      <IconButton icon={ArrowDown} label="Chuyển xuống" onClick={() => moveTo(sortOrder + 1)} />
    </div>
  )
}
