/*
 * Lets the user add, change and remove the options of a question as a list of cards. The list
 * belongs to the parent: each action builds a new array and passes it to `onChange`, and the old
 * objects are never modified. Cards find their option by object identity, so unchanged options
 * must keep their identity from one array to the next. For matching questions, a card offers a
 * role and, for words, a link to a definition; for other questions it offers a checkbox for the
 * correct answer.
 */
import { Plus } from 'lucide-react'
import { questionKind } from '@/records/exam'
import { Button } from '@/ui/Button'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { isMatchingQuestionType } from '../options/optionRules'
import { type EditableOption, isDefinition, createEditableOption } from './editableOptions'

interface OptionsEditorProps {
  type: string
  /**
   * Each `key` must be unique and stable. React uses it to keep an input with its option when an
   * earlier card is removed, and words refer to definitions by it.
   */
  options: EditableOption[]
  /**
   * Receives the complete new list, not just the changed option.
   */
  onChange: (options: EditableOption[]) => void
  /**
   * One message for the list as a whole. It also marks the section with `data-invalid`.
   */
  error: string | undefined
}

/** Edits the options in the question's form. They are sent only when the question is saved. */
export function OptionsEditor({ type, options, onChange, error }: OptionsEditorProps) {
  return (
    <section data-invalid={error && true} className="space-y-3">
      <div className="flex items-center justify-between gap-3">
        <h2 className="text-lg font-semibold">Options</h2>
        <Button
          look="secondary"
          data-fast-presses="all"
          onClick={() => onChange([...options, createEditableOption()])}
        >
          <Plus aria-hidden className="size-5" /> Add Option
        </Button>
      </div>
      {error && (
        <p role="alert" className="text-sm text-red-700">
          {error}
        </p>
      )}
      {!options.length && (
        <p className="text-slate-600">
          No options added yet. Click "Add Option" to create options.
        </p>
      )}
      {options.map((option, i) => (
        <OptionCard
          key={option.key}
          type={type}
          title={`Option ${i + 1}`}
          option={option}
          definitions={options.filter(isDefinition)}
          onChange={(changes) =>
            onChange(options.map((old) => (old === option ? { ...old, ...changes } : old)))
          }
          onRemove={() => onChange(options.filter((old) => old !== option))}
        />
      ))}
    </section>
  )
}

interface OptionCardProps {
  type: string
  /**
   * Built from the position in the list, so the cards are renumbered after a removal. It also
   * names the card in the label of its remove button.
   */
  title: string
  option: EditableOption
  /**
   * The definitions among all options of the question, as choices for a word. Empty ones are
   * numbered within this list: if the options are a word and two empty definitions, the third card
   * is "Option 3" but appears here as "Definition 2".
   */
  definitions: EditableOption[]
  /**
   * Takes just the changed properties; the parent merges them into the option.
   */
  onChange: (part: Partial<EditableOption>) => void
  onRemove: () => void
}

/**
 * Edits one option. A word whose `definitionKey` matches none of the current definitions, because
 * that one was removed or has become a word, shows the empty choice. The stale key stays in the
 * option, so the link reappears if the definition gets its role back.
 */
function OptionCard({ type, title, option, definitions, onChange, onRemove }: OptionCardProps) {
  const { content, content_type } = option
  // Undefined for a type that `questionKind` doesn't know, which hides the choice between text and
  // audio.
  const canHaveSounds = questionKind(type)?.hasSoundOptions
  // Affects the placeholder alone. The content type isn't enough, since an option can still be
  // marked as audio after the question was switched to a type without sounds.
  const isSound = canHaveSounds && content_type === 'audio'
  // A new option starts as "text", which is no role in a matching question. The select then gets
  // an extra empty entry, so that it doesn't seem to say "Word" before the user has chosen. The
  // entry disappears once a role is set.
  const hasRole = ['word', 'definition'].includes(content_type)
  return (
    <fieldset className="rounded-xl border border-line p-4">
      <legend className="px-1 font-medium">{title}</legend>
      <div className="grid gap-4 md:grid-cols-2">
        {isMatchingQuestionType(type) && (
          <SelectField
            label="Content Type"
            value={hasRole ? content_type : ''}
            onChange={(role) => onChange({ content_type: role })}
          >
            {!hasRole && <option value="" aria-label="Word or definition" />}
            <option value="word">Word</option>
            <option value="definition">Definition</option>
          </SelectField>
        )}
        {canHaveSounds && (
          <SelectField
            label="Content Type"
            value={content_type}
            onChange={(kind) => onChange({ content_type: kind })}
          >
            {!['text', 'audio'].includes(content_type) && <option>{content_type}</option>}
            <option value="text">Text</option>
            <option value="audio">Audio URL</option>
          </SelectField>
        )}
        <TextField
          label="Content"
          placeholder={isSound ? 'Enter audio URL' : 'Enter option content'}
          value={content}
          onChange={(text) => onChange({ content: text })}
        />
        {isMatchingQuestionType(type) && content_type === 'word' && (
          <SelectField
            label="Matches with Definition ID"
            value={
              definitions.some(({ key }) => key === option.definitionKey)
                ? option.definitionKey
                : ''
            }
            onChange={(definitionKey) => onChange({ definitionKey })}
          >
            <option value="">Select matching definition</option>
            {definitions.map((definition, i) => (
              <option key={definition.key} value={definition.key}>
                {definition.content || `Definition ${i + 1}`}
              </option>
            ))}
          </SelectField>
        )}
      </div>
      <div className="mt-3 flex flex-wrap items-center justify-between gap-3">
        {isMatchingQuestionType(type) ? (
          <span />
        ) : (
          <CheckboxField
            label="Correct answer"
            checked={option.is_correct}
            onChange={(is_correct) => onChange({ is_correct })}
          />
        )}
        <Button look="quiet" aria-label={`Remove ${title}`} onClick={onRemove}>
          Remove
        </Button>
      </div>
    </fieldset>
  )
}
