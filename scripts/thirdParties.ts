import type { Plugin } from 'vite'

/** Nothing of it holds up the first paint or the load event. */
const loadScriptsAfterPage = (sources: string[]) => `
      addEventListener('load', () => {
        for (const src of ${JSON.stringify(sources)}) {
          document.head.append(Object.assign(document.createElement('script'), { src, async: true }))
        }
      })`

const startAnalytics = (id: string) => `
      window.dataLayer = window.dataLayer || []
      window.gtag = function () { dataLayer.push(arguments) }
      gtag('js', new Date())
      gtag('config', ${JSON.stringify(id)}, { page_location: location.href })`

/** The reset link holds a secret, and administrators' pages show keys: scripts from outside don't load there. */
const createScriptTag = (sources: string[], analytics?: string) => `<script>
    if (!/^\\/(reset-password|admin)(\\/|$)/i.test(location.pathname)) {${loadScriptsAfterPage(sources)}${analytics ? startAnalytics(analytics) : ''}
    }
    </script>`

/** Puts analytics, advertising and a web font into the host page, each only when its setting is there. */
export function thirdParties(env: Record<string, string | undefined>) {
  const { VITE_ANALYTICS_ID: analytics, VITE_FONT_URL: font } = env
  const scripts = [env.VITE_ADS_URL, env.VITE_ANALYTICS_URL].flatMap((url) => url || [])
  const tags = [
    ...(font
      ? [
          `<link rel="preconnect" href="${new URL(font).origin}" crossorigin />`,
          `<link rel="stylesheet" href="${font}" crossorigin media="print" onload="this.media = 'all'" />`,
        ]
      : []),
    ...(scripts.length ? [createScriptTag(scripts, analytics)] : []),
  ]
  return {
    name: 'third-parties',
    transformIndexHtml: (html: string) =>
      html.replace('<!-- third parties -->', () => tags.join('\n    ')),
  } satisfies Plugin
}
