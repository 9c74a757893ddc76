export const Flag = ({ code }: { code: string }) => (
  <img
    src={`/images/flags/${code}.svg`}
    alt=""
    // Load flags only when they become visible: browsers parse each SVG file like a document, which
    // would delay the page.
    loading="lazy"
    className="h-4 w-6 shrink-0 rounded-xs ring-1 ring-slate-200"
  />
)
