/*
 * Shows an easing as a plot with two handles that can be dragged or nudged, and plays it as a
 * small moving preview. The curve belongs to the parent: each move is limited, rounded and
 * reported through onChange, and comes back as a prop. The preview draws past React, by setting
 * attributes from an animation frame loop that an effect starts and stops.
 */
import { useEffect, useMemo, useRef } from "react";
import { clamp, roundTo } from "../../../../base/maths.ts";
import {
  isCalm,
  leftOf,
  type Margins,
  Plot,
  type PlotPlace,
  type PlotScale,
  type Range,
  topOf,
} from "../../../../kit/index.ts";
import { applyEase } from "../../../model/evaluation/easing.ts";
import type { BezierHandles } from "../../../model/records/keyframe.ts";

interface EasingPadProps {
  readonly curve: BezierHandles;
  readonly onChange: (curve: BezierHandles) => void;
}

/**
 * The y range ends 0.2 short of a handle that overshoots, at 1.6 for one at 1.8, so that handle
 * lies past the range.
 */
const margins: Margins = { left: 34, right: 34, top: 34, bottom: 34 };
const time: Range = [0, 1];

/** From the start of a change to its end, and how much of it is done meanwhile: two handles shape the way. */
export function EasingPad({ curve, onChange }: EasingPadProps) {
  const [x1, y1, x2, y2] = curve;
  const shape = useMemo(() => [{ id: "curve", at: (t: number) => applyEase("bezier", t, curve) }], [curve]);
  // Time stays within 0 and 1, while the amount may overshoot from -0.8 to 1.8. A place at 1.234,
  // 2.5 becomes 1, 1.8. The other handle is passed on unchanged.
  const put = (handle: string, { x, y }: PlotPlace) => {
    const [t, v] = [roundTo(clamp(x, 0, 1), 2), roundTo(clamp(y, -0.8, 1.8), 2)];
    onChange(handle === "first" ? [t, v, x2, y2] : [x1, y1, t, v]);
  };
  const placeOf = (handle: string) => (handle === "first" ? { x: x1, y: y1 } : { x: x2, y: y2 });
  return (
    <div className="kv-easing-pad">
      <Plot
        label="Easing curve"
        x={time}
        // Handles of curves that overshoot stay within reach.
        y={[Math.min(0, y1 + 0.2, y2 + 0.2), Math.max(1, y1 - 0.2, y2 - 0.2)]}
        rows={[0, 0.25, 0.5, 0.75, 1]}
        margins={margins}
        curves={shape}
        points={[
          { id: "first", x: x1, y: y1, label: `First handle ${x1}, ${y1}`, arm: { x: 0, y: 0 } },
          { id: "second", x: x2, y: y2, label: `Second handle ${x2}, ${y2}`, arm: { x: 1, y: 1 } },
        ]}
        onPress={(at, handle) => {
          // A press beside the handles starts no drag.
          if (!handle) return undefined;
          // Moves are added to the place the handle had at the press, so it doesn't jump to the
          // pointer. Pressed at 0.35 and pulled to 0.45, a handle at 0.33 goes to 0.43.
          const from = placeOf(handle);
          return {
            move: (to) => put(handle, { x: from.x + to.x - at.x, y: from.y + to.y - at.y }),
            back: () => onChange(curve),
          };
        }}
        onNudge={(handle, x, y) => {
          // One unit of a nudge is 0.01, the smallest step that survives the rounding in put.
          const from = placeOf(handle);
          put(handle, { x: from.x + x / 100, y: from.y + y / 100 });
        }}
      >
        {(scale) => <Preview curve={curve} scale={scale} />}
      </Plot>
    </div>
  );
}

/** Milliseconds of one run; the rest of the round it stands at its end. */
const run = 1400;
/**
 * Counted in runs: 1.4 × 1400 ms makes 1960 ms, and for the last 560 ms the dot rests at the end.
 */
const round = 1.4;

/** A dot along the curve, and a block that moves as the clip would. It rests while nobody looks. */
function Preview({ curve, scale }: { readonly curve: BezierHandles; readonly scale: PlotScale }) {
  const group = useRef<SVGGElement>(null);
  useEffect(() => {
    // Relies on the order of the two elements rendered below; another child before them would be
    // moved instead.
    const [dot, block] = group.current!.children as unknown as [SVGElement, SVGElement];
    let [frame, start, isSeen] = [0, 0, false];
    const draw = (t: number) => {
      const done = applyEase("bezier", t, curve);
      dot.setAttribute("transform", `translate(${leftOf(scale, t)} ${topOf(scale, done)})`);
      // Strong overshoots stop the block at -0.3 or 1.3, while the dot follows the curve all the
      // way.
      const left = leftOf(scale, clamp(done, -0.3, 1.3));
      block.setAttribute("transform", `translate(${left} ${scale.height - 10})`);
    };
    const step = (now: number) => {
      // The first frame sets the zero of the clock, so a run begins at the start of the curve
      // however long the pause was.
      start ||= now;
      // After 1680 ms the phase is 1.2, held at 1; after 2100 ms it is 1.5, which wraps to 0.1.
      draw(Math.min(1, ((now - start) / run) % round));
      frame = requestAnimationFrame(step);
    };
    const decide = () => {
      // Cancelled before anything else, so that several events in a row never leave two loops
      // running.
      cancelAnimationFrame(frame);
      start = 0;
      if (isSeen && document.hasFocus() && !isCalm()) frame = requestAnimationFrame(step);
      else draw(1);
    };
    // Also when Kivo's tab goes into the background
    const watcher = new IntersectionObserver(([entry]) => {
      isSeen = entry!.isIntersecting;
      decide();
    });
    watcher.observe(group.current!.ownerSVGElement!);
    window.addEventListener("focus", decide);
    window.addEventListener("blur", decide);
    // A new curve or scale also passes through here before the effect runs again, so no old loop
    // draws over the new one.
    return () => {
      cancelAnimationFrame(frame);
      watcher.disconnect();
      window.removeEventListener("focus", decide);
      window.removeEventListener("blur", decide);
    };
  }, [curve, scale]);
  return (
    <g ref={group} className="preview">
      <circle r={4} />
      <rect x={-5} y={-4} width={10} height={8} rx={2} />
    </g>
  );
}
