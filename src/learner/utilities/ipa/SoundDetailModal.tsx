/*
 * Shows one sound in a dialog, with its example word, transcription and a sample sentence. The
 * dialog is controlled from outside: it is open exactly while `sound` is set, and onClose must
 * clear that value for it to close. Both the symbol and the listen button replay the word through
 * onPlay.
 */
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { SoundButton } from './SoundButton'
import type { IpaSound } from './sounds'

const seeExample = {
  sentence: 'I can see you clearly.',
  translation: 'utilities:ipaPronunciation.canSeeYou',
}
/** The example sentence for all words except "see". */
const defaultExample = {
  sentence: 'I can hear you clearly.',
  translation: 'utilities:ipaPronunciation.canHearYou',
}

interface SoundDetailModalProps {
  sound: IpaSound | undefined
  onPlay: (sound: IpaSound) => void
  onClose: () => void
}

export function SoundDetailModal({ sound, onPlay, onClose }: SoundDetailModalProps) {
  const { t } = useTranslation()
  const example = sound?.word === 'see' ? seeExample : defaultExample
  return (
    <Dialog
      open={!!sound}
      title={`${t('utilities:ipaPronunciation.soundDetail')} /${sound?.symbol}/`}
      closeLabel={t('common:close')}
      onClose={onClose}
    >
      {sound && (
        <div className="space-y-4 text-center">
          <SoundButton sound={sound} size="large" onClick={onPlay} />
          <p lang="en">
            <span className="block text-xl font-semibold">{sound.word}</span>
            <span className="text-slate-600">{sound.transcription}</span>
          </p>
          <Button onClick={() => onPlay(sound)}>
            🔊 {t('utilities:ipaPronunciation.listenSample')}
          </Button>
          <section className="text-left">
            <h3 className="mb-2 font-semibold">{t('utilities:ipaPronunciation.examples')}</h3>
            <p className="rounded-xl bg-slate-100 p-4">
              <span lang="en">{example.sentence}</span>
              <span className="block text-sm text-slate-600">{t(example.translation)}</span>
            </p>
          </section>
        </div>
      )}
    </Dialog>
  )
}
