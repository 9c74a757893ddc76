/** Each function returns the translation key of the first error, or undefined. */

export function findNameError(name: string): string | undefined {
  const ruleKey = (rule: string) => `learnerProfile:nameValidation.${rule}`
  const trimmed = name.trim()
  if (!trimmed) return ruleKey('required')
  if (trimmed.length < 2) return ruleKey('minLength')
  if (trimmed.length > 50) return ruleKey('maxLength')
  // Thai and Hindi names contain combining marks (\p{M}) between their letters.
  if (/[^\p{L}\p{M}\p{N}\s-]/u.test(trimmed)) return ruleKey('invalidChar')
  return undefined
}

const pictureTypes = ['image/jpeg', 'image/jpg', 'image/png', 'image/gif']

export function findPictureError({ size, type }: File): string | undefined {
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
  const ruleKey = (rule: string) => `learnerProfile:changePassword.${rule}`
  if (!current) return ruleKey('currentPasswordRequired')
  if (!next) return ruleKey('newPasswordRequired')
  if (next.length < 6) return ruleKey('newPasswordMinLength')
  if (!confirmation) return ruleKey('confirmPasswordRequired')
  if (next !== confirmation) return ruleKey('passwordMismatch')
  if (next === current) return ruleKey('passwordSame')
  return undefined
}
