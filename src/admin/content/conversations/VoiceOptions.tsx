import { Options } from '@/admin/kit/parts'
import { type Voice, voiceGenderLabel } from '@/admin/records/voice/types'

export const VoiceOptions = ({ voices = [] }: { voices?: Voice[] }) => (
  <Options
    of={voices.map(({ id, name, gender }) => ({
      value: String(id),
      label: `${name} (${voiceGenderLabel(gender)})`,
    }))}
  />
)
