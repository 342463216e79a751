import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { Shot } from "../parts/shot.tsx";
import { shownSize } from "../photos/previews.ts";
import { usePreview } from "../photos/use-pictures.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./loupe.css";

const fitEdge = 1800;
/** Pixels that a press may wander and still be a click */
const still = 3;

/** One photo as large as the room; a click looks at its pixels. */
export function Loupe({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  const closeUp = useLibraryState((state) => state.closeUp);
  const next = useLibraryState((state) => {
    const list = library.visible(state);
    return list[list.findIndex(({ id }) => id === photo.id) + 1];
  });
  /** The next one is made ready once this one is sharp. */
  const [sharp, setSharp] = useState<string | null>(null);
  const shown = next && next.id !== photo.id && sharp === photo.id ? [photo, next] : [photo];
  return (
    <>
      {closeUp ? (
        <CloseUp key={photo.id} photo={photo} />
      ) : (
        <button
          type="button"
          className="loupe"
          aria-label="Check focus"
          onClick={({ currentTarget, clientX, clientY }) => {
            const box = currentTarget
              .querySelector(":scope > :not([hidden]) > .shot")!
              .getBoundingClientRect();
            const x = (clientX - box.left) / box.width;
            const y = (clientY - box.top) / box.height;
            if (x >= 0 && x <= 1 && y >= 0 && y <= 1) library.state.patch({ closeUp: { x, y } });
          }}
        >
          {shown.map((each) => (
            <Sight key={each.id} photo={each} isShown={each === photo} onSharp={setSharp} />
          ))}
        </button>
      )}
      <p className="hint-line">
        {photo.name}
        {photo.edits && " · with edits"} ·{" "}
        {closeUp ? "1:1 — drag to look around, click to fit" : "click to check focus at 1:1"} · ← → next photo
        · D to develop · Esc for the grid
      </p>
    </>
  );
}

interface SightProps {
  readonly photo: PhotoRecord;
  readonly isShown: boolean;
  readonly onSharp: (id: string) => void;
}

function Sight({ photo, isShown, onSharp }: SightProps) {
  const preview = usePreview(photo, fitEdge);
  const { id } = photo;
  useEffect(() => {
    if (preview && isShown) onSharp(id);
  }, [preview, isShown, id, onSharp]);
  return (
    <span hidden={!isShown}>
      <Shot bare photo={photo} preview={preview} />
    </span>
  );
}

/** One pixel of the photo on one pixel of the screen */
function CloseUp({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  const { w, h } = shownSize(photo);
  const preview = usePreview(photo, Math.max(w, h));
  const frame = useRef<HTMLDivElement>(null);
  const press = useRef<{ x: number; y: number; left: number; top: number; way: number } | null>(null);

  useLayoutEffect(() => {
    const element = frame.current!;
    const { x, y } = library.state.get().closeUp ?? { x: 0.5, y: 0.5 };
    element.scrollLeft = x * element.scrollWidth - element.clientWidth / 2;
    element.scrollTop = y * element.scrollHeight - element.clientHeight / 2;
  }, [library]);

  return (
    <div
      ref={frame}
      className="close-up"
      onPointerDown={({ currentTarget, pointerId, clientX: x, clientY: y }) => {
        const { scrollLeft: left, scrollTop: top } = currentTarget;
        currentTarget.setPointerCapture(pointerId);
        press.current = { x, y, left, top, way: 0 };
      }}
      onPointerMove={({ currentTarget, clientX, clientY }) => {
        const from = press.current;
        if (!from) return;
        const [dx, dy] = [clientX - from.x, clientY - from.y];
        from.way = Math.max(from.way, Math.abs(dx) + Math.abs(dy));
        currentTarget.scrollTo(from.left - dx, from.top - dy);
      }}
      onPointerUp={() => {
        if (press.current && press.current.way <= still) library.back();
        press.current = null;
      }}
    >
      <span
        className="pixels"
        style={{ "--wide": w / devicePixelRatio, "--high": h / devicePixelRatio } as CSSProperties}
      >
        <Shot bare photo={photo} preview={preview} />
      </span>
      {!preview && <output>Loading the full-size photo…</output>}
    </div>
  );
}
