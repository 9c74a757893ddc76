/*
 * Shows an audio player for the given path, or a short notice if there is no path. The pinned
 * state and the way to leave it come from usePinnedPanel, which is given the outer div through the
 * panel ref. The same section and audio element are kept in both states and just their classes
 * change, so playback is not restarted by pinning.
 */
import { Badge } from '@/admin/kit/parts'
import { audioProxyUrl } from '@/api/media'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { usePinnedPanel } from './usePinned'

/** Plays the exercise's recording. The panel stays visible while the user scrolls through the subtitles. */
export function AudioPreviewPanel({ path }: { path?: string | null }) {
  // The ref belongs on the outer div, which stays in the page flow. When pinned, the inner section
  // becomes fixed and leaves the flow, so the div takes a set height (h-40) to hold its place;
  // without it the content below would jump up.
  const { panel, isPinned, unpinAndScrollBack } = usePinnedPanel()
  return (
    <div ref={panel} className={`mb-5 ${isPinned ? 'h-40' : ''}`}>
      <section
        className={
          isPinned
            ? 'fixed inset-x-0 top-16 z-10 border-b border-line bg-white p-3 shadow-md md:pl-68'
            : 'rounded-xl border border-line p-4'
        }
      >
        <div className={isPinned ? 'mx-auto max-w-3xl' : ''}>
          <div className="mb-2 flex min-h-8 items-center gap-3">
            <h2 className="font-semibold">Xem Trước Âm Thanh</h2>
            {isPinned && (
              <>
                <Badge tone="blue">Đã ghim</Badge>
                <Button
                  look="quiet"
                  className="ml-auto !min-h-8 !py-0 text-sm"
                  title="Bỏ ghim audio player"
                  onClick={unpinAndScrollBack}
                >
                  ✕ Bỏ ghim
                </Button>
              </>
            )}
          </div>
          {path ? (
            <>
              {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the subtitles are listed below */}
              <audio
                controls
                preload="metadata"
                src={audioProxyUrl(path)}
                className="h-10 w-full"
                onError={() => toast.error('Không thể phát audio. Vui lòng thử lại sau.')}
              />
              <p className="mt-1 truncate text-sm text-slate-600">File: {path.split('/').at(-1)}</p>
            </>
          ) : (
            <p className="text-slate-600">Không có file âm thanh</p>
          )}
        </div>
      </section>
    </div>
  )
}
