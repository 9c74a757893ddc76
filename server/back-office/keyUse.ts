/*
 * Evaluates the log of requests sent with API keys, and the quotas of the keys themselves.
 * `isInPeriod` selects the uses of a named period by calendar day, and `summarizeKeyUses` turns a
 * list of uses into totals. `recommendKeyChanges` works without the log: it compares the counters
 * stored in each key. Nothing here writes to the store.
 */
import { addDays, vietnameseDay } from '../days'
import type { Row } from '../store'
import type { ApiKey, ApiProvider } from './keyRecords'

/** A request that was sent with an API key. */
export interface KeyUse extends Row {
  api_key_id: number
  created_at: string
  method: string
  endpoint: string
  response_status: number
  cost: number
  response_time_ms: number
}

/** Returns the first day of a period and the first day after the period. */
function periodBounds(period: string): [from: string, until: string] {
  const today = vietnameseDay()
  const tomorrow = addDays(today, 1)
  // Adding 6 modulo 7 turns the weekday into the number of days since Monday: Wednesday is 3, so
  // (3 + 6) % 7 = 2 days back, and Sunday is 0, so 6 days back.
  const monday = addDays(today, -((new Date(today).getUTCDay() + 6) % 7)) // `getUTCDay` returns 0 on Sunday
  const firstOfMonth = `${today.slice(0, 7)}-01`
  // The second day of each pair is excluded, so adjoining periods such as `last_week` and
  // `this_week` share a boundary without counting a day twice. For `last_month`, the day before
  // the first of this month lies in the previous month, and its day part is replaced by 01.
  const bounds: Record<string, [string, string]> = {
    today: [today, tomorrow],
    yesterday: [addDays(today, -1), today],
    this_week: [monday, tomorrow],
    last_week: [addDays(monday, -7), monday],
    this_month: [firstOfMonth, tomorrow],
    last_month: [`${addDays(firstOfMonth, -1).slice(0, 7)}-01`, firstOfMonth],
  }
  // An unknown period counts as `today`.
  return bounds[period] ?? bounds.today!
}

export function isInPeriod({ created_at }: KeyUse, period: string) {
  const [from, until] = periodBounds(period)
  const day = vietnameseDay(created_at)
  // Days are compared as text, which gives calendar order because year, month and day have fixed
  // widths.
  return day >= from && day < until
}

export function summarizeKeyUses(uses: KeyUse[]) {
  const sum = (field: 'cost' | 'response_time_ms') =>
    uses.reduce((total, use) => total + use[field], 0)
  // Redirects count as successful, because only a status of 400 or more is a failure: 200, 302 and
  // 500 give two successful requests and one failed one. The average divides by at least 1, so an
  // empty list gives "0 ms" and not "NaN ms".
  const successful_requests = uses.filter((use) => use.response_status < 400).length
  return {
    total_requests: uses.length,
    successful_requests,
    failed_requests: uses.length - successful_requests,
    total_cost: sum('cost'),
    average_response_time: `${Math.round(sum('response_time_ms') / (uses.length || 1))} ms`,
  }
}

export function recommendKeyChanges({ name: provider_name }: ApiProvider, keys: ApiKey[]) {
  // Inactive keys are ignored, so a provider whose keys are all switched off gets the same advice
  // as one without keys.
  const activeKeys = keys.filter((key) => key.is_active)
  if (!activeKeys.length) {
    return [
      {
        priority: 'high',
        provider_name,
        recommendation: 'Không có API key nào đang hoạt động',
        suggested_action: 'Thêm hoặc kích hoạt một API key',
      },
    ]
  }
  return activeKeys.flatMap((key) => {
    // A limit of 0 means no limit, so such a key has a share of 0 and gets no advice. With a limit
    // of 1000, 650 used requests give nothing, 700 give `medium` and 900 give `high`.
    const usedShare = key.request_limit ? key.request_used / key.request_limit : 0
    if (usedShare < 0.7) return []
    return [
      {
        priority: usedShare < 0.9 ? 'medium' : 'high',
        provider_name,
        recommendation: `API key "${key.name}" sắp hết quota`,
        details: `Đã dùng ${key.request_used} trên ${key.request_limit} request`,
        suggested_action: 'Chuẩn bị một API key khác',
      },
    ]
  })
}
