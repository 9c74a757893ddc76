import { isSame, mergeEdits } from '@/admin/kit/mergeEdits'
import type { EditableOption } from './editableOptions'

/**
 * An option on the server, as the page last loaded or sent it. Fields are missing if their value isn't known, and the
 * `id` is missing if the response to creating the option was lost.
 */
export type KnownOption = Pick<EditableOption, 'key' | 'id'> & Partial<EditableOption>

/**
 * Leaves out the fields that a request changes. If its response gets lost, the server may have the old or the new
 * values, so the next save sends these fields again.
 */
export const omitChangedFields = (
  { key, id, ...fields }: KnownOption,
  edited: EditableOption,
): KnownOption => ({
  key,
  id,
  ...Object.fromEntries(
    Object.entries(fields).filter(([name, value]) =>
      isSame(value, edited[name as keyof EditableOption]),
    ),
  ),
})

/** Returns the options on the page with what somebody else has changed since, so that saving doesn't undo it. */
export function mergeOptions(
  knownOptions: KnownOption[],
  editedOptions: EditableOption[],
  latestOptions: EditableOption[],
): EditableOption[] {
  return mergeEdits(knownOptions, editedOptions, latestOptions).map((option) => {
    const isOnServer = latestOptions.some(({ id }) => id === option.id)
    const optionOnPage = editedOptions.find(({ key }) => key === option.key)
    return {
      ...option,
      // Without an id, an edited option that somebody else has deleted is created again.
      id: isOnServer ? option.id : undefined,
      // The server may not have the word's definition yet.
      definitionKey: option.definitionKey ?? optionOnPage?.definitionKey,
    }
  })
}
