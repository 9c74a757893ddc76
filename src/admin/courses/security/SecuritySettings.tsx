import { Settings } from 'lucide-react'
import { Button } from '@/ui/Button'
import { CheckboxField, TextField } from '@/ui/fields'
import { Notice } from '@/ui/Notice'

interface Setting {
  label: string
  value: number | boolean
  min?: number
  max?: number
}

const sections: [title: string, settings: Setting[]][] = [
  [
    'Chính sách mật khẩu',
    [
      { label: 'Độ dài tối thiểu', value: 6, min: 6, max: 20 },
      { label: 'Yêu cầu ký tự đặc biệt', value: false },
      { label: 'Yêu cầu số', value: false },
    ],
  ],
  [
    'Kiểm soát truy cập',
    [
      { label: 'Tự động khóa khóa học sau (ngày không hoạt động)', value: 90 },
      { label: 'Cho phép đăng ký tự động', value: true },
      { label: 'Yêu cầu phê duyệt cho khóa học private', value: false },
    ],
  ],
  [
    'Thông báo bảo mật',
    [
      { label: 'Thông báo khi có truy cập trái phép', value: true },
      { label: 'Báo cáo hàng tuần về bảo mật', value: false },
    ],
  ],
]

const hints = [
  'Sử dụng mật khẩu mạnh cho các khóa học quan trọng',
  'Thường xuyên kiểm tra danh sách học viên được đăng ký',
  'Thiết lập khóa học private cho nội dung nhạy cảm',
  'Theo dõi các lần truy cập bất thường',
]

const ignoreChange = () => {}

/** Shows the settings without saving them, because the server can't store them yet. */
export const SecuritySettings = () => (
  <div className="space-y-4">
    <h2 className="flex items-center gap-2 text-lg font-semibold">
      <Settings aria-hidden className="size-5 text-brand-strong" /> Cài đặt chính sách bảo mật
    </h2>
    {sections.map(([title, settings]) => (
      <section key={title} className="space-y-3 rounded-xl border border-line p-4">
        <h3 className="font-semibold">{title}</h3>
        {settings.map(({ label, value, ...limits }) =>
          typeof value === 'number' ? (
            <TextField
              key={label}
              {...limits}
              label={label}
              type="number"
              className="max-w-md"
              defaultValue={value}
              onChange={ignoreChange}
            />
          ) : (
            <CheckboxField
              key={label}
              label={label}
              defaultChecked={value}
              onChange={ignoreChange}
            />
          ),
        )}
      </section>
    ))}
    <Button disabled>Lưu cài đặt</Button>
    <Notice kind="info">
      <h3 className="font-semibold">💡 Gợi ý bảo mật</h3>
      <ul className="list-disc pl-5">
        {hints.map((hint) => (
          <li key={hint}>{hint}</li>
        ))}
      </ul>
    </Notice>
  </div>
)
