import { Copy } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { copyText } from '@/ui/copyText'
import { Dialog } from '@/ui/Dialog'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { BoundedNumberField } from '../BoundedNumberField'
import { type PromptData, levels, createPrompt } from './prompt'

interface PromptFormProps {
  promptData: PromptData
  setPromptData: (data: PromptData) => void
}

interface StudyListPromptModalProps extends PromptFormProps {
  isOpen: boolean
  onClose: () => void
}

/** Generates a prompt for an AI chat, whose reply can be imported into the list. */
export function StudyListPromptModal({ isOpen, onClose, ...form }: StudyListPromptModalProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      open={isOpen}
      title={t('studyLists:promptGeneration.title')}
      closeLabel={t('common:close')}
      width="max-w-4xl"
      onClose={onClose}
      footer={
        <Button look="secondary" onClick={onClose}>
          {t('studyLists:promptGeneration.close')}
        </Button>
      }
    >
      <PromptForm {...form} />
    </Dialog>
  )
}

function PromptForm({ promptData, setPromptData }: PromptFormProps) {
  const { t } = useTranslation()
  const text = (key: string) => t(`studyLists:promptGeneration.${key}`)
  const [prompt, setPrompt] = useState('')
  const change = (part: Partial<PromptData>) => setPromptData({ ...promptData, ...part })
  const { type, topic, level, totalItems } = promptData
  return (
    <div className="grid gap-6 md:grid-cols-2">
      <div className="space-y-4">
        <SelectField
          label={text('type')}
          value={type}
          onChange={(value) => change({ type: value as PromptData['type'] })}
        >
          <option value="vocabulary">{text('typeVocabulary')}</option>
          <option value="sentence">{text('typeSentence')}</option>
        </SelectField>
        <TextField
          label={text('topicRequired')}
          required
          placeholder={text('topicPlaceholder')}
          value={topic}
          onChange={(value) => change({ topic: value })}
        />
        <SelectField
          label={text('level')}
          value={level}
          onChange={(value) => change({ level: value })}
        >
          {Object.entries(levels).map(([key, value]) => (
            <option key={key} value={value}>
              {text(`levels.${key}`)}
            </option>
          ))}
        </SelectField>
        <BoundedNumberField
          label={text('totalItems')}
          min={1}
          max={50}
          value={totalItems}
          onChange={(value) => change({ totalItems: value })}
        />
        <Button
          className="w-full"
          disabled={!topic.trim()}
          onClick={() => setPrompt(createPrompt(promptData))}
        >
          {text('generatePrompt')}
        </Button>
      </div>
      <div className="space-y-4">
        <TextArea
          label={text('generatedPromptPreview')}
          readOnly
          rows={14}
          placeholder={text('promptPlaceholder')}
          value={prompt}
          onChange={() => {}}
          className="[&_textarea]:font-mono [&_textarea]:text-sm"
        />
        {prompt && (
          <Button look="secondary" onClick={() => void copyText(prompt, text('promptCopied'))}>
            <Copy aria-hidden className="size-5" /> {text('copyToClipboard')}
          </Button>
        )}
      </div>
    </div>
  )
}
