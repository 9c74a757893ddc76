/** Puts a phonetic transcription between slashes. */
export function formatIpa(ipa: string | null | undefined): string {
  const text = ipa?.trim() ?? ''
  return !text || (text.startsWith('/') && text.endsWith('/')) ? text : `/${text}/`
}
