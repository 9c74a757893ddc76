export const Flag = ({ code }: { code: string }) => (
  <img
    src={`/images/flags/${code}.svg`}
    alt=""
    // Browsers make a document of each SVG picture: the page comes first.
    loading="lazy"
    className="h-4 w-6 shrink-0 rounded-xs ring-1 ring-slate-200"
  />
)
