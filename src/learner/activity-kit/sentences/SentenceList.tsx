/*
 * Shows an exercise's sentences as buttons, either in a sidebar or in a dialog. Both exported
 * components rename their props and pass them to `SubtitleList`, where `textGroup` selects the
 * translations as well as the layout and the scrolling. The parent owns the current index, the
 * completed set and the state of the toggles, and a click only calls back. Completed sentences
 * appear in full, while the others go through `getMaskedText`, which the sidebar takes from its
 * parent and the dialog fixes to `maskSentenceText`.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Dialog } from '@/ui/Dialog'
import type { ListeningSubtitle } from './service'
import { maskSentenceText, sentenceMeaning, sentenceText } from './texts'

interface ListProps {
  /** Group of the translation keys. */
  textGroup: 'subtitleListModal' | 'subtitlesSidebar'
  subtitles: ListeningSubtitle[]
  /**
   * Position in `subtitles`. The other buttons leave out `aria-current` instead of setting it to
   * false, because their styles match the mere presence of the attribute.
   */
  currentIndex: number
  /**
   * Holds positions in `subtitles`, not ids, so it fits only the order in which the list is
   * passed.
   */
  completedSubtitles: ReadonlySet<number>
  onSelect: (index: number) => void
  getMaskedText: (subtitle: ListeningSubtitle) => string
  /**
   * Applies to masked sentences too, so the pronunciation can be read before the sentence is
   * completed. Subtitles without `ipa` show no line for it.
   */
  showIPA: boolean
  onToggleIPA?: () => void
  showTextVi: boolean
  onToggleTextVi?: () => void
}

/** Lists an exercise's subtitles to choose from, and masks the words of those that aren't completed. */
function SubtitleList({
  textGroup,
  subtitles,
  currentIndex,
  completedSubtitles,
  onSelect,
  getMaskedText,
  ...visibleTexts
}: ListProps) {
  const { t } = useTranslation()
  const isInDialog = textGroup === 'subtitleListModal' // a dialog scrolls as a whole, and opens at the current item
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const container = list.current
    // Finds the button by its position, so the container may hold nothing but the subtitle
    // buttons. With an empty list or an index out of range there is no item, and the effect does
    // nothing.
    const item = container?.children[currentIndex]
    if (isInDialog || !(item instanceof HTMLElement)) return
    // Centres the item. With an `offsetTop` of 500, a height of 60 and a container height of 400,
    // `top` is 500 - (400 - 60) / 2 = 330. `offsetTop` counts from the container only because its
    // `relative` class makes it the offset parent.
    const top = item.offsetTop - (container!.clientHeight - item.offsetHeight) / 2
    container!.scrollTo({ top, behavior: 'smooth' })
  }, [currentIndex, isInDialog])

  // Both values of `textGroup` need the same keys in the translations, because the key is put
  // together here.
  const text = (key: string, values?: object) => t(`components:${textGroup}.${key}`, { ...values })
  return (
    <>
      <div className="flex gap-2 pb-3">
        <Toggle
          isOn={visibleTexts.showIPA}
          title={text('toggleIPA')}
          onClick={visibleTexts.onToggleIPA}
        >
          IPA
        </Toggle>
        <Toggle
          isOn={visibleTexts.showTextVi}
          title={text('toggleVietnamese')}
          onClick={visibleTexts.onToggleTextVi}
        >
          <span lang="vi">{t('common:vietnamese')}</span>
        </Toggle>
      </div>
      {!subtitles.length && <p className="text-slate-600">{text('noSentences')}</p>}
      <div
        ref={list}
        className={`space-y-1 ${isInDialog ? '' : 'relative min-h-0 overflow-y-auto overscroll-contain'}`}
      >
        {subtitles.map((subtitle, i) => {
          const meaning = sentenceMeaning(subtitle)
          return (
            <button
              key={subtitle.id}
              type="button"
              aria-current={i === currentIndex || undefined}
              className="block w-full rounded-xl border border-transparent px-3 py-2 text-left hover:bg-slate-100 aria-[current]:border-brand aria-[current]:bg-orange-50"
              onClick={() => onSelect(i)}
            >
              <span className="block text-sm font-semibold text-link">
                {text('sentence', { number: i + 1 })}
                {completedSubtitles.has(i) && ' ✓'}
              </span>
              <span lang="en" className="line-clamp-3 wrap-anywhere">
                {completedSubtitles.has(i) ? sentenceText(subtitle) : getMaskedText(subtitle)}
              </span>
              {visibleTexts.showIPA && subtitle.ipa && (
                <span lang="en" className="block text-sm italic">
                  {isInDialog ? subtitle.ipa : `(${subtitle.ipa})`}
                </span>
              )}
              {visibleTexts.showTextVi && (
                <span lang={meaning.lang} className="block text-sm text-slate-600">
                  {meaning.text}
                </span>
              )}
            </button>
          )
        })}
      </div>
    </>
  )
}

/**
 * Shows its state through `aria-pressed`, which also drives the colours. Without `onClick` it
 * still shows the state, but a press changes nothing.
 */
const Toggle = (props: {
  isOn: boolean
  title: string
  onClick?: () => void
  children: ReactNode
}) => (
  <button
    type="button"
    aria-pressed={props.isOn}
    title={props.title}
    className="min-h-9 rounded-full border border-line bg-white px-4 text-sm font-medium hover:bg-slate-100 aria-pressed:border-brand aria-pressed:bg-orange-100 aria-pressed:text-link"
    onClick={props.onClick}
  >
    {props.children}
  </button>
)

interface SidebarProps {
  subtitles: ListeningSubtitle[]
  currentSubtitleIndex: number
  completedSubtitles: ReadonlySet<number>
  showIPA: boolean
  showTextVi: boolean
  onToggleIPA: () => void
  onToggleTextVi: () => void
  onSubtitleSelect: (index: number) => void
  /**
   * Lets the parent decide how much of an uncompleted sentence is visible. It isn't called for
   * completed ones.
   */
  getMaskedTextForSubtitle: (subtitle: ListeningSubtitle) => string
}

/** Lists the sentences beside the exercise. The parent must limit the height, so that the list scrolls. */
export function SubtitlesSidebar({
  currentSubtitleIndex,
  onSubtitleSelect,
  getMaskedTextForSubtitle,
  ...listProps
}: SidebarProps) {
  const { t } = useTranslation()
  return (
    <aside className="flex max-h-full flex-col rounded-2xl bg-white p-4 shadow-sm">
      <h2 className="pb-3 text-lg font-semibold">{t('components:subtitlesSidebar.title')}</h2>
      <SubtitleList
        {...listProps}
        textGroup="subtitlesSidebar"
        currentIndex={currentSubtitleIndex}
        onSelect={onSubtitleSelect}
        getMaskedText={getMaskedTextForSubtitle}
      />
    </aside>
  )
}

interface ModalProps {
  isOpen: boolean
  onClose: () => void
  subtitles: ListeningSubtitle[]
  currentIndex: number
  /** The dialog stays open until the parent closes it. */
  onSelectSubtitle: (index: number) => void
  showIPA?: boolean
  onToggleIPA?: () => void
  showTextVi?: boolean
  onToggleTextVi?: () => void
  /**
   * If it is missing, every sentence is masked.
   */
  completedSubtitles?: ReadonlySet<number>
}

export function SubtitleListModal({
  isOpen,
  onClose,
  onSelectSubtitle,
  showIPA = true,
  showTextVi = true,
  completedSubtitles = new Set(),
  ...listProps
}: ModalProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      open={isOpen}
      title={t('components:subtitleListModal.title')}
      closeLabel={t('common:close')}
      onClose={onClose}
    >
      <SubtitleList
        {...listProps}
        textGroup="subtitleListModal"
        completedSubtitles={completedSubtitles}
        onSelect={onSelectSubtitle}
        getMaskedText={maskSentenceText}
        showIPA={showIPA}
        showTextVi={showTextVi}
      />
    </Dialog>
  )
}
