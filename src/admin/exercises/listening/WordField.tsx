import { Search } from 'lucide-react'
import { useState } from 'react'
import { fetchAdminVocabularies } from '@/admin/records/vocabulary/service'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { useDebounced } from '@/ui/action'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { toastFailure } from '@/ui/toast'

interface WordFieldProps {
  value: string
  onChange: (word: Vocabulary | undefined) => void
  errors?: string[]
  chosen?: Vocabulary | null
  /** Searches by itself after a pause; otherwise by a button. */
  isQuick: boolean
}

/** Chooses a word of the bank, out of those that a search finds. */
export function WordField({ value, onChange, errors, chosen, isQuick }: WordFieldProps) {
  const [text, setText] = useState('')
  const [pressed, setPressed] = useState('')
  const waitUntilLoaded = useDebounced(text, 300)
  const { data, loading, reload } = useLoaded(isQuick ? waitUntilLoaded : pressed, (keywords) =>
    fetchAdminVocabularies({ keywords, per_page: 50 }).catch(
      toastFailure(isQuick ? 'Không thể tải danh sách từ vựng' : 'Failed to load vocabularies'),
    ),
  )
  const found = data?.data ?? []
  // Or the field would say that nothing is chosen once a search doesn't find the word.
  const isHidden = chosen && value && !found.some(({ id }) => id === chosen.id)
  const words = isHidden ? [chosen, ...found] : found
  const search = () => {
    setPressed(text)
    reload()
  }

  return (
    <div className="space-y-2">
      <div className="flex items-end gap-2">
        <TextField
          label="Tìm từ vựng"
          type="search"
          className="grow"
          placeholder={isQuick ? 'Gõ để tìm kiếm từ vựng...' : 'Tìm kiếm từ vựng...'}
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault() // it would save the form
            search()
          }}
        />
        {!isQuick && (
          <Button look="secondary" className="min-h-12" onClick={search}>
            <Search aria-hidden className="size-5" /> Tìm kiếm
          </Button>
        )}
      </div>
      <SelectField
        label="Từ vựng"
        star
        name="vocabulary_id"
        value={value}
        errors={errors}
        disabled={loading}
        onChange={(id) => onChange(words.find((word) => String(word.id) === id))}
      >
        <option value="">
          {loading
            ? 'Đang tìm kiếm...'
            : found.length
              ? 'Chọn một từ vựng'
              : 'Không tìm thấy từ vựng nào'}
        </option>
        {words.map(({ id, word, word_vn }) => (
          <option key={id} value={id}>
            {word} - {word_vn}
          </option>
        ))}
      </SelectField>
      {isQuick && !loading && found.length > 0 && (
        <p className="text-sm text-slate-600">Tìm thấy {found.length} từ vựng</p>
      )}
    </div>
  )
}
