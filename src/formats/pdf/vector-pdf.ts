import { mixHexColours } from "../../base/colour.ts";
import { lerp } from "../../base/maths.ts";
import type { BlendMode, GradientStop } from "../../design/records/index.ts";
import type {
  ClosedPath,
  DrawnPath,
  PaintedGroup,
  PlacedPicture,
  Primitive,
} from "../page-drawing/primitives.ts";
import { type Matrix, multiplyMatrix, type PathSegment } from "../shared/affine.ts";
import type { Paint } from "../shared/paint.ts";
import type { PdfColours } from "./pdf-colours.ts";
import { factors, numbers, type PdfFile } from "./pdf-file.ts";
import type { PdfSheet } from "./pdf-sheet.ts";

export interface PagePrinter {
  readonly file: PdfFile;
  readonly colours: PdfColours;
  /** The object that the picture will be once it is compressed */
  place(picture: PlacedPicture): number;
  /** The same for operators; `entries` as in `PdfFile.stream` */
  write(entries: string, operators: string): number;
}

export interface PrintedContent {
  readonly operators: string;
  /** A dictionary of all that the operators name */
  readonly resources: string;
}

/** What a page paints as PDF operators, on its sheet. */
export function printPage(
  printer: PagePrinter,
  { margin, height, pointsPerPixel: scale }: PdfSheet,
  primitives: readonly Primitive[],
  size: { readonly width: number; readonly height: number },
): PrintedContent {
  const toSheet: Matrix = [scale, 0, 0, -scale, margin, height - margin];
  const { operators, resources } = printPrimitives(printer, primitives, toSheet, size);
  const { width: w, height: h } = size;
  return { operators: `q ${factors(...toSheet)} cm 0 0 ${numbers(w, h)} re W n\n${operators}Q\n`, resources };
}

type Kind = "ExtGState" | "Pattern" | "XObject" | "ColorSpace";

interface Content {
  readonly printer: PagePrinter;
  /** Patterns lie on the sheet, whatever is drawn with them. */
  readonly toSheet: Matrix;
  readonly size: { readonly width: number; readonly height: number };
  readonly lines: string[];
  readonly named: Map<Kind, Set<number>>;
  readonly states: Map<string, number>;
}

function printPrimitives(
  printer: PagePrinter,
  primitives: readonly Primitive[],
  toSheet: Matrix,
  size: Content["size"],
): PrintedContent {
  const content: Content = { printer, toSheet, size, lines: [], named: new Map(), states: new Map() };
  for (const primitive of primitives) {
    content.lines.push("q", ...primitive.clips.map(clipTo));
    if (primitive.kind === "path") printPath(content, primitive);
    else if (primitive.kind === "picture") printPicture(content, primitive);
    else printGroup(content, primitive);
    content.lines.push("Q");
  }
  const tables = [...content.named].map(
    ([kind, ids]) => `/${kind} << ${[...ids].map((id) => `/R${id} ${id} 0 R`).join(" ")} >>`,
  );
  return { operators: `${content.lines.join("\n")}\n`, resources: `<< ${tables.join(" ")} >>` };
}

function nameOf({ named }: Content, kind: Kind, id: number): string {
  const ids = named.get(kind) ?? new Set();
  named.set(kind, ids.add(id));
  return `/R${id}`;
}

const clipTo = ({ path, rule }: ClosedPath): string =>
  `${segmentsOf(path)} ${rule === "evenodd" ? "W*" : "W"} n`;

const segmentsOf = (path: readonly PathSegment[]): string =>
  path
    .map((segment) => {
      if (segment.op === "Z") return "h";
      if (segment.op !== "C") return `${numbers(segment.x, segment.y)} ${segment.op === "M" ? "m" : "l"}`;
      return `${numbers(segment.x1, segment.y1, segment.x2, segment.y2, segment.x, segment.y)} c`;
    })
    .join("\n");

/** Opacity and blending; nothing is written where both are plain, as press files demand. */
function setState(content: Content, fill: number, stroke: number, blend: BlendMode): void {
  if (fill >= 1 && stroke >= 1 && blend === "normal") return;
  const mode = blend.replace(/(^|-)(.)/g, (_all, _dash, letter: string) => letter.toUpperCase());
  const state = `<< /Type /ExtGState /ca ${numbers(fill)} /CA ${numbers(stroke)} /BM /${mode} >>`;
  const id = content.states.get(state) ?? content.printer.file.add(state);
  content.states.set(state, id);
  content.lines.push(`${nameOf(content, "ExtGState", id)} gs`);
}

const caps = { butt: 0, round: 1, square: 2 } as const;
const joins = { miter: 0, round: 1, bevel: 2 } as const;

function printPath(content: Content, primitive: DrawnPath): void {
  const { path, rule, fill, stroke, opacity, blend, fine } = primitive;
  setState(content, opacity * (fill?.alpha ?? 1), opacity * (stroke?.paint.alpha ?? 1), blend);
  if (fill) content.lines.push(paintWith(content, fill, fine, false));
  if (stroke) {
    const dash = stroke.dash.length ? ` [${numbers(...stroke.dash)}] 0 d` : "";
    const corner = stroke.miterLimit === 10 ? "" : ` ${numbers(stroke.miterLimit)} M`;
    content.lines.push(
      paintWith(content, stroke.paint, true, true),
      `${numbers(stroke.width)} w ${caps[stroke.cap]} J ${joins[stroke.join]} j${corner}${dash}`,
    );
  }
  const star = fill && rule === "evenodd" ? "*" : "";
  content.lines.push(segmentsOf(path), fill && stroke ? `B${star}` : fill ? `f${star}` : "S");
}

function paintWith(content: Content, paint: Paint, fine: boolean, stroking: boolean): string {
  const { colours } = content.printer;
  const [space, value] = stroking ? ["CS", "SCN"] : ["cs", "scn"];
  if (paint.kind !== "color")
    return `/Pattern ${space} ${nameOf(content, "Pattern", patternOf(content, paint))} ${value}`;
  const ink = colours.inkOf(paint.color);
  if (ink !== null) return `${nameOf(content, "ColorSpace", ink)} ${space} 1 ${value}`;
  const plain = colours.space === "/DeviceCMYK" ? "k" : "rg";
  return `${colours.components(paint.color, fine)} ${stroking ? plain.toUpperCase() : plain}`;
}

function patternOf({ printer, toSheet }: Content, paint: Exclude<Paint, { kind: "color" }>): number {
  const { file, colours } = printer;
  const sorted = paint.stops.toSorted((a, b) => a.offset - b.offset);
  const ends = [{ ...sorted[0], offset: 0 }, ...sorted, { ...sorted[sorted.length - 1], offset: 1 }];
  const stops = colours.condition ? ends.flatMap(inSmallSteps) : ends;
  const steps = stops.slice(1).map(({ color, offset }, index) => ({ from: stops[index], color, offset }));
  const wide = steps.filter(({ from, offset }) => offset > from.offset);
  const functions = wide.map(
    ({ from, color }) =>
      `<< /FunctionType 2 /Domain [0 1] /C0 [${colours.components(from.color, false)}] ` +
      `/C1 [${colours.components(color, false)}] /N 1 >>`,
  );
  const bounds = wide.slice(0, -1).map(({ offset }) => offset);
  const ramp =
    functions.length === 1
      ? functions[0]
      : `<< /FunctionType 3 /Domain [0 1] /Functions [${functions.join(" ")}] /Bounds [${numbers(...bounds)}] ` +
        `/Encode [${functions.map(() => "0 1").join(" ")}] >>`;
  const place =
    paint.kind === "linear"
      ? `/ShadingType 2 /Coords [${numbers(paint.x1, paint.y1, paint.x2, paint.y2)}]`
      : `/ShadingType 3 /Coords [${numbers(paint.fx, paint.fy, 0, paint.cx, paint.cy, paint.r)}]`;
  const shading = file.add(
    `<< ${place} /ColorSpace ${colours.space} /Function ${ramp} /Extend [true true] >>`,
  );
  const matrix = paint.kind === "radial" ? multiplyMatrix(toSheet, paint.matrix) : toSheet;
  return file.add(
    `<< /Type /Pattern /PatternType 2 /Shading ${shading} 0 R /Matrix [${factors(...matrix)}] >>`,
  );
}

/** Inks mix otherwise than light: between two colours the way is told step by step. */
function inSmallSteps(stop: GradientStop, index: number, stops: readonly GradientStop[]): GradientStop[] {
  const before = stops[index - 1];
  if (!before || before.color === stop.color || before.offset === stop.offset) return [stop];
  const steps = 8;
  return Array.from({ length: steps }, (_, step) => {
    const way = (step + 1) / steps;
    return {
      offset: lerp(before.offset, stop.offset, way),
      color: mixHexColours(before.color, stop.color, way),
    };
  });
}

function printPicture(content: Content, primitive: PlacedPicture): void {
  const [a, b, c, d, e, f] = primitive.matrix;
  setState(content, primitive.opacity, primitive.opacity, primitive.blend);
  const name = nameOf(content, "XObject", content.printer.place(primitive));
  // A picture's own square grows upwards.
  content.lines.push(`${numbers(a, b, -c, -d, c + e, d + f)} cm ${name} Do`);
}

function printGroup(content: Content, { children, opacity, blend }: PaintedGroup): void {
  const { printer, size } = content;
  // Patterns in a form lie in the space that the form is drawn in.
  const inner = printPrimitives(printer, children, [1, 0, 0, 1, 0, 0], size);
  const form = printer.write(
    `/Type /XObject /Subtype /Form /BBox [${numbers(0, 0, size.width, size.height)}] ` +
      `/Group << /S /Transparency /I true /CS ${printer.colours.space} >> /Resources ${inner.resources}`,
    inner.operators,
  );
  setState(content, opacity, opacity, blend);
  content.lines.push(`${nameOf(content, "XObject", form)} Do`);
}
