/*
 * Records canvas-style drawing calls as a list of path primitives instead of painting pixels.
 * Drawing code gets the recorder under the type of a 2D context; fill and stroke place a shape by
 * the current matrix, resolve its paint and push a primitive with the opacity, blend and clips of
 * that moment. Save and restore work on a stack of state copies, while the context's own path and
 * the fine flag lie outside it. Colours are parsed by a real canvas of one pixel, so they follow
 * the platform's rules.
 */
import { hexWithAlpha, rgbToHex } from "../../base/colour.ts";
import type { BlendMode, GradientStop } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import {
  applyMatrix,
  ellipseSegments,
  identity,
  type Matrix,
  matrixFromDom,
  matrixScale,
  multiplyMatrix,
  type PathSegment,
  rectPath,
  transformPath,
} from "../shared/affine.ts";
import type { Paint } from "../shared/paint.ts";
import type { ClosedPath, DrawnPath, Primitive } from "./primitives.ts";

/** Takes the place of a `Path2D` and remembers its segments. */
export class RecordedPath {
  readonly segments: PathSegment[] = [];

  moveTo(x: number, y: number): void {
    this.segments.push({ op: "M", x, y });
  }
  lineTo(x: number, y: number): void {
    // On an empty path a line has no start, so it becomes a move, as on a canvas.
    this.segments.push({ op: this.segments.length ? "L" : "M", x, y });
  }
  bezierCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this.segments.push({ op: "C", x1, y1, x2, y2, x, y });
  }
  quadraticCurveTo(x1: number, y1: number, x: number, y: number): void {
    const last = this.segments.at(-1);
    const from = last && last.op !== "Z" ? last : { x: x1, y: y1 };
    // A quadratic curve equals a cubic one whose handles lie two thirds of the way from each end
    // to the single handle: from 0 by 3 to 6 gives handles at 2 and 4.
    const near = (end: number, handle: number) => end + ((handle - end) * 2) / 3;
    this.bezierCurveTo(near(from.x, x1), near(from.y, y1), near(x, x1), near(y, y1), x, y);
  }
  closePath(): void {
    this.segments.push({ op: "Z" });
  }
  rect(x: number, y: number, w: number, h: number): void {
    this.segments.push(...rectPath(x, y, w, h));
  }
  /** Clockwise from behind the upper left corner, as on a canvas: there the first dash begins. */
  roundRect(x: number, y: number, w: number, h: number, radius: number): void {
    // The radius is held to half the shorter side, so that corners can't overlap: 100 by 20 with
    // radius 30 gets 10.
    const r = Math.min(radius, w / 2, h / 2);
    const centres = [
      [x + w - r, y + r],
      [x + w - r, y + h - r],
      [x + r, y + h - r],
      [x + r, y + r],
    ];
    this.moveTo(x + r, y);
    centres.forEach(([cx, cy], corner) => {
      // The way round begins at the top here, so corner 0, the upper right, takes segment 4 and
      // corners 1 to 3 take segments 1 to 3. Each quarter has to begin at the start point listed
      // for its corner.
      const quarter = ellipseSegments(cx, cy, r, r)[((corner + 3) % 4) + 1];
      const [startX, startY] = [
        [cx, cy - r],
        [cx + r, cy],
        [cx, cy + r],
        [cx - r, cy],
      ][corner];
      // The line draws the straight side up to the corner; the first one runs along the top from x
      // + r to x + w - r.
      this.segments.push({ op: "L", x: startX, y: startY }, quarter);
    });
    this.closePath();
  }
  addPath(path: RecordedPath, matrix?: DOMMatrix): void {
    this.segments.push(...transformPath(path.segments, matrixFromDom(matrix)));
  }
}

/** A gradient while it is made; the stops come one by one. */
class RecordedGradient {
  readonly stops: GradientStop[] = [];
  /**
   * The numbers of the create call, not yet placed by a matrix. Their count is the sole mark of
   * the kind: `paint` takes four for linear and the rest for radial.
   */
  readonly place: readonly number[];
  constructor(place: readonly number[]) {
    this.place = place;
  }
  addColorStop(offset: number, colour: string): void {
    const { color, alpha } = readColour(colour);
    this.stops.push({ offset, color: hexWithAlpha(color, alpha) });
  }
}

/**
 * What save and restore cover. Copies are shallow, so matrix and clips must be replaced by new
 * values and not changed in place, or saved states would change with them.
 */
interface DrawingState {
  matrix: Matrix;
  clips: readonly ClosedPath[];
  fillStyle: string | RecordedGradient;
  strokeStyle: string | RecordedGradient;
  globalAlpha: number;
  globalCompositeOperation: string;
  lineWidth: number;
  lineCap: CanvasLineCap;
  lineJoin: CanvasLineJoin;
  miterLimit: number;
  dash: readonly number[];
}

/**
 * Stands in for a canvas's context and remembers paths and paints. Whatever draws by other means, with shadows,
 * pictures or letters, fails here: its layer is then drawn as a picture.
 */
export class DrawingRecorder {
  readonly primitives: Primitive[] = [];
  /** What follows is as thin as letters. */
  fine = false;
  private readonly saved: DrawingState[] = [];
  private own = new RecordedPath();
  private state: DrawingState = {
    matrix: identity,
    clips: [],
    fillStyle: "#000000",
    strokeStyle: "#000000",
    globalAlpha: 1,
    globalCompositeOperation: "source-over",
    lineWidth: 1,
    lineCap: "butt",
    lineJoin: "miter",
    miterLimit: 10,
    dash: [],
  };

  /**
   * A cast and nothing more: the type checker no longer notices a context method that the class
   * lacks, and calling one throws.
   */
  get context(): CanvasRenderingContext2D {
    return this as unknown as CanvasRenderingContext2D;
  }

  /**
   * Paths for fill, stroke and clip must come from here, since `shapeOf` knows them by their
   * class.
   */
  createPath = (): Path2D => new RecordedPath() as unknown as Path2D;

  save(): void {
    this.saved.push({ ...this.state });
  }
  restore(): void {
    // With nothing saved the current state stays, as on a canvas.
    this.state = this.saved.pop() ?? this.state;
  }
  transform(...matrix: Matrix): void {
    // The new matrix goes on the right and so acts on points first: after translate(10, 0) and
    // scale(2, 2) the point (1, 0) lands at (12, 0).
    this.state.matrix = multiplyMatrix(this.state.matrix, matrix);
  }
  translate(x: number, y: number): void {
    this.transform(1, 0, 0, 1, x, y);
  }
  scale(x: number, y: number): void {
    this.transform(x, 0, 0, y, 0, 0);
  }
  rotate(angle: number): void {
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    this.transform(cos, sin, -sin, cos, 0, 0);
  }

  set fillStyle(style: string | RecordedGradient) {
    // Text that is no colour is ignored and the earlier style stays, as on a canvas.
    if (isPaint(style)) this.state.fillStyle = style;
  }
  set strokeStyle(style: string | RecordedGradient) {
    if (isPaint(style)) this.state.strokeStyle = style;
  }
  set globalAlpha(alpha: number) {
    this.state.globalAlpha = alpha;
  }
  get globalAlpha(): number {
    return this.state.globalAlpha;
  }
  set globalCompositeOperation(operation: string) {
    this.state.globalCompositeOperation = operation;
  }
  get globalCompositeOperation(): string {
    return this.state.globalCompositeOperation;
  }
  set lineWidth(width: number) {
    this.state.lineWidth = width;
  }
  set lineCap(cap: CanvasLineCap) {
    this.state.lineCap = cap;
  }
  set lineJoin(join: CanvasLineJoin) {
    this.state.lineJoin = join;
  }
  set miterLimit(limit: number) {
    this.state.miterLimit = limit;
  }
  set shadowColor(_colour: string) {
    // Assigning is enough to throw, whatever the colour.
    throw new Error("Shadows are drawn as pictures.");
  }
  setLineDash(dash: readonly number[]): void {
    this.state.dash = dash;
  }
  createLinearGradient(...place: number[]): RecordedGradient {
    return new RecordedGradient(place);
  }
  createRadialGradient(...place: number[]): RecordedGradient {
    return new RecordedGradient(place);
  }

  beginPath(): void {
    // A new object, not an emptied one: primitives and clips recorded from the old path still hold
    // its segments array.
    this.own = new RecordedPath();
  }
  /** Points of the context's own path are fixed by the transform of their moment. */
  private at(x: number, y: number): [number, number] {
    return applyMatrix(this.state.matrix, x, y);
  }
  moveTo(x: number, y: number): void {
    this.own.moveTo(...this.at(x, y));
  }
  lineTo(x: number, y: number): void {
    this.own.lineTo(...this.at(x, y));
  }
  quadraticCurveTo(x1: number, y1: number, x: number, y: number): void {
    this.own.quadraticCurveTo(...this.at(x1, y1), ...this.at(x, y));
  }
  bezierCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this.own.bezierCurveTo(...this.at(x1, y1), ...this.at(x2, y2), ...this.at(x, y));
  }
  closePath(): void {
    this.own.closePath();
  }

  fill(path?: RecordedPath | CanvasFillRule, rule: CanvasFillRule = "nonzero"): void {
    const shape = this.shapeOf(path, rule);
    const fill = this.paint(this.state.fillStyle);
    // An empty path or a paint that wouldn't show leaves no primitive behind.
    if (shape.path.length && fill) this.add({ ...shape, fill });
  }
  fillRect(x: number, y: number, w: number, h: number): void {
    // The rectangle gets a path apart, so the context's own path stays as it was, as on a canvas.
    const path = new RecordedPath();
    path.rect(x, y, w, h);
    this.fill(path);
  }
  stroke(path?: RecordedPath): void {
    const shape = this.shapeOf(path, "nonzero");
    const paint = this.paint(this.state.strokeStyle);
    const { lineWidth, lineCap: cap, lineJoin: join, miterLimit, dash, matrix } = this.state;
    // Points are recorded in page space, so lengths must follow: at scale 2 a width of 3 becomes 6
    // and dashes of 4 and 2 become 8 and 4. The miter limit is a ratio and stays.
    const scale = matrixScale(matrix);
    const dashes = dash.map((length) => length * scale);
    const stroke = { width: lineWidth * scale, cap, join, miterLimit, dash: dashes };
    if (shape.path.length && paint && lineWidth > 0) this.add({ ...shape, stroke: { ...stroke, paint } });
  }
  clip(path?: RecordedPath | CanvasFillRule, rule: CanvasFillRule = "nonzero"): void {
    // A new array leaves the old one to the saved states and primitives that share it; pushing
    // would cut them too.
    this.state.clips = [...this.state.clips, this.shapeOf(path, rule)];
  }

  private shapeOf(path: RecordedPath | CanvasFillRule | undefined, rule: CanvasFillRule): ClosedPath {
    // A path object is placed by the matrix of the drawing call. The context's own points were
    // placed when they were added, and a second pass would move them twice. Without a path object
    // the first argument may be the rule.
    if (path instanceof RecordedPath) return { path: transformPath(path.segments, this.state.matrix), rule };
    return { path: this.own.segments, rule: path ?? rule };
  }

  private add(drawn: ClosedPath & Pick<DrawnPath, "fill" | "stroke">): void {
    const { globalAlpha: opacity, globalCompositeOperation: operation, clips } = this.state;
    // Just the default operation has another name among blend modes; other names pass unchanged.
    const blend = (operation === "source-over" ? "normal" : operation) as BlendMode;
    this.primitives.push({ kind: "path", ...drawn, opacity, blend, clips, fine: this.fine });
  }

  /** Null where nothing would show */
  private paint(style: string | RecordedGradient): Paint | null {
    if (typeof style === "string") {
      const colour = readColour(style);
      return colour.alpha ? { kind: "color", ...colour } : null;
    }
    const { place, stops } = style;
    if (place.length === 4) {
      // Gradients are placed when they are used, not when they are made. A linear one needs just
      // its two ends moved; a radial one keeps its numbers and takes the matrix along, because
      // uneven scaling turns its circle into an ellipse that one radius can't describe.
      const [[x1, y1], [x2, y2]] = [this.at(place[0], place[1]), this.at(place[2], place[3])];
      return { kind: "linear", stops, alpha: 1, x1, y1, x2, y2 };
    }
    const [fx, fy, , cx, cy, r] = place;
    return { kind: "radial", stops, alpha: 1, cx, cy, r, fx, fy, matrix: this.state.matrix };
  }
}

/**
 * Made at the first colour and then reused, so loading the module creates no canvas.
 */
let reader: CanvasRenderingContext2D | undefined;

/** The colour as a canvas writes it; what is none leaves the one before. */
function plainColour(text: string, before: string): string {
  reader ??= context2D(createCanvas(1, 1));
  reader.fillStyle = before;
  reader.fillStyle = text;
  return String(reader.fillStyle);
}

/**
 * Valid text gives the same answer whatever stood before; invalid text leaves the two differing
 * start colours. "red" yields #ff0000 twice, "nonsense" yields #000000 and #ffffff.
 */
const isPaint = (style: string | RecordedGradient): boolean =>
  style instanceof RecordedGradient || plainColour(style, "#000000") === plainColour(style, "#ffffff");

function readColour(text: string): { color: string; alpha: number } {
  const plain = plainColour(text, "#000000");
  if (plain.startsWith("#")) return { color: plain, alpha: 1 };
  // A canvas writes opaque colours as hex and others in the form rgba(255, 0, 0, 0.5), from which
  // the numbers 255, 0, 0 and 0.5 are picked.
  const [r, g, b, alpha = 1] = (plain.match(/[\d.]+/g) ?? []).map(Number);
  const color = rgbToHex(r!, g!, b!);
  return { color, alpha };
}
