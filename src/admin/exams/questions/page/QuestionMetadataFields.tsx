import { type Option, Options } from '@/admin/kit/parts'
import type { ExamQuestionMetadata } from '@/records/exam'
import { SelectField, TextField } from '@/ui/fields'

const languages: Option[] = [
  { value: 'en-US', label: 'Zaravav (US)' },
  { value: 'en-GB', label: 'Zaravav (UK)' },
  { value: 'fr-FR', label: 'French' },
  { value: 'es-ES', label: 'Spanish' },
  { value: 'de-DE', label: 'German' },
  { value: 'it-IT', label: 'Italian' },
  { value: 'ja-JP', label: 'Japanese' },
  { value: 'ko-KR', label: 'Korean' },
  { value: 'zh-CN', label: 'Chinese (Simplified)' },
]

interface QuestionMetadataFieldsProps {
  type: string
  metadata: ExamQuestionMetadata
  onChange: (metadata: ExamQuestionMetadata) => void
}

/** What a question of this type needs beside its text. A key is written when its field is changed. */
export function QuestionMetadataFields({ type, metadata, onChange }: QuestionMetadataFieldsProps) {
  const text = (
    name: 'original_sentence' | 'context_sentence' | 'phonetic_transcription' | 'model_audio_path',
  ) => ({
    value: metadata[name] ?? '',
    onChange: (value: string) => onChange({ ...metadata, [name]: value }),
  })
  switch (type) {
    case 'fill_blank':
      return (
        <div>
          <TextField
            label="Blank Position"
            type="number"
            min={0}
            value={String(metadata.blank_position ?? 0)}
            onChange={(place) =>
              onChange({ ...metadata, blank_position: Math.trunc(Number(place)) || 0 })
            }
          />
          <p className="mt-1 text-sm text-slate-600">
            Position of the blank in the sentence (0-based index of words)
          </p>
        </div>
      )
    case 'sentence_reorder':
      return (
        <TextField
          label="Original Sentence"
          placeholder="Enter the original, correct sentence"
          {...text('original_sentence')}
        />
      )
    case 'word_meaning':
      return (
        <TextField
          label="Context Sentence"
          placeholder="Enter a sentence using this word for context"
          {...text('context_sentence')}
        />
      )
    case 'pronunciation_choice':
      return (
        <TextField
          label="Phonetic Transcription"
          placeholder="Enter phonetic transcription (e.g., /həˈloʊ/)"
          {...text('phonetic_transcription')}
        />
      )
    case 'read_aloud':
      return (
        <>
          <SelectField
            label="Language"
            value={metadata.language ?? 'en-US'}
            onChange={(language) => onChange({ ...metadata, language })}
          >
            <Options of={languages} />
          </SelectField>
          <TextField
            label="Model Audio URL (optional)"
            placeholder="URL to model pronunciation audio"
            {...text('model_audio_path')}
          />
        </>
      )
    default:
      return null
  }
}
