const silence = 2000

/** Resolves when nothing has arrived for a while. On a slow network, what comes sooner costs the page seconds. */
export const quietNetwork = () =>
  new Promise<void>((resolve) => {
    const end = () => {
      arrivals.disconnect()
      resolve()
    }
    let timer = setTimeout(end, silence)
    const arrivals = new PerformanceObserver(() => {
      clearTimeout(timer)
      timer = setTimeout(end, silence)
    })
    arrivals.observe({ type: 'resource' })
  })
