/*
 * Turns the parts read from a PDF page into layers, walking them from lowest to highest and
 * descending into groups. Clipped parts go into nested clip groups, and neighbours with the same
 * clip share one. Shapes become path layers, pictures are looked up in the supplies, and words
 * become editable text if a font fits or outlines if not. The walk appends to one shared list, so
 * the order of calls is the stacking order.
 */
import { degrees } from "../../base/maths.ts";
import { moveGradient } from "../../design/fill-gradient.ts";
import type { Gradient, LayerPatch, Rect, VectorPath } from "../../design/records/index.ts";
import { pathBounds } from "../../design/vector-path.ts";
import { addClipGroup, addGroup, addPath, addPicture, type LayerList } from "../shared/layer-list.ts";
import { addTextLine, lineWidth } from "../shared/text-line.ts";
import { rectOutline } from "./outlines.ts";
import type { Clip, Drawn, Fill, Line, Part, Picture, Ramp, Words } from "./parts.ts";
import { styleOf } from "./studio-fonts.ts";

/** A picture of the file in the picture store */
export interface StoredPicture {
  readonly source: string;
  readonly width: number;
  readonly height: number;
  /** Where it lies, when that isn't told by the part */
  readonly box?: Rect;
}

export interface Supplies {
  /** By the families of the file: those that the studio has */
  readonly fonts: ReadonlyMap<string, string>;
  /**
   * Keyed by the part object itself; a null or absent entry means that the part gets no layer.
   */
  readonly pictures: ReadonlyMap<Part, StoredPicture | null>;
  /** Families whose letters came as shapes */
  readonly missing: Set<string>;
}

/** The parts as layers, lowest first; neighbours that are cut by the same edge lie in one group with it. */
export function layParts(
  list: LayerList,
  parts: readonly Part[],
  parent: string | null,
  supplies: Supplies,
): void {
  let open: { readonly clip: Clip; readonly group: string | null } | null = null;
  for (const part of parts) {
    if (!part.clip) {
      // An unclipped part ends the shared group: a later part with the same clip must lie above
      // this one, not join a group below it.
      open = null;
      layPart(list, part, {}, parent, supplies);
      continue;
    }
    const { blend } = part;
    if (blend !== "normal" && !list.joins) {
      // Within its edge nothing of the page lies below it: the edge's group blends in its place.
      const group = openClip(list, part.clip, parent, { blendMode: blend });
      // The undefined blend mode overrides the part's own, which would otherwise blend a second
      // time inside the group. That group isn't kept open, as its blend belongs to this part
      // alone.
      layPart(list, part, { clip: true, blendMode: undefined }, group, supplies);
      open = null;
      continue;
    }
    if (!open || !isSameClip(open.clip, part.clip))
      open = { clip: part.clip, group: openClip(list, part.clip, parent) };
    layPart(list, part, { clip: true }, open.group, supplies);
  }
}

/**
 * Boxes are compared by value but shapes by identity: equal shapes held in separate objects open a
 * new group.
 */
const isSameClip = (a: Clip, b: Clip): boolean =>
  a === b ||
  (a.box.x === b.box.x &&
    a.box.y === b.box.y &&
    a.box.w === b.box.w &&
    a.box.h === b.box.h &&
    a.shapes.length === b.shapes.length &&
    a.shapes.every((shape, index) => shape === b.shapes[index]));

function openClip(
  list: LayerList,
  { box, shapes }: Clip,
  parent: string | null,
  look: LayerPatch = {},
): string | null {
  const { width, height } = list.drawing;
  // Half a unit of slack: on a drawing 100 wide, a box from 0.3 to 99.7 cuts nothing across. Such
  // a box is dropped if shapes do the cutting, and kept if there are none, so at least one group
  // arises.
  const cuts = box.x > 0.5 || box.y > 0.5 || box.x + box.w < width - 0.5 || box.y + box.h < height - 0.5;
  const edges: VectorPath[] = cuts || !shapes.length ? [rectOutline(box), ...shapes] : [...shapes];
  let group = parent;
  // Each edge nests in the one before, so what lies innermost is cut by them all. The outermost
  // alone takes the look, or a blend would apply repeatedly.
  edges.forEach((edge, depth) => {
    group = addClipGroup(list, edge, depth ? { clip: true } : look, group);
  });
  return group;
}

function layPart(
  list: LayerList,
  part: Part,
  extra: LayerPatch,
  parent: string | null,
  supplies: Supplies,
): void {
  const look: LayerPatch = {
    ...(part.opacity < 1 && { opacity: part.opacity }),
    ...(part.blend !== "normal" && { blendMode: part.blend }),
    ...extra,
  };
  if (part.kind === "shape") layShape(list, part, part.path, look, parent);
  else if (part.kind === "words") layWords(list, part, look, parent, supplies);
  else if (part.kind === "group") {
    const { name = "Group", hidden, isolated, children } = part;
    // If the list has grown by just the group itself, no child became a layer and the empty group
    // is taken away again.
    const place = list.layers.length;
    const own = { name: name.slice(0, 60), ...(hidden && { hidden }), ...(isolated && { isolated }) };
    const group = addGroup(list, { ...look, ...own }, parent);
    layParts(list, children, group, supplies);
    if (list.layers.length === place + 1) list.layers.pop();
  } else layPicture(list, part, look, parent, supplies);
}

function layShape(
  list: LayerList,
  { fill, line, name }: { readonly fill?: Fill; readonly line?: Line; readonly name?: string },
  path: VectorPath,
  look: LayerPatch,
  parent: string | null,
): void {
  // A path without contours, such as that of a lone space, leaves no layer.
  if (!path.contours.length) return;
  addPath(
    list,
    path,
    {
      ...look,
      ...(name && { name }),
      ...(fill && "ramp" in fill
        ? { fill: middleOf(fill.ramp), fillGradient: gradientOf(fill.ramp, pathBounds(path)) }
        : { fill: fill?.color ?? "none" }),
      stroke: line?.color ?? "none",
      strokeWidth: line?.width ?? 0,
      lineCap: line?.cap ?? "butt",
      lineJoin: line?.join ?? "miter",
      ...(line && line.miterLimit !== 10 && { miterLimit: line.miterLimit }),
      ...(line?.dash.length && { dash: line.dash }),
    },
    parent,
  );
}

/**
 * The flat colour that goes with a gradient: of two or three stops it is the one at index 1. The
 * ramp must have a stop.
 */
const middleOf = ({ stops }: Ramp): string => stops[Math.floor(stops.length / 2)].color;

function gradientOf(ramp: Ramp, box: Rect): Gradient {
  const { type, from, to } = ramp;
  // Page points become shares of the shape's box: with x 20 and width 100, 70 becomes 0.5. The
  // floor of 0.01 keeps a flat box from dividing by zero.
  const share = ({ x, y }: { x: number; y: number }) => ({
    x: (x - box.x) / Math.max(0.01, box.w),
    y: (y - box.y) / Math.max(0.01, box.h),
  });
  // Turned by a quarter, so a ramp from left to right has 90 degrees and one running down the page
  // 180.
  const angle = type === "linear" ? degrees(Math.atan2(to.y - from.y, to.x - from.x)) + 90 : 0;
  return moveGradient({ ...ramp, angle }, share);
}

/** Text where the studio has the letters, else shapes that look as in the file and are named by the words */
function layWords(
  list: LayerList,
  words: Words,
  look: LayerPatch,
  parent: string | null,
  { fonts, missing }: Supplies,
): void {
  const text = readText(words);
  const family = fonts.get(words.font.family);
  const isKnown = text !== null && words.isPlain && !words.line && words.fill && "color" in words.fill;
  if (isKnown && family && words.fill && "color" in words.fill) {
    const [first, last] = [words.glyphs[0], words.glyphs[words.glyphs.length - 1]];
    const length = Math.hypot(last.end.x - first.start.x, last.end.y - first.start.y);
    const fields: LayerPatch = {
      ...styleOf(words.font, family),
      fontSize: Math.round(words.size * 100) / 100,
      color: words.fill.color,
    };
    const own = lineWidth(text, fields);
    // The gap between measured and wanted length is spread between the letters: five letters of 90
    // that should fill 98 get 8 / 4 = 2 each.
    const letterSpacing = text.length > 1 ? (length - own) / (text.length - 1) : 0;
    // Letters of other widths belong to another font of that name.
    if (Math.abs(letterSpacing) < 0.15 * words.size) {
      // Spacing too small to see is left out; at size 10 that is up to 0.02.
      const spaced = Math.abs(letterSpacing) > 0.002 * words.size ? { ...fields, letterSpacing } : fields;
      addTextLine(
        list,
        { text, fields: spaced, start: first.start, angle: words.angle, length },
        look,
        parent,
      );
      return;
    }
  }
  // Blank text doesn't report its family as missing, and neither does a known family whose words
  // were drawn as shapes for another reason.
  if (!family && text?.trim()) missing.add(words.font.family);
  const path = { contours: words.glyphs.flatMap(({ outline }) => outline.contours) };
  layShape(list, { ...words, name: text?.trim().slice(0, 60) || "Letters" }, path, look, parent);
}

/** Null where the file doesn't say what a letter is */
function readText({ glyphs, size }: Words): string | null {
  let text = "";
  for (const [index, { text: letter, start, outline }] of glyphs.entries()) {
    // A shape without a letter makes the whole run unreadable, so it stays an outline.
    if (!letter && outline.contours.length) return null;
    const before = glyphs[index - 1];
    const gap = before ? Math.hypot(start.x - before.end.x, start.y - before.end.y) : 0;
    // Files often skip the space and just move on: at size 10 a gap above 1.8 becomes a space,
    // unless one is already there or comes next.
    if (gap > 0.18 * size && !/\s$/.test(text) && letter !== " ") text += " ";
    text += letter;
  }
  return text;
}

function layPicture(
  list: LayerList,
  part: Picture | Drawn,
  look: LayerPatch,
  parent: string | null,
  { pictures }: Supplies,
): void {
  const stored = pictures.get(part);
  if (!stored) return;
  const taken = { ...stored, name: "Picture" };
  if (part.kind === "drawn") return void (stored.box && addPicture(list, taken, stored.box, look, parent));
  const [a, b, c, d, e, f] = part.matrix;
  // The matrix places a unit square. With 100, 0, 0, 50, 10, 20 the sides are 100 and 50 and the
  // middle is (60, 45), so the box starts at (10, 20).
  const [w, h] = [Math.hypot(a, b), Math.hypot(c, d)];
  const middle = { x: e + (a + c) / 2, y: f + (b + d) / 2 };
  const rotation = degrees(Math.atan2(b, a));
  // A negative determinant means a mirrored picture, which rotation alone can't express, so a flip
  // is added.
  const place: LayerPatch = {
    ...(Math.abs(rotation) > 0.01 && { rotation }),
    ...(a * d - b * c < 0 && { flipY: true }),
  };
  addPicture(list, taken, { x: middle.x - w / 2, y: middle.y - h / 2, w, h }, { ...look, ...place }, parent);
}
