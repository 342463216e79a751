/** Maps (x, y) to (a·x + c·y + e, b·x + d·y + f). */
export type Matrix = readonly [a: number, b: number, c: number, d: number, e: number, f: number];

export const identity: Matrix = [1, 0, 0, 1, 0, 0];

export const isIdentity = (matrix: Matrix): boolean =>
  matrix.every((value, index) => value === identity[index]);

/** Applies the second first. */
export function multiplyMatrix([a, b, c, d, e, f]: Matrix, [g, h, i, j, k, l]: Matrix): Matrix {
  return [a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * l + e, b * k + d * l + f];
}

export const applyMatrix = ([a, b, c, d, e, f]: Matrix, x: number, y: number): [x: number, y: number] => [
  a * x + c * y + e,
  b * x + d * y + f,
];

/** How much longer lengths become, for widths of strokes; 1 where everything falls together. */
export const matrixScale = ([a, b, c, d]: Matrix): number => Math.sqrt(Math.abs(a * d - b * c)) || 1;

export function invertMatrix([a, b, c, d, e, f]: Matrix): Matrix {
  const area = a * d - b * c || 1e-12;
  return [d / area, -b / area, -c / area, a / area, (c * f - d * e) / area, (b * e - a * f) / area];
}

/**
 * A skewed or squeezed gradient still has straight stripes, though no longer across its line: the line across them is
 * the one that gives the same picture.
 */
export function acrossStripes([a, b, c, d]: Matrix, x: number, y: number): { x: number; y: number } {
  const end = { x: a * x + c * y, y: b * x + d * y };
  const stripe = { x: -a * y + c * x, y: -b * y + d * x };
  const length = Math.hypot(stripe.x, stripe.y);
  if (!length) return end;
  const normal = { x: stripe.y / length, y: -stripe.x / length };
  const share = end.x * normal.x + end.y * normal.y;
  return { x: normal.x * share, y: normal.y * share };
}

export const matrixFromDom = (matrix: DOMMatrixReadOnly | SVGMatrix | null | undefined): Matrix =>
  matrix ? [matrix.a, matrix.b, matrix.c, matrix.d, matrix.e, matrix.f] : identity;

/** A drawn path as readers and writers hand it on; "C" bends towards its two control points. */
export type PathSegment =
  | { readonly op: "M" | "L"; readonly x: number; readonly y: number }
  | {
      readonly op: "C";
      readonly x1: number;
      readonly y1: number;
      readonly x2: number;
      readonly y2: number;
      readonly x: number;
      readonly y: number;
    }
  | { readonly op: "Z" };

export function transformPath(path: readonly PathSegment[], matrix: Matrix): PathSegment[] {
  return path.map((segment) => {
    if (segment.op === "Z") return segment;
    const [x, y] = applyMatrix(matrix, segment.x, segment.y);
    if (segment.op !== "C") return { op: segment.op, x, y };
    const [x1, y1] = applyMatrix(matrix, segment.x1, segment.y1);
    const [x2, y2] = applyMatrix(matrix, segment.x2, segment.y2);
    return { op: "C", x1, y1, x2, y2, x, y };
  });
}

/** Clockwise from the top left. */
export const rectPath = (x: number, y: number, w: number, h: number): PathSegment[] => [
  { op: "M", x, y },
  { op: "L", x: x + w, y },
  { op: "L", x: x + w, y: y + h },
  { op: "L", x, y: y + h },
  { op: "Z" },
];

/** How far the control points of a quarter circle stand off, in radii */
const roundness = 0.5522847498;

/** Four quarters from the right end on. */
export function ellipseSegments(cx: number, cy: number, rx: number, ry: number): PathSegment[] {
  const corners = [
    [1, 0],
    [0, 1],
    [-1, 0],
    [0, -1],
  ];
  const quarters = corners.map(([x, y], index): PathSegment => {
    const [nextX, nextY] = corners[(index + 1) % 4];
    return {
      op: "C",
      x1: cx + rx * (x + nextX * roundness),
      y1: cy + ry * (y + nextY * roundness),
      x2: cx + rx * (nextX + x * roundness),
      y2: cy + ry * (nextY + y * roundness),
      x: cx + rx * nextX,
      y: cy + ry * nextY,
    };
  });
  return [{ op: "M", x: cx + rx, y: cy }, ...quarters, { op: "Z" }];
}

/** Begins a path on the canvas and draws the segments into it. */
export function tracePathOnCanvas(
  context: Pick<CanvasRenderingContext2D, "beginPath" | "moveTo" | "lineTo" | "bezierCurveTo" | "closePath">,
  path: readonly PathSegment[],
): void {
  context.beginPath();
  for (const segment of path) {
    if (segment.op === "M") context.moveTo(segment.x, segment.y);
    else if (segment.op === "L") context.lineTo(segment.x, segment.y);
    else if (segment.op === "C")
      context.bezierCurveTo(segment.x1, segment.y1, segment.x2, segment.y2, segment.x, segment.y);
    else context.closePath();
  }
}
