/*
 * Edits a question together with its metadata, files and options, and checks them before saving.
 * `useRecordForm` holds the values. On saving, the question's own fields become a form-data body,
 * while the options are passed to `onSubmit` as a list next to the list the form started from. The
 * caller can then work out which options were added, changed or removed.
 */
import { useRef } from 'react'
import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { serverMessage } from '@/api/request'
import { SelectField, TextArea } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { needsOptions, findOptionsError } from '../options/optionRules'
import { GapAnswer } from '../GapAnswer'
import { QuestionFileFields } from '../QuestionFileFields'
import { type AdminExamQuestion, getQuestionTypeOptions } from '../types'
import { type EditableOption, addDefaultBlankPosition, toEditableOptions } from './editableOptions'
import { OptionsEditor } from './OptionsEditor'
import { QuestionMetadataFields } from './QuestionMetadataFields'
import type { QuestionToSave } from './questionSaving'

interface ExamQuestionPageFormProps {
  /**
   * Without it the form creates a question; texts, type choices and error messages depend on this.
   */
  question?: AdminExamQuestion
  onSubmit: (question: QuestionToSave) => Promise<void>
  onSaved: (type: string) => void
  onCancel: () => void
}

export function ExamQuestionPageForm({
  question,
  onSubmit,
  onSaved,
  onCancel,
}: ExamQuestionPageFormProps) {
  // The options as they were read from the stored question, before any edits. A ref fits because
  // changing it needs no new rendering.
  const originalOptions = useRef<EditableOption[]>([])
  // Becomes true at the first attempt to save and is never reset.
  const wasSent = useRef(false)
  /**
   * The form adopts newer options only until its first save. Later, these can include options that the form has
   * added itself, so `useSaveQuestion` merges them.
   */
  function readOptions() {
    if (!wasSent.current) originalOptions.current = toEditableOptions(question)
    return originalOptions.current
  }
  const form = useRecordForm({
    // `image` and `audio` hold files newly chosen in the form, so they start undefined even if the
    // question already has stored ones.
    initial: () => ({
      type: (question?.type ?? '') as string,
      content: question?.content ?? '',
      image: undefined as File | undefined,
      audio: undefined as File | undefined,
      metadata: question?.metadata ?? {},
      options: readOptions(),
    }),
    // Gives the error text for a broken rule and otherwise false or undefined. The option rules
    // depend on the type: a matching question with 3 options fails because it needs 4, and a
    // choice question with 2 options fails if neither is correct. Types that need no options pass,
    // whatever the list still contains from a type selected earlier.
    validate: ({ type, content, options }) => ({
      type: !type && 'Question type is required',
      content: !content.trim() && 'Question content is required',
      options: findOptionsError(type, options, {
        tooFew: 'At least 2 options are required',
        noneCorrect: 'At least one option must be marked as correct',
        tooFewPairs: 'At least 2 words and 2 definitions are required',
      }),
    }),
    async save({ options, metadata, ...fields }) {
      // Metadata is an object, so it travels as JSON text. A fill-in question with empty metadata
      // and no correct option is sent with `{"blank_position":0}`. `GapAnswer` below receives its
      // metadata through the same function, so what is shown and what is sent agree.
      const body = toFormData([
        ...Object.entries(fields),
        ['metadata', JSON.stringify(addDefaultBlankPosition(fields.type, metadata, options))],
      ])
      // Has to be set before the request. If `onSubmit` fails after part of the work is done, a
      // line after the `await` wouldn't run, and `readOptions` could then take over options that
      // this form has just created as if they were the original ones.
      wasSent.current = true
      await onSubmit({
        type: fields.type,
        body,
        options,
        originalOptions: originalOptions.current,
      })
      // The type that was saved, which `onSaved` needs to choose the next page.
      return fields.type
    },
    onSaved,
    // Prefers the server's own message and falls back to a general one if there is none.
    onRefused(failure) {
      const action = question ? 'update' : 'create'
      console.error(`Failed to ${action} question:`, failure)
      return (
        serverMessage(failure) ??
        `Failed to ${action} question. Please check your inputs and try again.`
      )
    },
  })
  const { values, setValues } = form
  const { type } = values

  return (
    <Form
      onSubmit={form.submit}
      className="space-y-4 rounded-xl border border-line bg-white p-4 md:p-5"
    >
      <h1 className="text-xl font-bold">{question ? 'Edit Question' : 'Create New Question'}</h1>
      <SelectField label="Question Type" hasRequiredMark {...form.field('type')}>
        <option value="">Select a question type</option>
        <Options of={getQuestionTypeOptions(question ? 'edit' : 'create')} />
      </SelectField>
      <div>
        <TextArea
          label="Question Content"
          hasRequiredMark
          placeholder="Enter question content"
          {...form.field('content')}
        />
        <GapAnswer
          {...values}
          metadata={addDefaultBlankPosition(type, values.metadata, values.options)}
        />
      </div>
      <QuestionFileFields
        question={question}
        values={values}
        onChange={form.set}
        labels={{
          image: { label: 'Image (optional)', choose: 'Choose Image' },
          audio: { label: 'Audio (optional)', choose: 'Choose Audio' },
        }}
        remove="Remove"
      />
      <QuestionMetadataFields
        type={type}
        metadata={values.metadata}
        onChange={(metadata) => form.set('metadata', metadata)}
      />
      {needsOptions(type) && (
        <OptionsEditor
          type={type}
          options={values.options}
          onChange={(options) => setValues({ ...values, options })}
          error={form.errorsOf('options')?.[0]}
        />
      )}
      <FormButtons
        onCancel={onCancel}
        cancel="Cancel"
        save={question ? 'Update Question' : 'Create Question'}
        saving="Saving..."
        form={form}
      />
    </Form>
  )
}
