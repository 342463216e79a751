/*
 * Turns the operands of a text operator into placed letters, with their outlines, their text and
 * the position where the next text starts. Letters are walked along a baseline in text space, and
 * matrices take each one to the page. Outlines come from the reader's store or, for Type 3 fonts,
 * from the letter's own operators. A letter too rich for a single path marks the whole run as a
 * drawing. Afterwards goesOn compares two finished runs, to tell whether they can be joined.
 */
import { OPS } from "pdfjs-dist";
import { unionBounds } from "../../design/geometry.ts";
import type { Contour, Point, Rect, VectorPath } from "../../design/records/index.ts";
import { applyMatrix, type Matrix, multiplyMatrix } from "../shared/affine.ts";
import { readFontName } from "./font-names.ts";
import type { GraphicsState, ReaderFont, Surroundings } from "./graphics-state.ts";
import { readOutline } from "./outlines.ts";
import type { Glyph, Words } from "./parts.ts";
import type { PageOperators } from "./pdf-document.ts";

/** A letter as the reader hands it on; numbers between letters move the next one back, in thousandths of the size. */
interface ReaderGlyph {
  readonly unicode?: string;
  /** The name of its outline */
  readonly fontChar: string;
  /**
   * In the font's own units: with the usual font matrix, 500 at size 12 is 6 wide.
   */
  readonly width: number;
  readonly isSpace?: boolean;
  /** The font has no such letter: it would show an empty box. */
  readonly isInFont?: boolean;
  /**
   * For vertical text: first how far the letter moves on, then the two offsets of its origin.
   */
  readonly vmetric?: readonly number[] | null;
  /**
   * A second outline laid over the letter, with an offset that grows with the font size.
   */
  readonly accent?: { readonly fontChar: string; readonly offset: Point } | null;
  /** Of letters that are small drawings */
  readonly operatorListId?: string;
}

export interface Letters extends Pick<Words, "glyphs" | "font" | "size" | "angle" | "isPlain"> {
  /** Where the next text goes on */
  readonly x: number;
  readonly y: number;
  /** Null where nothing shows */
  readonly bounds: Rect | null;
  /** The letters are pictures or have colours of their own. */
  readonly isDrawing: boolean;
}

/**
 * Needs a state with a font, which show makes sure of. The state isn't changed: the caller has to
 * store the returned x and y.
 */
export function readLetters(
  state: GraphicsState,
  shown: readonly unknown[],
  { find }: Surroundings,
): Letters {
  const { font, fontSize, letterSpacing, wordSpacing, stretch, textMatrix } = state;
  const { fontMatrix = usualFontMatrix, vertical = false, isType3Font = false, defaultVMetrics } = font!;
  // Leads from the baseline to the page. The stretch acts on distances within this run alone, as
  // state.x already holds that of earlier runs.
  const line = multiplyMatrix(multiplyMatrix(state.matrix, textMatrix), [
    stretch,
    0,
    0,
    1,
    state.x,
    state.y + state.rise,
  ]);
  const unit = fontMatrix[0];
  const glyphs: Glyph[] = [];
  const boxes: Rect[] = [];
  let isDrawing = false;
  // The distance gone along the baseline so far, before stretching.
  let way = 0;
  for (const each of shown) {
    if (typeof each === "number") {
      // At size 10 the number 200 takes 2 off the way, pulling the next letter back. Vertical text
      // counts its way downwards, so the sign turns.
      way -= ((vertical ? -1 : 1) * each * fontSize) / 1000;
      continue;
    }
    if (!each) continue;
    const glyph = each as ReaderGlyph;
    const gap = letterSpacing + (glyph.isSpace ? wordSpacing : 0);
    const metrics = vertical ? (glyph.vmetric ?? defaultVMetrics) : null;
    const own = glyph.width * unit * fontSize;
    const [left, up] = metrics
      ? [-metrics[1] * unit * fontSize, way - metrics[2] * unit * fontSize]
      : [way, 0];
    const place = multiplyMatrix(line, [fontSize, 0, 0, fontSize, left, metrics ? -up : 0]);
    // Null means that the letter is more than a shape, undefined that it has none. Only null makes
    // the run a drawing.
    const drawn = isType3Font
      ? drawing(font!, glyph, place, fontMatrix)
      : outlineOf(font!, glyph, place, find);
    if (drawn === null) isDrawing = true;
    else if (drawn?.bounds) boxes.push(drawn.bounds);
    // Spacing goes into the way but not into the letter's end: a letter 6 wide with a spacing of 1
    // ends at 6, and the next starts at 7. goesOn measures the gap from that end.
    const next = metrics ? way + -metrics[0] * unit * fontSize - gap : way + own + gap;
    // Letters without an outline are noted too, so spaces keep their text and place.
    glyphs.push({
      text: letterOf(glyph),
      start: pointOf(line, way),
      end: pointOf(line, metrics ? way : way + own),
      outline: drawn?.path ?? { contours: [] },
    });
    way = next;
  }
  const [a, b, c, d] = multiplyMatrix(line, [fontSize, 0, 0, fontSize, 0, 0]);
  // The lengths of both axes on the page. The second gives the size, and their ratio shows whether
  // the letters are stretched.
  const [wide, high] = [Math.hypot(a, b), Math.hypot(c, d)];
  // Upright letters have their second axis a quarter turn to the left of the first.
  const isUpright = Math.abs(a * c + b * d) < 0.02 * wide * high && a * d - b * c < 0;
  const spot = { x: -1, y: -1, w: 0, h: 0 };
  return {
    glyphs,
    font: readFontName(font!),
    size: high,
    angle: Math.atan2(b, a),
    isPlain: isUpright && Math.abs(wide / high - 1) < 0.02 && !vertical && !isType3Font,
    x: vertical ? state.x : state.x + way * stretch,
    y: vertical ? state.y - way : state.y,
    bounds: isDrawing ? (unionBounds(boxes) ?? spot) : unionBounds(boxes),
    isDrawing,
  };
}

/**
 * For fonts that bring no matrix: a thousand units make up the font size.
 */
const usualFontMatrix: Matrix = [0.001, 0, 0, 0.001, 0, 0];

function pointOf(line: Matrix, way: number): Point {
  const [x, y] = applyMatrix(line, way, 0);
  return { x, y };
}

/** Private letters mean something in their own font alone, and joined ones are written as what they join. */
const letterOf = ({ unicode = "" }: ReaderGlyph): string =>
  /[\p{Co}\p{Cn}\p{Cc}\ufffd]/u.test(unicode)
    ? ""
    : unicode.replace(/[\ufb00-\ufb06]/g, (joined) => joined.normalize("NFKC"));

interface Placed {
  readonly path: VectorPath;
  readonly bounds: Rect | null;
}

/** Undefined for letters without a shape, such as spaces */
function outlineOf(
  font: ReaderFont,
  glyph: ReaderGlyph,
  place: Matrix,
  find: Surroundings["find"],
): Placed | undefined {
  const read = (name: string, matrix: Matrix) => {
    const found = find(`${font.loadedName}_path_${name}`) as { readonly path: ArrayLike<number> } | null;
    // An empty outline counts as none, so it adds no bounds.
    return found?.path.length ? readOutline(found.path, matrix) : undefined;
  };
  // Only a plain false counts; where the reader says nothing, the outline is looked up.
  if (glyph.isInFont === false) return undefined;
  const base = read(glyph.fontChar, place);
  const { accent } = glyph;
  const over =
    accent && read(accent.fontChar, multiplyMatrix(place, [1, 0, 0, 1, accent.offset.x, accent.offset.y]));
  // Either outline may be missing, and then the other stands alone.
  if (!base || !over) return base ?? over ?? undefined;
  return {
    path: { contours: [...base.path.contours, ...over.path.contours] },
    bounds: unionBounds([base.bounds, over.bounds]),
  };
}

/** A letter that the file draws itself, when it is one plain shape; null when it is more. */
function drawing(
  font: ReaderFont,
  glyph: ReaderGlyph,
  place: Matrix,
  fontMatrix: Matrix,
): Placed | undefined | null {
  const operators = font.charProcOperatorList?.[glyph.operatorListId ?? ""];
  if (!operators) return undefined;
  const contours: Contour[] = [];
  const boxes: Rect[] = [];
  const saved: Matrix[] = [];
  // Type 3 letters are drawn in units of their own, which the font matrix brings to the scale of
  // the font size.
  let matrix = multiplyMatrix(place, fontMatrix);
  const { fnArray, argsArray }: PageOperators = operators;
  for (const [index, operator] of fnArray.entries()) {
    const given = argsArray[index] ?? [];
    if (harmless.includes(operator)) continue;
    if (operator === OPS.save) saved.push(matrix);
    else if (operator === OPS.restore) matrix = saved.pop() ?? matrix;
    else if (operator === OPS.transform) matrix = multiplyMatrix(matrix, given as unknown as Matrix);
    else if (operator === OPS.constructPath && (given[0] === OPS.fill || given[0] === OPS.rawFillPath)) {
      // Only plain fills get here. Strokes, colours, pictures and even-odd fills end in null,
      // since one path couldn't show them.
      const [data] = given[1] as readonly [ArrayLike<number> | null];
      if (!data?.length) continue;
      const { path, bounds } = readOutline(data, matrix);
      contours.push(...path.contours);
      boxes.push(bounds);
    } else return null;
  }
  return { path: { contours }, bounds: unionBounds(boxes) };
}

/**
 * These paint nothing, and the width is taken from the glyph instead.
 */
const harmless: readonly number[] = [OPS.setCharWidth, OPS.setCharWidthAndBounds, OPS.dependency];

/** Whether the letters go on where the others end, looking the same */
export function goesOn(before: Words, next: Words): boolean {
  const [last, first] = [before.glyphs.at(-1), next.glyphs[0]];
  // Clips are compared by identity. That works because clipFor returns null or the state's own
  // clip, so runs under an unchanged clip share it.
  if (!last || !first || before.clip !== next.clip || before.blend !== next.blend) return false;
  const looksAlike =
    Math.abs(before.size - next.size) < 0.5 &&
    Math.abs(before.angle - next.angle) < 0.01 &&
    before.isPlain === next.isPlain &&
    JSON.stringify([before.font, before.fill, before.line]) ===
      JSON.stringify([next.font, next.fill, next.line]);
  if (!looksAlike) return false;
  // Turns the gap between the runs into the reading direction, so that slanted lines are judged
  // like level ones: along runs with the text and off across it.
  const [cos, sin] = [Math.cos(next.angle), Math.sin(next.angle)];
  const [dx, dy] = [first.start.x - last.end.x, first.start.y - last.end.y];
  const [along, off] = [cos * dx + sin * dy, cos * dy - sin * dx];
  // At size 10 the next run may sit less than 2 off the line, and start from 5 before the end to
  // 12 after it. A word space of 3 joins, while a column gap of 40 doesn't.
  return Math.abs(off) < 0.2 * next.size && along > -0.5 * next.size && along < 1.2 * next.size;
}
