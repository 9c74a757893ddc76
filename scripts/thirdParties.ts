import type { Plugin } from 'vite'

/** Loads scripts after the page, so that they delay neither the first paint nor the load event. */
const loadScriptsAfterPage = (scriptUrls: string[]) => `
      addEventListener('load', () => {
        for (const src of ${JSON.stringify(scriptUrls)}) {
          document.head.append(Object.assign(document.createElement('script'), { src, async: true }))
        }
      })`

const startAnalytics = (id: string) => `
      window.dataLayer = window.dataLayer || []
      window.gtag = function () { dataLayer.push(arguments) }
      gtag('js', new Date())
      gtag('config', ${JSON.stringify(id)}, { page_location: location.href })`

/**
 * Creates the tag that loads third-party scripts. The scripts aren't loaded on the page for
 * resetting a password, because its address contains a secret, or on admin pages, because they show
 * keys.
 */
const createScriptTag = (scriptUrls: string[], analyticsId?: string) => `<script>
    if (!/^\\/(reset-password|admin)(\\/|$)/i.test(location.pathname)) {${loadScriptsAfterPage(scriptUrls)}${analyticsId ? startAnalytics(analyticsId) : ''}
    }
    </script>`

/**
 * Adds analytics, advertising and a web font to the host page, each only if its environment
 * variable is set.
 */
export function thirdParties(env: Record<string, string | undefined>) {
  const { VITE_ANALYTICS_ID: analyticsId, VITE_FONT_URL: fontUrl } = env
  const scriptUrls = [env.VITE_ADS_URL, env.VITE_ANALYTICS_URL].flatMap((url) => url || [])
  const tags = [
    ...(fontUrl
      ? [
          `<link rel="preconnect" href="${new URL(fontUrl).origin}" crossorigin />`,
          `<link rel="stylesheet" href="${fontUrl}" crossorigin media="print" onload="this.media = 'all'" />`,
        ]
      : []),
    ...(scriptUrls.length ? [createScriptTag(scriptUrls, analyticsId)] : []),
  ]
  return {
    name: 'third-parties',
    transformIndexHtml: (html: string) =>
      html.replace('<!-- third parties -->', () => tags.join('\n    ')),
  } satisfies Plugin
}
