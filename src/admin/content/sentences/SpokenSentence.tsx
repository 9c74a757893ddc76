/*
 * Shows one sentence with its English and Vietnamese text, each on a line that can play the stored
 * recording or ask the server to generate a new one. A press of the generate button goes from
 * SpokenLine to generateSpeech, which calls the service with the sentence's id and language and
 * then brings the surrounding list up to date. No new path is kept here: the refreshed list has to
 * deliver it through the sentence prop.
 */
import { AudioLines, Play } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ReloadableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { alertReason } from '@/admin/kit/failures'
import { convertAdminSentenceToSpeech } from '@/admin/records/sentence/service'
import type { Sentence } from '@/admin/records/sentence/types'
import { findRecordingPath } from '@/admin/records/audio/types'
import { audioProxyUrl, storageUrl } from '@/api/media'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { useSounds } from '@/ui/useSounds'

interface SpokenSentenceProps {
  sentence: Sentence
  /** The list that contains the sentence. */
  list: ReloadableList
}

/** Shows a sentence in both languages, with buttons to play and to generate its speech. */
export function SpokenSentence({ sentence, list }: SpokenSentenceProps) {
  const { name, translate_vn, ipa, image, audio, audio_vn, audios } = sentence
  // Both lines share this function and differ only in the language code they pass. The list is
  // updated after success and after failure alike.
  const generateSpeech = async (language: 'en' | 'vn') => {
    try {
      await convertAdminSentenceToSpeech(sentence.id, language)
    } catch (failure) {
      // The reason is shown first, then the return skips the reload meant for a successful change.
      alertSpeechFailure(failure)
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    // Kept outside the try block, so that a failing reload isn't reported as a failed conversion.
    await reloadAfterChange(list)
  }
  return (
    <div className="flex items-center gap-3">
      {image && (
        <img src={storageUrl(image)} alt="" className="size-14 shrink-0 rounded-lg object-cover" />
      )}
      <div className="min-w-0">
        <SpokenLine
          language="Tiếng Anh"
          path={findRecordingPath(audio, audios)}
          generateSpeech={() => generateSpeech('en')}
        >
          <b className="font-semibold">{name}</b>
        </SpokenLine>
        <SpokenLine
          language="Tiếng Việt"
          path={audio_vn}
          generateSpeech={() => generateSpeech('vn')}
        >
          <i className="text-slate-600">{translate_vn}</i>
        </SpokenLine>
        <p className="text-slate-600">ipa: {ipa}</p>
      </div>
    </div>
  )
}

interface LineProps {
  language: string
  path: string | null | undefined
  generateSpeech: () => Promise<void>
  children: ReactNode
}

function SpokenLine({ language, path, generateSpeech, children }: LineProps) {
  const { play } = useSounds((failure) => console.error('Error playing audio:', failure))
  // Each line has its own action state, so generating English speech doesn't disable the
  // Vietnamese button. Without a path the play button is disabled, which is why its click handler
  // can assert that the path exists.
  const [generate, isGenerating] = useAction(generateSpeech)
  return (
    <div className="flex flex-wrap items-center gap-x-1">
      <IconButton
        icon={Play}
        iconClass="size-4"
        className="!size-8 dense:!size-6"
        label={`Phát (${language})`}
        title={path ?? undefined}
        disabled={!path}
        onClick={() => play(audioProxyUrl(path!))}
      />
      <IconButton
        icon={AudioLines}
        iconClass="size-4"
        className="!size-8 dense:!size-6"
        label={`Chuyển đổi văn bản thành giọng nói (${language})`}
        disabled={isGenerating}
        onClick={generate}
      />
      {children}
    </div>
  )
}

/**
 * Created once for the module. The component reads it only when a conversion fails, long after
 * this line has run.
 */
const alertSpeechFailure = alertReason('Có lỗi xảy ra khi chuyển đổi')
