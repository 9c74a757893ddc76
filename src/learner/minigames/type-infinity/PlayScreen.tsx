import { ArrowLeft } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { isComposing } from '@/ui/keys'
import { useTranslation } from '@/i18n'
import { Loading } from '@/ui/states'
import { StatsPanel } from './StatsPanel'
import type { TypeInfinityWord } from './types'
import { compactHeight, useVisibleArea } from './useKeyboard'
import type { TypingGame } from './useTypingGame'
import { WordField, wordElementId } from './WordField'

interface PlayScreenProps {
  game: TypingGame
  word: TypeInfinityWord | undefined
  onType: (text: string) => void
  onSubmit: () => void
  onStop: () => void
}

export function PlayScreen({ game, word, onType, onSubmit, onStop }: PlayScreenProps) {
  const { t } = useTranslation()
  const texts = 'minigames:games.typeInfinity.game'
  const input = useRef<HTMLInputElement>(null)
  const { visibleHeight, isKeyboardOpen } = useVisibleArea()

  useEffect(() => input.current?.focus(), [word])
  useEffect(() => {
    if (!isKeyboardOpen) return undefined
    const timer = setTimeout(
      () => input.current?.scrollIntoView({ behavior: 'smooth', block: 'end', inline: 'nearest' }),
      300,
    )
    return () => clearTimeout(timer)
  }, [isKeyboardOpen])

  // With little height, hide the statistics and show the badges beside the back button instead.
  const isCompact = visibleHeight < compactHeight
  const badgeClass = 'rounded-full px-3 py-1 text-sm font-bold'
  const badgeRow = (
    <p className="flex min-h-7 grow flex-wrap justify-center gap-2">
      {game.settings.game_mode === 'endless' && (
        <span className={`${badgeClass} animate-pulse bg-red-800`}>
          <span className="sm:hidden">{t(`${texts}.bottom.miss`)}</span>
          <span className="max-sm:hidden">{t(`${texts}.bottom.missReset`)}</span>
        </span>
      )}
      {game.combo > 1 && (
        <span className={`${badgeClass} bg-orange-700`}>
          {t(`${texts}.bottom.combo`, { count: game.combo })}
        </span>
      )}
    </p>
  )

  return (
    <div
      className={`fixed inset-x-0 top-0 z-40 flex flex-col bg-slate-900 text-white ${isCompact ? 'sideways:grid sideways:grid-cols-[auto_1fr] sideways:grid-rows-[1fr_auto]' : ''}`}
      style={{ height: isKeyboardOpen ? visibleHeight : '100dvh' }}
    >
      <h1 className="sr-only">{t('minigames:games.typeInfinity.titleShort')}</h1>
      <div
        className={`flex flex-wrap items-center gap-2 ${isCompact ? 'px-2 sideways:w-44 sideways:content-start' : 'p-2 lg:p-4'} lg:items-stretch`}
      >
        <button
          type="button"
          aria-label={t('common:back')}
          title={t('common:back')}
          onClick={onStop}
          className="inline-flex size-11 shrink-0 items-center justify-center rounded-full hover:bg-slate-700"
        >
          <ArrowLeft aria-hidden className="size-5" />
        </button>
        {isCompact ? badgeRow : <StatsPanel game={game} />}
      </div>
      <div
        className={`flex min-h-0 grow px-2 ${isKeyboardOpen ? 'overflow-y-auto' : 'overflow-hidden'}`}
      >
        {game.isWaiting ? (
          <Loading
            label={<span className="text-slate-200">{t('minigames:loading')}</span>}
            className="m-auto"
          />
        ) : (
          word && <WordField game={game} word={word} />
        )}
      </div>
      <div
        className={`mx-auto w-full max-w-3xl space-y-2 sideways:col-span-2 ${isKeyboardOpen ? 'p-2' : 'p-4 pb-8'}`}
      >
        {!isCompact && badgeRow}
        <input
          ref={input}
          aria-label={t(`${texts}.bottom.placeholder`)}
          aria-describedby={word && wordElementId}
          placeholder={t(`${texts}.bottom.placeholder`)}
          value={game.typed}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="off"
          spellCheck={false}
          onChange={({ target }) => onType(target.value)}
          onPaste={(event) => event.preventDefault()}
          onCopy={(event) => event.preventDefault()}
          onKeyDown={({ key, nativeEvent }) => {
            // While an input method composes a word, Enter only confirms that word.
            if (key === 'Enter' && !isComposing(nativeEvent)) onSubmit()
          }}
          className={`w-full rounded-2xl border-2 border-slate-500 bg-slate-800 px-4 text-center text-lg text-white placeholder:text-slate-300 ${isKeyboardOpen ? 'min-h-11' : 'min-h-14'}`}
        />
      </div>
    </div>
  )
}
