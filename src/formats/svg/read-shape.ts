import { readPathData } from "../../design/path-data.ts";
import type { AppearanceItem, LayerPatch, VectorPath } from "../../design/records/index.ts";
import { mapPathNodes, pathBounds } from "../../design/vector-path.ts";
import { applyMatrix, isIdentity, matrixFromDom, matrixScale } from "../shared/affine.ts";
import { addGroup, addPath, dashesFor } from "../shared/layer-list.ts";
import type { ComputedLook } from "./computed-looks.ts";
import type { Reading } from "./mounted-svg.ts";
import { type Paint, readPaint } from "./svg-paint.ts";
import { shapePath } from "./svg-shapes.ts";
import { isUneven, unevenStroke } from "./uneven-stroke.ts";

/** Whether the line lies under the area, not over it */
export const isLineBelow = ({ paintOrder }: ComputedLook): boolean => /^(?:markers )?stroke/.test(paintOrder);

/** A shape as layers; false where its paints or its line are beyond them. */
export async function readShape(
  reading: Reading,
  element: SVGGraphicsElement,
  style: ComputedLook,
  look: LayerPatch,
  group: string | null,
): Promise<boolean> {
  const { drawing } = reading;
  const matrix = drawing.matrixOf(element);
  const place = matrixFromDom(matrix);
  const pathOf = (data: string): VectorPath => {
    const own = readPathData(data);
    if (isIdentity(place)) return own;
    return mapPathNodes(own, (point) => {
      const [x, y] = applyMatrix(place, point.x, point.y);
      return { x, y };
    });
  };
  const gathered = drawing.gathered?.gatheredAt(element);
  const data = gathered?.[0] ?? shapePath(element);
  if (!data) return true;
  const rule = style.fillRule === "evenodd" && ({ fillRule: "evenodd" } as const);
  const path: VectorPath = { ...pathOf(data), ...rule };
  if (!path.contours.length && !gathered) return true;
  const box = () => pathBounds(path);
  const paint = (text: string, opacity: string) =>
    readPaint(drawing.root, element, text, Number(opacity), matrix, box);
  const { width: wide, height: high } = drawing.root.viewBox.baseVal;
  const isFixed = style.vectorEffect === "non-scaling-stroke";
  const scale = isFixed ? 1 : matrixScale(place);
  const length = (text: string): number => {
    const value = Number.parseFloat(text) * scale;
    return text.endsWith("%") ? (value / 100) * (Math.hypot(wide, high) / Math.SQRT2) : value;
  };
  const width = length(style.strokeWidth);
  const fill: Paint = element.localName === "line" ? { kind: "none" } : paint(style.fill, style.fillOpacity);
  const stroke: Paint = width > 0 ? paint(style.stroke, style.strokeOpacity) : { kind: "none" };
  // Only areas have gradients in ellipses.
  const isBent = stroke.kind === "gradient" && !!stroke.gradient.across;
  if (fill.kind === "other" || stroke.kind === "other" || isBent) return false;
  if (fill.kind === "none" && stroke.kind === "none") return true;
  const join = (/round|bevel/.exec(style.strokeLinejoin)?.[0] ?? "miter") as "miter";
  const cap = style.strokeLinecap as "butt";
  const miterLimit = join === "miter" && { miterLimit: Number(style.strokeMiterlimit) || 4 };
  const dashes = style.strokeDasharray
    .split(/[\s,]+/)
    .map(length)
    .filter((each) => each >= 0);
  const dash = dashesFrom(dashes, length(style.strokeDashoffset) || 0);
  // A dash without length would show as a dot.
  if (dash[0] === 0 && dashes[0] !== 0 && cap !== "butt") return false;

  const area: LayerPatch | null =
    fill.kind === "none"
      ? null
      : fill.kind === "colour"
        ? { fill: fill.colour }
        : { fill: fill.middle, fillGradient: fill.gradient };
  const line: LayerPatch = {
    stroke: stroke.kind === "colour" ? stroke.colour : "none",
    strokeWidth: stroke.kind === "colour" ? width : 0,
    lineCap: cap,
    lineJoin: join,
    ...(stroke.kind !== "none" && miterLimit),
    ...(stroke.kind === "gradient" && { appearance: [gradientStroke(stroke, width, dash)] }),
    ...(dash.length && stroke.kind === "colour" && { dash }),
  };
  const noLine: LayerPatch = { stroke: "none", strokeWidth: 0 };

  const isWide = stroke.kind === "colour" && !gathered && !isFixed && isUneven(place, width / scale);
  if (isWide && dash.length) return false;
  const isBelow = isLineBelow(style) && stroke.kind !== "none";
  if (isWide || (isBelow && area)) {
    // Two layers, which fade as one
    const holder = area ? addGroup(reading, look, group) : group;
    const own = area ? {} : look;
    const addLine = () => {
      const ends = { join, cap, ...miterLimit };
      const covered = isWide && unevenStroke(readPathData(data), place, width / scale, ends);
      if (covered) addPath(reading, covered, { ...own, ...noLine, fill: stroke.colour }, holder);
      else if (!isWide) addPath(reading, path, { ...own, ...line, fill: "none" }, holder);
    };
    if (isBelow) addLine();
    if (area) addPath(reading, path, { ...area, ...noLine }, holder);
    if (!isBelow) addLine();
    return true;
  }
  const fields: LayerPatch = { ...look, fill: "none", ...area, ...line };
  if (path.contours.length) addPath(reading, path, fields, group);
  for (const further of gathered?.slice(1) ?? []) {
    await reading.pause();
    const next = pathOf(further);
    if (next.contours.length) addPath(reading, { ...next, ...rule }, fields, group);
  }
  return true;
}

/** A layer's own line has one colour; the lines of its appearance may have several. */
const gradientStroke = (
  { gradient, middle }: Extract<Paint, { kind: "gradient" }>,
  width: number,
  dash: readonly number[],
): AppearanceItem => ({
  position: "above",
  kind: "stroke",
  align: "center",
  color: middle,
  gradient,
  width,
  ...(dash.length && { dash: dashesFor(width, dash) }),
});

/** The same dashes when the line starts so far into them; layers know no offset. */
function dashesFrom(dashes: readonly number[], offset: number): readonly number[] {
  const whole = dashes.length % 2 ? [...dashes, ...dashes] : dashes;
  const sum = whole.reduce((total, length) => total + length, 0);
  if (!offset || !sum) return dashes;
  let before = ((offset % sum) + sum) % sum;
  let place = 0;
  while (before >= whole[place]!) before -= whole[place++]!;
  const [rest, around] = [whole[place]! - before, [...whole.slice(place + 1), ...whole.slice(0, place)]];
  return place % 2 ? [0, rest, ...around, before] : [rest, ...around, before, 0];
}
