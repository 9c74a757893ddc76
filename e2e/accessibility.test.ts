/*
 * Opens a list of addresses in a real browser and fails when axe-core reports a breach of the WCAG
 * A or AA rules. Each entry of the table becomes one test: it opens the page, signed in if the
 * entry says so, and presses the listed buttons in order. It then injects axe and checks the same
 * page at phone width and at desktop width. The axe source is read once as text in Node, because
 * the page can't load modules from there.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import {
  type Account,
  administrator,
  desktop,
  enrolledLearner,
  newLearner,
  openPage,
  phone,
} from './browser'

const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

interface Visit {
  address: string
  as?: 'learner' | 'enrolled' | 'admin'
  /** Accessible names of buttons to press first, to reach a dialog. */
  press?: string[]
  /** Elements whose colours are fixed and fail the contrast, by selector. */
  except?: string[]
}

const visits: Visit[] = [
  { address: '/login' },
  { address: '/register' },
  { address: '/forgot-password' },
  { address: '/reset-password?token=t&email=a@b.c' },
  { address: '/401' },
  { address: '/403' },
  { address: '/500' },
  { address: '/nowhere' },
  { address: '/login', press: ['Tiếng Việt'] },
  { address: '/review', as: 'learner', press: ['Tài khoản người dùng'] },
  { address: '/profile-setup' },
  { address: '/profile-setup', press: ['Tiếp tục', 'Tiếp tục', 'Tiếp tục', 'Tiếp tục'] },
  { address: '/profile', as: 'learner', press: ['Chỉnh sửa thông tin', 'Chỉnh sửa'] },
  { address: '/profile', as: 'learner', press: ['Đổi mật khẩu'] },
  { address: '/courses', as: 'learner' },
  { address: '/courses/travel' },
  { address: '/lessons', as: 'enrolled' },
  { address: '/tasks/1', as: 'enrolled' },
  { address: '/tasks/1', as: 'enrolled', press: ['Tiếp theo', 'morning,'] },
  { address: '/tasks/1', as: 'enrolled', press: ['Báo cáo lỗi'] },
  { address: '/listening/1', as: 'enrolled' },
  { address: '/listening/1', as: 'enrolled', press: ['Hướng dẫn cách học'] },
  { address: '/writing/1', as: 'enrolled' },
  { address: '/writing/1', as: 'enrolled', press: ['1 / 6'] },
  { address: '/speaking/1', as: 'enrolled' },
  { address: '/translation/1', as: 'enrolled' },
  { address: '/admin', as: 'admin' },
  { address: '/admin/users', as: 'admin' },
  { address: '/admin/users', as: 'admin', press: ['Thêm nguười dùng'] },
  { address: '/admin/users', as: 'admin', press: ['Xóa'] },
  { address: '/admin/voices', as: 'admin' },
  { address: '/admin/voices', as: 'admin', press: ['Thêm mới'] },
  { address: '/admin/gamification/achievements', as: 'admin' },
  { address: '/admin/gamification/achievements', as: 'admin', press: ['Tạo huy hiệu mới'] },
]

/** Runs in the page. */
async function violations(exclude: string[]) {
  const { axe } = window as unknown as { axe: typeof import('axe-core') }
  const tags = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa']
  // An empty `exclude` checks the whole document.
  const results = await axe.run({ exclude }, { runOnly: tags })
  // Plain strings survive the way back from the page to Node, and a failure shows them directly,
  // for example "color-contrast: .hint, .footer".
  return results.violations.map(
    ({ id, nodes }) => `${id}: ${nodes.map((node) => node.target.join(' ')).join(', ')}`,
  )
}

const accounts = { learner: newLearner, enrolled: enrolledLearner, admin: administrator }

test.each(visits)('$address $press', async ({ address, as, press = [], except = [] }) => {
  // The table of accounts holds functions, so only the account that the visit needs is prepared.
  // Without `as`, the page opens signed out.
  const account: Account | undefined = as && (await accounts[as]())
  const page = await openPage(address, { ...phone, as: account, reducedMotion: 'reduce' })
  await page.getByRole('heading').first().waitFor()
  // Each click waits for its button, so a repeated name moves on through several steps.
  for (const name of press) {
    await page.getByRole('button', { name, exact: true }).first().click()
  }
  await page.addScriptTag({ content: axe })
  // The page is resized instead of reloaded, so a dialog opened above stays open for both checks.
  for (const { viewport } of [phone, desktop]) {
    await page.setViewportSize(viewport)
    await page.waitForTimeout(200)
    expect(await page.evaluate(violations, except), `${viewport.width} px wide`).toEqual([])
  }
})
