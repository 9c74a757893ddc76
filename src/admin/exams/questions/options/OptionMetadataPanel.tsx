/*
 * Renders inputs for an option's metadata from the `METADATA_FIELDS` table, so a new field needs
 * an entry there and no change here. The panel holds no state: it reads values from `metadata` and
 * hands a changed copy to `onChange`.
 */
import { Options } from '@/admin/kit/parts'
import type { ExamOptionMetadata } from '@/records/exam'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { METADATA_FIELDS, type Preset, isScoreWithMessage } from './optionMetadataFields'

interface OptionMetadataPanelProps {
  preset: Preset
  contentType: string
  metadata: ExamOptionMetadata
  onChange: (metadata: ExamOptionMetadata) => void
}

/** Shows the metadata fields for the chosen preset. Hidden fields keep their values. */
export const OptionMetadataPanel = ({
  preset,
  contentType,
  metadata,
  onChange,
}: OptionMetadataPanelProps) => (
  <fieldset className="grid gap-4 rounded-xl bg-slate-50 p-4 md:grid-cols-2">
    <legend className="sr-only">Metadata</legend>
    {METADATA_FIELDS.filter(
      ({ onlyFor }) => !onlyFor || onlyFor === preset || onlyFor === contentType,
    ).map(({ name, label, placeholder, hint, options, isNumber, isLong }) => {
      // May be a string, a number, a score object or undefined, so it is reduced to a string for
      // the input below. A score object shows its `similarity`.
      const value = metadata[name]
      const field = {
        label,
        placeholder,
        value: String((isScoreWithMessage(value) ? value.similarity : value) ?? ''),
        // Stores the typed text as a string, for number fields too. Spreading the old metadata
        // first is what preserves the fields that are hidden at the moment.
        onChange: (text: string) => onChange({ ...metadata, [name]: text }),
      }
      return (
        <div key={name} className={isLong && 'md:col-span-2'}>
          {options ? (
            <SelectField {...field}>
              <Options of={options} />
            </SelectField>
          ) : isLong ? (
            <TextArea rows={2} {...field} />
          ) : (
            <TextField {...field} {...(isNumber && { type: 'number', min: 1 })} />
          )}
          {hint && <p className="mt-1 text-sm text-slate-600">{hint}</p>}
        </div>
      )
    })}
  </fieldset>
)
