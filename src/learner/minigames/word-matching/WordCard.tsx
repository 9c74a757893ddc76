import { i18n } from '@/i18n'
import type { Choice } from './pairs'

interface WordCardProps {
  choice: Choice
  isSelected: boolean
  hint: string | undefined
  onPress: (choice: Choice) => void
  onDrag: (choice: Choice | null) => void
  onDrop: (target: Choice) => void
}

export function WordCard({ choice, isSelected, hint, onPress, onDrag, onDrop }: WordCardProps) {
  const { word, type } = choice
  const stateClass = isSelected
    ? 'scale-105 border-brand-strong bg-orange-100 ring-4 ring-brand'
    : 'border-line bg-white group-hover:border-brand-deep'
  return (
    // Some browsers can't drag a button, so the list item handles the mouse and touch events.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- the button inside handles the keyboard
    <li
      draggable
      className="group"
      onClick={() => onPress(choice)}
      onDragStart={(event) => {
        event.dataTransfer.effectAllowed = 'move'
        onDrag(choice)
      }}
      onDragEnd={() => onDrag(null)}
      onDragOver={(event) => {
        if (type === 'vietnamese') event.preventDefault()
      }}
      onDrop={(event) => {
        event.preventDefault()
        onDrop(choice)
      }}
    >
      <button
        type="button"
        lang={type === 'english' ? 'en' : 'vi'}
        aria-pressed={isSelected}
        className={`pointer-events-none flex min-h-14 w-full flex-wrap items-center gap-x-2 rounded-2xl border-2 px-3 py-2 text-left font-semibold break-words transition low:min-h-12 low:py-1 ${stateClass}`}
      >
        <span aria-hidden className="text-2xl">
          {word.emoji}
        </span>
        <span className="min-w-0">{word[type]}</span>
        {hint && (
          <span
            lang={i18n.language}
            className="w-full rounded-lg bg-yellow-100 px-2 py-1 text-sm font-normal text-yellow-950"
          >
            💡 {hint}
          </span>
        )}
      </button>
    </li>
  )
}
