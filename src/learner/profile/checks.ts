/** Each check gives the text key of the first rule that is broken. Lengths count UTF-16 units. */

export function nameError(name: string): string | undefined {
  const wrong = (rule: string) => `learnerProfile:nameValidation.${rule}`
  const trimmed = name.trim()
  if (!trimmed) return wrong('required')
  if (trimmed.length < 2) return wrong('minLength')
  if (trimmed.length > 50) return wrong('maxLength')
  // Thai and Hindi names are written with marks (M) between their letters.
  if (/[^\p{L}\p{M}\p{N}\s-]/u.test(trimmed)) return wrong('invalidChar')
  return undefined
}

const pictureTypes = ['image/jpeg', 'image/jpg', 'image/png', 'image/gif']

export function pictureError({ size, type }: File): string | undefined {
  if (size > 2 * 1024 * 1024) return 'learnerProfile:fileSizeError'
  if (!pictureTypes.includes(type)) return 'learnerProfile:fileTypeError'
  return undefined
}

export interface PasswordChange {
  current: string
  next: string
  confirmation: string
}

export function passwordError({ current, next, confirmation }: PasswordChange): string | undefined {
  const wrong = (rule: string) => `learnerProfile:changePassword.${rule}`
  if (!current) return wrong('currentPasswordRequired')
  if (!next) return wrong('newPasswordRequired')
  if (next.length < 6) return wrong('newPasswordMinLength')
  if (!confirmation) return wrong('confirmPasswordRequired')
  if (next !== confirmation) return wrong('passwordMismatch')
  if (next === current) return wrong('passwordSame')
  return undefined
}
