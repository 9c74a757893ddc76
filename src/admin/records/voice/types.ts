export interface Voice {
  id: number
  name: string
  gender: string
  accent?: string | null
  is_active?: boolean
  audios_count?: number
}

/** What the form edits and the server takes. */
export interface VoiceFormRecord {
  name: string
  gender: string
  accent: string
  is_active: boolean
}

export interface VoiceStats {
  total?: number
  active?: number
  inactive?: number
  with_audios?: number
  without_audios?: number
  by_gender?: { male?: number; female?: number; neutral?: number }
}

export const VOICE_GENDER_OPTIONS = [
  { value: 'male', label: 'Nam' },
  { value: 'female', label: 'Nữ' },
  { value: 'neutral', label: 'Trung tính' },
]

export const voiceGenderLabel = (gender: string) =>
  VOICE_GENDER_OPTIONS.find(({ value }) => value === gender)?.label ?? gender
