/*
 * Describes the four wallet corrections as data: each entry turns a wallet into the texts, fields
 * and send function of one dialog. The typed values stay strings until send, where toCoinChange
 * converts them for the service. Adding, removing and setting share two fields and one preview
 * builder and differ in limits and arithmetic, while resetting takes no input. The balance that is
 * previewed and checked comes from the wallet object passed in, so it is only as fresh as that
 * object.
 */
import { CircleMinus, CirclePlus, Equal, RotateCcw } from 'lucide-react'
import { formatNumber } from '@/admin/kit/formats'
import type { Correction } from '../gamification/CorrectionDialog'
import { parseInteger } from '../gamification/parts'
import { addCoinsToWallet, removeCoinsFromWallet, resetWallet, setWalletCoins } from './service'
import type { CoinWallet } from './types'

export type CorrectionKind = 'add' | 'remove' | 'set' | 'reset'

/**
 * The comparison is negated instead of written as "< 0" so that NaN is refused too: NaN >= 0 is
 * false, just like -5 >= 0.
 */
const checkNotNegative = (text: string) =>
  !(parseInteger(text) >= 0) && 'Số coins phải lớn hơn hoặc bằng 0'

interface Amount {
  label?: string
  placeholder?: string
  reasonPlaceholder: string
  initial?: string
  max?: number
  hint?: string
  check?: (text: string) => string | false
}

/**
 * A check given by the caller replaces checkNotNegative completely; the two are not combined. Its
 * line must stay after the spread, or an undefined check could override the default.
 */
const createFields = ({
  label = 'Số coins',
  placeholder = '100',
  reasonPlaceholder,
  ...amountFieldProps
}: Amount) => [
  {
    name: 'amount',
    label: `${label} *`,
    placeholder,
    min: 0,
    ...amountFieldProps,
    check: amountFieldProps.check ?? checkNotNegative,
  },
  {
    name: 'description',
    label: 'Mô tả *',
    placeholder: reasonPlaceholder,
    check: (text: string) => !text.trim() && 'Mô tả là bắt buộc',
  },
]

const toCoinChange = ({ amount = '', description = '' }: Record<string, string>) => ({
  amount: parseInteger(amount),
  description,
})

/**
 * Shows nothing while the amount is not a number. A missing balance counts as 0 in the
 * calculation: with 100 coins, removing 30 previews 70, and with null coins, adding 30 previews
 * 30.
 */
const createPreview =
  (
    coins: CoinWallet['coins'],
    color: string,
    calculate: (balance: number, amount: number) => number,
  ) =>
  ({ amount = '' }: Record<string, string>) =>
    !Number.isNaN(parseInteger(amount)) && (
      <dl className="rounded-xl bg-slate-50 p-4 text-sm">
        <dt className="mb-1 font-semibold">Kết quả dự kiến:</dt>
        <dd>Số dư hiện tại: {formatNumber(coins)} coins</dd>
        <dd>
          Số dư sau thay đổi:{' '}
          <b className={color}>{formatNumber(calculate(coins ?? 0, parseInteger(amount)))} coins</b>
        </dd>
      </dl>
    )

/** The corrections that an administrator can make to a learner's wallet. */
export const corrections: Record<CorrectionKind, (wallet: CoinWallet) => Correction> = {
  add: ({ user_id, coins }) => ({
    title: 'Thêm Coins cho User',
    icon: CirclePlus,
    look: 'success',
    fields: createFields({ reasonPlaceholder: 'Lý do thêm coins...' }),
    preview: createPreview(coins, 'text-green-700', (balance, amount) => balance + amount),
    submit: 'Thêm Coins',
    send: (values) => addCoinsToWallet(user_id, toCoinChange(values)),
  }),
  remove: ({ user_id, coins }) => ({
    title: 'Trừ Coins của User',
    icon: CircleMinus,
    look: 'danger',
    fields: createFields({
      reasonPlaceholder: 'Lý do trừ coins...',
      max: coins ?? 0,
      hint: `Tối đa: ${formatNumber(coins)} coins`,
      // This replaces the default check, so it has to call checkNotNegative itself. With 50 coins,
      // 60 is refused as too many. NaN > 50 is false, so unreadable text falls through and is
      // refused there.
      check: (text) =>
        parseInteger(text) > (coins ?? 0)
          ? 'Không thể trừ nhiều hơn số coins hiện có'
          : checkNotNegative(text),
    }),
    preview: createPreview(coins, 'text-red-700', (balance, amount) => balance - amount),
    submit: 'Trừ Coins',
    send: (values) => removeCoinsFromWallet(user_id, toCoinChange(values)),
  }),
  set: ({ user_id, coins }) => ({
    title: 'Đặt số Coins',
    icon: Equal,
    look: 'info',
    fields: createFields({
      label: 'Số coins mới',
      placeholder: `Hiện tại: ${coins ?? 0}`,
      reasonPlaceholder: 'Lý do thay đổi...',
      initial: String(coins ?? ''),
    }),
    preview: createPreview(coins, 'text-blue-700', (_, amount) => amount),
    submit: 'Cập nhật',
    send: (values) => setWalletCoins(user_id, toCoinChange(values)),
  }),
  // Without fields there is no amount or reason to send, so the warning takes the place of a
  // preview.
  reset: ({ user_id }) => ({
    title: 'Reset Ví',
    icon: RotateCcw,
    look: 'primary',
    fields: [],
    warning: 'Thao tác này sẽ reset ví của user về 0 coins. Hành động này không thể hoàn tác.',
    submit: 'Xác nhận Reset',
    submitting: 'Đang reset...',
    send: () => resetWallet(user_id),
  }),
}
