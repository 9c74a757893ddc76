import { type ExamQuestionOption, optionMetadata } from '@/records/exam'

interface OptionContentProps {
  option: ExamQuestionOption
  /** Longer texts are cut off after this many characters. */
  maxLength?: number
}

/** Shows an option's text, picture or sound. */
export function OptionContent({ option, maxLength = Infinity }: OptionContentProps) {
  const { content_type } = option
  const content = option.content ?? ''
  if (content_type === 'audio') {
    return (
      <span className="inline-flex max-w-full flex-wrap items-center gap-2">
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- captions would give away the answer */}
        <audio src={content} controls preload="none" className="h-10 w-56 max-w-full" />
        (Âm thanh)
      </span>
    )
  }
  if (content_type === 'image') {
    const { image_alt_text } = optionMetadata(option)
    return (
      <span className="inline-flex items-center gap-2">
        <img
          src={content}
          alt={String(image_alt_text || 'Lựa chọn')}
          className="size-12 rounded-lg object-cover"
        />
        (Hình ảnh)
      </span>
    )
  }
  return content.length > maxLength ? `${content.slice(0, maxLength)}...` : content
}
