export const Flag = ({ code }: { code: string }) => (
  <img
    src={`/images/flags/${code}.svg`}
    alt=""
    // Browsers parse each SVG file like a document, so the flags must not delay the page.
    loading="lazy"
    className="h-4 w-6 shrink-0 rounded-xs ring-1 ring-slate-200"
  />
)
