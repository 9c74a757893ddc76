import { type GenerationResponses, generateContent } from '@/admin/kit/generation'
import { FormButtons, type Option, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

interface TopicGenerationFormProps<Kind extends 'sentences' | 'conversations'> {
  kind: Kind
  initialProvider: AiProvider
  providerHelp: string
  topicHint: string
  levels: readonly Option[]
  count: { label: string; max: number; help: string }
  save: string
  saving: string
  onCancel?: () => void
  onGenerated: (answer: GenerationResponses[Kind]) => void
  failureText: (failure: unknown) => string
}

/** Generates sentences or conversations about a topic with AI. */
export function TopicGenerationForm<Kind extends 'sentences' | 'conversations'>({
  kind,
  initialProvider,
  providerHelp,
  topicHint,
  levels,
  count,
  onGenerated,
  failureText,
  ...buttonProps
}: TopicGenerationFormProps<Kind>) {
  const form = useRecordForm({
    initial: { aiProvider: initialProvider, topic: '', level: 'A1', count: '5' },
    save: ({ aiProvider, ...request }) =>
      generateContent(kind, aiProvider, { ...request, count: Number(request.count) }),
    onSaved: onGenerated,
    onRefused: (failure) => failureText(failure),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <AiProviderSelect
        value={form.values.aiProvider}
        onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
        helpText={providerHelp}
        disabled={form.busy}
      />
      <TextField label="Chủ đề" required placeholder={topicHint} {...form.field('topic')} />
      <SelectField label="Cấp độ" required {...form.field('level')}>
        <Options of={levels} />
      </SelectField>
      <div>
        <TextField
          label={count.label}
          type="number"
          min={1}
          max={count.max}
          required
          {...form.field('count')}
        />
        <p className="mt-1 text-sm text-slate-600">{count.help}</p>
      </div>
      <FormButtons form={form} {...buttonProps} />
    </Form>
  )
}
