/*
 * Shows the inputs for the metadata that belongs to a question type. `questionKind` supplies the
 * names and their order, and the `fields` table maps a name to the component that edits it. The
 * components keep no state: they read from `metadata` and pass a changed copy to `onChange`, so
 * values of fields that aren't shown survive a change of type. For an unknown type, nothing is
 * rendered.
 */
import type { ComponentType } from 'react'
import { type Option, Options } from '@/admin/kit/parts'
import { type ExamQuestionMetadata, questionKind } from '@/records/exam'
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

interface MetadataProps {
  metadata: ExamQuestionMetadata
  onChange: (metadata: ExamQuestionMetadata) => void
}

/**
 * Creates a component for one plain text entry. Call it at module level, as `fields` does: a call
 * during rendering would give a new component type each time, and React would replace the input
 * and lose the focus.
 */
const createTextField = (name: keyof ExamQuestionMetadata, label: string, placeholder: string) =>
  function MetadataText({ metadata, onChange }: MetadataProps) {
    return (
      <TextField
        label={label}
        placeholder={placeholder}
        value={String(metadata[name] ?? '')}
        onChange={(value) => onChange({ ...metadata, [name]: value })}
      />
    )
  }

/**
 * The `Record` type makes the compiler demand an input for each key of `ExamQuestionMetadata`.
 */
const fields: Record<keyof ExamQuestionMetadata, ComponentType<MetadataProps>> = {
  // Stores a whole number, not the typed text: "2.7" becomes 2, and an emptied field becomes 0,
  // because `Number('')` is 0 and `|| 0` catches NaN.
  blank_position: ({ metadata, onChange }) => (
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
  ),
  original_sentence: createTextField(
    'original_sentence',
    'Original Sentence',
    'Enter the original, correct sentence',
  ),
  context_sentence: createTextField(
    'context_sentence',
    'Context Sentence',
    'Enter a sentence using this word for context',
  ),
  phonetic_transcription: createTextField(
    'phonetic_transcription',
    'Phonetic Transcription',
    'Enter phonetic transcription (e.g., /həˈloʊ/)',
  ),
  // Shows `en-US` while no language is stored, so that value has to remain in `languages`.
  language: ({ metadata, onChange }) => (
    <SelectField
      label="Language"
      value={metadata.language ?? 'en-US'}
      onChange={(language) => onChange({ ...metadata, language })}
    >
      <Options of={languages} />
    </SelectField>
  ),
  model_audio_path: createTextField(
    'model_audio_path',
    'Model Audio URL (optional)',
    'URL to model pronunciation audio',
  ),
}

/** Shows the metadata fields of a question type. Untouched fields add nothing to the metadata. */
export const QuestionMetadataFields = ({ type, ...props }: MetadataProps & { type: string }) =>
  questionKind(type)?.metadata.map((name) => {
    // Needs the capital letter, since JSX treats lower-case names as HTML elements.
    const Field = fields[name]
    return <Field key={name} {...props} />
  })
