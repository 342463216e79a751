import { mixHexColours } from "../../../base/colour.ts";
import { radians } from "../../../base/maths.ts";
import { seededRandom } from "../../../base/random.ts";
import { applyHomography, type Quad, quadHomography } from "../../../design/homography.ts";
import type { Point } from "../../../design/records/index.ts";
import { context2D, contextScale, createCanvas } from "../../canvas.ts";
import { type Stops, shade } from "../scene-parts.ts";

export type Context = CanvasRenderingContext2D;
type Fill = string | CanvasGradient | CanvasPattern;

/** Corners as x, y pairs: top-left, top-right, bottom-right, bottom-left */
export const quadPoints = (...[ax, ay, bx, by, cx, cy, dx, dy]: readonly number[]): Quad => [
  { x: ax!, y: ay! },
  { x: bx!, y: by! },
  { x: cx!, y: cy! },
  { x: dx!, y: dy! },
];

export const box = (x: number, y: number, w: number, h: number): Quad =>
  quadPoints(x, y, x + w, y, x + w, y + h, x, y + h);

export const moved = (points: readonly Point[], dx: number, dy: number): Point[] =>
  points.map(({ x, y }) => ({ x: x + dx, y: y + dy }));

type Line = readonly [x1: number, y1: number, x2: number, y2: number];
type Circle = readonly [x: number, y: number, radius: number];

export const linear = (context: Context, line: Line, stops: Stops): CanvasGradient =>
  shade(context.createLinearGradient(...line), stops);

export const radial = (context: Context, [x, y, radius]: Circle, stops: Stops): CanvasGradient =>
  shade(context.createRadialGradient(x, y, 0, x, y, radius), stops);

function trace(context: Context, outlines: readonly (readonly Point[])[]): void {
  context.beginPath();
  for (const outline of outlines) {
    for (const [place, { x, y }] of outline.entries()) {
      if (place) context.lineTo(x, y);
      else context.moveTo(x, y);
    }
    context.closePath();
  }
}

/** Where outlines overlap there is a hole. */
export function fill(context: Context, colour: Fill, ...outlines: readonly (readonly Point[])[]): void {
  trace(context, outlines);
  context.fillStyle = colour;
  context.fill("evenodd");
}

/** Draws within the outline, but not where the others cover it. */
export function clipped(
  context: Context,
  outline: readonly Point[],
  draw: () => void,
  ...covers: readonly (readonly Point[])[]
): void {
  context.save();
  trace(context, [outline]);
  context.clip();
  for (const cover of covers) {
    trace(context, [box(-9999, -9999, 19_998, 19_998), cover]);
    context.clip("evenodd");
  }
  draw();
  context.restore();
}

/** Draws with blurred edges; `radius` in pixels of the scene. */
export function blurred(context: Context, radius: number, draw: () => void): void {
  context.save();
  context.filter = `blur(${(radius * contextScale(context)).toFixed(2)}px)`;
  draw();
  context.restore();
}

export const shadowColour = (alpha: number): string => `rgba(16,9,20,${alpha})`;

export function softShadow(context: Context, points: readonly Point[], radius: number, alpha: number): void {
  blurred(context, radius, () => fill(context, shadowColour(alpha), points));
}

const length = (a: Point, b: Point): number => Math.hypot(b.x - a.x, b.y - a.y);

/** Mean sides of what stands in the corners */
export const quadSize = ([a, b, c, d]: Quad): { width: number; height: number } => ({
  width: (length(a, b) + length(d, c)) / 2,
  height: (length(a, d) + length(b, c)) / 2,
});

/** Places in the plane of a quad, in its own pixels from its top-left corner */
export function planeOf(quad: Quad): (x: number, y: number) => Point {
  const { width, height } = quadSize(quad);
  const map = quadHomography(quad);
  return (x, y) => applyHomography(map, x / width, y / height);
}

const arcSteps = 10;

/** The outline of a quad that is grown on all sides, with round corners, in its own plane */
export function roundedQuad(quad: Quad, grow: number, radius: number): Point[] {
  const at = planeOf(quad);
  const { width, height } = quadSize(quad);
  const corners = [
    [width + grow - radius, -grow + radius, -90],
    [width + grow - radius, height + grow - radius, 0],
    [-grow + radius, height + grow - radius, 90],
    [-grow + radius, -grow + radius, 180],
  ] as const;
  return corners.flatMap(([x, y, from]) =>
    Array.from({ length: arcSteps + 1 }, (_, step) => {
      const angle = radians(from + (90 * step) / arcSteps);
      return at(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
    }),
  );
}

const grainSize = 256;
let grainTile: HTMLCanvasElement | null = null;

function makeGrain(): HTMLCanvasElement {
  const tile = createCanvas(grainSize, grainSize);
  const inner = context2D(tile);
  const pixels = inner.createImageData(grainSize, grainSize);
  const random = seededRandom(7);
  for (let place = 0; place < pixels.data.length; place += 4) {
    const tone = random() < 0.5 ? 0 : 255;
    pixels.data.set([tone, tone, tone, 255 * random()], place);
  }
  inner.putImageData(pixels, 0, 0);
  return tile;
}

/** Grain keeps wide soft gradients from showing steps. */
export function grain(context: Context, width: number, height: number, alpha: number): void {
  // In small pictures it would only cost time.
  if (contextScale(context) < 0.3) return;
  grainTile ??= makeGrain();
  context.save();
  context.globalAlpha = alpha;
  context.fillStyle = context.createPattern(grainTile, "repeat")!;
  context.fillRect(0, 0, width, height);
  context.restore();
}

/** A room without corners: wall and floor run into each other, lit from the upper left. */
export function studio(context: Context, w: number, h: number, colour: string, horizon = 0.72): void {
  const light = (share: number) => mixHexColours(colour, "#ffffff", share);
  const dark = (share: number) => mixHexColours(colour, "#1a0f22", share);
  context.fillStyle = linear(
    context,
    [0, 0, 0, h],
    [
      [0, light(0.42)],
      [Math.max(0, horizon - 0.14), light(0.24)],
      [Math.min(0.99, horizon + 0.03), dark(0.05)],
      [Math.min(1, horizon + 0.12), light(0.1)],
      [1, dark(0.12)],
    ],
  );
  context.fillRect(0, 0, w, h);
  context.fillStyle = radial(
    context,
    [0.3 * w, 0.2 * h, 0.95 * Math.max(w, h)],
    [
      [0, "rgba(255,255,255,.5)"],
      [0.45, "rgba(255,255,255,.08)"],
      [1, shadowColour(0.26)],
    ],
  );
  context.fillRect(0, 0, w, h);
  grain(context, w, h, 0.035);
}

/** A table or wall seen straight on, lit from the upper left */
export function surface(context: Context, w: number, h: number, colour: string): void {
  context.fillStyle = mixHexColours(colour, "#ffffff", 0.16);
  context.fillRect(0, 0, w, h);
  context.fillStyle = radial(
    context,
    [0.22 * w, 0.12 * h, 1.15 * Math.max(w, h)],
    [
      [0, "rgba(255,255,255,.5)"],
      [0.5, "rgba(255,255,255,.06)"],
      [1, shadowColour(0.3)],
    ],
  );
  context.fillRect(0, 0, w, h);
  grain(context, w, h, 0.045);
}

/** The light of a window with six panes, thrown aslant */
export function windowLight(context: Context, x: number, y: number, size: number, alpha: number): void {
  const panes = [0, 1].flatMap((column) =>
    [0, 1, 2].map((row) => {
      const at = (u: number, v: number): Point => ({
        x: x + size * (0.46 * (column + u) + 0.16 * (row + v)),
        y: y + size * (0.42 * (row + v) + 0.1 * (column + u)),
      });
      return [at(0.05, 0.05), at(0.95, 0.05), at(0.95, 0.95), at(0.05, 0.95)];
    }),
  );
  blurred(context, 0.035 * size, () => fill(context, `rgba(255,246,228,${alpha})`, ...panes));
}

/** A leaf from its stalk at 0, 0 upwards */
export function leafPath(length: number, width: number): Path2D {
  const path = new Path2D();
  path.moveTo(0, 0);
  path.bezierCurveTo(width, -0.25 * length, 0.8 * width, -0.75 * length, 0, -length);
  path.bezierCurveTo(-0.8 * width, -0.75 * length, -width, -0.25 * length, 0, 0);
  return path;
}

interface Branch {
  readonly x: number;
  readonly y: number;
  /** Radians from upright */
  readonly turn: number;
  readonly size: number;
}

/** The shadow of a branch that stands outside the picture */
export function branchShadow(context: Context, { x, y, turn, size }: Branch, alpha: number): void {
  const branch = new Path2D();
  branch.rect(-0.006 * size, -size, 0.012 * size, size);
  for (let pair = 0; pair < 7; pair++)
    for (const side of [-1, 1]) {
      const up = size * (0.14 + 0.125 * pair + (side > 0 ? 0.05 : 0));
      const degrees = (side * (1.05 - 0.08 * pair) * 180) / Math.PI;
      const leaf = leafPath(size * (0.36 - 0.025 * pair), size * 0.065);
      branch.addPath(leaf, new DOMMatrix().translate(0, -up).rotate(degrees));
    }
  // Blurring takes long, so all of it is blurred at once.
  blurred(context, 0.02 * size, () => {
    context.translate(x, y);
    context.rotate(turn);
    context.fillStyle = shadowColour(alpha);
    context.fill(branch);
  });
}

/** What shines on a flat glossy thing, from its upper left corner */
export function gloss(context: Context, quad: Quad, alpha: number): void {
  const [a, , c] = quad;
  const light = linear(
    context,
    [a.x, a.y, c.x, c.y],
    [
      [0, `rgba(255,255,255,${alpha})`],
      [0.42, "rgba(255,255,255,0)"],
      [0.7, "rgba(0,0,0,0)"],
      [1, shadowColour(0.12)],
    ],
  );
  fill(context, light, quad);
}
