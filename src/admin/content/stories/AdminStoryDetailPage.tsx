/*
 * Loads one story by the id in the address and shows its texts, recordings and properties, with
 * dialogs to edit and delete it. AdminStoryDetailPage passes the id to LoadedStory, which decides
 * between the details, a loading notice, an empty state and leaving for the list. Details presents
 * the loaded record and hands the dialogs a list made of that single story, so that the dialogs
 * shared with the list page work here too. A deletion is reported back to LoadedStory, which then
 * renders a redirect.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link, Navigate, useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { type EditableList, toListWithOneRow } from '@/admin/kit/editableList'
import { leaveAfterDeletion } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { DetailCard, DetailValues } from '@/admin/kit/details'
import { createTimeFormatter } from '@/ui/times'
import { EditDialog } from '@/admin/kit/overlays'
import { ActiveBadge, Badge, PageTitle } from '@/admin/kit/parts'
import { findRecordingPath } from '@/admin/records/audio/types'
import { levelLabel } from '@/admin/records/level/options'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { BackLink } from '@/ui/BackLink'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState, Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import { RecordingButton, StoryDeleteDialog } from './parts'
import { fetchAdminStory } from './service'
import { StoryForm } from './StoryForm'
import type { Story } from './types'

export default function AdminStoryDetailPage() {
  // The id is also used as the key of LoadedStory. Moving from one story to another therefore
  // mounts a new component, and neither the loaded data nor the isDeleted flag carries over.
  const { id = '' } = useParams()
  return (
    <AdminOnly>
      <LoadedStory key={id} id={id} />
    </AdminOnly>
  )
}

function LoadedStory({ id }: { id: string }) {
  // A failed load shows the toast and leaves for the list. A load that succeeds without a story
  // stays on this address and ends in the empty state below.
  const loadedStory = useLoadedOrLeave(id, fetchAdminStory, adminAddresses.stories, () =>
    toast.error('Không thể tải thông tin câu truyện'),
  )
  // Kept as state because the redirect is an element that has to be rendered. It is checked before
  // the loaded data, so the deleted story isn't shown again.
  const [isDeleted, setIsDeleted] = useState(false)
  // Replace the history entry, so that the browser's back button doesn't return to the deleted story.
  if (isDeleted) return <Navigate to={adminAddresses.stories} replace />
  // The outer data is the whole response, absent until one has arrived; the inner data is the
  // story in it.
  const story = loadedStory.data?.data
  // Checking the id rejects null as well as an empty array, which is truthy. Testing this before
  // the loading flag keeps a story that is already there on screen, with its open dialogs, while
  // it is loaded again.
  if (story?.id) {
    return (
      <Details
        story={story}
        listWithStory={toListWithOneRow(loadedStory)}
        onDeleted={() => setIsDeleted(true)}
      />
    )
  }
  return loadedStory.loading ? (
    <Loading label="Đang tải..." />
  ) : (
    <EmptyState title="Không tìm thấy câu truyện">
      <Link to={adminAddresses.stories} className={buttonClass('secondary')}>
        Quay lại danh sách
      </Link>
    </EmptyState>
  )
}

/**
 * Built once for the module, since creating an Intl formatter costs much more than using it.
 */
const dateTimeFormat = new Intl.DateTimeFormat('vi-VN', {
  year: 'numeric',
  month: 'long',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
})
/**
 * The format getter of Intl.DateTimeFormat returns a function bound to its formatter, so it can be
 * passed on without the object.
 */
const formatDateTime = createTimeFormatter(dateTimeFormat.format, '')

interface DetailsProps {
  story: Story
  /**
   * The story in the form of a list with one row, which is what the edit and delete dialogs work
   * on.
   */
  listWithStory: EditableList<Story>
  /**
   * Called once the story is deleted. The parent then replaces this component with a redirect.
   */
  onDeleted: () => void
}

/**
 * The audio card is left out when neither language has a recording, and the update time when it
 * equals the creation time. The delete dialog gets its list through leaveAfterDeletion, which
 * connects it to onDeleted, while the edit dialog uses the list as it is.
 */
function Details({ story, listWithStory, onDeleted }: DetailsProps) {
  const { title, thumbnail_url, level, audio_vi, audios, created_at, updated_at } = story
  // A recording marked as default goes before the others: with other.mp3 first and en.mp3 as the
  // default, the result is en.mp3.
  const englishRecording = findRecordingPath(story.audio_en, audios)
  // Both recording buttons share this object, so that starting one language stops the other.
  const sounds = useSounds()
  const [editing, edit] = useOpening<Story>()
  const [deleting, openDeleteDialog] = useOpening<Story>()
  return (
    <>
      <PageTitle
        title={
          <>
            <BackLink to={adminAddresses.stories} label="Quay lại" className="-ml-2" />
            Chi tiết câu truyện
          </>
        }
      >
        <div className="flex flex-wrap gap-2">
          <Button onClick={() => edit(story)}>
            <Pencil aria-hidden className="size-5" /> Chỉnh sửa
          </Button>
          <Button look="danger" onClick={() => openDeleteDialog(story)}>
            <Trash2 aria-hidden className="size-5" /> Xóa
          </Button>
        </div>
      </PageTitle>
      <div className="grid items-start gap-5 lg:grid-cols-3">
        <div className="min-w-0 space-y-5 lg:col-span-2">
          <DetailCard title={title}>
            <p className="mb-3 text-sm text-slate-600">
              Tạo: {formatDateTime(created_at)}
              {updated_at !== created_at && (
                <span className="block">Cập nhật: {formatDateTime(updated_at)}</span>
              )}
            </p>
            {thumbnail_url && (
              <img src={thumbnail_url} alt={title} className="mb-3 max-h-80 rounded-xl" />
            )}
            <div className="flex flex-wrap gap-2">
              <ActiveBadge isActive={story.is_active} off="Đã tắt" />
              {level && <Badge tone="blue">{levelLabel(level)}</Badge>}
            </div>
          </DetailCard>
          {(englishRecording || audio_vi) && (
            <DetailCard title="Audio">
              <div className="flex flex-wrap gap-2">
                <RecordingButton sounds={sounds} path={englishRecording}>
                  Tiếng Anh
                </RecordingButton>
                <RecordingButton sounds={sounds} path={audio_vi}>
                  Tiếng Việt
                </RecordingButton>
              </div>
            </DetailCard>
          )}
          <DetailCard title="Nội dung">
            <h3 className="font-semibold">Tiếng Anh</h3>
            <p className="mb-4 break-words whitespace-pre-wrap">{story.content_en}</p>
            <h3 className="font-semibold">Tiếng Việt</h3>
            <p className="break-words whitespace-pre-wrap">{story.content_vi}</p>
          </DetailCard>
        </div>
        <DetailCard title="Thông tin">
          <DetailValues
            values={[
              ['ID:', story.id],
              ['Cấp độ:', level ? levelLabel(level) : 'Không có'],
              ['Trạng thái:', story.is_active ? 'Hoạt động' : 'Không hoạt động'],
              ['Có thumbnail:', formatYesOrNo(thumbnail_url)],
              ['Audio EN:', formatYesOrNo(findRecordingPath(story.audio_en_url, audios))],
              ['Audio VI:', formatYesOrNo(story.audio_vi_url)],
            ]}
          />
        </DetailCard>
      </div>

      <EditDialog opening={editing} list={listWithStory} size="large" title="Chỉnh sửa câu truyện">
        {({ record, close, onSaved }) => (
          <StoryForm story={record} onCancel={close} onSaved={onSaved} />
        )}
      </EditDialog>
      <StoryDeleteDialog opening={deleting} list={leaveAfterDeletion(onDeleted, listWithStory)} />
    </>
  )
}

/**
 * Only tells whether a value is truthy: null, undefined and an empty string all give "Không".
 */
const formatYesOrNo = (value: unknown) => (value ? 'Có' : 'Không')
