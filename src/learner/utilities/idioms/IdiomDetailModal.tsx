/*
 * Shows the details of one idiom in a dialog: pronunciation, meaning, a play button, and an
 * example and a picture if there are any. The parent controls it entirely through the `idiom`
 * prop, and closing only calls back so that the parent can clear it.
 */
import { Volume2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { apiStorageUrl } from '@/api/media'
import { englishPhrase, vietnamesePhrase } from '@/learner/activity-kit/phrase'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import type { Idiom } from './service'

interface IdiomDetailModalProps {
  /**
   * Undefined means that the dialog is closed.
   */
  idiom: Idiom | undefined
  onPlay: (idiom: Idiom) => void
  onClose: () => void
}

export function IdiomDetailModal({ idiom, onPlay, onClose }: IdiomDetailModalProps) {
  const { t } = useTranslation()
  // The dialog is rendered even without an idiom, so the title uses `?.` and the content has its
  // own check. The translated example appears only together with the English one.
  return (
    <Dialog
      open={!!idiom}
      title={<span lang="en">{idiom?.word}</span>}
      closeLabel={t('common:close')}
      onClose={onClose}
      width="max-w-lg"
    >
      {idiom && (
        <div className="space-y-4">
          {idiom.ipa && (
            <p lang="en" className="text-slate-600">
              {idiom.ipa}
            </p>
          )}
          <PhraseLine {...vietnamesePhrase(idiom.word_vn)} className="text-lg" />
          <Button onClick={() => onPlay(idiom)}>
            <Volume2 aria-hidden className="size-5" /> {t('common:player.play')}
          </Button>
          {idiom.example && (
            <section>
              <h3 className="mb-2 font-semibold">{t('utilities:idiomDictionary.example')}</h3>
              <div className="space-y-1 rounded-xl bg-slate-100 p-4">
                <PhraseLine {...englishPhrase(idiom.example)} isQuoted />
                <PhraseLine
                  {...vietnamesePhrase(idiom.example_vn)}
                  isQuoted
                  className="text-slate-600"
                />
              </div>
            </section>
          )}
          {idiom.image && <Picture path={idiom.image} />}
        </div>
      )}
    </Dialog>
  )
}

function Picture({ path }: { path: string }) {
  // Closing the dialog removes the content and this state with it, so a picture that failed is
  // tried again at the next opening.
  const [isBroken, setBroken] = useState(false)
  return isBroken ? null : (
    <img
      src={apiStorageUrl(path)}
      alt=""
      onError={() => setBroken(true)}
      className="max-h-72 w-full rounded-xl object-contain"
    />
  )
}
