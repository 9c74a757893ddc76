export interface Voice {
  id: number
  name: string
  gender: string
  accent?: string | null
  is_active?: boolean | null
  audios_count?: number | null
}

/** The values of the form, as the server expects them. */
export interface VoiceFormRecord {
  name: string
  gender: string
  accent: string
  is_active: boolean
}

export interface VoiceStats {
  total?: number | null
  active?: number | null
  inactive?: number | null
  with_audios?: number | null
  without_audios?: number | null
  by_gender?: { male?: number | null; female?: number | null; neutral?: number | null } | null
}

export const VOICE_GENDER_OPTIONS = [
  { value: 'male', label: 'Nam' },
  { value: 'female', label: 'Nữ' },
  { value: 'neutral', label: 'Trung tính' },
]

export const voiceGenderLabel = (gender: string) =>
  VOICE_GENDER_OPTIONS.find(({ value }) => value === gender)?.label ?? gender
