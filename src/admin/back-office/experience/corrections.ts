import { CirclePlus, CircleMinus, Pencil, RotateCcw } from 'lucide-react'
import type { Correction, CorrectionField } from '../gamification/CorrectionDialog'
import { parseInteger } from '../gamification/parts'
import {
  addAdminUserXp,
  removeAdminUserXp,
  resetAdminUserExperience,
  updateAdminUserExperience,
} from './service'
import type { AdminUserExperience } from './types'

export type CorrectionKind = 'add' | 'remove' | 'update' | 'reset'

const xpFields: CorrectionField[] = [
  {
    name: 'xp_amount',
    label: 'Số XP *',
    placeholder: '100',
    min: 1,
    check: (text) => !(parseInteger(text) > 0) && 'Số XP phải lớn hơn 0',
  },
  {
    name: 'description',
    label: 'Mô tả *',
    placeholder: 'Lý do thêm/trừ XP...',
    check: (text) => !text.trim() && 'Mô tả là bắt buộc',
  },
]

const toXpChange = ({ xp_amount = '', description = '' }: Record<string, string>) => ({
  xp_amount: parseInteger(xp_amount),
  description,
})

/** The corrections that an administrator can make to a learner's experience points. */
export const corrections: Record<CorrectionKind, (row: AdminUserExperience) => Correction> = {
  add: ({ user_id }) => ({
    title: 'Thêm XP cho User',
    icon: CirclePlus,
    look: 'success',
    fields: xpFields,
    submit: 'Thêm XP',
    send: (values) => addAdminUserXp(user_id, toXpChange(values)),
  }),
  remove: ({ user_id }) => ({
    title: 'Trừ XP của User',
    icon: CircleMinus,
    look: 'danger',
    fields: xpFields,
    submit: 'Trừ XP',
    send: (values) => removeAdminUserXp(user_id, toXpChange(values)),
  }),
  update: ({ user_id, total_xp, current_level, coins }) => ({
    title: 'Cập nhật Kinh nghiệm',
    icon: Pencil,
    look: 'info',
    fields: [
      {
        name: 'total_xp',
        label: 'Tổng XP *',
        min: 0,
        initial: String(total_xp ?? ''),
        check: (text) => !(parseInteger(text) >= 0) && 'Tổng XP phải lớn hơn hoặc bằng 0',
      },
      {
        name: 'current_level',
        label: 'Level *',
        min: 1,
        initial: String(current_level || ''),
        check: (text) => !(parseInteger(text) >= 1) && 'Level phải lớn hơn hoặc bằng 1',
      },
      {
        name: 'coins',
        label: 'Coins',
        min: 0,
        initial: String(coins || ''),
        check: (text) => parseInteger(text) < 0 && 'Coins phải lớn hơn hoặc bằng 0',
      },
      {
        name: 'reason',
        label: 'Lý do cập nhật *',
        placeholder: 'Lý do cập nhật thông tin...',
        check: (text) => !text.trim() && 'Lý do là bắt buộc',
      },
    ],
    submit: 'Cập nhật',
    send: (values) =>
      updateAdminUserExperience(user_id, {
        total_xp: parseInteger(values.total_xp!),
        current_level: parseInteger(values.current_level!),
        coins: parseInteger(values.coins!) || 0,
        reason: values.reason!,
      }),
  }),
  reset: ({ user_id }) => ({
    title: 'Reset Kinh nghiệm',
    icon: RotateCcw,
    look: 'primary',
    fields: [],
    warning:
      'Thao tác này sẽ reset toàn bộ kinh nghiệm của user về 0. Hành động này không thể hoàn tác.',
    submit: 'Xác nhận Reset',
    submitting: 'Đang reset...',
    send: () => resetAdminUserExperience(user_id),
  }),
}
