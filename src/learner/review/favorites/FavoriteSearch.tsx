import { LoaderCircle, X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/ui/Button'
import { SearchBox } from '@/ui/SearchBox'
import type { Search } from './search'

/** A search box with a clear button, and with a spinner until the search starts. */
export function FavoriteSearch({ search, placeholder }: { search: Search; placeholder: string }) {
  const { t } = useTranslation()
  return (
    <div className="relative flex max-w-xl">
      <SearchBox
        placeholder={placeholder}
        value={search.text}
        onChange={search.changeText}
        className="grow [&_input]:pr-20 [&_input::-webkit-search-cancel-button]:hidden"
      />
      <div className="absolute inset-y-0 right-1 flex items-center">
        {search.text !== search.debouncedText && (
          <LoaderCircle aria-hidden className="size-5 animate-spin text-slate-500" />
        )}
        {search.text && (
          <IconButton
            icon={X}
            label={t('studyLists:clearSearch')}
            onClick={() => search.changeText('')}
          />
        )}
      </div>
    </div>
  )
}
