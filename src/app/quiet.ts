const quietTime = 2000

/**
 * Resolves when the browser has downloaded nothing for two seconds. On a slow network, earlier
 * downloads would delay the page.
 */
export const waitForQuietNetwork = () =>
  new Promise<void>((resolve) => {
    const finish = () => {
      observer.disconnect()
      resolve()
    }
    let timer = setTimeout(finish, quietTime)
    const observer = new PerformanceObserver(() => {
      clearTimeout(timer)
      timer = setTimeout(finish, quietTime)
    })
    observer.observe({ type: 'resource' })
  })
