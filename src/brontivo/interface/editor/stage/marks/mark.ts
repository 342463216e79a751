import { clamp } from "../../../../../base/maths.ts";
import type { SelectionRef } from "../../../../model/records/index.ts";

/** Pixels from the top left of the stage */
export interface Spot {
  readonly x: number;
  readonly y: number;
}

/** Follows the pointer from a press to its release. All of it is one undo step. */
export interface Drag {
  move(event: PointerEvent): void;
  end?(): void;
  /** Escape took it back: what was shown without being in the scene goes. */
  cancel?(): void;
}

/** A line, a dot or a badge over the picture: sharp on every screen, and in no capture */
export interface Mark {
  draw(pen: Pen, isLit: boolean): void;
  /** Pixels from the pointer; nothing when it is out of reach. Marks without it only show. */
  reach?(at: Spot): number | undefined;
  press?(event: PointerEvent): Drag;
  /** What a click selects */
  readonly ref?: SelectionRef;
  /** What the hand can do here */
  readonly tip?: string;
}

const colours = {
  ink: "--ink",
  veil: "--veil",
  white: "--text-strong",
  pane: "--fill-press",
  hold: "--hold",
  holdSoft: "--hold-soft",
  walk: "--walk",
  lay: "--lay",
  x: "--axis-x",
  y: "--axis-y",
  z: "--axis-z",
} as const;
export type MarkColour = keyof typeof colours;
/** One of the marks' own, or the user's */
export type Paint = MarkColour | `#${string}`;

/** Draws lines that read on snow and at night: each lies on a wider dark one. */
export class Pen {
  readonly context: CanvasRenderingContext2D;
  private readonly colours: Readonly<Record<MarkColour, string>>;

  constructor(canvas: HTMLCanvasElement) {
    this.context = canvas.getContext("2d")!;
    const style = getComputedStyle(canvas);
    const entries = Object.entries(colours).map(([name, token]) => [name, style.getPropertyValue(token)]);
    this.colours = Object.fromEntries(entries) as Record<MarkColour, string>;
  }

  clear(width: number, height: number, ratio: number): void {
    const { canvas } = this.context;
    const [wide, high] = [Math.round(width * ratio), Math.round(height * ratio)];
    if (canvas.width !== wide || canvas.height !== high) Object.assign(canvas, { width: wide, height: high });
    this.context.setTransform(ratio, 0, 0, ratio, 0, 0);
    this.context.clearRect(0, 0, width, height);
    this.context.lineCap = "round";
    this.context.lineJoin = "round";
  }

  private paint(colour: Paint): string {
    return colour in this.colours ? this.colours[colour as MarkColour] : colour;
  }

  line(path: Path2D, colour: Paint, width: number, { dash = [] as number[], opacity = 1 } = {}): void {
    const { context } = this;
    context.globalAlpha = opacity;
    context.setLineDash(dash);
    context.lineWidth = width + 2;
    context.strokeStyle = this.colours.ink;
    context.stroke(path);
    context.lineWidth = width;
    context.strokeStyle = this.paint(colour);
    context.stroke(path);
    context.setLineDash([]);
    context.globalAlpha = 1;
  }

  fill(path: Path2D, colour: Paint): void {
    this.context.fillStyle = this.paint(colour);
    this.context.fill(path);
  }

  dot({ x, y }: Spot, radius: number, colour: Paint, edge: MarkColour = "ink", width = 2): void {
    const path = new Path2D();
    path.arc(x, y, radius, 0, 2 * Math.PI);
    this.fill(path, colour);
    this.context.lineWidth = width;
    this.context.strokeStyle = this.colours[edge];
    this.context.stroke(path);
  }

  /** An icon of 16 pixels on a dark disc */
  badge({ x, y }: Spot, icon: Path2D, radius: number, colour: MarkColour): void {
    const { context } = this;
    const disc = new Path2D();
    disc.arc(x, y, radius, 0, 2 * Math.PI);
    this.fill(disc, "veil");
    context.save();
    context.translate(Math.round(x) - 8, Math.round(y) - 8);
    context.scale(2 / 3, 2 / 3);
    context.lineWidth = 1.8;
    context.strokeStyle = this.colours[colour];
    context.stroke(icon);
    context.restore();
  }
}

export function pathThrough(spots: readonly Spot[], isClosed = false): Path2D {
  const path = new Path2D();
  for (const { x, y } of spots) path.lineTo(x, y);
  if (isClosed) path.closePath();
  return path;
}

export const between = (a: Spot, b: Spot): number => Math.hypot(a.x - b.x, a.y - b.y);

/** From a spot to a line through others */
export function toLine(at: Spot, spots: readonly Spot[]): number {
  let least = Number.POSITIVE_INFINITY;
  for (let place = 1; place < spots.length; place++) {
    const [a, b] = [spots[place - 1]!, spots[place]!];
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    const along = ((at.x - a.x) * dx + (at.y - a.y) * dy) / (dx * dx + dy * dy || 1);
    const part = clamp(along, 0, 1);
    least = Math.min(least, between(at, { x: a.x + dx * part, y: a.y + dy * part }));
  }
  return least;
}

/** The distance, when it is within reach */
export const within = (distance: number, most: number): number | undefined =>
  distance <= most ? distance : undefined;
