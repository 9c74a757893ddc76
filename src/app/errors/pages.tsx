import { ArrowLeft, House, Lock, LogIn, RotateCw, Search, ServerCrash, ShieldX } from 'lucide-react'
import { addresses } from '@/addresses'
import { type Choice, ErrorPage, HelpBox, HelpLink } from './ErrorPage'

const home: Choice = { icon: House, label: 'Về trang chủ', to: addresses.home }
const back: Choice = { icon: ArrowLeft, label: 'Quay lại trang trước', action: 'back' }

export const NotFoundPage = () => (
  <ErrorPage
    accent="indigo"
    number="404"
    motion="animate-bounce"
    heading="Trang không tồn tại"
    text="Xin lỗi, trang bạn đang tìm kiếm không tồn tại hoặc đã được di chuyển. Vui lòng kiểm tra lại URL hoặc quay về trang chủ."
    choices={[home, back]}
    help={
      <>
        <h2 className="mb-1 flex items-center justify-center gap-2 font-semibold">
          <Search aria-hidden className="size-4" /> Có thể bạn đang tìm:
        </h2>
        <HelpLink to={addresses.courses}>Khóa học</HelpLink>
        <HelpLink to={addresses.profile}>Hồ sơ</HelpLink>
      </>
    }
  />
)

export const ServerErrorPage = () => (
  <ErrorPage
    accent="red"
    number="500"
    motion="animate-pulse"
    icon={ServerCrash}
    heading="Lỗi máy chủ"
    text="Xin lỗi, đã xảy ra lỗi không mong muốn trên máy chủ. Chúng tôi đang khắc phục sự cố này. Vui lòng thử lại sau ít phút."
    choices={[{ icon: RotateCw, label: 'Thử lại', action: 'reload' }, home]}
    help={
      <HelpBox
        title="Vẫn gặp sự cố?"
        text="Nếu lỗi vẫn tiếp tục, vui lòng liên hệ với chúng tôi"
        link="Liên hệ hỗ trợ"
        to={addresses.contact}
      />
    }
    footnote="Mã lỗi: SERVER_ERROR_500"
  />
)

export const UnauthorizedPage = () => (
  <ErrorPage
    accent="amber"
    number="401"
    motion="animate-bounce"
    icon={Lock}
    heading="Chưa đăng nhập"
    text="Bạn cần đăng nhập để truy cập trang này. Vui lòng đăng nhập với tài khoản của bạn để tiếp tục."
    choices={[{ icon: LogIn, label: 'Đăng nhập', to: addresses.login }, home]}
    help={
      <HelpBox
        title="Chưa có tài khoản?"
        text="Tạo tài khoản miễn phí để truy cập tất cả tính năng"
        link="Đăng ký ngay"
        to={addresses.register}
      />
    }
    footnote="Nếu bạn đã đăng nhập, vui lòng thử làm mới trang"
  />
)

export const ForbiddenPage = () => (
  <ErrorPage
    accent="purple"
    number="403"
    motion="animate-pulse"
    icon={ShieldX}
    heading="Không có quyền truy cập"
    text="Xin lỗi, bạn không có quyền truy cập vào trang này. Vui lòng liên hệ quản trị viên nếu bạn cho rằng đây là lỗi."
    choices={[back, home]}
    help={
      <HelpBox
        title="Cần quyền truy cập?"
        text="Nếu bạn cần truy cập vào trang này, vui lòng liên hệ với quản trị viên"
        link="Liên hệ quản trị viên"
        to={addresses.contact}
      />
    }
    footnote="Trang này yêu cầu quyền quản trị viên"
  />
)
