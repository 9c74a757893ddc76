import { Mic, Square } from 'lucide-react'
import { audioProxyUrl } from '@/api/media'
import { useTranslation } from '@/i18n'
import type { usePlainRecorder } from '@/learner/activity-kit/speech/plainRecorder'
import { Button } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { FileField, audioFileTypes } from '@/ui/FileField'
import { checkFileOrShowError } from '../chosenFile'

const audioTypes = ['audio/mpeg', 'audio/mp3', 'audio/wav', 'audio/ogg']
/** Maps the type names that some browsers use to the standard ones. */
const standardTypes: Record<string, string> = {
  'audio/x-wav': 'audio/wav',
  'audio/wave': 'audio/wav',
  'audio/vnd.wave': 'audio/wav',
  'application/ogg': 'audio/ogg',
  'video/ogg': 'audio/ogg',
}

interface ClipFieldProps {
  recorder: ReturnType<typeof usePlainRecorder>
  /** The item's current recording: a path on the server, or a data URL. */
  value: string | null
  onChange: (clip: Blob) => void
}

/** Lets the learner choose an audio file for an item, or record one. */
export function ClipField({ recorder, value, onChange }: ClipFieldProps) {
  const { t } = useTranslation()
  const text = (key: string) => t(`studyLists:form.${key}`)
  const { isRecording, seconds } = recorder
  const chooseFile = (file: File | null) => {
    if (!file) return
    const errorKeys = { wrongType: 'invalidAudioType', tooLarge: 'audioSizeLimit' }
    const type = standardTypes[file.type] ?? file.type
    if (checkFileOrShowError(file, audioTypes.includes(type), errorKeys))
      onChange(new Blob([file], { type }))
  }
  return (
    <FileField
      label={text('audio')}
      kind="audio"
      accept={audioFileTypes}
      value={null}
      stored={value && audioProxyUrl(value)}
      onChange={chooseFile}
      choose={t('studyLists:formImport.selectFile')}
      disabled={isRecording}
    >
      <span className="text-sm text-slate-600">{text('orRecord')}:</span>
      {isRecording ? (
        <Button look="danger" onClick={recorder.stop}>
          <Square aria-hidden className="size-4 animate-pulse fill-current" />
          <span className="tabular-nums">{formatClock(seconds)}</span> {text('stop')}
        </Button>
      ) : (
        <Button look="secondary" onClick={recorder.start}>
          <Mic aria-hidden className="size-5" /> {text('rec')}
        </Button>
      )}
    </FileField>
  )
}
