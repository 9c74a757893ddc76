import type { ReloadableList } from '@/admin/kit/editableList'
import type { Opening } from '@/admin/kit/opening'
import { JsonImportDialog } from '@/admin/kit/JsonImportDialog'
import { importAdminListeningExercises } from './service'

interface Props {
  opening: Opening<unknown> | null
  /** The Vietnamese word for the exercises in the dialog's texts. */
  exerciseName?: string
  list: ReloadableList
}

export const ListeningExerciseJsonImportModal = ({
  opening,
  exerciseName = 'bài nghe',
  list,
}: Props) => (
  <JsonImportDialog
    opening={opening}
    title={`Import ${exerciseName} từ JSON`}
    format={`File JSON phải chứa mảng các object ${exerciseName} với các trường cần thiết như title, lesson_id, audio_url, questions, subtitles, vocabularies, v.v.`}
    sample="sample-listening-exercises.json"
    upload={async (file) => {
      const { imported_count } = await importAdminListeningExercises(file)
      return `Import thành công! Đã import ${imported_count ?? 0} ${exerciseName}.`
    }}
    list={list}
  />
)
