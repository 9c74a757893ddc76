import { html } from 'hono/html'
import { users } from './accounts'
import type { Feature } from '../http'

/** Replaces Google's sign-in popup. The email address of the chosen account becomes the identity token. */
export const google: Feature = {
  name: 'google',
  routes({ site }, store) {
    site.get('/local/google', (c) => {
      const accounts = users(store)
        .filter(({ role }) => role !== 'admin')
        .slice(0, 8)
      return c.html(
        html`<!doctype html>
          <html lang="vi">
            <meta name="viewport" content="width=device-width" />
            <title>Chọn tài khoản</title>
            <style>
              body {
                font: 16px system-ui;
                margin: 2rem;
              }
              button,
              input {
                display: block;
                width: 100%;
                box-sizing: border-box;
                margin: 0.5rem 0;
                padding: 0.8rem;
                font: inherit;
                text-align: left;
              }
            </style>
            <h1>Chọn tài khoản</h1>
            <form id="accounts">
              ${accounts.map(
                (user) =>
                  html`<button type="button" value="${user.email}">
                    ${user.name}<br /><small>${user.email}</small>
                  </button>`,
              )}
              <label>Tài khoản khác <input type="email" name="other" required /></label>
              <button>Tiếp tục</button>
            </form>
            <script>
              const choose = (idToken) => {
                window.opener?.postMessage({ idToken }, location.origin)
                window.close()
              }
              accounts.addEventListener('click', ({ target }) => {
                const { value } = target.closest('button') ?? {}
                if (value) choose(value)
              })
              accounts.addEventListener('submit', (event) => {
                event.preventDefault()
                choose(accounts.other.value)
              })
            </script>
          </html>`,
      )
    })
  },
}
