import { Heart, Volume2 } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import type { User } from '@/records/user'
import { audioProxyUrl } from '@/api/media'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { toast } from '@/ui/toast'
import { playToEnd } from './audio/playback'
import { announceSound, isAutoplayRefusal, takePlayer } from './audio/players'
import { formatIpa } from './ipa'
import { englishPhrase } from './phrase'
import { PhraseLine } from './PhraseLine'
import { Picture } from './Picture'
import type { Vocabulary } from './vocabulary'

interface Props {
  isVisible: boolean
  vocabulary: Vocabulary | null
  /** Shown instead of the card while the word is loading. */
  loading?: ReactNode
  onClose: () => void
  className?: string
  /** Only signed-in users can add favorites. */
  user?: User | null
  onToggleFavorite?: ((vocabulary: Vocabulary) => void) | null
  isFavorite?: boolean
  /** Language of the texts if they are a message, such as "not found", instead of a dictionary entry. */
  textLanguage?: string
}

/** A dialog with a word's dictionary entry. The parent loads the word and saves favorites. */
export const VocabularyPopup = ({
  isVisible,
  vocabulary,
  loading,
  onClose,
  className = '',
  ...cardProps
}: Props) => {
  const { t } = useTranslation()
  return (
    <Dialog
      open={isVisible && Boolean(vocabulary)}
      title={
        <span lang="en" className="text-2xl wrap-anywhere capitalize">
          {vocabulary?.word}
        </span>
      }
      onClose={onClose}
      closeLabel={t('common:close')}
      width={`max-w-md ${className}`}
    >
      {loading || (vocabulary && <WordCard vocabulary={vocabulary} {...cardProps} />)}
    </Dialog>
  )
}

function WordCard({
  vocabulary,
  user,
  onToggleFavorite,
  isFavorite = false,
  textLanguage,
}: Pick<Props, 'user' | 'onToggleFavorite' | 'isFavorite' | 'textLanguage'> & {
  vocabulary: Vocabulary
}) {
  const { word, ipa, word_type, word_vn, image, example, example_vn } = vocabulary
  const [wordLanguage, meaningLanguage] = [textLanguage ?? 'en', textLanguage ?? 'vi']
  const definitions = [
    { text: vocabulary.definition, lang: wordLanguage },
    { text: vocabulary.definition_vn, lang: meaningLanguage },
  ].filter(({ text }) => text)
  const [pronounce, isPronouncing] = usePronunciation(vocabulary)
  const favoriteLabel = isFavorite ? 'Bỏ yêu thích' : 'Thêm vào yêu thích'

  return (
    <div lang="vi" className="space-y-4">
      <div className="flex items-start gap-1">
        <p lang="en" className="mr-auto flex min-h-10 flex-wrap items-center gap-2 text-slate-700">
          {ipa && formatIpa(ipa)}
          {ipa && word_type && (
            <span className="rounded-full bg-slate-100 px-2.5 py-0.5 text-sm">{word_type}</span>
          )}
        </p>
        <IconButton
          icon={Volume2}
          label="Phát âm"
          disabled={isPronouncing}
          iconClass={isPronouncing ? 'size-5 animate-pulse' : 'size-5'}
          onClick={pronounce}
        />
        <IconButton
          icon={Heart}
          label={user ? favoriteLabel : 'Vui lòng đăng nhập để sử dụng tính năng này'}
          disabled={!user}
          iconClass={isFavorite ? 'size-5 fill-red-600 text-red-600' : 'size-5'}
          onClick={() => onToggleFavorite?.(vocabulary)}
        />
      </div>
      {word_vn && (
        <p lang={meaningLanguage} className="text-lg font-semibold text-red-700 capitalize">
          {word_vn}
        </p>
      )}
      {image && (
        <Picture
          path={image}
          fallback="/images/buffalo-01-01.png"
          alt={word || 'Vocabulary image'}
          className="h-48 w-full rounded-xl object-cover"
        />
      )}
      {definitions.length > 0 && (
        <Section heading="Định nghĩa">
          {definitions.map(({ text, lang }) => (
            <p key={lang} lang={lang}>
              {text}
            </p>
          ))}
        </Section>
      )}
      {example && (
        <Section heading="Ví dụ">
          <PhraseLine {...englishPhrase(example)} isQuoted className="italic" />
          {example_vn && <p>"{example_vn}"</p>}
        </Section>
      )}
    </div>
  )
}

const Section = ({ heading, children }: { heading: string; children: ReactNode }) => (
  <section className="space-y-1">
    <h3 className="font-semibold">{heading}</h3>
    {children}
  </section>
)

function usePronunciation({ word, audio }: Vocabulary) {
  const unmountSignal = useRef<AbortSignal>(undefined)
  useEffect(() => {
    const controller = new AbortController()
    unmountSignal.current = controller.signal
    return () => controller.abort()
  }, [])

  return useAction(async () => {
    if (!word) return
    announceSound()
    const player = takePlayer(audioProxyUrl(audio ?? '')) // without a recording, playing fails
    try {
      await playToEnd(player, { signal: unmountSignal.current }) // resolves on unmount
    } catch (error) {
      const isRecordingBroken = !isAutoplayRefusal(error)
      toast.error(
        isRecordingBroken ? 'Không thể phát âm thanh cho từ này!' : 'Lỗi khi phát âm thanh!',
      )
    }
  })
}
