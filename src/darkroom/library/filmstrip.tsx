/*
 * Draws a strip of thumbnails that scrolls sideways and keeps the current photo in the middle. The
 * left edges of all frames are summed up beforehand, so the strip has its full width although only
 * frames near the visible part are rendered. Scrolling moves that rendered range in coarse steps.
 * When the current photo changes, the strip scrolls to it, and keyboard focus follows if it was
 * already inside.
 */
import { type CSSProperties, memo, useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { clamp } from "../../base/maths.ts";
import { watchView } from "../../kit/index.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { Shot } from "../parts/shot.tsx";
import { StarText } from "../parts/stars.tsx";
import { shownSize } from "../photos/previews.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./filmstrip.css";

/** Pixels */
const high = 52;
const gap = 8;
const widest = 3 * high;
const narrowest = high / 2;
/** Beside the window on either side */
const spare = 600;

/**
 * A frame is as wide as the photo at 52 pixels of height, within 26 to 156: a 3:2 photo gets 78,
 * while a 4:1 panorama would need 208 and is held at 156.
 */
const widthOf = (photo: PhotoRecord): number => {
  const { w, h } = shownSize(photo);
  return Math.round(clamp((high * w) / h, narrowest, widest));
};

/** All photos that the filter lets through, along the bottom; only those in sight exist. */
export function Filmstrip() {
  const library = useLibrary();
  const photos = useLibraryState((state) => library.visible(state));
  const selection = useLibraryState((state) => state.selection);
  const current = useLibraryState((state) => library.active(state)?.id);
  const selected = useMemo(() => new Set(selection), [selection]);
  const lefts = useMemo(() => {
    // One entry more than there are photos: entry i is the left edge of photo i, and the last is
    // the width of the whole strip. Two frames of 78 pixels give 0, 86, 172. Thus lefts[index + 1]
    // exists for each photo.
    const sums = [0];
    for (const photo of photos) sums.push(sums.at(-1)! + widthOf(photo) + gap);
    return sums;
  }, [photos]);
  const frame = useRef<HTMLElement>(null);
  // A guess that lasts until the layout effect has measured the strip.
  const [view, setView] = useState({ from: 0, to: 3000 });

  useLayoutEffect(() => {
    const element = frame.current!;
    const look = () => {
      // Rounded down to steps of 600, so that the range changes once per step and not with each
      // scroll event. At scrollLeft 1450 in a strip 1200 wide it runs from 600 to 3600, which
      // leaves at least 600 pixels on either side of what is visible.
      const from = element.scrollLeft - (element.scrollLeft % spare) - spare;
      const to = from + element.clientWidth + 3 * spare;
      // Giving back the old object lets React skip the render.
      setView((old) => (old.from === from && old.to === to ? old : { from, to }));
    };
    return watchView(element, look);
  }, []);

  // The current photo may be hidden by the filter; then centre is null and the strip stays where
  // it is.
  const at = photos.findIndex(({ id }) => id === current);
  const centre = at < 0 ? null : (lefts[at] + lefts[at + 1]) / 2;
  useEffect(() => {
    const element = frame.current!;
    if (centre !== null) element.scrollTo({ left: centre - element.clientWidth / 2, behavior: "smooth" });
  }, [centre]);
  // Whoever goes through the photos by keys from here stays on the one that shows.
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each photo
  useEffect(() => {
    const { activeElement } = document;
    // Focus moves only if it already lies in the strip, so it is never taken from a text field
    // elsewhere. Preventing the scroll leaves the movement to the smooth scrolling above.
    if (activeElement && frame.current!.contains(activeElement))
      frame.current!.querySelector<HTMLElement>("[aria-current=true]")?.focus({ preventScroll: true });
  }, [current]);

  return (
    <nav
      ref={frame}
      className="filmstrip"
      aria-label="Filmstrip"
      data-arrows="own"
      onWheel={({ currentTarget, deltaY }) => currentTarget.scrollBy(deltaY, 0)}
    >
      <div style={{ width: lefts.at(-1) }}>
        {photos.map(
          (photo, index) =>
            lefts[index + 1] > view.from &&
            lefts[index] < view.to && (
              <Frame
                key={photo.id}
                photo={photo}
                left={lefts[index]}
                width={lefts[index + 1] - lefts[index] - gap}
                selected={selected.has(photo.id)}
                current={photo.id === current}
              />
            ),
        )}
      </div>
    </nav>
  );
}

interface FrameProps {
  readonly photo: PhotoRecord;
  readonly left: number;
  readonly width: number;
  readonly selected: boolean;
  readonly current: boolean;
}

/**
 * Takes plain values besides the photo, so that memo can skip the frames for which nothing has
 * changed.
 */
const Frame = memo(function Frame({ photo, left, width, selected, current }: FrameProps) {
  const library = useLibrary();
  const { id, name, rating, flag } = photo;
  const marks = [selected && "selected", current && "active", flag === "reject" && "rejected"];
  return (
    <button
      type="button"
      className={marks.filter(Boolean).join(" ")}
      style={{ left, width } as CSSProperties}
      title={name}
      aria-label={name}
      aria-current={current}
      onClick={({ shiftKey, ctrlKey, metaKey }) => {
        const plain = !shiftKey && !ctrlKey && !metaKey;
        // Has to be read before select, which may change what is being compared. A plain click
        // opens the loupe, but during a comparison it only selects.
        const comparing = library.compared().length > 1;
        library.select(id, { range: shiftKey, beside: ctrlKey || metaKey });
        if (plain && !comparing) library.openLoupe(id);
      }}
    >
      <span className="place">
        <Shot photo={photo} />
      </span>
      <StarText rating={rating} />
    </button>
  );
});
