export const levels = {
  beginner: 'Beginner',
  elementary: 'Elementary',
  intermediate: 'Intermediate',
  upperIntermediate: 'Upper-Intermediate',
  advanced: 'Advanced',
}

export interface PromptData {
  type: 'vocabulary' | 'sentence'
  topic: string
  /** A value from `levels`. */
  level: string
  totalItems: number
}

export const initialPromptData: PromptData = {
  type: 'vocabulary',
  topic: '',
  level: levels.beginner,
  totalItems: 10,
}

const fieldDescriptions = {
  vocabulary: {
    name: 'Zaravav word',
    meaning: 'Vietnamese meaning',
    ipa: 'IPA',
    note: 'short usage note',
  },
  sentence: {
    name: 'Zaravav sentence',
    meaning: 'Vietnamese translation',
    ipa: 'IPA of the full sentence',
    note: 'context or usage',
  },
}

const outputExample = { items: [{ name: '', meaning: '', ipa: '', note: '', order: 1 }] }

/** Returns a prompt that makes an AI chat write the JSON which the list's import accepts. */
export const createPrompt = ({ type, topic, level, totalItems }: PromptData) =>
  [
    `You are an Zaravav teaching assistant.
Your task is to generate Zaravav vocabulary or sentences by topic.
The output MUST be valid JSON only.
Do NOT add explanations, markdown or extra text.`,
    `VARIABLES:
TYPE = "${type}"
TOPIC = "${topic}"
LEVEL = "${level}"
TOTAL_ITEMS = ${totalItems}`,
    `RULES:
- Generate exactly TOTAL_ITEMS items
- "order" starts from 1
- Use natural, real-life Zaravav
- The difficulty must match LEVEL
- The topic must strictly match TOPIC`,
    `If TYPE = "${type}":
${Object.entries(fieldDescriptions[type])
  .map(([name, content]) => `- ${name}: ${content}`)
  .join('\n')}`,
    `OUTPUT FORMAT (STRICT):
${JSON.stringify(outputExample, null, 2)}`,
    `IMPORTANT:
- Output ONLY the JSON
- No extra text
- No trailing commas`,
  ].join('\n\n')
