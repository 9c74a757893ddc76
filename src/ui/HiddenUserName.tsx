/** Tells password managers which account the password in a form belongs to. */
export const HiddenUserName = ({ email }: { email: string }) => (
  <input type="email" autoComplete="username" value={email} readOnly hidden />
)
