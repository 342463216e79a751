import { radians } from "../../../base/maths.ts";
import { readPathData } from "../../../design/path-data.ts";
import type { Subject, SubjectPen } from "../subjects/subject.ts";

type Matrix = readonly [a: number, b: number, c: number, d: number, e: number, f: number];
export type Box = readonly [x: number, y: number, width: number, height: number];

/** One stroke or fill of a drawing, as every pen reads it. Lengths are units: a drawing has 400 across. */
export interface Mark {
  readonly data: string;
  readonly colour: string;
  /** Of a line; 0 fills the outline */
  readonly width: number;
  readonly opacity: number;
  readonly place: Matrix;
  readonly box: Box;
  /** Points of the outline, to see what lies below it */
  readonly spots: readonly Spot[];
}

type Spot = readonly [x: number, y: number];

const times = ([a, b, c, d, e, f]: Matrix, [g, h, i, j, k, l]: Matrix): Matrix => [
  a * g + c * h,
  b * g + d * h,
  a * i + c * j,
  b * i + d * j,
  a * k + c * l + e,
  b * k + d * l + f,
];

const put = ([a, b, c, d, e, f]: Matrix, x: number, y: number): Spot => [
  a * x + c * y + e,
  b * x + d * y + f,
];

export function boxAround(spots: readonly Spot[], rim = 0): Box {
  let [left, top, right, bottom] = [1e9, 1e9, -1e9, -1e9];
  for (const [x, y] of spots) {
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x);
    bottom = Math.max(bottom, y);
  }
  return [left - rim, top - rim, right - left + 2 * rim, bottom - top + 2 * rim];
}

/** Points on the outline, then the ends of its handles, which bound every curve */
function spotsOf(data: string, place: Matrix): readonly [on: readonly Spot[], around: readonly Spot[]] {
  const nodes = readPathData(data).contours.flatMap((contour) => contour.nodes);
  const handles = nodes.flatMap((node) => [node.in, node.out].filter((point) => !!point));
  const placed = (point: { readonly x: number; readonly y: number }): Spot => put(place, point.x, point.y);
  return [nodes.map(placed), handles.map(placed)];
}

/** A pen that writes down what is drawn with it. */
function recorder(marks: Mark[], place: Matrix, scale: number): SubjectPen {
  const record = (data: string, colour: string, width: number, opacity = 1) => {
    const [spots, handles] = spotsOf(data, place);
    const box = boxAround([...spots, ...handles], width / 2);
    if (spots.length) marks.push({ data, colour, width, opacity, place, box, spots });
  };
  const pen: SubjectPen = {
    fill: (data, colour, look) => record(data, colour, 0, look?.opacity),
    line: (data, colour, width, look) => record(data, colour, width * scale, look?.opacity),
    disc: (x, y, r, colour, look) =>
      pen.fill(`M${x - r} ${y}a${r} ${r} 0 0 1 ${2 * r} 0a${r} ${r} 0 0 1 ${-2 * r} 0Z`, colour, look),
    at: (x, y, size = 1, turn = 0) => {
      const [cos, sin] = [Math.cos(radians(turn)) * size, Math.sin(radians(turn)) * size];
      return recorder(marks, times(place, [cos, sin, -sin, cos, x, y]), scale * size);
    },
    flip: () => recorder(marks, times(place, [-1, 0, 0, 1, 0, 0]), scale),
    both: (half) => {
      half(pen);
      half(pen.flip());
    },
  };
  return pen;
}

/** The marks of a subject in a box of 400, from the back to the front */
export function marksOf(subject: Subject, colours: Readonly<Record<string, string>> = {}): readonly Mark[] {
  const marks: Mark[] = [];
  subject.draw(recorder(marks, [1, 0, 0, 1, 200, 200], 1), { ...subject.colours, ...colours });
  return marks;
}

/** The same marks, moved and enlarged to fill their box up to the rim */
export function fitted(marks: readonly Mark[], rim = 8, size = 400): readonly Mark[] {
  const [x, y, width, height] = boxOf(marks);
  const scale = (size - 2 * rim) / Math.max(width, height);
  const move: Matrix = [
    scale,
    0,
    0,
    scale,
    size / 2 - scale * (x + width / 2),
    size / 2 - scale * (y + height / 2),
  ];
  return marks.map((mark) => moved(mark, move, scale));
}

const moved = (mark: Mark, move: Matrix, scale: number): Mark => {
  const [x, y, width, height] = mark.box;
  return {
    ...mark,
    width: mark.width * scale,
    place: times(move, mark.place),
    spots: mark.spots.map((spot) => put(move, ...spot)),
    box: [...put(move, x, y), width * scale, height * scale],
  };
};

export const boxOf = (marks: readonly Mark[]): Box =>
  boxAround(
    marks.flatMap(({ box: [x, y, width, height] }) => [[x, y] as const, [x + width, y + height] as const]),
  );

export function pathOf(mark: Mark, scale: number): Path2D {
  const path = new Path2D();
  const [a, b, c, d, e, f] = times([scale, 0, 0, scale, 0, 0], mark.place);
  path.addPath(new Path2D(mark.data), { a, b, c, d, e, f });
  return path;
}

/** Paints one mark in a colour; `wider` adds units all round. */
export function paintMark(
  context: OffscreenCanvasRenderingContext2D,
  mark: Mark,
  scale: number,
  colour: string | CanvasGradient = mark.colour,
  wider = 0,
): void {
  const path = pathOf(mark, scale);
  context.fillStyle = context.strokeStyle = colour;
  context.lineJoin = context.lineCap = "round";
  if (!mark.width) context.fill(path);
  if (!mark.width && !wider) return;
  context.lineWidth = (mark.width + wider) * scale;
  context.stroke(path);
}
