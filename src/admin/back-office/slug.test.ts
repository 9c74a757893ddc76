/*
 * Pins down the slugs for Vietnamese names, with and without accent folding.
 */
import { expect, test } from 'vitest'
import { makeSlug } from './slug'

// Unfolded, "Đà Nẵng" loses "đ", "à" and "ẵ", which leaves " nng", then "-nng", and "nng" once
// trimmed.
test.each([
  ['Đà Nẵng', 'a-nang', 'nng'],
  [' Ngữ pháp – Thì hiện tại ', 'ngu-phap-thi-hien-tai', 'ng-php-th-hin-ti'],
  ['Học tiếng Anh: 5 mẹo đơn giản!', 'hoc-tieng-anh-5-meo-on-gian', 'hc-ting-anh-5-mo-n-gin'],
  ['đ?!', '', ''],
])('creates slugs from "%s"', (name, folded, plain) => {
  expect(makeSlug(name, { foldsAccents: true, trimsHyphens: true })).toBe(folded)
  expect(makeSlug(name, { trimsHyphens: true })).toBe(plain)
})

test('keeps hyphens at the ends unless trimsHyphens is set', () => {
  expect(makeSlug(' Khuyến mãi - tháng 12 ')).toBe('-khuyn-mi-thng-12-')
})
