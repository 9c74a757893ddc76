import { useState } from 'react'
import type { ReloadableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { getLostResponseWarning } from '@/admin/kit/failures'
import { changedFileText, findChangedFiles } from '@/admin/kit/checks'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { fetchAdminLeadImportInfo, importAdminLeads } from './service'
import type { LeadImportInfo, LeadImportResult } from './types'

const acceptedTypes = [
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.ms-excel',
  'text/csv',
]
const maxFileSize = 10 * 1024 * 1024

/** Imports leads from a spreadsheet. Closing the dialog keeps the chosen file and doesn't stop the upload. */
export function useLeadImport(list: ReloadableList) {
  const [isOpen, setIsOpen] = useState(false)
  const [file, setFile] = useState<File | null>(null)
  const [info, setInfo] = useState<LeadImportInfo>()
  const [result, setResult] = useState<LeadImportResult>()

  const open = async () => {
    setIsOpen(true)
    setResult(undefined)
    try {
      setInfo((await fetchAdminLeadImportInfo()).data)
    } catch {
      toast.error('Không thể tải thông tin import')
    }
  }
  const chooseFile = (chosen: File | null) => {
    if (!chosen) return
    if (!acceptedTypes.includes(chosen.type)) {
      return toast.error('Chỉ chấp nhận file Excel (.xlsx, .xls) hoặc CSV')
    }
    if (chosen.size > maxFileSize) return toast.error('File không được vượt quá 10MB')
    setFile(chosen)
    setResult(undefined)
  }
  const [upload, busy] = useAction(async () => {
    if (!file) return toast.error('Vui lòng chọn file để import')
    if ((await findChangedFiles({ file })).file) return toast.error(changedFileText)
    try {
      const { data } = await importAdminLeads(file)
      setResult(data)
      setFile(null)
      toast.success(
        `Import thành công! Đã import ${data.imported} leads, bỏ qua ${data.skipped} leads`,
      )
    } catch (failure) {
      toast.error(
        serverMessage(failure) ?? 'Có lỗi xảy ra khi import',
        getLostResponseWarning(failure),
      )
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    void reloadAfterChange(list)
  })
  return {
    isOpen,
    open,
    close: () => setIsOpen(false),
    file,
    chooseFile,
    info,
    result,
    upload,
    busy,
  }
}
