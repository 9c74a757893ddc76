export interface AdminUser {
  id: number
  name?: string | null
  email: string
  role: 'user' | 'admin'
  is_active: boolean
  /** Complete URL of the user's picture. */
  avatar?: string | null
}
