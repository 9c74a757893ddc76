import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { ChoiceField } from '@/ui/ChoiceField'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { fetchSentences } from './service'
import type { Sentence } from './types'

interface SentencePickerProps {
  label: string
  hasRequiredMark?: boolean
  value: number | null
  /** The linked sentence. It stays among the options during a search. */
  sentence: Sentence | null | undefined
  onChange: (id: number, sentence: Sentence) => void
  error?: string
}

const searchSentences = (text: string) =>
  fetchSentences({ search: text }).catch((failure: unknown) => {
    console.error('Error searching sentences:', failure)
    throw failure
  })

/** Lets the user search for a sentence and link it. */
export function SentencePicker({
  label,
  hasRequiredMark,
  value,
  sentence,
  onChange,
  error,
}: SentencePickerProps) {
  const [searchText, setSearchText] = useState<string | null>(null)
  const [pickedSentence, setPickedSentence] = useState<Sentence | null>(null)
  const debouncedText = useDebounced(searchText ?? (pickedSentence ?? sentence)?.name ?? '', 300)
  const matches = useLoaded(debouncedText, async () =>
    debouncedText ? (await searchSentences(debouncedText)).data : [],
  )

  const linkedSentences = [sentence, pickedSentence].filter((option) => option != null)
  const sentences = new Map(
    [...linkedSentences, ...(matches.data ?? [])].map((option) => [String(option.id), option]),
  )
  return (
    <div>
      <ChoiceField
        label={label}
        hasRequiredMark={hasRequiredMark}
        placeholder="Tìm kiếm sentence..."
        empty="Không tìm thấy kết quả"
        clearable={false}
        options={[...sentences].map(([id, { name, translate_vn }]) => ({
          value: id,
          label: name,
          detail: translate_vn ?? undefined,
        }))}
        load={matches}
        onSearch={setSearchText}
        value={String(value ?? '')}
        onChange={(id) => {
          const chosen = sentences.get(id)
          if (!chosen) return
          setPickedSentence(chosen)
          onChange(chosen.id, chosen)
        }}
        errors={error ? [error] : []}
      />
      <div className="mt-2 empty:hidden">
        <IfLoadFailed of={matches}>Không thể tìm kiếm sentence.</IfLoadFailed>
      </div>
    </div>
  )
}
