/**
 * A path below the API's address. The text is built when the request is sent, so that an invalid
 * segment rejects the request's promise.
 */
export class ApiPath {
  constructor(private readonly build: () => string) {}

  toString() {
    return this.build()
  }
}

function encodeSegment(value: string | number | ApiPath) {
  if (value instanceof ApiPath) return String(value)
  const text = String(value)
  // `encodeURIComponent` doesn't change "." and "..", which would lead to another endpoint.
  if (text === '' || text === '.' || text === '..')
    throw new Error(`Invalid path segment: "${text}"`)
  return encodeURIComponent(text)
}

/**
 * Builds the path of a request: path`/courses/${id}`. Each inserted value is encoded as one
 * segment, so that no value can lead to another endpoint. A path can begin with another path.
 */
export const path = (texts: TemplateStringsArray, ...values: (string | number | ApiPath)[]) =>
  new ApiPath(() =>
    texts.reduce(
      (built, text, i) => built + encodeSegment(values[i - 1] as string | number) + text,
    ),
  )
