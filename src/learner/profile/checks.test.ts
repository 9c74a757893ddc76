/*
 * Checks the rules for names, pictures and passwords at their limits, comparing only the last part
 * of each translation key.
 */
import { expect, test } from 'vitest'
import { findNameError, findPasswordError, findPictureError } from './checks'

/**
 * Turns `learnerProfile:nameValidation.required` into `required`. Without an error, the result
 * stays undefined.
 */
const ruleName = (key: string | undefined) => key?.split(/[.:]/).at(-1)

// The 50 letters between spaces make 52 characters and pass, because the limit applies after
// trimming.
test.each([
  ['   ', 'required'],
  [' a ', 'minLength'],
  [` ${'a'.repeat(50)} `, undefined],
  ['a'.repeat(51), 'maxLength'],
  ["O'Neil", 'invalidChar'],
  ['Nguyễn Văn-An 2', undefined],
  ['Nguyễn'.normalize('NFD'), undefined],
  ['प्रिया', undefined],
  ['วิชัย', undefined],
])('checks the name "%s" and returns the error %s', (name, broken) => {
  expect(ruleName(findNameError(name))).toBe(broken)
})

test('accepts only pictures of up to 2 MiB in a supported format', () => {
  const file = (size: number, type: string) => new File([new Uint8Array(size)], 'a', { type })
  expect(findPictureError(file(2097152, 'image/png'))).toBeUndefined()
  // This file breaks both rules, so the result also fixes their order: size before type.
  expect(ruleName(findPictureError(file(2097153, 'image/webp')))).toBe('fileSizeError')
  expect(ruleName(findPictureError(file(1, 'image/webp')))).toBe('fileTypeError')
})

// Each row with an error satisfies the rules that are checked before the one it names.
test.each([
  [['', '', ''], 'currentPasswordRequired'],
  [['secret', '', ''], 'newPasswordRequired'],
  [['secret', 'short', ''], 'newPasswordMinLength'],
  [['secret', 'longer', ''], 'confirmPasswordRequired'],
  [['secret', 'longer', 'other'], 'passwordMismatch'],
  [['secret', 'secret', 'secret'], 'passwordSame'],
  [['secret', 'longer', 'longer'], undefined],
])(
  'checks the passwords %j and returns the error %s',
  ([current = '', next = '', confirmation = ''], broken) => {
    expect(ruleName(findPasswordError({ current, next, confirmation }))).toBe(broken)
  },
)
