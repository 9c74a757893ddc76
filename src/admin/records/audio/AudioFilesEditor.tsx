import { Plus, X } from 'lucide-react'
import { audioProxyUrl } from '@/api/media'
import { Button, IconButton } from '@/ui/Button'
import { ChoiceField } from '@/ui/ChoiceField'
import { CheckboxField, Field } from '@/ui/fields'
import { FileInput } from '@/ui/FileInput'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { fetchAdminVoices } from '../voice/service'
import type { AudioFileRow } from './audioRows'

interface AudioFilesEditorProps {
  audios?: AudioFileRow[]
  onChange: (audios: AudioFileRow[]) => void
}

const loadVoices = () =>
  fetchAdminVoices({ active: 1, paginate: false }).catch((failure: unknown) => {
    console.error('Failed to load voices', failure)
    throw failure
  })

/** The part of a record's form that edits the recordings of its text. */
export function AudioFilesEditor({ audios = [], onChange }: AudioFilesEditorProps) {
  const voices = useLoaded(null, loadVoices)
  const options = (voices.data?.data ?? []).map(({ id, name, gender }) => ({
    value: String(id),
    label: `${name} (${gender})`,
  }))
  const change = (row: AudioFileRow, changes: Partial<AudioFileRow>) =>
    onChange(
      audios.map((other) => {
        if (other === row) return { ...row, ...changes }
        // Only one recording can be the default, so reset the previous one.
        return changes.is_default && other.is_default ? { ...other, is_default: false } : other
      }),
    )

  return (
    <fieldset className="min-w-0">
      <legend className="float-left text-sm font-medium text-slate-700">Audio Files</legend>
      <div className="mb-2 flex justify-end">
        <Button
          look="secondary"
          className="text-sm"
          data-fast-presses="all"
          onClick={() => onChange([...audios, { id: Date.now(), is_default: false }])}
        >
          <Plus aria-hidden className="size-4" /> Add Audio
        </Button>
      </div>
      {audios.length === 0 && <p className="text-sm text-slate-600">No audio files added yet.</p>}
      {audios.length > 0 && (
        <IfLoadFailed of={voices}>Không thể tải danh sách giọng đọc.</IfLoadFailed>
      )}
      <ul className="space-y-3">
        {audios.map((row, i) => (
          <li
            key={row.id}
            className="relative grid gap-3 rounded-xl border border-line p-3 pr-12 sm:grid-cols-[1fr_auto]"
          >
            <IconButton
              icon={X}
              label={`Xóa audio ${i + 1}`}
              className="absolute top-1 right-1"
              onClick={() => onChange(audios.filter((other) => other !== row))}
            />
            <div className="min-w-0 text-sm sm:col-span-2">
              {row.audio_url && !row.file && (
                <div className="mb-2 flex items-center gap-2">
                  {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- a recording of the text in the same form */}
                  <audio controls src={audioProxyUrl(row.audio_url)} className="h-9 min-w-0 grow" />
                  <span>Existing</span>
                </div>
              )}
              <Field label="File">
                {(control) => (
                  <FileInput
                    {...control}
                    accept="audio/*"
                    onFile={(file) => change(row, { file })}
                  />
                )}
              </Field>
            </div>
            <ChoiceField
              label="Voice"
              placeholder="Select Voice"
              options={options}
              load={voices}
              clearable={false}
              value={String(row.voice_id ?? '')}
              onChange={(id) => change(row, { voice_id: Number(id) })}
            />
            <CheckboxField
              label="Default"
              className="self-end pb-2 text-sm"
              checked={Boolean(row.is_default)}
              onChange={(is_default) => change(row, { is_default })}
            />
          </li>
        ))}
      </ul>
    </fieldset>
  )
}
