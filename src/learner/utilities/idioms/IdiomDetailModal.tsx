import { Volume2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { apiStorageUrl } from '@/api/media'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import type { Idiom } from './service'

interface IdiomDetailModalProps {
  idiom: Idiom | undefined
  onPlay: (idiom: Idiom) => void
  onClose: () => void
}

export function IdiomDetailModal({ idiom, onPlay, onClose }: IdiomDetailModalProps) {
  const { t } = useTranslation()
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
          <PhraseLine text={idiom.word_vn ?? ''} lang="vi" className="text-lg" />
          <Button onClick={() => onPlay(idiom)}>
            <Volume2 aria-hidden className="size-5" /> {t('common:player.play')}
          </Button>
          {idiom.example && (
            <section>
              <h3 className="mb-2 font-semibold">{t('utilities:idiomDictionary.example')}</h3>
              <div className="space-y-1 rounded-xl bg-slate-100 p-4">
                <PhraseLine text={idiom.example} lang="en" isQuoted />
                <PhraseLine
                  text={idiom.example_vn ?? ''}
                  lang="vi"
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
