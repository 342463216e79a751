import { pointDistance } from "../../../design/points.ts";
import type { Point } from "../../../design/records/index.ts";
import "./mask-marks.css";

/** Shape of a local adjustment; points in 0..1 of the drawn picture. */
export interface LocalShape {
  readonly from?: Point | undefined;
  readonly to?: Point | undefined;
  readonly centre?: Point | undefined;
  readonly radius?: Point | undefined;
  readonly points?: readonly Point[] | undefined;
}

/** The smallest ellipse, in fractions of the picture */
const smallestRadius = 0.03;

export const radiusTo = (centre: Point, to: Point): Point => ({
  x: Math.max(smallestRadius, Math.abs(to.x - centre.x)),
  y: Math.max(smallestRadius, Math.abs(to.y - centre.y)),
});

export interface MaskHandle {
  readonly at: Point;
  moved(to: Point): LocalShape;
}

export function handlesOf({ from, to, centre, radius }: LocalShape): readonly MaskHandle[] {
  if (from && to)
    return [
      { at: from, moved: (from) => ({ from, to }) },
      { at: to, moved: (to) => ({ from, to }) },
    ];
  if (!centre || !radius) return [];
  const { x, y } = radius;
  return [
    { at: centre, moved: (centre) => ({ centre, radius }) },
    {
      at: { x: centre.x + x, y: centre.y },
      moved: (to) => ({ centre, radius: { ...radiusTo(centre, to), y } }),
    },
    {
      at: { x: centre.x, y: centre.y + y },
      moved: (to) => ({ centre, radius: { ...radiusTo(centre, to), x } }),
    },
  ];
}

/** Where a point of the picture lies on the screen */
export type Place = (point: Point) => Point;

interface MaskMarksProps {
  readonly shape: LocalShape;
  readonly place: Place;
}

/** The outline of a mask with the points that change it; one that is painted has none. */
export function MaskMarks({ shape, place }: MaskMarksProps) {
  return (
    <g className="vm3-local">
      {shape.centre && shape.radius && <Ellipse centre={shape.centre} radius={shape.radius} place={place} />}
      {shape.from && shape.to && <SoftEdge from={place(shape.from)} to={place(shape.to)} />}
      {handlesOf(shape).map(({ at }, index) => (
        <circle key={`handle${index}`} className="vm3-handle" cx={place(at).x} cy={place(at).y} r={4.5} />
      ))}
    </g>
  );
}

function Ellipse(props: { readonly centre: Point; readonly radius: Point; readonly place: Place }) {
  const { centre, radius, place } = props;
  const rim = Array.from({ length: 72 }, (_, step) => (step * Math.PI) / 36).map((angle) =>
    place({ x: centre.x + radius.x * Math.cos(angle), y: centre.y + radius.y * Math.sin(angle) }),
  );
  return <polygon points={rim.map((point) => `${point.x},${point.y}`).join(" ")} />;
}

/** Half the length of the lines across, in screen pixels */
const across = 2000;

function SoftEdge({ from, to }: { readonly from: Point; readonly to: Point }) {
  const length = pointDistance(from, to) || 1;
  const side = { x: (-(to.y - from.y) / length) * across, y: ((to.x - from.x) / length) * across };
  const crossing = ({ x, y }: Point) => ({ x1: x - side.x, y1: y - side.y, x2: x + side.x, y2: y + side.y });
  return (
    <>
      <line {...crossing(from)} />
      <line className="end" {...crossing(to)} />
      <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
    </>
  );
}
