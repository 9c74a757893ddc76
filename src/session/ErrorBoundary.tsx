import { CircleAlert, House, RotateCw } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { addresses } from '@/addresses'
import { Button } from '@/ui/Button'

interface Props {
  children: ReactNode
  /**
   * Identifies one visit to a page. After a failure, a new value makes the boundary render its
   * content again.
   */
  visit?: string
}

interface State extends Pick<Props, 'visit'> {
  hasError: boolean
  error?: Error
  errorInfo?: ErrorInfo
}

/**
 * Shows an apology when its content fails to render. Without a `visit`, the apology stays until the
 * page is reloaded.
 */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { hasError: false }

  static getDerivedStateFromProps({ visit }: Props, state: State): Partial<State> | null {
    return visit === state.visit ? null : { visit, hasError: false }
  }

  static getDerivedStateFromError(): Partial<State> {
    return { hasError: true }
  }

  override componentDidCatch(error: Error, errorInfo: ErrorInfo) {
    console.error('ErrorBoundary caught an error:', error, errorInfo.componentStack)
    this.setState({ error, errorInfo })
  }

  override render() {
    const { children, visit } = this.props
    if (!this.state.hasError) return children
    const frame = 'flex grow flex-col items-center justify-center bg-red-50 px-4 py-10 text-center'
    return visit === undefined ? (
      <main lang="vi" className={`min-h-dvh ${frame}`}>
        <Apology />
      </main>
    ) : (
      <div lang="vi" className={`rounded-2xl ${frame}`}>
        <Apology />
      </div>
    )
  }
}

// Load a new document, because the state of the current one may have caused the failure.
const openWithFullReload = (address: string) => () => window.location.assign(address)

const Apology = () => (
  <div className="w-full max-w-md space-y-5">
    <span className="inline-flex size-16 items-center justify-center rounded-full bg-red-100 text-red-700">
      <CircleAlert aria-hidden className="size-9" />
    </span>
    <p className="text-5xl font-bold text-red-800">Oops!</p>
    <div className="mx-auto h-1 w-20 rounded bg-red-600" />
    <h1 className="text-2xl font-semibold">Đã xảy ra lỗi không mong muốn</h1>
    <p>
      Xin lỗi, ứng dụng đã gặp phải một lỗi không mong muốn. Chúng tôi đã ghi nhận sự cố này và sẽ
      khắc phục sớm nhất có thể.
    </p>
    <Button className="w-full" onClick={() => window.location.reload()}>
      <RotateCw aria-hidden className="size-5" /> Tải lại trang
    </Button>
    <Button look="secondary" className="w-full" onClick={openWithFullReload(addresses.home)}>
      <House aria-hidden className="size-5" /> Về trang chủ
    </Button>
    <section className="rounded-xl bg-white p-4 shadow-sm">
      <h2 className="font-semibold">Cần hỗ trợ?</h2>
      <p className="my-1 text-sm">Nếu lỗi vẫn tiếp tục xảy ra, vui lòng liên hệ với chúng tôi</p>
      <Button look="quiet" onClick={openWithFullReload(addresses.contact)}>
        Báo cáo lỗi
      </Button>
    </section>
  </div>
)
