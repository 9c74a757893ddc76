export interface Registration {
  name: string
  email: string
  password: string
  confirmation: string
}

/** Returns the translation key of the first error, or undefined if the registration can be sent. */
export function findRegistrationError({ name, email, password, confirmation }: Registration) {
  const trimmedName = name.trim()
  if (!trimmedName) return 'auth:allFieldsRequired'
  if (trimmedName.length < 2) return 'auth:nameMinLength'
  if (trimmedName.length > 50) return 'auth:nameMaxLength'
  // Thai and Hindi vowels, and accents from some Vietnamese keyboards, are combining marks (\p{M}).
  if (!/^[\p{L}\p{M}\p{Nd}\s-]+$/u.test(trimmedName)) return 'auth:invalidCharName'

  if (!email.trim()) return 'auth:allFieldsRequired'
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim())) return 'auth:invalidEmail'

  if (!password) return 'auth:allFieldsRequired'
  // A password reset asks for 8 characters. Both limits are kept on purpose.
  if (password.length < 6) return 'auth:passwordMinLength'
  if (!confirmation) return 'auth:allFieldsRequired'
  if (password !== confirmation) return 'auth:passwordMismatch'
  return undefined
}
