/** An external service for which the server stores API keys. */
export interface ApiProvider {
  id: number
  name: string
  /** Created by the server. Requests for usage statistics contain the slug instead of the id. */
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
