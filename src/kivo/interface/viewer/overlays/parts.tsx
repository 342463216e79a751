/*
 * Draws the square handles of the overlays and writes points as the text that an SVG polygon
 * takes.
 */
import type { PointerEvent } from "react";
import type { FramePoint } from "../../../engine/geometry/layer-geometry.ts";

/**
 * The visible square is 8 wide; its grip reaches 8 each way from the middle, so 16 across.
 */
const handle = 8;

interface SquareProps {
  readonly at: FramePoint;
  readonly className?: string;
  readonly onPointerDown: (event: PointerEvent) => void;
}

/** A handle with room around it for the hand */
export function Square({ at: [x, y], className = "", onPointerDown }: SquareProps) {
  return (
    <g className={`handle ${className}`} transform={`translate(${x} ${y})`} onPointerDown={onPointerDown}>
      <rect className="grip" x={-handle} y={-handle} width={2 * handle} height={2 * handle} />
      <rect x={-handle / 2} y={-handle / 2} width={handle} height={handle} />
    </g>
  );
}

/**
 * [[1, 2], [3, 4]] becomes "1,2 3,4".
 */
export const pointsOf = (points: readonly FramePoint[]): string =>
  points.map((point) => point.join()).join(" ");
