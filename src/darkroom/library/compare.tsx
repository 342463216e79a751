/*
 * Shows several photos side by side, as large as the room allows. A ResizeObserver measures the
 * view, arrange turns that size and the photos' proportions into a number of columns and a row
 * height, and these reach the grid as styles. Each photo then gets the row height less its caption
 * line. Clicks go straight to the library, whose active photo comes back as the marked lead.
 */
import { type CSSProperties, useLayoutEffect, useRef, useState } from "react";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { Flags } from "../parts/flags.tsx";
import { LabelDot } from "../parts/labels.tsx";
import { Shot } from "../parts/shot.tsx";
import { Stars } from "../parts/stars.tsx";
import { shownSize } from "../photos/previews.ts";
import { usePreview } from "../photos/use-pictures.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./compare.css";

const longEdge = 1600;

type Size = ReturnType<typeof shownSize>;

/** Pixels of the line under a photo, and between two photos */
const caption = 32;
const gap = 20;

/** In as many columns as show most of the photos, and in rows no higher than these need */
function arrange(photos: readonly PhotoRecord[], { w, h }: Size): { columns: number; row: number } {
  const aspects = photos.map(shownSize).map((size) => size.w / size.h);
  // Tries each number of columns from one to the number of photos. Two 3:2 photos in 900 × 600 get
  // 268 pixels of height each in one column, but about 293 in two columns, so two win with a row
  // of about 325.
  const ways = photos.map((_, index) => {
    const columns = index + 1;
    // With index + 1 columns there are exactly index gaps between them.
    const wide = (w - gap * index) / columns;
    const high = h / Math.ceil(photos.length / columns) - caption;
    // A photo is bound by its row or by its column, whichever is tighter. In a very low view the
    // height left after the caption turns negative, hence the floor of zero.
    const heights = aspects.map((aspect) => Math.max(0, Math.min(high, wide / aspect)));
    // Height times height times aspect is height times width, the surface that the photo covers.
    const area = heights.reduce((sum, height, at) => sum + height * height * aspects[at], 0);
    return { columns, row: Math.max(...heights) + caption, area };
  });
  // On a tie the smaller number of columns stays. There must be at least one photo, as reduce
  // without a starting value throws on an empty list.
  return ways.reduce((best, way) => (way.area > best.area ? way : best));
}

export function Compare({ photos }: { readonly photos: readonly PhotoRecord[] }) {
  const library = useLibrary();
  const lead = useLibraryState((state) => library.active(state)?.id);
  const view = useRef<HTMLDivElement>(null);
  // A stand-by size for the first render, until the observer reports the real one.
  const [room, setRoom] = useState<Size>({ w: 900, h: 600 });
  useLayoutEffect(() => {
    const watch = new ResizeObserver(([{ contentRect }]) =>
      setRoom({ w: contentRect.width, h: contentRect.height }),
    );
    watch.observe(view.current!);
    return () => watch.disconnect();
  }, []);
  const { columns, row } = arrange(photos, room);
  return (
    <>
      <div
        ref={view}
        className="compare-view"
        style={{ "--columns": columns, gridAutoRows: row } as CSSProperties}
      >
        {photos.map((photo) => (
          <Compared key={photo.id} photo={photo} high={row - caption} isLead={photo.id === lead} />
        ))}
      </div>
      <p className="hint-line">
        Compare · click to make one the lead · double-click to look closer · Esc to go back
      </p>
    </>
  );
}

interface ComparedProps {
  readonly photo: PhotoRecord;
  /** Pixels that it may take */
  readonly high: number;
  readonly isLead: boolean;
}

/**
 * Stars and flags set here go to this one photo and not to the whole selection. A double-click
 * also sends its two single clicks first, so the photo becomes the lead before the loupe opens.
 */
function Compared({ photo, high, isLead }: ComparedProps) {
  const library = useLibrary();
  const preview = usePreview(photo, longEdge);
  const { id, name, flag, label } = photo;
  const { w, h } = shownSize(photo);
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the Darkroom's own keys do the same
    <figure
      aria-label={name}
      className={`${isLead ? "lead" : ""} ${flag === "reject" ? "rejected" : ""}`}
      style={{ "--wide": (high * w) / h } as CSSProperties}
      onClick={() => library.lead(id)}
      onDoubleClick={() => library.openLoupe(id)}
    >
      <span className="place">
        <Shot bare photo={photo} preview={preview} />
      </span>
      <figcaption>
        <Stars photo={photo} />
        <Flags flag={flag} onFlag={(next) => void library.change([photo], { flag: next })} />
        <span className="vm3-grow" />
        <LabelDot label={label} />
        <span className="name">{name}</span>
      </figcaption>
    </figure>
  );
}
