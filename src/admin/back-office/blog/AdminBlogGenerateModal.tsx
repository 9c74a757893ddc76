import { LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { type Option, Options } from '@/admin/kit/parts'
import { fetchAdminTopics } from '@/admin/records/topic/service'
import { Button } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'
import { RadioGroup, SelectField, TextField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import type { BlogGeneration } from './service'

const modes = [
  {
    value: 'default',
    label: 'Tạo mặc định',
    description: 'Sử dụng nội dung được định nghĩa sẵn cho từng chủ đề.',
  },
  {
    value: 'ai',
    label: 'Tạo bằng AI',
    description: 'Sử dụng dịch vụ AI để sinh nội dung bài viết.',
  },
]

const providers: Option[] = [
  { value: 'auto', label: 'Tự động' },
  { value: 'chatgpt', label: 'ChatGPT' },
  { value: 'gemini', label: 'Gemini' },
]

interface AdminBlogGenerateModalProps {
  onGenerate: (options: BlogGeneration) => void
  onClose: () => void
  isLoading: boolean
}

export function AdminBlogGenerateModal({
  onGenerate,
  onClose,
  isLoading,
}: AdminBlogGenerateModalProps) {
  const [mode, setMode] = useState('default')
  const [aiProvider, setAiProvider] = useState('auto')
  const [generateAll, setGenerateAll] = useState(true)
  const [topic, setTopic] = useState<Topic>()
  return (
    <div className="space-y-4">
      <RadioGroup
        label="Chọn phương thức tạo bài viết tự động."
        value={mode}
        options={modes}
        onChange={setMode}
      />
      {mode === 'ai' && (
        <SelectField label="Nhà cung cấp AI" value={aiProvider} onChange={setAiProvider}>
          <Options of={providers} />
        </SelectField>
      )}
      <div className="flex items-center justify-between gap-3">
        <span id="all-topics">Tạo cho tất cả chủ đề</span>
        <Button
          look="secondary"
          role="switch"
          aria-checked={generateAll}
          aria-labelledby="all-topics"
          data-fast-presses="all"
          onClick={() => setGenerateAll(!generateAll)}
        >
          {generateAll ? 'Có' : 'Không'}
        </Button>
      </div>
      {!generateAll && <TopicChoice topic={topic} onChoose={setTopic} />}
      <DialogFooter>
        <Button look="secondary" disabled={isLoading} onClick={onClose}>
          Huỷ
        </Button>
        <Button
          disabled={isLoading}
          onClick={() =>
            onGenerate({
              useAI: mode === 'ai',
              aiProvider,
              topicId: topic?.id ?? null,
              generateAll,
            })
          }
        >
          {isLoading ? 'Đang xử lý...' : 'Bắt đầu tạo'}
        </Button>
      </DialogFooter>
    </div>
  )
}

interface Topic {
  id: number
  name: string
}

interface TopicChoiceProps {
  topic: Topic | undefined
  onChoose: (topic: Topic | undefined) => void
}

function TopicChoice({ topic, onChoose }: TopicChoiceProps) {
  const [search, setSearch] = useState('')
  const loadedTopics = useLoaded(search, findTopics)
  const { loading } = loadedTopics
  const foundTopics: Topic[] = loadedTopics.failure ? [] : (loadedTopics.data?.data ?? [])
  // Keep the chosen topic in the list, even if a new search doesn't find it.
  const isChosenTopicMissing = topic && !foundTopics.some(({ id }) => id === topic.id)
  const topics = isChosenTopicMissing ? [topic, ...foundTopics] : foundTopics
  return (
    <div className="space-y-2">
      <TextField
        label="Tìm chủ đề"
        type="search"
        placeholder="Tìm kiếm chủ đề..."
        value={search}
        onChange={setSearch}
      />
      <SelectField
        label={
          <>
            Chọn chủ đề{' '}
            {loading && <LoaderCircle aria-hidden className="inline size-4 animate-spin" />}
          </>
        }
        disabled={loading}
        value={topic?.id ?? ''}
        onChange={(id) => onChoose(topics.find((candidate) => String(candidate.id) === id))}
      >
        <option value="">Chọn 1 chủ đề</option>
        {topics.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </SelectField>
      <IfLoadFailed of={loadedTopics}>Không thể tải danh sách chủ đề.</IfLoadFailed>
    </div>
  )
}

const findTopics = (search: string) => fetchAdminTopics({ search, limit: 50 })
