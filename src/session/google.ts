import { ApiFailure } from '@/api/client'
import { path, post } from '@/api/request'
import { IdentityFailure, loadSignInService } from '@/platform/identity'
import { tryReloadForMissingChunk } from './page'
import type { AuthResponse } from './user'

const wrongConfiguration =
  'Cấu hình của dịch vụ đăng nhập đám mây không đúng. Vui lòng kiểm tra lại cấu hình.'

const errorTexts = {
  login: {
    cancelled: 'Đăng nhập bị hủy bởi người dùng',
    failed: 'Đăng nhập bằng Google thất bại: ',
  },
  register: {
    cancelled: 'Đăng ký bị hủy bởi người dùng',
    failed: 'Đăng ký bằng Google thất bại: ',
  },
}

/** Removes the account's tokens from an identity failure, because failures are logged. */
function withoutTokens(failure: unknown) {
  if (failure instanceof ApiFailure) return failure
  const { code = '', message } = failure as Partial<IdentityFailure>
  return new IdentityFailure(code, message)
}

function getErrorText(
  action: keyof typeof errorTexts,
  { code, message }: { code?: string; message: string },
): string {
  switch (code) {
    case 'auth/popup-closed-by-user':
    case 'USER_CANCELLED': // the same in the phone shell
      return errorTexts[action].cancelled
    case 'auth/popup-blocked':
      return 'Popup bị chặn bởi trình duyệt. Vui lòng cho phép popup và thử lại. Nếu đang xem trang này trong một ứng dụng nhắn tin, hãy mở bằng trình duyệt của máy'
    case 'auth/configuration-not-found':
      return wrongConfiguration
    default:
      return errorTexts[action].failed + message
  }
}

const loadSignInServiceOrReload = () =>
  loadSignInService().catch(async (failure: unknown) => {
    await tryReloadForMissingChunk(failure)
    throw failure
  })

/** Signs in or registers with Google. The message of a failure can be shown to the user. */
export async function signInWithGoogle(
  action: 'login' | 'register',
  nativeLanguage: string,
): Promise<AuthResponse> {
  try {
    const idToken = await (await loadSignInServiceOrReload()).signIn()
    return await post<AuthResponse>(path`/${action}/google`, null, {
      id_token: idToken,
      native_language: nativeLanguage,
    })
  } catch (error) {
    const failure = withoutTokens(error)
    console.error(`Google ${action} error:`, failure)
    throw new Error(getErrorText(action, failure), { cause: failure })
  }
}
