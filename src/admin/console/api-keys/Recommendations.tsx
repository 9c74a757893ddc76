import { CircleCheck, TriangleAlert } from 'lucide-react'
import { Badge } from '@/admin/kit/parts'
import type { ApiKeyRotationRecommendation } from './types'

const priorityClasses: Record<string, string> = {
  high: 'border-red-600 bg-red-50',
  medium: 'border-yellow-500 bg-yellow-50',
}

export const RecommendationBanner = ({ count, onOpen }: { count: number; onOpen: () => void }) => (
  <p className="mb-5 flex flex-wrap items-center gap-x-1.5 rounded-xl border border-yellow-400 bg-yellow-50 px-4 py-2 text-sm text-yellow-900">
    <TriangleAlert aria-hidden className="size-5" />
    <b>Cảnh báo:</b> Có {count} khuyến nghị về quản lý API keys.
    <button type="button" className="min-h-8 underline" onClick={onOpen}>
      Xem chi tiết
    </button>
  </p>
)

export const Recommendations = ({ items }: { items: ApiKeyRotationRecommendation[] }) =>
  items.length ? (
    <ul className="space-y-3">
      {items.map((item, i) => (
        <li
          // oxlint-disable-next-line react/no-array-index-key -- recommendations have no id and keep their order
          key={i}
          className={`space-y-2 rounded-lg border-l-4 p-4 text-sm ${priorityClasses[item.priority] ?? 'border-blue-600 bg-blue-50'}`}
        >
          <h3 className="flex items-center gap-2 text-base font-semibold">
            <TriangleAlert aria-hidden className="size-5" />
            {item.provider_name}
          </h3>
          <p>{item.recommendation}</p>
          {item.details && (
            <p>
              <b>Chi tiết:</b> {item.details}
            </p>
          )}
          {item.suggested_action && <Badge tone="grey">Hành động: {item.suggested_action}</Badge>}
        </li>
      ))}
    </ul>
  ) : (
    <p className="py-10 text-center">
      <CircleCheck aria-hidden className="mx-auto mb-3 size-16 text-green-700" />
      Tất cả API keys đang hoạt động tốt!
    </p>
  )
