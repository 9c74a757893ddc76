import type { Plugin } from 'vite'

/** Runs in the host page. Nothing of it holds up the first paint or the load event. */
function analyticsBoot(id: string) {
  return `
    window.dataLayer = window.dataLayer || []
    function gtag() { dataLayer.push(arguments) }
    gtag('js', new Date())
    // The reset link carries its secrets in the query.
    gtag('config', ${JSON.stringify(id)}, {
      page_location: /^\\/reset-password/i.test(location.pathname) ? location.origin + location.pathname : location.href,
    })`
}

const loadAfterwards = (sources: string[]) => `
    addEventListener('load', () => {
      for (const src of ${JSON.stringify(sources)}) {
        document.head.append(Object.assign(document.createElement('script'), { src, async: true }))
      }
    })`

/** Puts analytics, advertising and a web font into the host page, each only when its setting is there. */
export function thirdParties(env: Record<string, string | undefined>): Plugin {
  const { VITE_ANALYTICS_ID: analytics, VITE_FONT_URL: font } = env
  const scripts = [env.VITE_ADS_URL, env.VITE_ANALYTICS_URL].flatMap((url) => url || [])
  const tags = [
    ...(font
      ? [
          `<link rel="preconnect" href="${new URL(font).origin}" crossorigin />`,
          `<link rel="stylesheet" href="${font}" crossorigin media="print" onload="this.media = 'all'" />`,
        ]
      : []),
    ...(scripts.length
      ? [
          `<script>${loadAfterwards(scripts)}${analytics ? analyticsBoot(analytics) : ''}\n</script>`,
        ]
      : []),
  ]
  return {
    name: 'third-parties',
    transformIndexHtml: (html) => html.replace('<!-- third parties -->', tags.join('\n    ')),
  }
}
