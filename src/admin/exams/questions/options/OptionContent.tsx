import { type ExamQuestionOption, optionMetadata } from '@/records/exam'

interface OptionContentProps {
  option: ExamQuestionOption
  /** A longer text ends here. */
  length?: number
}

/** What an option shows to learners: its text, its picture or its sound. */
export function OptionContent({ option, length = Infinity }: OptionContentProps) {
  const { content_type } = option
  const content = option.content ?? ''
  if (content_type === 'audio') {
    return (
      <span className="inline-flex max-w-full flex-wrap items-center gap-2">
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- its words are what the question asks for */}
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
  return content.length > length ? `${content.slice(0, length)}...` : content
}
