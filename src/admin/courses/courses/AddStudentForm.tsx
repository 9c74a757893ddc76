import { refreshAfterFailure } from '@/admin/kit/listChanges'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminCourse } from '@/admin/records/course/types'
import { serverMessage } from '@/api/request'
import { RadioGroup, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import type { Message } from '@/ui/Notice'
import { type Person, UserByEmail } from './UserByEmail'
import { enrollAdminCourseStudent } from './service'

export type SearchMethod = 'userId' | 'email'

const searchMethods = [
  { value: 'userId', label: 'Theo User ID' },
  { value: 'email', label: 'Theo Email' },
] as const

const notes: Record<SearchMethod, string[]> = {
  userId: [
    'User ID phải chính xác và tồn tại trong hệ thống',
    'Bạn có thể tìm User ID trong trang quản lý người dùng',
  ],
  email: [
    'Nhập email để tìm kiếm user trong hệ thống',
    'Chọn user từ danh sách kết quả tìm kiếm',
    'Email phải khớp chính xác với tài khoản đã đăng ký',
  ],
}

interface AddStudentFormProps {
  course: AdminCourse
  method: SearchMethod
  onMethodChange: (method: SearchMethod) => void
  onMessage: (message?: Message) => void
  /** Reloads the enrolled students after one was added. The next one can be entered meanwhile. */
  onAdded: () => void
  /** Reloads the enrolled students without showing errors. */
  refreshSilently: () => void
}

export function AddStudentForm({
  course,
  method,
  onMethodChange,
  onMessage,
  onAdded,
  refreshSilently,
}: AddStudentFormProps) {
  const initialValues = { userId: '', email: '', person: null as Person | null, password: '' }
  const form = useRecordForm({
    initial: initialValues,
    save({ userId, person, password }) {
      onMessage(undefined)
      return enrollAdminCourseStudent(course.id, {
        user_id: method === 'email' ? person!.id : Number.parseInt(userId, 10),
        password: (course.has_password && password) || undefined,
      }).catch((failure: unknown) => {
        refreshAfterFailure(failure, refreshSilently)
        throw failure
      })
    },
    onSaved() {
      onMessage({ kind: 'success', text: 'Đã thêm học viên thành công' })
      form.setValues(initialValues)
      onAdded()
    },
    onRefused(failure) {
      console.error('Error enrolling student:', failure)
      return serverMessage(failure) ?? 'Có lỗi xảy ra khi thêm học viên'
    },
  })
  const { userId, email, person } = form.values
  return (
    <>
      <Form onSubmit={form.submit} className="space-y-4">
        <RadioGroup
          label="Phương thức thêm học viên"
          value={method}
          options={searchMethods}
          onChange={(chosen) => {
            onMethodChange(chosen)
            form.setValues((old) => ({ ...old, userId: '', email: '', person: null }))
          }}
        />
        {method === 'userId' ? (
          <div>
            <TextField
              label="User ID học viên"
              type="number"
              min={1}
              required
              placeholder="Nhập User ID của học viên"
              {...form.field('userId')}
            />
            <p className="mt-1 text-sm text-slate-600">Nhập ID của user muốn thêm vào khóa học</p>
          </div>
        ) : (
          <UserByEmail
            email={email}
            person={person}
            onChange={(typed, chosen) =>
              form.setValues((old) => ({ ...old, email: typed, person: chosen }))
            }
          />
        )}
        {course.has_password && (
          <div>
            <TextField
              label="Mật khẩu khóa học"
              type="password"
              // Keep the browser from filling in the administrator's own password.
              autoComplete="new-password"
              required
              placeholder="Nhập mật khẩu khóa học"
              {...form.field('password')}
            />
            <p className="mt-1 text-sm text-slate-600">Khóa học này yêu cầu mật khẩu để đăng ký</p>
          </div>
        )}
        <FormButtons
          save="Thêm học viên"
          saving="Đang thêm..."
          // Don't pass `lostResponse`: it shows a warning about duplicates, but a student can't be enrolled twice.
          form={{ busy: form.busy, getErrorText: form.getErrorText }}
          disabled={method === 'email' ? !person : !userId.trim()}
        />
      </Form>
      <section className="mt-4 rounded-xl bg-slate-100 p-4 text-sm">
        <h3 className="font-semibold">Lưu ý:</h3>
        <ul className="list-disc pl-5">
          <li>Học viên cần có tài khoản trên hệ thống</li>
          {notes[method].map((note) => (
            <li key={note}>{note}</li>
          ))}
          {course.is_private && <li>Khóa học này là riêng tư</li>}
          {course.has_password && <li>Khóa học này được bảo vệ bằng mật khẩu</li>}
        </ul>
      </section>
    </>
  )
}
