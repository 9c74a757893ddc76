import { formatNumber } from '@/admin/kit/formats'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { alertRefusal, parseInteger } from '../gamification/parts'
import { changeManyWallets } from './service'
import { COIN_BULK_OPERATION_OPTIONS } from './types'

interface AdminCoinBulkOperationFormProps {
  onSubmit: () => void
  onCancel: () => void
}

/** Reads ids that are separated by commas, spaces or line breaks. An id that was entered twice counts twice. */
const parseUserIds = (text: string) =>
  text
    .split(/[,\s]+/)
    .map((piece) => Number.parseInt(piece, 10))
    .filter((id) => id > 0)

export function AdminCoinBulkOperationForm({
  onSubmit,
  onCancel,
}: AdminCoinBulkOperationFormProps) {
  const form = useRecordForm({
    initial: { operation: 'add', user_ids: '', amount: '', description: '' },
    validate: ({ operation, user_ids, amount, description }) => ({
      operation: !operation && 'Loại thao tác là bắt buộc',
      user_ids: !parseUserIds(user_ids).length && 'Phải có ít nhất một User ID hợp lệ',
      // Check the rounded amount: 0.5 is sent as 0, which could empty all these wallets.
      amount: !(parseInteger(amount) > 0) && 'Số coins phải lớn hơn 0',
      description: !description.trim() && 'Mô tả là bắt buộc',
    }),
    save: ({ operation, user_ids, amount, description }) =>
      changeManyWallets({
        operation,
        user_ids: parseUserIds(user_ids),
        amount: parseInteger(amount),
        description,
      }),
    onSaved: onSubmit,
    onRefused: alertRefusal,
  })
  const { operation, user_ids, amount } = form.values
  const { length: count } = parseUserIds(user_ids)
  const label = COIN_BULK_OPERATION_OPTIONS.find(({ value }) => value === operation)?.label
  const coins = parseInteger(amount)
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <p className="rounded-xl bg-blue-50 p-4 text-sm text-blue-950">
        <b className="block">Thao tác hàng loạt</b>
        Thực hiện cùng một thao tác với coins cho nhiều user cùng lúc.
      </p>
      <SelectField label="Loại thao tác *" {...form.field('operation')}>
        {COIN_BULK_OPERATION_OPTIONS.map((option) => (
          <option key={option.value} value={option.value}>
            {option.label} coins
          </option>
        ))}
      </SelectField>
      <div>
        <TextArea
          label="Danh sách User IDs *"
          rows={4}
          placeholder={'1, 2, 3, 4, 5\nhoặc\n1\n2\n3'}
          {...form.field('user_ids')}
        />
        <p className="mt-1 text-sm text-slate-600">
          Nhập các User ID cách nhau bằng dấu phẩy, khoảng trắng hoặc xuống dòng
        </p>
        {count > 0 && (
          <p role="status" className="text-sm text-green-700">
            ✓ Đã nhận diện {count} user ID hợp lệ
          </p>
        )}
      </div>
      <TextField
        label="Số coins *"
        type="number"
        inputMode="numeric"
        min={1}
        placeholder="100"
        {...form.field('amount')}
      />
      <TextArea
        label="Mô tả *"
        placeholder="Lý do thực hiện thao tác hàng loạt..."
        {...form.field('description')}
      />
      {!Number.isNaN(coins) && count > 0 && (
        <dl className="rounded-xl bg-slate-50 p-4 text-sm">
          <dt className="mb-1 font-semibold">Tóm tắt thao tác:</dt>
          <dd>Loại thao tác: {label} coins</dd>
          <dd>Số users: {count} users</dd>
          <dd>Số coins mỗi user: {formatNumber(coins)} coins</dd>
          <dd>Tổng coins ảnh hưởng: {formatNumber(count * coins)} coins</dd>
        </dl>
      )}
      <p className="rounded-xl bg-orange-50 p-4 text-sm text-orange-950">
        <b>Cảnh báo:</b> Thao tác hàng loạt sẽ ảnh hưởng đến nhiều user cùng lúc. Hãy kiểm tra kỹ
        thông tin trước khi thực hiện.
      </p>
      <FormButtons
        form={form}
        advice="Có thể thao tác vừa rồi đã được thực hiện. Hãy xem lịch sử giao dịch trước khi thử lại."
        disabled={count === 0}
        save={`Thực hiện cho ${count} users`}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
