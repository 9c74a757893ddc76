/** A path below the API base. Its text is made when the request is sent, inside the request's own promise. */
export class ApiPath {
  constructor(private readonly build: () => string) {}

  toString() {
    return this.build()
  }
}

function encodeSegment(value: string | number | ApiPath) {
  if (value instanceof ApiPath) return String(value)
  const text = String(value)
  // Encoding leaves these two as they are, and a URL resolves them to another endpoint.
  if (text === '' || text === '.' || text === '..')
    throw new Error(`Invalid path segment: "${text}"`)
  return encodeURIComponent(text)
}

/**
 * Builds the path of a request: path`/courses/${id}`. Whatever is inserted stays one segment, so that
 * a slug or a word cannot steer the request to another endpoint. A path may begin with another one.
 */
export const path = (texts: TemplateStringsArray, ...values: (string | number | ApiPath)[]) =>
  new ApiPath(() =>
    texts.reduce(
      (built, text, i) => built + encodeSegment(values[i - 1] as string | number) + text,
    ),
  )
