import { gradientSpaceToPoint } from "../../../design/fill-gradient.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import { vecNormalize, vecSub } from "../../../design/points.ts";
import type { Point } from "../../../design/records/index.ts";
import type { Board } from "../../board/types.ts";
import { gradientLine } from "./gradient-line.ts";

/** Screen pixels between the line and its stops */
const stopsBeside = 16;

export function GradientOverlay({ board }: { readonly board: Board }) {
  const { view } = board.editor.state.get();
  const { preview } = board.state.get();
  if (preview?.kind === "pixgrad") {
    const from = worldToScreen(view, preview.from as Point);
    const to = worldToScreen(view, preview.to as Point);
    return (
      <g className="vm3-gradient-ui">
        <Track from={from} to={to} />
        <circle className="vm3-handle" cx={from.x} cy={from.y} r={5} />
        <circle className="vm3-handle" cx={to.x} cy={to.y} r={5} />
      </g>
    );
  }
  const line = gradientLine(board);
  if (!line) return null;
  const from = worldToScreen(view, line.from);
  const to = worldToScreen(view, line.to);
  const along = vecNormalize(vecSub(to, from));
  const beside = (t: number): Point => ({
    x: from.x + (to.x - from.x) * t - along.y * stopsBeside,
    y: from.y + (to.y - from.y) * t + along.x * stopsBeside,
  });
  const [start, end] = [beside(0), beside(1)];
  const { type, stops, across } = line.gradient;
  const side = across
    ? vecSub(worldToScreen(view, gradientSpaceToPoint(line.artboard, line.layer, across)), from)
    : { x: from.y - to.y, y: to.x - from.x };
  const rim = {
    rx: 1,
    ry: 1,
    vectorEffect: "non-scaling-stroke",
    transform: `matrix(${to.x - from.x} ${to.y - from.y} ${side.x} ${side.y} ${from.x} ${from.y})`,
  };
  return (
    <g className="vm3-gradient-ui">
      {type === "radial" && (
        <g className="rim">
          <ellipse className="halo" {...rim} />
          <ellipse {...rim} />
        </g>
      )}
      <line className="hit" data-gline="1" x1={from.x} y1={from.y} x2={to.x} y2={to.y}>
        <title>Drag to move the gradient · double-click to add a stop</title>
      </line>
      <Track from={from} to={to} />
      <rect
        className="vm3-handle"
        data-gend="from"
        x={from.x - 6}
        y={from.y - 6}
        width={12}
        height={12}
        rx={2}
      >
        <title>Drag to move the start</title>
      </rect>
      <circle className="vm3-handle" data-gend="to" cx={to.x} cy={to.y} r={6}>
        <title>Drag to move the end</title>
      </circle>
      <g className="slider">
        <Track from={start} to={end} />
      </g>
      {stops.map(({ offset, color }, index) => {
        const { x, y } = beside(offset);
        return (
          <circle key={index} className="stop" data-gstop={index} cx={x} cy={y} r={7} style={{ fill: color }}>
            <title>Drag along the line · click to recolour · drag away to remove</title>
          </circle>
        );
      })}
    </g>
  );
}

/** A line that shows on every ground. */
export function Track({ from, to }: { readonly from: Point; readonly to: Point }) {
  const ends = { x1: from.x, y1: from.y, x2: to.x, y2: to.y };
  return (
    <>
      <line className="halo" {...ends} />
      <line className="track" {...ends} />
    </>
  );
}
