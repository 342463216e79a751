/*
 * Edits one of the selected node's curves at a time, out of those the caller offers. The stored
 * points are sorted by place, drawn through `evalCurve`, and handed to the plot with their index
 * as id. Presses, drags, nudges and removals come back with that id, go through the helpers for
 * curve points, and are written to the node as a whole new list. Since ids are indexes, every edit
 * must start from the sorted list and not from the stored one.
 */
import { useMemo, useState } from "react";
import { clamp } from "../../../../base/maths.ts";
import { Button, Plot, SegmentedControl } from "../../../../kit/index.ts";
import { evalCurve } from "../../../engine/looks/grade/curves.ts";
import { type CurvePoints, createGradeCurves, type GradeCurves } from "../../../model/records/grade.ts";
import { useKivo } from "../../editor/context.ts";
import { useGraded, useGrading } from "../grading.ts";
import { byPlace, movePoint, removePoint, withPointAt } from "./curve-points.ts";

export type CurveChannel = keyof GradeCurves;

interface Channel {
  readonly label: string;
  readonly colour: string;
  /** Its end leads to its beginning, as hues do. */
  readonly periodic?: boolean;
  /** The middle changes nothing, not the diagonal. */
  readonly flat?: boolean;
  /** What lies along the axis */
  readonly strip?: "hues" | "lights";
}

/**
 * Shared by the three curves over hue. `lumSat` is flat too but not periodic, because dark and
 * light don't meet.
 */
const hueCurve = { colour: "var(--level-high)", periodic: true, flat: true, strip: "hues" } as const;

const channels: Readonly<Record<CurveChannel, Channel>> = {
  y: { label: "Y", colour: "var(--text-strong)" },
  r: { label: "Red", colour: "var(--channel-r)" },
  g: { label: "Green", colour: "var(--channel-g)" },
  b: { label: "Blue", colour: "var(--channel-b)" },
  hueSat: { label: "Hue vs Sat", ...hueCurve },
  hueHue: { label: "Hue vs Hue", ...hueCurve },
  hueLum: { label: "Hue vs Lum", ...hueCurve },
  lumSat: { label: "Lum vs Sat", colour: "var(--level-high)", flat: true, strip: "lights" },
};

/**
 * Lowers the darker part and raises the lighter one: 0.25 becomes 0.2 and 0.75 becomes 0.8, while
 * both ends stay.
 */
const gentleS: CurvePoints = [
  [0, 0],
  [0.25, 0.2],
  [0.75, 0.8],
  [1, 1],
];

/** Curves by value, or by hue and light */
export function CurvesPanel({ offered }: { readonly offered: readonly CurveChannel[] }) {
  const { setNode } = useGrading();
  const [chosen, choose] = useState(offered[0]!);
  // The choice may be missing from a new `offered`; then the first one is shown, and edits go to
  // it as well.
  const channel = offered.includes(chosen) ? chosen : offered[0]!;
  // Replaces one curve and keeps the others. The name is that of the change, so a reset, a preset
  // and a drag can be told apart.
  const put = (points: CurvePoints, name: string) =>
    setNode((node) => ({ ...node, curves: { ...node.curves, [channel]: points } }), name);
  return (
    <div className="curves">
      <header>
        <SegmentedControl
          label="Curve"
          value={channel}
          options={offered.map((value) => ({ value, label: channels[value].label }))}
          onChange={choose}
        />
        <Button kind="quiet" onClick={() => put(createGradeCurves()[channel], "Reset curve")}>
          Reset
        </Button>
        {channel === "y" && (
          <Button kind="quiet" onClick={() => put(gentleS, "S-curve")}>
            Gentle S
          </Button>
        )}
      </header>
      <Curve key={channel} channel={channel} put={(points) => put(points, "Curve")} />
      <p>
        Click to add a point, drag to shape, double-click a point to remove it.
        {channels[channel].flat && " The middle line means no change."}
      </p>
    </div>
  );
}

interface CurveProps {
  readonly channel: CurveChannel;
  readonly put: (points: CurvePoints) => void;
}

/**
 * These three stand outside the component so that they are the same objects at each render.
 */
const whole = [0, 1] as const;
const middle = () => 0.5;
const diagonal = (x: number) => x;

function Curve({ channel, put }: CurveProps) {
  const { label, colour, periodic = false, flat, strip } = channels[channel];
  const { cancelGesture } = useKivo();
  const { gesture } = useGrading();
  const stored = useGraded(({ node }) => node.curves[channel]);
  const points = useMemo(() => byPlace(stored), [stored]);
  const curves = useMemo(
    () => [
      { id: "neutral", at: flat ? middle : diagonal, look: "dashed" } as const,
      { id: "curve", at: (x: number) => clamp(evalCurve(points, x, periodic), 0, 1), colour },
    ],
    [points, periodic, flat, colour],
  );
  return (
    <div className={`plot ${strip ?? ""}`}>
      <Plot
        label={`${label} curve`}
        x={whole}
        y={whole}
        curves={curves}
        points={points.map(([x, y], index) => ({
          id: String(index),
          x,
          y,
          colour,
          label: `${label}: ${percent(x)} to ${percent(y)}`,
        }))}
        {...gesture}
        onPress={(at, pressed) => {
          // A press on empty ground adds a point, unless one lies closer than 0.005 along the
          // axis: with a point at 0.25, a press at 0.253 takes hold of it, and one at 0.26 adds
          // another.
          const found =
            pressed === undefined
              ? withPointAt(points, clamp(at.x, 0, 1), periodic)
              : { points, index: Number(pressed) };
          // The same list means that an existing point was pressed; taking hold of it alone writes
          // nothing.
          if (found.points !== points) put(found.points);
          // A new point lies on the curve, not under the pointer: the hand moves it by its own way.
          const [x, y] = found.points[found.index]!;
          // Each move is reckoned from the list and the place at the press, not from the last
          // move, so rounding and limits don't add up. A point at height 0.4 pressed at 0.45 and
          // pulled to 0.65 goes to 0.6. The index holds throughout, since `movePoint` keeps a
          // point between its neighbours.
          return {
            move: (to) =>
              put(movePoint(found.points, found.index, [x + to.x - at.x, y + to.y - at.y], periodic)),
            back: cancelGesture,
          };
        }}
        onDoubleClick={(_, point) => {
          if (point !== undefined) put(removePoint(points, Number(point), periodic));
        }}
        onNudge={(point, x, y) => {
          // One unit of a nudge is a hundredth of the axis; `movePoint` applies the same limits as
          // for a drag.
          const [along, high] = points[Number(point)]!;
          put(movePoint(points, Number(point), [along + x / 100, high + y / 100], periodic));
        }}
        onRemove={(point) => put(removePoint(points, Number(point), periodic))}
      />
    </div>
  );
}

const percent = (value: number): string => `${Math.round(value * 100)} %`;
