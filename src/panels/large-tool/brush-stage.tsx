import { type CSSProperties, type PointerEvent, type ReactNode, useEffect, useRef } from "react";
import type { Point } from "../../design/records/index.ts";

interface BrushStageProps {
  readonly label: string;
  /** Width by height of the picture */
  readonly ratio: number;
  /** The brush's diameter, for a picture that is 1 wide; none where nothing is painted */
  readonly size?: number;
  /** Colour behind see-through parts */
  readonly ground?: string;
  /** Places count 0..1 from the picture's corner, and go on beyond its edges. */
  readonly onStart: (at: Point, event: PointerEvent) => void;
  readonly onMove: (at: Point) => void;
  readonly onEnd: () => void;
  /** What lies over one another to make the picture */
  readonly children: ReactNode;
}

/** A picture that is worked on by hand, as large as there is room; a ring stands in for the pointer that paints. */
export function BrushStage(props: BrushStageProps) {
  const { label, ratio, size, ground, onStart, onMove, onEnd, children } = props;
  const ring = useRef<HTMLSpanElement>(null);
  const held = useRef(false);
  const placeOf = ({ currentTarget, clientX, clientY }: PointerEvent): Point => {
    const box = currentTarget.getBoundingClientRect();
    return { x: (clientX - box.left) / box.width, y: (clientY - box.top) / box.height };
  };
  const end = () => {
    if (!held.current) return;
    held.current = false;
    onEnd();
  };
  return (
    <figure
      className="vm3-brush-stage"
      aria-label={label}
      style={{ "--ratio": ratio, "--size": `${100 * (size ?? 0)}%`, background: ground } as CSSProperties}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.currentTarget.setPointerCapture(event.pointerId);
        held.current = true;
        onStart(placeOf(event), event);
      }}
      onPointerMove={(event) => {
        const at = placeOf(event);
        ring.current?.style.setProperty("left", `${100 * at.x}%`);
        ring.current?.style.setProperty("top", `${100 * at.y}%`);
        if (held.current) onMove(at);
      }}
      onPointerUp={end}
      onPointerCancel={end}
      onLostPointerCapture={end}
    >
      {children}
      {size !== undefined && <span ref={ring} className="ring" />}
    </figure>
  );
}

/** A canvas that somebody else draws on, over the ones before it */
export function Sheet({ canvas, faint }: { readonly canvas: HTMLCanvasElement; readonly faint?: boolean }) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => place.current!.replaceChildren(canvas), [canvas]);
  return <div ref={place} className={faint ? "faint" : undefined} />;
}
