import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { ChoiceField } from '@/ui/ChoiceField'
import { useLoaded } from '@/ui/useLoaded'
import { fetchSentences } from './service'
import type { Sentence } from './types'

interface SentencePickerProps {
  label?: string
  star?: boolean
  value?: number | null
  /** The sentence linked now; it stays on offer whatever is searched for. */
  sentence?: Sentence | null
  onChange: (id: number, sentence: Sentence) => void
  error?: string
}

const search = (text: string) =>
  fetchSentences({ search: text }).catch((failure: unknown) => {
    console.error('Error searching sentences:', failure)
    throw failure
  })

/** Links a sentence of the bank, found by typing a part of it. */
export function SentencePicker({
  label = 'Sentence',
  star,
  value,
  sentence,
  onChange,
  error,
}: SentencePickerProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const [picked, setPicked] = useState<Sentence | null>(null)
  const asked = useDebounced(typed ?? (picked ?? sentence)?.name ?? '', 300)
  const { data, loading } = useLoaded(asked, async () => (asked ? (await search(asked)).data : []))

  const linked = [sentence, picked].filter((one) => one != null)
  const sentences = new Map([...linked, ...(data ?? [])].map((one) => [String(one.id), one]))
  return (
    <ChoiceField
      label={label}
      star={star}
      placeholder="Tìm kiếm sentence..."
      empty="Không tìm thấy kết quả"
      clearable={false}
      options={[...sentences].map(([id, { name, translate_vn }]) => ({
        value: id,
        label: name,
        detail: translate_vn ?? undefined,
      }))}
      loading={loading}
      onSearch={setTyped}
      value={String(value ?? '')}
      onChange={(id) => {
        const chosen = sentences.get(id)
        if (!chosen) return
        setPicked(chosen)
        onChange(chosen.id, chosen)
      }}
      errors={error ? [error] : []}
    />
  )
}
