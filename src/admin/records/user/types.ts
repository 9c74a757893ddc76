export interface AdminUser {
  id: number
  name?: string | null
  email: string
  role: 'user' | 'admin'
  is_active: boolean
  /** The picture's address, used as it comes. */
  avatar?: string | null
}
