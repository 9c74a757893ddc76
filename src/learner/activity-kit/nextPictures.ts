import { useEffect } from 'react'

const waitForPicture = (picture: HTMLImageElement) =>
  new Promise<unknown>((done) => {
    if (picture.complete) done(picture)
    for (const event of ['load', 'error']) picture.addEventListener(event, done, { once: true })
  })

/**
 * Downloads the pictures of the next card or question. The download starts when the visible pictures are there, because
 * it would slow them down on mobile data.
 */
export function useNextPictures(urls: (string | null | undefined)[]) {
  const urlLines = urls.filter(Boolean).join('\n')
  useEffect(() => {
    if (!urlLines) return
    let isNext = true
    const visiblePictures = Array.from(document.querySelectorAll('img'), waitForPicture)
    void Promise.all(visiblePictures).then(() => {
      if (isNext) for (const url of urlLines.split('\n')) new Image().src = url
    })
    return () => void (isNext = false)
  }, [urlLines])
}
