import { Download, LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { toArray } from '@/api/responses'
import { formatNumber } from '@/admin/kit/formats'
import { Modal } from '@/admin/kit/overlays'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'
import { DropZone } from '@/ui/DropZone'
import { saveFile } from '@/ui/saveFile'
import { toast } from '@/ui/toast'
import { downloadAdminLeadImportTemplate } from './service'
import type { LeadImportInfo, LeadImportResult } from './types'
import type { useLeadImport } from './useLeadImport'

const Box = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="rounded-xl bg-slate-100 p-4 text-sm">
    <h3 className="mb-1 font-semibold">{title}</h3>
    {children}
  </section>
)

export function LeadImportModal({
  isOpen,
  close,
  file,
  chooseFile,
  info,
  result,
  upload,
  busy,
}: ReturnType<typeof useLeadImport>) {
  const [saveTemplate, isSaving] = useAction(async () => {
    try {
      const template = await downloadAdminLeadImportTemplate()
      saveFile('leads_import_template.csv', await template.arrayBuffer(), 'text/csv')
      toast.success('Tải template thành công')
    } catch {
      toast.error('Không thể tải template')
    }
  })
  return (
    <Modal isOpen={isOpen} title="Import Leads" size="large" onClose={close}>
      <div className="space-y-4">
        <Box title="Hướng dẫn Import">
          <p>• Tải template Excel để có định dạng chính xác</p>
          <p>• File hỗ trợ: Excel (.xlsx, .xls) hoặc CSV</p>
          <p>• Kích thước tối đa: 10MB</p>
          <p>• Email trùng lặp sẽ bị bỏ qua</p>
        </Box>
        <div className="flex flex-wrap items-center justify-between gap-3">
          <div>
            <h3 className="font-semibold">Template Import</h3>
            <p className="text-sm text-slate-600">Tải template mẫu để import leads</p>
          </div>
          <Button look="secondary" disabled={isSaving} onClick={saveTemplate}>
            <Download aria-hidden className="size-5" /> Tải Template
          </Button>
        </div>
        <div>
          <h3 className="mb-1 text-sm font-medium">Chọn file để import</h3>
          <DropZone
            label="Chọn file để import"
            file={null}
            onFile={chooseFile}
            accept=".xlsx,.xls,.csv"
            text="Excel (.xlsx, .xls) hoặc CSV"
            button="Nhấp để chọn file hoặc kéo thả file vào đây"
            disabled={busy}
          />
          {file && (
            <p className="mt-2 text-sm wrap-anywhere">
              {file.name} ({(file.size / 1024 / 1024).toFixed(2)} MB)
            </p>
          )}
        </div>
        {result && <ImportReport {...result} />}
        {info && <ImportColumns {...info} />}
        <DialogFooter>
          <Button look="secondary" onClick={close}>
            Đóng
          </Button>
          <Button disabled={!file || busy} onClick={upload}>
            {busy && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
            {busy ? 'Đang import...' : 'Import Leads'}
          </Button>
        </DialogFooter>
      </div>
    </Modal>
  )
}

const ImportReport = ({
  imported,
  skipped,
  total_processed,
  errors,
  validation_failures,
}: LeadImportResult) => (
  <Box title="Kết quả Import">
    <p>Đã import: {formatNumber(imported)} leads</p>
    <p>Bỏ qua: {formatNumber(skipped)} leads</p>
    <p>Tổng xử lý: {formatNumber(total_processed)} leads</p>
    {errors > 0 && <p className="text-red-700">Lỗi: {formatNumber(errors)} leads</p>}
    {toArray(validation_failures).length > 0 && (
      <>
        <h4 className="mt-2 font-semibold">Lỗi validation:</h4>
        <ul className="max-h-40 overflow-y-auto">
          {toArray(validation_failures).map((failure) => (
            <li key={failure.row}>
              Dòng {failure.row}: {failure.errors.join(', ')}
            </li>
          ))}
        </ul>
      </>
    )}
  </Box>
)

const maxShownOptionalFields = 3

function ImportColumns({ required_fields, optional_fields }: LeadImportInfo) {
  const renderLines = (fields: [name: string, description: string][]) =>
    fields.map(([name, description]) => (
      <p key={name}>
        {name}: {description}
      </p>
    ))
  return (
    <Box title="Thông tin các trường">
      <h4 className="font-medium">Trường bắt buộc:</h4>
      {renderLines(Object.entries(required_fields ?? {}))}
      <h4 className="mt-2 font-medium">Trường tùy chọn:</h4>
      {renderLines(Object.entries(optional_fields ?? {}).slice(0, maxShownOptionalFields))}
    </Box>
  )
}
