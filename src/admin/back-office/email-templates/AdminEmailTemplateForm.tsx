/*
 * Form that creates an e-mail template, or edits the one it is given. The name of a new template
 * also fills in its slug, and an existing template keeps its slug because that field is disabled.
 * The list of variables is not typed: a button sends the current subject and content to the server
 * and stores the names it finds in the form, so they are saved with the rest. Typing does not
 * update that list by itself.
 */
import { FormButtons } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { readRows } from '@/api/responses'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { makeSlug } from '../slug'
import { extractAdminEmailTemplateVariables } from './service'
import type { EmailTemplate, EmailTemplateFields } from './types'

interface AdminEmailTemplateFormProps {
  template: EmailTemplate | undefined
  onSubmit: (template: EmailTemplateFields) => Promise<unknown>
  onCancel: () => void
}

/**
 * Placeholder of the content field. It shows the double braces that mark a variable.
 */
const bodyExample = `<h1>Chào mừng {{name}}!</h1>
<p>Cảm ơn bạn đã đăng ký tại {{company}}.</p>
<p>Email của bạn: {{email}}</p>`

export function AdminEmailTemplateForm({
  template,
  onSubmit,
  onCancel,
}: AdminEmailTemplateFormProps) {
  // A new template starts out active and without variables. For an existing one, the variables are
  // those that the server extracted earlier.
  const form = useRecordForm<EmailTemplateFields>({
    initial: {
      name: template?.name ?? '',
      slug: template?.slug ?? '',
      subject: template?.subject ?? '',
      content: template?.content ?? '',
      variables: template?.extracted_variables ?? [],
      is_active: template?.is_active ?? true,
    },
    // The slug test looks for a single forbidden character: "welcome-1" passes, while "Welcome 1"
    // fails because of its capital and its space. An empty slug contains no such character and
    // passes.
    validate: ({ name, slug, subject, content }) => ({
      name: !name.trim() && 'Tên template không được để trống',
      subject: !subject.trim() && 'Tiêu đề không được để trống',
      content: !content.trim() && 'Nội dung không được để trống',
      slug: /[^a-z0-9-]/.test(slug) && 'Slug chỉ được chứa chữ thường, số và dấu gạch ngang',
    }),
    save: onSubmit,
    // Whether a template was passed in decides the wording, just as it decides the label of the
    // save button.
    onSaved: () => toast.success(`${template ? 'Cập nhật' : 'Tạo'} template thành công`),
    ...failureToasts,
  })
  const { subject, content, variables } = form.values
  // Works on the values in the form, saved or not. isExtracting disables the button and changes
  // its text while the request runs.
  const [extract, isExtracting] = useAction(async () => {
    // One of the two texts is enough, since variables can occur in either. With both blank there
    // is nothing to search, so no request is made.
    if (!subject.trim() && !content.trim()) {
      toast.error('Vui lòng nhập nội dung hoặc tiêu đề để trích xuất biến')
      return
    }
    try {
      // Replaces the whole list, so variables that were removed from the texts disappear from it.
      // The request is awaited before anything is set, which means that a failure leaves the
      // earlier list in place.
      form.set(
        'variables',
        readRows(await extractAdminEmailTemplateVariables({ content, subject })),
      )
      toast.success('Trích xuất biến thành công')
    } catch {
      // The error is handled here and goes no further, so a failed extraction does not stop the
      // administrator from editing or saving.
      toast.error('Không thể trích xuất biến')
    }
  })
  const name = form.field('name')
  const hint = 'mt-1 text-sm text-slate-600'
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tên template"
        hasRequiredMark
        placeholder="Ví dụ: Welcome Email Template"
        {...name}
        onChange={(text) => {
          // This handler overrides the one spread from the field, so without this call the typed
          // name would be lost.
          name.onChange(text)
          // Each change of a new template's name writes the slug again, replacing one that was
          // typed by hand. The slug of an existing template is left alone, even when the template
          // is renamed.
          if (!template) form.set('slug', makeSlug(text))
        }}
      />
      <div>
        <TextField
          label="Slug"
          placeholder="welcome-email-template"
          disabled={Boolean(template)}
          {...form.field('slug')}
        />
        <p className={hint}>
          {template ? 'Slug không thể thay đổi sau khi tạo' : 'Tự động tạo từ tên template'}
        </p>
      </div>
      <div>
        <TextField
          label="Tiêu đề email"
          hasRequiredMark
          placeholder="Chào mừng {{name}} đến với hệ thống"
          {...form.field('subject')}
        />
        <p className={hint}>{'Sử dụng {{variable_name}} để chèn biến động'}</p>
      </div>
      <div>
        <TextArea
          label="Nội dung template"
          hasRequiredMark
          rows={15}
          className="[&_textarea]:font-mono"
          placeholder={bodyExample}
          {...form.field('content')}
        />
        <p className={hint}>{'Hỗ trợ HTML. Sử dụng {{variable_name}} để chèn biến động'}</p>
      </div>
      <section className="space-y-3 rounded-xl border border-line p-4">
        <div className="flex flex-wrap items-center justify-between gap-3">
          <h2 className="font-semibold">Biến động trong template</h2>
          <Button look="secondary" disabled={isExtracting} onClick={extract}>
            {isExtracting ? 'Đang trích xuất...' : 'Trích xuất biến'}
          </Button>
        </div>
        {variables.length > 0 ? (
          <>
            <p>Các biến được tìm thấy:</p>
            <ul className="flex flex-wrap gap-2">
              {variables.map((variable) => (
                <li key={variable} className="rounded-full bg-blue-100 px-3 py-1 font-mono text-sm">
                  {`{{${variable}}}`}
                </li>
              ))}
            </ul>
          </>
        ) : (
          <p className="text-sm text-slate-600">
            Chưa có biến nào được trích xuất. Nhấn "Trích xuất biến" để tự động tìm các biến trong
            nội dung.
          </p>
        )}
      </section>
      <CheckboxField label="Kích hoạt template" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={template ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
