export const SYSTEM_CONFIG_TYPES = [
  { value: 'text', label: 'Text' },
  { value: 'number', label: 'Number' },
  { value: 'boolean', label: 'Boolean' },
  { value: 'json', label: 'JSON' },
  { value: 'file', label: 'File' },
  { value: 'color', label: 'Color' },
  { value: 'email', label: 'Email' },
  { value: 'url', label: 'URL' },
]

/** A setting of the running system. */
export interface SystemConfig {
  id: number
  key: string
  name: string
  value: unknown
  /** Decides how the value is shown and edited. */
  type: string
  description: string
  group: string
  is_public: boolean
  /** Settings that the system needs can't be deleted. */
  is_system: boolean
}
