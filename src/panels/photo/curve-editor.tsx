/*
 * Draws a tone curve over a dashed diagonal and lets its points be added, moved, nudged and
 * removed. Plot deals with the pointer and keys and reports places in tones; the callbacks here
 * turn them into a new list of points for the owner. A point is known by its index, so the list is
 * never sorted here, and a drag can pass other points without losing its own.
 */
import { useMemo, useRef } from "react";
import { clamp } from "../../base/maths.ts";
import type { Curves, Point } from "../../design/records/index.ts";
import { type GestureCalls, Plot, type PlotCurve, type PlotPlace } from "../../kit/index.ts";
import { curveTable } from "../../render/photo/curve-table.ts";
import "./photo.css";

interface CurveEditorProps extends GestureCalls {
  /** Fewer than two change nothing */
  readonly points: readonly Point[] | undefined;
  readonly channel: keyof Curves;
  readonly onChange: (points: readonly Point[]) => void;
}

/**
 * A constant outside the component, so that an undrawn curve gives the same list at each render
 * and the memo below holds.
 */
const untouched: readonly Point[] = [
  { x: 0, y: 0 },
  { x: 255, y: 255 },
];

const colours: Readonly<Record<keyof Curves, string>> = {
  rgb: "var(--text-strong)",
  r: "#e05a5a",
  g: "#4caf6a",
  b: "#4a7fe0",
};

const tones = [0, 255] as const;
const diagonal: PlotCurve = { id: "before", at: (tone) => tone, look: "dashed" };
/** Milliseconds in which the second press of a double-click can follow */
const doubleClick = 600;

/**
 * Clamps both directions, so points pulled off the plot stay on its edge.
 */
const inside = ({ x, y }: PlotPlace): Point => ({ x: clamp(x, 0, 255), y: clamp(y, 0, 255) });

/** How bright each tone comes out: dark ones at the left, light ones at the right. */
export function CurveEditor({ points, channel, onChange, ...gesture }: CurveEditorProps) {
  const shown = points && points.length > 1 ? points : untouched;
  // Index and time of the point made last, with -1 for none yet.
  const born = useRef({ index: -1, time: 0 });
  const curve = useMemo((): PlotCurve => {
    // The very tones that the photo gets; without a change the plain diagonal
    const table = curveTable(shown);
    return {
      id: "curve",
      // The table has whole tones only, so a tone between two takes the nearer entry.
      at: (tone) => (table ? table[Math.round(tone)]! : tone),
      colour: colours[channel],
    };
  }, [shown, channel]);
  // Does nothing at two points, which keeps a removal from leaving fewer than a curve needs.
  const remove = (index: number) => shown.length > 2 && onChange(shown.toSpliced(index, 1));

  return (
    <div className="vm3-curves">
      <Plot
        label="Curve"
        x={tones}
        y={tones}
        curves={[diagonal, curve]}
        points={shown.map(({ x, y }, index) => ({
          id: String(index),
          x,
          y,
          label: `Point ${index + 1}: ${Math.round(x)} becomes ${Math.round(y)}`,
        }))}
        {...gesture}
        onPress={(at, grabbed, event) => {
          // A press on free ground makes a point, whose index is the old length because it is
          // appended.
          const index = grabbed === undefined ? shown.length : Number(grabbed);
          const all = grabbed === undefined ? [...shown, inside(at)] : shown;
          if (grabbed === undefined) {
            born.current = { index, time: event.timeStamp };
            onChange(all);
          }
          return {
            // Each move starts from the list as it was at the press, with one point replaced, so
            // steps don't add up.
            move: (to) => onChange(all.with(index, inside(to))),
            // Goes back to the list from before the press, which also takes away a point that the
            // press had made.
            back: () => onChange(shown),
          };
        }}
        onDoubleClick={(_, point, time) => {
          // The first press of the two may just have made the point.
          const isNew = Number(point) === born.current.index && time - born.current.time <= doubleClick;
          // With a point made at 1000 ms, a double-click at 1300 ms leaves it standing; at 1700 ms
          // it removes it. Without this, double-clicking on free ground would add a point and take
          // it away at once.
          if (point !== undefined && !isNew) remove(Number(point));
        }}
        onNudge={(point, x, y) => {
          const index = Number(point);
          // Here x and y are distances, added to the present place and then clamped.
          onChange(shown.with(index, inside({ x: shown[index]!.x + x, y: shown[index]!.y + y })));
        }}
        onRemove={(point) => remove(Number(point))}
      />
    </div>
  );
}
