/*
 * Shows an exercise's subtitles in a table and runs the actions on them: play, add, edit, delete,
 * cut audio, sync and SRT import. The rows belong to the parent, so a server action here does not
 * patch them; it asks subtitleList to reload after a change, or goes through refreshAfterFailure
 * after an error. One opening, editing, drives both forms: with a record the form stands in for
 * that row, without one it appears above the table. Columns are built outside the component from a
 * small set of actions, so that they can be memoized.
 */
import { FileUp, LoaderCircle, Pencil, Play, Plus, RefreshCw, Scissors, Trash2 } from 'lucide-react'
import { useMemo } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening, useRowsWithForm } from '@/admin/kit/opening'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { EditDialog, EditPlace } from '@/admin/kit/overlays'
import { formatPlaybackTime } from '@/admin/kit/playbackTime'
import type { ListeningExercise, ListeningSubtitle } from '@/admin/records/listening/types'
import { audioProxyUrl } from '@/api/media'
import { serverError } from '@/api/request'
import { useAction, useStableCallback } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import {
  cutAdminListeningSubtitleAudio,
  cutAllAdminListeningSubtitlesAudio,
  syncAdminListeningSubtitles,
} from '../service'
import { ListeningSubtitleEditor, handlePlaybackFailure } from './ListeningSubtitleEditor'
import { SubtitleSrtImportForm } from './SubtitleSrtImportForm'

/**
 * Prefers the server's own error text and uses the fallback if there is none. toastFailure takes
 * the text first and returns a handler, which is called at once with the failure.
 */
const showError = (failure: unknown, fallbackText: string) =>
  toastFailure(serverError(failure) ?? fallbackText)(failure)

interface SubtitlesTabProps {
  exercise: ListeningExercise
  subtitles: ListeningSubtitle[]
  subtitleList: EditableList<ListeningSubtitle>
  onDelete: (subtitle: ListeningSubtitle) => void
}

/** Lists the subtitles. The form to edit one replaces its row. */
export function SubtitlesTab({ exercise, subtitles, subtitleList, onDelete }: SubtitlesTabProps) {
  const { refreshSilently } = subtitleList
  // There are three states: no opening means no form, an opening without a record means adding,
  // and an opening with a record means editing that subtitle. Undefined is therefore a valid
  // argument to edit and not a way to close the form.
  const [editing, edit] = useOpening<ListeningSubtitle | undefined>()
  // The edit form is drawn in place of the row with the edited id, so it needs such a row to
  // appear. That is why the table takes its rows from here and not straight from subtitles.
  const rows = useRowsWithForm(subtitles, editing)
  const [importing, openImport] = useOpening<null>()
  const sounds = useSounds(handlePlaybackFailure)
  // Like the learners' page, play a part of the exercise's recording if the subtitle has no recording of its own.
  const play = ({ audio_path, start_time, end_time }: ListeningSubtitle) => {
    // Converting first makes the check below numeric: from "9" to "10" is a valid part, although
    // as text "10" sorts before "9". Missing times become NaN or 0, so the check fails for them
    // and the error toast is shown.
    const part = { from: Number(start_time), to: Number(end_time) }
    if (audio_path) sounds.play(audioProxyUrl(audio_path))
    else if (exercise.audio_path && part.to > part.from) {
      sounds.play(audioProxyUrl(exercise.audio_path), part)
    } else toast.error('Phụ đề này không có file âm thanh')
  }

  // Asks the server to create subtitles and reports how many were made, counting a missing number
  // as 0. Success and failure take separate ways to refresh the list, and the return in the catch
  // block keeps a failure from reaching the reload at the end.
  const [sync, isSyncing] = useAction(async () => {
    try {
      const { count } = await syncAdminListeningSubtitles(exercise.id)
      toast.success(`Đồng bộ phụ đề thành công! Đã tạo ${count ?? 0} phụ đề mới.`)
    } catch (failure) {
      showError(failure, 'Lỗi khi đồng bộ phụ đề')
      return refreshAfterFailure(failure, refreshSilently)
    }
    // The reload is started but not awaited, so this action finishes without waiting for the new
    // rows.
    void reloadAfterChange(subtitleList)
  })
  const [cutAll, isCuttingAll] = useAction(async () => {
    const question =
      'Bạn có chắc chắn muốn cắt âm thanh cho tất cả phụ đề? Điều này có thể mất một chút thời gian.'
    // Declining ends the action before any request is sent.
    if (!window.confirm(question)) return
    const cutErrorText = 'Lỗi khi cắt âm thanh cho tất cả phụ đề'
    try {
      const { successful, failed } = await cutAllAdminListeningSubtitlesAudio(exercise.id)
      // The request itself can succeed while the cuts fail. With 0 successful and 3 failed, the
      // user gets the error toast and the list is not reloaded. With 4 successful and 1 failed,
      // the success toast gives both counts and the reload follows, because some rows have
      // changed.
      if (failed && !successful) return toast.error(cutErrorText)
      toast.success(
        `Cắt âm thanh thành công! ${successful ?? 0} phụ đề đã được xử lý, ${failed ?? 0} thất bại.`,
      )
    } catch (failure) {
      showError(failure, cutErrorText)
      return refreshAfterFailure(failure, refreshSilently)
    }
    void reloadAfterChange(subtitleList)
  })
  // These functions never change, so that the columns stay memoized: rendering hundreds of subtitles is slow on phones.
  const playSubtitle = useStableCallback(play)
  const openDeleteDialog = useStableCallback(onDelete)
  // Cuts the recording of one subtitle. The returned promise matters: CutAudioButton passes this
  // function to useAction to track its progress, so the function must stay async and must not
  // settle before the request has.
  const cutAudio = useStableCallback(async ({ id }: ListeningSubtitle) => {
    try {
      await cutAdminListeningSubtitleAudio(id)
      toast.success('Cắt âm thanh cho phụ đề thành công')
    } catch (failure) {
      showError(failure, 'Lỗi khi cắt âm thanh cho phụ đề')
      return refreshAfterFailure(failure, refreshSilently)
    }
    void reloadAfterChange(subtitleList)
  })
  // Reduced to a boolean on purpose. Depending on editing itself would rebuild the columns
  // whenever a form opens or closes, while this value changes just when saving starts or ends.
  const isSaving = Boolean(editing?.isSaving)
  const columns = useMemo(
    () => createColumns({ playSubtitle, edit, isSaving, openDeleteDialog, cutAudio }),
    [playSubtitle, edit, isSaving, openDeleteDialog, cutAudio],
  )
  // One element for both places where the form can appear: above the table when adding, or through
  // the table's instead prop when editing. The two conditions exclude each other, so the form is
  // mounted once at most.
  const editor = (
    <EditPlace opening={editing} list={subtitleList}>
      {({ record, close, onSaved }) => (
        <ListeningSubtitleEditor
          exercise={exercise}
          subtitle={record}
          // Use the row of the current list: its recording may have been cut after the form was opened.
          onPlay={record && (() => play(subtitles.find(({ id }) => id === record.id) ?? record))}
          onClose={close}
          onSaved={onSaved}
        />
      )}
    </EditPlace>
  )
  return (
    <>
      <div className="mb-4 flex flex-wrap items-center gap-2">
        <h2 className="grow text-lg font-semibold">Phụ đề</h2>
        <Button look="secondary" disabled={isSyncing} onClick={sync}>
          <RefreshCw aria-hidden className="size-5" />
          {isSyncing ? 'Đang đồng bộ...' : 'Đồng bộ phụ đề'}
        </Button>
        <Button look="secondary" disabled={isCuttingAll || !subtitles.length} onClick={cutAll}>
          <Scissors aria-hidden className="size-5" />
          {isCuttingAll ? 'Đang cắt...' : 'Cắt tất cả âm thanh'}
        </Button>
        <Button look="secondary" onClick={() => openImport(null)}>
          <FileUp aria-hidden className="size-5" /> Import SRT
        </Button>
        <Button disabled={isSaving} onClick={() => edit(undefined)}>
          <Plus aria-hidden className="size-5" /> Thêm phụ đề
        </Button>
      </div>
      {editing && !editing.record && <div className="mb-4">{editor}</div>}
      <DataTable
        label="Phụ đề"
        columns={columns}
        rows={rows}
        empty="No subtitles added yet."
        instead={({ id }) => id === editing?.record?.id && editor}
      />
      <EditDialog canLeave opening={importing} list={subtitleList} title="Import Phụ Đề SRT">
        {({ close }) => (
          <SubtitleSrtImportForm
            exerciseId={exercise.id}
            onImported={() => {
              // Close first, then reload without waiting, so the dialog does not stay open while
              // the list is being fetched.
              close()
              void reloadAfterChange(subtitleList)
            }}
            onClose={close}
          />
        )}
      </EditDialog>
    </>
  )
}

/**
 * What the cells need from the tab. Whatever is added here must also be listed in the useMemo
 * dependencies, and should keep its identity between renders, or the columns are rebuilt each
 * time.
 */
interface SubtitleActions {
  playSubtitle: (subtitle: ListeningSubtitle) => void
  edit: (subtitle: ListeningSubtitle) => void
  isSaving: boolean
  openDeleteDialog: (subtitle: ListeningSubtitle) => void
  cutAudio: (subtitle: ListeningSubtitle) => Promise<void>
}

/**
 * A plain function and not a component, so no hooks may be called in it. State that belongs to a
 * single row has to live in a component that a cell renders.
 */
const createColumns = (actions: SubtitleActions): Column<ListeningSubtitle>[] => [
  { header: 'STT', cell: ({ order }) => order },
  {
    header: 'Thời gian',
    cell: (subtitle) => (
      <div className="whitespace-nowrap">
        {formatPlaybackTime(subtitle.start_time)} - {formatPlaybackTime(subtitle.end_time)}
        <button
          type="button"
          className="flex min-h-8 items-center gap-1 text-link hover:underline"
          onClick={() => actions.playSubtitle(subtitle)}
        >
          <Play aria-hidden className="size-4" /> Nghe phụ đề
        </button>
      </div>
    ),
  },
  {
    header: 'Tiếng anh',
    cell: ({ text_en, ipa }) => (
      <>
        {text_en}
        {ipa && <p className="text-slate-600">IPA: {ipa}</p>}
      </>
    ),
  },
  { header: 'Việt Nam', cell: ({ text_vi }) => text_vi },
  { header: 'Nhân vật', cell: ({ speaker }) => speaker || '-' },
  {
    header: 'Hành động',
    align: 'right',
    // Edit is disabled during a save, so the open form cannot be swapped for another one before
    // its request is done. Delete and cut remain available.
    cell: (subtitle) => (
      <>
        <IconButton
          icon={Pencil}
          label="Sửa"
          disabled={actions.isSaving}
          onClick={() => actions.edit(subtitle)}
        />
        <CutAudioButton cutAudio={() => actions.cutAudio(subtitle)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => actions.openDeleteDialog(subtitle)} />
      </>
    ),
  },
]

/**
 * A component of its own so that each row has its own busy state. While one subtitle is being cut,
 * its button spins and refuses presses, and the buttons of the other rows stay usable.
 */
function CutAudioButton({ cutAudio }: { cutAudio: () => Promise<void> }) {
  const [cut, isCutting] = useAction(cutAudio)
  return (
    <IconButton
      icon={isCutting ? LoaderCircle : Scissors}
      iconClass={isCutting ? 'size-5 animate-spin' : undefined}
      label="Cắt Audio"
      disabled={isCutting}
      onClick={cut}
    />
  )
}
