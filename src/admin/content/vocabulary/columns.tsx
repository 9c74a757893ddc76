import { Play } from 'lucide-react'
import type { Column } from '@/admin/kit/DataTable'
import { Badge } from '@/admin/kit/parts'
import { findRecordingPath } from '@/admin/records/audio/types'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { audioProxyUrl, storageUrl } from '@/api/media'
import { IconButton } from '@/ui/Button'

interface SpokenProps {
  /** Label of the button, for example "Nghe ví dụ". */
  label: string
  path: string | null | undefined
  play: (address: string) => void
}

const PlayButton = ({ label, path, play }: SpokenProps) =>
  path && (
    <IconButton
      icon={Play}
      iconClass="size-4"
      className="!size-8"
      label={label}
      onClick={() => play(audioProxyUrl(path))}
    />
  )

const SpokenText = ({ text, ...spoken }: SpokenProps & { text?: string | null }) =>
  text && (
    <div className="flex items-center">
      <PlayButton {...spoken} />
      <span title={text} className="max-w-36 truncate">
        {text}
      </span>
    </div>
  )

export const createWordColumns = (play: (address: string) => void): Column<Vocabulary>[] => [
  {
    header: 'Từ vựng',
    cell: ({ word, ipa, image, audio, audios }) => (
      <div className="flex items-center gap-2">
        {image && (
          <img
            src={storageUrl(image)}
            alt=""
            className="size-10 shrink-0 rounded-lg object-cover"
          />
        )}
        <div className="min-w-0">
          <div className="flex items-center">
            <PlayButton
              label={`Nghe "${word}"`}
              path={findRecordingPath(audio, audios)}
              play={play}
            />
            <b className="min-w-0 break-words">{word}</b>
          </div>
          {ipa && <i className="text-xs break-words text-slate-600">{ipa}</i>}
        </div>
      </div>
    ),
  },
  { header: 'Loại từ', cell: ({ word_type }) => word_type },
  {
    header: 'Định nghĩa | Ví dụ',
    cell: ({ definition, definition_audio, example, example_audio }) => (
      <>
        <SpokenText text={definition} label="Nghe định nghĩa" path={definition_audio} play={play} />
        <SpokenText text={example} label="Nghe ví dụ" path={example_audio} play={play} />
      </>
    ),
  },
  {
    header: 'Bản dịch',
    cell({ translations }) {
      const text = JSON.stringify(translations)
      return (
        translations && (
          // In narrower tables, the row's buttons would cover the categories.
          <div title={text} className="max-w-52 truncate md:@max-[63.75rem]:max-w-24">
            {text}
          </div>
        )
      )
    },
  },
  {
    header: 'Cấp độ',
    cell: ({ level }) => {
      const code = typeof level === 'object' ? level?.code : level
      return code && <Badge tone="blue">{code}</Badge>
    },
  },
  {
    header: 'Danh mục',
    cell: ({ categories }) =>
      categories ? (
        <div className="flex flex-wrap gap-1">
          {categories.map(({ id, name }) => (
            <Badge key={id} tone="grey">
              {name}
            </Badge>
          ))}
        </div>
      ) : (
        '-'
      ),
  },
]
