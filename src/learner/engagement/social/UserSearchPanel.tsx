import { useState } from 'react'
import { readPaging } from '@/api/responses'
import { serverMessage } from '@/api/request'
import { Button } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { Card } from './parts'
import { updateFollowing } from './SocialUserCard'
import { SocialUserList } from './SocialUserList'
import { type UserPage, getErrorMessage, searchSocialUsers } from './service'

interface SearchState {
  results?: UserPage
  searching: boolean
  error?: string
}

export function UserSearchPanel() {
  const [text, setText] = useState('')
  const [{ results, searching, error }, setState] = useState<SearchState>({ searching: false })
  const updateState = (changes: Partial<SearchState>) => setState((old) => ({ ...old, ...changes }))
  const startRun = useLatestRunCheck()

  async function search(page = 1) {
    if (!text.trim()) return updateState({ error: 'Vui lòng nhập từ khóa tìm kiếm' })
    const isLatestRun = startRun()
    updateState({ searching: true, error: undefined })
    try {
      const newResults = await searchSocialUsers(text, page)
      if (isLatestRun()) updateState({ results: newResults, searching: false })
    } catch (failure) {
      const fallback = serverMessage(failure) ?? 'Có lỗi xảy ra khi tìm kiếm'
      const reason = getErrorMessage(failure, fallback)
      const newError = results
        ? `${reason.replace(/\.$/, '')}. Danh sách bên dưới vẫn là kết quả trước đó.`
        : reason
      if (isLatestRun()) updateState({ error: newError, searching: false })
    }
  }

  const paging = results && readPaging(results)
  return (
    <>
      <Card title="Tìm kiếm người dùng">
        {/* Enter must start a new search even while one is running. So `onSubmit` returns no promise, which
            would lock the form, and the button isn't a submit button: while disabled, it would block Enter. */}
        <Form onSubmit={() => void search()} className="flex flex-wrap gap-3">
          <input
            type="search"
            aria-label="Tìm theo tên hoặc email..."
            placeholder="Tìm theo tên hoặc email..."
            value={text}
            onChange={(event) => setText(event.target.value)}
            className="min-h-12 min-w-0 grow basis-56 rounded-xl border border-field px-3"
          />
          <Button className="max-sm:grow" disabled={searching} onClick={() => search()}>
            {searching ? 'Đang tìm...' : 'Tìm kiếm'}
          </Button>
        </Form>
        {error && (
          <div className="mt-3">
            <Notice kind="error">{error}</Notice>
          </div>
        )}
      </Card>
      {results && paging && (
        <SocialUserList
          title="Kết quả tìm kiếm"
          total={paging.total}
          users={results.data}
          emptyMessage="Không tìm thấy người dùng nào phù hợp"
          loading={searching}
          currentPage={paging.current_page}
          lastPage={paging.last_page}
          onPageChange={search}
          onFollowChange={(userId, isFollowing) =>
            setState(({ results: old, ...rest }) => ({
              ...rest,
              results: old && {
                ...old,
                data: updateFollowing(old.data, userId, isFollowing),
              },
            }))
          }
        />
      )}
    </>
  )
}
