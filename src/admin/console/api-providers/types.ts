/** An outside service whose keys the server holds. */
export interface ApiProvider {
  id: number
  name: string
  /** Made by the server; names the provider in requests about the use of its keys. */
  slug: string
  category: string
  description?: string | null
  website_url?: string | null
  documentation_url?: string | null
  is_active?: boolean | null
}

export const API_PROVIDER_CATEGORIES = [
  { value: 'text-to-speech', label: 'Text-to-Speech' },
  { value: 'image-ai', label: 'Image AI' },
  { value: 'video-ai', label: 'Video AI' },
  { value: 'translation', label: 'Translation' },
  { value: 'other', label: 'Khác' },
]
