import { ApiFailure } from '@/api/client'
import { path, post } from '@/api/request'
import { IdentityFailure, loadIdentity } from '@/platform/identity'
import { reloadForMissingCode } from './page'
import type { AuthResponse } from './user'

const wrongConfiguration = 'Hiện chưa thể đăng nhập bằng Google. Vui lòng dùng cách khác.'

const texts = {
  login: { closed: 'Đăng nhập bị hủy bởi người dùng', failed: 'Đăng nhập bằng Google thất bại: ' },
  register: { closed: 'Đăng ký bị hủy bởi người dùng', failed: 'Đăng ký bằng Google thất bại: ' },
}

/**
 * Some failures of the identity service contain the account's tokens. Remove them, because failures
 * are logged.
 */
function withoutTokens(failure: unknown) {
  if (failure instanceof ApiFailure) return failure
  const { code = '', message } = failure as Partial<IdentityFailure>
  return new IdentityFailure(code, message)
}

function messageFor(
  kind: keyof typeof texts,
  { code, message }: { code?: string; message: string },
): string {
  switch (code) {
    case 'auth/popup-closed-by-user':
    case 'USER_CANCELLED': // the same in the phone shell
      return texts[kind].closed
    case 'auth/popup-blocked':
      return 'Popup bị chặn bởi trình duyệt. Vui lòng cho phép popup và thử lại'
    case 'auth/configuration-not-found':
      return wrongConfiguration
    default:
      return texts[kind].failed + message
  }
}

const loadIdentityService = () =>
  loadIdentity().catch(async (failure: unknown) => {
    await reloadForMissingCode(failure)
    throw failure
  })

/** Signs in or registers with Google. The message of a failure can be shown to the user. */
export async function signInWithGoogle(
  kind: keyof typeof texts,
  nativeLanguage: string,
): Promise<AuthResponse> {
  try {
    const idToken = await (await loadIdentityService()).signIn()
    return await post<AuthResponse>(path`/${kind}/google`, null, {
      id_token: idToken,
      native_language: nativeLanguage,
    })
  } catch (error) {
    const failure = withoutTokens(error)
    console.error(`Google ${kind} error:`, failure)
    throw new Error(messageFor(kind, failure), { cause: failure })
  }
}
