/** Each function returns the translation key of the first error, or undefined. */

export function findNameError(name: string): string | undefined {
  const errorKey = (rule: string) => `learnerProfile:nameValidation.${rule}`
  // All rules apply to the trimmed name, but the caller gets only an error key, so its own value
  // keeps the spaces.
  const trimmed = name.trim()
  if (!trimmed) return errorKey('required')
  if (trimmed.length < 2) return errorKey('minLength')
  // `length` counts UTF-16 units: "Nguyễn" has 6 when composed, but 8 when its two accents are
  // separate marks.
  if (trimmed.length > 50) return errorKey('maxLength')
  // Thai and Hindi names contain combining marks (\p{M}) between their letters.
  if (/[^\p{L}\p{M}\p{N}\s-]/u.test(trimmed)) return errorKey('invalidChar')
  return undefined
}

const pictureTypes = ['image/jpeg', 'image/jpg', 'image/png', 'image/gif']

export function findPictureError({ size, type }: File): string | undefined {
  // Exactly 2,097,152 bytes still pass.
  if (size > 2 * 1024 * 1024) return 'learnerProfile:fileSizeError'
  if (!pictureTypes.includes(type)) return 'learnerProfile:fileTypeError'
  return undefined
}

export interface PasswordChange {
  current: string
  next: string
  confirmation: string
}

export function findPasswordError({
  current,
  next,
  confirmation,
}: PasswordChange): string | undefined {
  const errorKey = (rule: string) => `learnerProfile:changePassword.${rule}`
  // The order decides which error appears when several apply: with "secret" as both passwords and
  // no confirmation, the missing confirmation is reported, not `passwordSame`. Passwords aren't
  // trimmed, so spaces count towards the six characters.
  if (!current) return errorKey('currentPasswordRequired')
  if (!next) return errorKey('newPasswordRequired')
  if (next.length < 6) return errorKey('newPasswordMinLength')
  if (!confirmation) return errorKey('confirmPasswordRequired')
  if (next !== confirmation) return errorKey('passwordMismatch')
  if (next === current) return errorKey('passwordSame')
  return undefined
}
