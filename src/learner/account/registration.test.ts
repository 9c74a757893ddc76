import { expect, test } from 'vitest'
import { findRegistrationError } from './registration'

const validRegistration = {
  name: 'Nguyễn Thị Ánh-Tuyết 2',
  email: 'a@b.c',
  password: 'secret',
  confirmation: 'secret',
}

test.each([
  [{}, undefined],
  [{ name: 'สมศรี' }, undefined],
  [{ name: 'प्रिया' }, undefined],
  [{ name: ' a ' }, 'auth:nameMinLength'],
  [{ name: 'a'.repeat(51) }, 'auth:nameMaxLength'],
  [{ name: 'a_b' }, 'auth:invalidCharName'],
  [{ email: 'a@b' }, 'auth:invalidEmail'],
  [{ email: 'a b@c.d' }, 'auth:invalidEmail'],
  [{ password: 'short', confirmation: 'short' }, 'auth:passwordMinLength'],
  [{ confirmation: 'secreT' }, 'auth:passwordMismatch'],
  [{ confirmation: '' }, 'auth:allFieldsRequired'],
  [{ name: '  ', password: 'a' }, 'auth:allFieldsRequired'],
])('checks a registration with %o and returns the error %s', (changes, expected) => {
  expect(findRegistrationError({ ...validRegistration, ...changes })).toBe(expected)
})
