import { blockingRequest, path, post, statusOf } from '@/api/request'
import { recoverBySigningIn } from '@/session/AuthProvider'
import type { AuthResponse } from '@/session/user'

export const requestPasswordReset = (email: string) =>
  post<{ status?: string | null }>(path`/forgot-password`, null, { email }, blockingRequest)

/** Treats every link as valid if the server doesn't have this endpoint. */
export const verifyResetToken = (token: string, email: string) =>
  post<{ valid: boolean }>(
    path`/verify-reset-token`,
    null,
    { token, email },
    blockingRequest,
  ).catch((failure: unknown) => {
    if (statusOf(failure) === 404) return { valid: true }
    throw failure
  })

/** The response may contain a token that signs the user in. */
export const resetPassword = (body: {
  token: string
  email: string
  password: string
  password_confirmation: string
}) =>
  post<Partial<AuthResponse>>(path`/reset-password`, null, body, blockingRequest).catch(
    recoverBySigningIn(body.email, body.password),
  )
