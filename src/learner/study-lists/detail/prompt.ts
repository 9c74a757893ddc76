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
  /** One of `levels`. */
  level: string
  totalItems: number
}

export const firstPromptData: PromptData = {
  type: 'vocabulary',
  topic: '',
  level: levels.beginner,
  totalItems: 10,
}

const fields = {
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

const sample = { items: [{ name: '', meaning: '', ipa: '', note: '', order: 1 }] }

/** What a learner gives to an AI chat of their choice, to get a file that the import reads. */
export const promptOf = ({ type, topic, level, totalItems }: PromptData) =>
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
${Object.entries(fields[type])
  .map(([name, content]) => `- ${name}: ${content}`)
  .join('\n')}`,
    `OUTPUT FORMAT (STRICT):
${JSON.stringify(sample, null, 2)}`,
    `IMPORTANT:
- Output ONLY the JSON
- No extra text
- No trailing commas`,
  ].join('\n\n')
