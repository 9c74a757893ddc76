import { Search } from 'lucide-react'
import { useState } from 'react'
import { searchAdminVocabularies } from '@/admin/records/vocabulary/service'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { useDebounced } from '@/ui/action'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'

interface WordFieldProps {
  value: string
  onChange: (word: Vocabulary | undefined) => void
  errors: string[] | undefined
  chosenWord: Vocabulary | null | undefined
  /** Whether the search runs while the user types. If false, there is a search button. */
  searchesWhileTyping: boolean
}

/** A search field with a select for the words that were found. */
export function WordField({
  value,
  onChange,
  errors,
  chosenWord,
  searchesWhileTyping,
}: WordFieldProps) {
  const [text, setText] = useState('')
  const [submittedText, setSubmittedText] = useState('')
  const debouncedText = useDebounced(text, 300)
  const loadedWords = useLoaded(searchesWhileTyping ? debouncedText : submittedText, (keywords) =>
    searchAdminVocabularies(keywords, { keywords, per_page: 50 }),
  )
  const { data: matches = [], loading, failure, reload } = loadedWords
  // Keep the chosen word among the options, even if the current search doesn't find it.
  const isChosenWordMissing = chosenWord && value && !matches.some(({ id }) => id === chosenWord.id)
  const words = isChosenWordMissing ? [chosenWord, ...matches] : matches
  const search = () => {
    setSubmittedText(text)
    reload()
  }

  return (
    <div className="space-y-2">
      <div className="flex items-end gap-2">
        <TextField
          label="Tìm từ vựng"
          type="search"
          className="grow"
          placeholder={searchesWhileTyping ? 'Gõ để tìm kiếm từ vựng...' : 'Tìm kiếm từ vựng...'}
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault() // Enter would submit the surrounding form.
            search()
          }}
        />
        {!searchesWhileTyping && (
          <Button look="secondary" className="min-h-12" onClick={search}>
            <Search aria-hidden className="size-5" /> Tìm kiếm
          </Button>
        )}
      </div>
      <SelectField
        label="Từ vựng"
        hasRequiredMark
        name="vocabulary_id"
        value={value}
        errors={errors}
        disabled={loading}
        onChange={(id) => onChange(words.find((word) => String(word.id) === id))}
      >
        <option value="">
          {loading
            ? 'Đang tìm kiếm...'
            : matches.length || failure
              ? 'Chọn một từ vựng'
              : 'Không tìm thấy từ vựng nào'}
        </option>
        {words.map(({ id, word, word_vn }) => (
          <option key={id} value={id}>
            {word} - {word_vn}
          </option>
        ))}
      </SelectField>
      <IfLoadFailed of={loadedWords}>
        {searchesWhileTyping ? 'Không thể tải danh sách từ vựng' : 'Failed to load vocabularies'}
      </IfLoadFailed>
      {searchesWhileTyping && !loading && matches.length > 0 && (
        <p className="text-sm text-slate-600">Tìm thấy {matches.length} từ vựng</p>
      )}
    </div>
  )
}
