/*
 * Shows one affiliate link, chosen by the id in the address, to admins. The record is loaded
 * first, and until it arrives a loading state stands in for the page. Editing and deleting happen
 * in the same dialogs that the list page uses, so this page wraps its single loaded record in
 * adapters that give those dialogs the list they expect. After a deletion the page is left for the
 * list.
 */
import { ArrowLeft, Copy, Pencil, SquareArrowOutUpRight, Trash2 } from 'lucide-react'
import { Link, useNavigate, useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { toListWithOneRow } from '@/admin/kit/editableList'
import { leaveAfterDeletion } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { DetailCard, DetailValues } from '@/admin/kit/details'
import { createTimeFormatter } from '@/ui/times'
import { formatNumber } from '@/admin/kit/formats'
import { ActiveBadge, Badge, PageTitle } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { Button, buttonClass } from '@/ui/Button'
import { copyText } from '@/ui/copyText'
import { SafeLink } from '@/ui/SafeLink'
import { EmptyState, Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { AffiliateDialog, DeleteAffiliateDialog } from './dialogs'
import { OptionalPicture } from './OptionalPicture'
import { fetchAdminAffiliate } from './service'
import { type AffiliateLink, isExpired } from './types'

/**
 * The key makes React build a new Affiliate when the id in the address changes, so that neither an
 * open dialog nor the previous record's data carries over. The empty default just satisfies the
 * type, as a route parameter may be undefined.
 */
export default function AdminAffiliateDetailPage() {
  const { id = '' } = useParams()
  return (
    <AdminOnly>
      <Affiliate key={id} id={id} />
    </AdminOnly>
  )
}

/**
 * Built once for the module, because creating an Intl formatter is costly compared with using it.
 */
const longDate = new Intl.DateTimeFormat('vi-VN', {
  day: 'numeric',
  month: 'long',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
})
/**
 * "format" can be passed without its object, since Intl binds that function to its formatter.
 */
const formatTime = createTimeFormatter(longDate.format, 'N/A')

function Affiliate({ id }: { id: string }) {
  const navigate = useNavigate()
  // The hook gets the id and loader, and also the list's address and the message for a failure.
  // Its result is kept whole, because both dialogs below need it as well as the record.
  const loaded = useLoadedOrLeave(id, fetchAdminAffiliate, adminAddresses.affiliates, () =>
    toast.error('Không thể tải thông tin affiliate link'),
  )
  // The type allows undefined because the shared dialog takes that for a new link. This page
  // always passes the loaded one.
  const [editing, edit] = useOpening<AffiliateLink | undefined>()
  const [deleting, askToDelete] = useOpening<AffiliateLink>()
  // Replace this page in the browser's history: "Back" must not lead to the deleted record.
  const toList = () => void navigate(adminAddresses.affiliates, { replace: true })

  // All hooks must stay above this line. React needs the same hooks in the same order on every
  // render, and the returns from here on are conditional.
  if (!loaded.data) return <Loading label="Đang tải..." />
  // The outer "data" is what the hook loaded, the inner one is the record within the server's
  // response.
  const link = loaded.data.data
  // Catches a response that arrived without a usable record, and offers a way back instead of a
  // page of blanks.
  if (!link?.id) {
    return (
      <EmptyState title="Không tìm thấy affiliate link">
        <Link to={adminAddresses.affiliates} className={buttonClass()}>
          Quay lại danh sách
        </Link>
      </EmptyState>
    )
  }
  // Absent values are treated by kind below. A position of 0 is real and is shown, as "??"
  // replaces only null and undefined, while an empty category or provider becomes "N/A" through
  // "||". A click rate of 0 drops its row. The validity badge is left out when the server gave no
  // verdict, but a false one is shown in red.
  const { title, url, expired_at, is_active, click_count, click_rate } = link
  // The update time appears when the two timestamps differ as received, not as formatted, so an
  // edit within the same minute can show two equal times. Both dialogs stay in the tree and are
  // driven by their openings.
  return (
    <>
      <Link
        to={adminAddresses.affiliates}
        className="mb-2 inline-flex min-h-8 items-center gap-1.5 text-link"
      >
        <ArrowLeft aria-hidden className="size-4" /> Quay lại
      </Link>
      <PageTitle title="Chi tiết Affiliate Link">
        <div className="flex flex-wrap gap-2">
          <SafeLink href={url} className={buttonClass('secondary')}>
            <SquareArrowOutUpRight aria-hidden className="size-5" /> Mở link
          </SafeLink>
          <Button onClick={() => edit(link)}>
            <Pencil aria-hidden className="size-5" /> Chỉnh sửa
          </Button>
          <Button look="danger" onClick={() => askToDelete(link)}>
            <Trash2 aria-hidden className="size-5" /> Xóa
          </Button>
        </div>
      </PageTitle>
      <div className="grid items-start gap-4 lg:grid-cols-[2fr_1fr]">
        <div className="min-w-0 space-y-4">
          <DetailCard title={title}>
            <div className="space-y-3 break-words">
              <p className="text-sm text-slate-600">
                Tạo: {formatTime(link.created_at)}
                {link.updated_at !== link.created_at && (
                  <span className="block">Cập nhật: {formatTime(link.updated_at)}</span>
                )}
              </p>
              {link.description && <p>{link.description}</p>}
              <OptionalPicture address={link.image_url} className="max-h-64" />
              <p className="flex flex-wrap gap-2">
                <ActiveBadge isActive={is_active} off="Đã tắt" />
                {link.is_valid != null && (
                  <Badge tone={link.is_valid ? 'green' : 'red'}>
                    {link.is_valid ? 'Còn hiệu lực' : 'Hết hiệu lực'}
                  </Badge>
                )}
                {link.category && <Badge tone="blue">{link.category}</Badge>}
                {link.provider && <Badge tone="purple">{link.provider}</Badge>}
              </p>
              <p>
                URL:{' '}
                <SafeLink href={url} className="wrap-anywhere text-link underline">
                  {url}
                </SafeLink>
              </p>
              {expired_at && (
                <p>
                  Ngày hết hạn:{' '}
                  <span className={isExpired(link) ? 'text-red-700' : 'text-green-700'}>
                    {formatTime(expired_at)}
                    {isExpired(link) && ' (Đã hết hạn)'}
                  </span>
                </p>
              )}
            </div>
          </DetailCard>
          <DetailCard title="Thống kê Click">
            <DetailValues
              values={[
                ['Tổng số lượt click', formatNumber(click_count)],
                ...(click_rate ? [['Tỷ lệ click', `${click_rate}%`] as [string, string]] : []),
              ]}
            />
          </DetailCard>
        </div>
        <div className="space-y-4">
          <DetailCard title="Thông tin">
            <DetailValues
              values={[
                ['ID:', link.id],
                ['Vị trí:', link.position ?? 'N/A'],
                ['Danh mục:', link.category || 'N/A'],
                ['Nhà cung cấp:', link.provider || 'N/A'],
                ['Trạng thái:', is_active ? 'Hoạt động' : 'Không hoạt động'],
                ['Có hình ảnh:', link.image_url ? 'Có' : 'Không'],
                ...(expired_at
                  ? [
                      ['Trạng thái hạn:', isExpired(link) ? 'Hết hạn' : 'Còn hạn'] as [
                        string,
                        string,
                      ],
                    ]
                  : []),
              ]}
            />
          </DetailCard>
          <DetailCard title="Thao tác nhanh">
            <div className="space-y-2">
              <SafeLink href={url} className={buttonClass('secondary', 'w-full')}>
                <SquareArrowOutUpRight aria-hidden className="size-5" /> Mở link trong tab mới
              </SafeLink>
              <Button look="secondary" className="w-full" onClick={() => void copyText(url)}>
                <Copy aria-hidden className="size-5" /> Sao chép URL
              </Button>
            </div>
          </DetailCard>
        </div>
      </div>
      <AffiliateDialog opening={editing} list={toListWithOneRow(loaded)} />
      <DeleteAffiliateDialog opening={deleting} list={leaveAfterDeletion(toList, loaded)} />
    </>
  )
}
