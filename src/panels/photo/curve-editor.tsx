import { type KeyboardEvent, type PointerEvent, useRef } from "react";
import { clamp } from "../../base/maths.ts";
import type { Curves, Point } from "../../design/records/index.ts";
import type { GestureCalls } from "../../kit/index.ts";
import { curveTable } from "../../render/photo/curve-table.ts";
import "./photo.css";

interface CurveEditorProps extends GestureCalls {
  /** Fewer than two change nothing */
  readonly points: readonly Point[] | undefined;
  readonly channel: keyof Curves;
  readonly onChange: (points: readonly Point[]) => void;
}

const untouched: readonly Point[] = [
  { x: 0, y: 0 },
  { x: 255, y: 255 },
];

const colours: Readonly<Record<keyof Curves, string>> = {
  rgb: "currentColor",
  r: "#e05a5a",
  g: "#4caf6a",
  b: "#4a7fe0",
};

/** Around the square, so that points at its edges can be grabbed well */
const margin = 4;
const side = 255 + 2 * margin;

const quarters = [64, 128, 192];
/** Milliseconds in which the second press of a double-click can follow */
const doubleClick = 600;

/** How bright each tone comes out: dark ones at the left, light ones at the right. */
export function CurveEditor({ points, channel, onChange, onStart, onEnd }: CurveEditorProps) {
  const shown = points && points.length > 1 ? points : untouched;
  const born = useRef({ index: -1, time: 0 });

  const press = (event: PointerEvent<SVGSVGElement>) => {
    if (event.button) return;
    const surface = event.currentTarget;
    const at = placeOn(surface, event);
    const grabbed = indexOf(event.target);
    const index = grabbed ?? shown.length;
    const others = grabbed === null ? [...shown, at] : shown;
    const move = (next: globalThis.PointerEvent) => onChange(others.with(index, placeOn(surface, next)));
    surface.setPointerCapture(event.pointerId);
    onStart?.();
    if (grabbed === null) {
      born.current = { index, time: event.timeStamp };
      onChange(others);
    }
    surface.addEventListener("pointermove", move);
    surface.addEventListener(
      "lostpointercapture",
      () => {
        surface.removeEventListener("pointermove", move);
        onEnd?.();
      },
      { once: true },
    );
  };

  const remove = (index: number | null) => {
    if (index !== null && shown.length > 2) onChange(shown.toSpliced(index, 1));
  };
  const type = (event: KeyboardEvent, index: number) => {
    const { x, y } = shown[index];
    const step = event.shiftKey ? 10 : 1;
    const moved = {
      ArrowLeft: { x: x - step, y },
      ArrowRight: { x: x + step, y },
      ArrowUp: { x, y: y + step },
      ArrowDown: { x, y: y - step },
    }[event.key];
    if (moved) onChange(shown.with(index, { x: clamp(moved.x, 0, 255), y: clamp(moved.y, 0, 255) }));
    else if (event.key === "Delete" || event.key === "Backspace") remove(index);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };

  return (
    <svg
      className="vm3-curves"
      viewBox={`${-margin} ${-margin} ${side} ${side}`}
      role="group"
      aria-label="Curve"
      onPointerDown={press}
      onDoubleClick={(event) => {
        const index = indexOf(document.elementFromPoint(event.clientX, event.clientY));
        // The first press of the two may just have made the point.
        if (index !== born.current.index || event.timeStamp - born.current.time > doubleClick) remove(index);
      }}
    >
      <rect width={255} height={255} />
      <path className="grid" d={quarters.map((place) => `M${place} 0V255M0 ${place}H255`).join("")} />
      <path className="grid" d="M0 255L255 0" />
      <path className="curve" d={curvePath(shown)} stroke={colours[channel]} />
      {shown.map(({ x, y }, index) => (
        <circle
          key={index}
          data-point={index}
          role="slider"
          tabIndex={0}
          aria-label={`Point ${index + 1}`}
          aria-valuenow={Math.round(y)}
          aria-valuetext={`${Math.round(x)} becomes ${Math.round(y)}`}
          cx={x}
          cy={255 - y}
          r={6}
          onKeyDown={(event) => type(event, index)}
        />
      ))}
    </svg>
  );
}

/** The very tones that the photo gets; without a change the plain diagonal */
function curvePath(points: readonly Point[]): string {
  const table = curveTable(points);
  if (!table) return "M0 255L255 0";
  return `M${[...table].map((y, x) => `${x} ${255 - y}`).join("L")}`;
}

function indexOf(target: EventTarget | null): number | null {
  const index = target instanceof SVGElement ? target.dataset["point"] : undefined;
  return index === undefined ? null : Number(index);
}

function placeOn(surface: Element, { clientX, clientY }: { clientX: number; clientY: number }): Point {
  const { left, top, width, height } = surface.getBoundingClientRect();
  return {
    x: clamp(((clientX - left) / width) * side - margin, 0, 255),
    y: clamp(255 + margin - ((clientY - top) / height) * side, 0, 255),
  };
}
