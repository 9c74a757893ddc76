export interface Registration {
  name: string
  email: string
  password: string
  confirmation: string
}

/** The first thing wrong with a registration, as a key of its text; nothing when it can be sent. */
export function findRegistrationError({ name, email, password, confirmation }: Registration) {
  const trimmedName = name.trim()
  if (!trimmedName) return 'auth:allFieldsRequired'
  if (trimmedName.length < 2) return 'auth:nameMinLength'
  if (trimmedName.length > 50) return 'auth:nameMaxLength'
  // Thai and Hindi write vowels as marks of their own, as some keyboards do with Vietnamese accents.
  if (!/^[\p{L}\p{M}\p{Nd}\s-]+$/u.test(trimmedName)) return 'auth:invalidCharName'

  if (!email.trim()) return 'auth:allFieldsRequired'
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim())) return 'auth:invalidEmail'

  if (!password) return 'auth:allFieldsRequired'
  if (password.length < 6) return 'auth:passwordMinLength'
  if (!confirmation) return 'auth:allFieldsRequired'
  if (password !== confirmation) return 'auth:passwordMismatch'
  return undefined
}
