import { useEffect, useMemo, useState } from "react";
import { once } from "../../base/once.ts";
import type { StudioPhoto } from "./studio-photo.ts";
import { previewPixels, type Tones, tonesOf } from "./tones.ts";

/** Milliseconds without a change */
const rest = 120;

/** The tones of the photo as it is edited */
export function PhotoHistogram({ picture, adjustments, filters, width }: Omit<StudioPhoto, "activeLocal">) {
  const [tones, setTones] = useState<Tones | null>(null);
  const preview = useMemo(() => picture && once(() => previewPixels(picture)), [picture]);
  useEffect(() => {
    if (!preview) return;
    const count = () =>
      setTones(
        tonesOf(preview(), { ...(adjustments && { adjustments }), ...(filters && { filters }) }, width),
      );
    const timer = setTimeout(count, rest);
    return () => clearTimeout(timer);
  }, [preview, adjustments, filters, width]);
  return <Histogram tones={tones} />;
}

const channels = ["l", "r", "g", "b"] as const;

/** Height of the drawing and of its highest column */
const [high, highest] = [64, 62];

export function Histogram({ tones }: { readonly tones: Tones | null }) {
  // Tones that were cut off stand in the outermost bins and would flatten all the rest.
  const most = tones
    ? Math.max(1, ...channels.flatMap((channel) => [...tones[channel].subarray(2, 254)]))
    : 1;
  const area = (counts: Uint32Array) => {
    const line = [...counts].map(
      (count, tone) =>
        `${((tone / 255) * 256).toFixed(1)} ${(high - Math.min(1, count / most) * highest).toFixed(1)}`,
    );
    return `M0 ${high}L${line.join("L")}L256 ${high}Z`;
  };
  return (
    <svg
      className="vm3-histogram"
      viewBox={`0 0 256 ${high}`}
      preserveAspectRatio="none"
      role="img"
      aria-label="Histogram"
    >
      {tones &&
        channels.map((channel) => <path key={channel} className={channel} d={area(tones[channel])} />)}
    </svg>
  );
}
