import { radians, roundTo } from "../../base/maths.ts";
import { layerRectPx, rectToPercent } from "../geometry.ts";
import { scaleLayerStyle, scaleType } from "../operations/style-scale.ts";
import { pointDistance } from "../points.ts";
import type { Layer, LayerPatch, Point } from "../records/index.ts";
import type { Artwork } from "./artwork.ts";

/** x, y on the board → a x + c y + e, b x + d y + f */
type Affine = readonly [a: number, b: number, c: number, d: number, e: number, f: number];

/** How one copy of an artwork lies as against another: moved, turned, mirrored and stretched as a whole */
export interface Placing {
  readonly map: Affine;
  /** Degrees, after the mirroring */
  readonly turn: number;
  readonly mirrored: boolean;
  /** What lengths grow by, such as those of type */
  readonly factor: number;
}

type Board = Artwork["board"];

const apply = ([a, b, c, d, e, f]: Affine, { x, y }: Point): Point => ({
  x: a * x + c * y + e,
  y: b * x + d * y + f,
});

/** Mirroring across and half a turn say the same as mirroring down, so only the first is told. */
const facing = ({ rotation, flipX, flipY }: Layer) => ({
  angle: (rotation || 0) + (flipY ? 180 : 0),
  mirrored: Boolean(flipX) !== Boolean(flipY),
});

/** From -180 to 180 degrees */
const halfTurns = (angle: number): number => {
  const turn = ((angle % 360) + 360) % 360;
  return turn > 180 ? turn - 360 : turn;
};

interface Frame {
  /** The centre, or what stays in place when a text is laid out anew: its upper edge at the start of the lines */
  readonly anchor: Point;
  /** Along its sides, of length 1 */
  readonly across: Point;
  readonly down: Point;
  readonly w: number;
  readonly h: number;
}

function frameOf(board: Board, layer: Layer): Frame {
  const { cx, cy, w, h } = layerRectPx(board, layer);
  const angle = radians(layer.rotation || 0);
  const across = { x: Math.cos(angle), y: Math.sin(angle) };
  const down = { x: -across.y, y: across.x };
  const [u, v] = anchorIn(layer);
  const [dx, dy] = [(layer.flipX ? -u : u) * w, (layer.flipY ? -v : v) * h];
  const anchor = { x: cx + dx * across.x + dy * down.x, y: cy + dx * across.y + dy * down.y };
  return { anchor, across, down, w, h };
}

/** In shares of the box, from its centre */
function anchorIn({ kind, textAlign }: Layer): readonly [number, number] {
  if (kind !== "text") return [0, 0];
  return [textAlign === "center" ? 0 : textAlign === "right" ? 0.5 : -0.5, -0.5];
}

interface Pair {
  readonly from: Point;
  readonly to: Point;
  readonly weight: number;
}

/** The map that brings the points nearest to their targets */
function fitAffine(pairs: readonly Pair[]): Affine {
  const total = pairs.reduce((sum, { weight }) => sum + weight, 0);
  const mean = (pick: (pair: Pair) => number) =>
    pairs.reduce((sum, pair) => sum + pair.weight * pick(pair), 0) / total;
  const [mx, my] = [mean(({ from }) => from.x), mean(({ from }) => from.y)];
  const [tx, ty] = [mean(({ to }) => to.x), mean(({ to }) => to.y)];
  let [xx, xy, yy, xtx, ytx, xty, yty] = [0, 0, 0, 0, 0, 0, 0];
  for (const { from, to, weight } of pairs) {
    const [x, y, u, v] = [from.x - mx, from.y - my, to.x - tx, to.y - ty];
    xx += weight * x * x;
    xy += weight * x * y;
    yy += weight * y * y;
    xtx += weight * x * u;
    ytx += weight * y * u;
    xty += weight * x * v;
    yty += weight * y * v;
  }
  const area = xx * yy - xy * xy || 1e-12;
  const a = (xtx * yy - ytx * xy) / area;
  const c = (ytx * xx - xtx * xy) / area;
  const b = (xty * yy - yty * xy) / area;
  const d = (yty * xx - xty * xy) / area;
  return [a, b, c, d, tx - a * mx - c * my, ty - b * mx - d * my];
}

/** Sides say little beside places, but they decide where the layers lie on one line or there is but one. */
const sideWeight = 1e-4;
/** Type grows alike in both directions, whatever its box does: its size only decides where there is nothing but text. */
const textSideWeight = 1e-10;

/**
 * How the second artwork lies as against the first; null when more than its place, size, turn or mirroring differs.
 * Strokes, effects and type may have kept their size or grown along.
 */
export function placingBetween(one: Artwork, other: Artwork): Placing | null {
  if (one.layers.length !== other.layers.length) return null;
  const leaves = one.layers.flatMap((from, place) => {
    const to = other.layers[place]!;
    return from.kind === "group" || to.kind === "group" ? [] : [{ from, to }];
  });
  if (!leaves.length) return null;
  const [first] = leaves;
  const [before, after] = [facing(first!.from), facing(first!.to)];
  const mirrored = before.mirrored !== after.mirrored;
  const turn = halfTurns(mirrored ? after.angle + before.angle : after.angle - before.angle);

  const frames = leaves.map(({ from, to }) => ({
    from,
    to,
    a: frameOf(one.board, from),
    b: frameOf(other.board, to),
  }));
  const turned = ({ x, y }: Point, length: number): Point => {
    const angle = radians(turn);
    const across = mirrored ? -x : x;
    return {
      x: length * (across * Math.cos(angle) - y * Math.sin(angle)),
      y: length * (across * Math.sin(angle) + y * Math.cos(angle)),
    };
  };
  const map = fitAffine(
    frames.flatMap(({ from, to, a, b }): Pair[] => {
      const type = (to.fontSize ?? 48) / (from.fontSize ?? 48);
      const [wide, high] = from.kind === "text" ? [a.w * type, a.h * type] : [b.w, b.h];
      const side = (along: Point, length: number, target: number): Pair => {
        const end = turned(along, target / 2);
        return {
          from: { x: a.anchor.x + (along.x * length) / 2, y: a.anchor.y + (along.y * length) / 2 },
          to: { x: b.anchor.x + end.x, y: b.anchor.y + end.y },
          weight: from.kind === "text" ? textSideWeight : sideWeight,
        };
      };
      return [
        { from: a.anchor, to: b.anchor, weight: 1 },
        side(a.across, a.w, wide),
        side(a.down, a.h, high),
      ];
    }),
  );
  const factor = Math.sqrt(Math.abs(map[0] * map[3] - map[1] * map[2]));
  const placing = { map, turn, mirrored, factor };
  const sameParents = one.layers.every((layer, place) => {
    const at = (art: Artwork, { parent }: Layer) => art.layers.findIndex(({ id }) => id === parent);
    return at(one, layer) === at(other, other.layers[place]!);
  });
  const fits =
    sameParents &&
    one.layers.every((layer, place) => sameLook(layer, other.layers[place]!, factor)) &&
    frames.every((pair) => liesThere(pair, placing));
  return fits ? placing : null;
}

/** Share by which what was resized may be off: sizes of type are rounded, and wrapped text is measured anew. */
const looseness = 0.02;

function liesThere(
  { from, to, a, b }: { from: Layer; to: Layer; a: Frame; b: Frame },
  { map, turn, mirrored }: Placing,
): boolean {
  const [before, after] = [facing(from), facing(to)];
  if ((before.mirrored !== after.mirrored) !== mirrored) return false;
  const angle = mirrored ? turn - before.angle : turn + before.angle;
  if (Math.abs(halfTurns(angle - after.angle)) > 0.2) return false;
  const wide = stretch(map, a.across);
  const high = stretch(map, a.down);
  const resized = Math.abs(wide - 1) > 1e-3 || Math.abs(high - 1) > 1e-3;
  const text = from.kind === "text";
  const give = (length: number) => 0.2 + (resized ? (text ? looseness : 0.003) * length : 0);
  if (pointDistance(apply(map, a.anchor), b.anchor) > give(Math.max(b.w, b.h))) return false;
  const isAsLong = (length: number) => Math.abs(length - b.w) <= give(b.w);
  // Text that makes its own box goes by its type.
  if (text) return isAsLong(wide * a.w) || isAsLong((a.w * (to.fontSize ?? 48)) / (from.fontSize ?? 48));
  return isAsLong(wide * a.w) && Math.abs(high * a.h - b.h) <= give(b.h);
}

const stretch = ([a, b, c, d]: Affine, { x, y }: Point): number => Math.hypot(a * x + c * y, b * x + d * y);

/** What says where a layer lies, or belongs to one copy alone */
const ownFields = new Set<string>(
  "id parent z x y w h rotation flipX flipY locked collapsed shadeOf repeat blendSpec".split(" "),
);

/** The lengths of a layer that grow with it */
const lengthsOf = (layer: Layer, factor: number): LayerPatch => ({
  ...scaleLayerStyle(layer, factor),
  ...scaleType(layer, factor),
});

/** What a repeat or blend is made by, apart from the layers that it names and how the whole lies */
const settingsOf = ({ repeat, blendSpec }: Layer) => ({
  ...(repeat && { ...repeat, source: "", lie: undefined }),
  ...(blendSpec && { ...blendSpec, a: "", b: "" }),
});

function sameLook(one: Layer, other: Layer, factor: number): boolean {
  if (!alike(settingsOf(one), settingsOf(other))) return false;
  let grown: readonly LayerPatch[] | null = null;
  for (const key of new Set([...Object.keys(one), ...Object.keys(other)]) as Set<keyof Layer>) {
    if (ownFields.has(key) || alike(one[key], other[key])) continue;
    if (Math.abs(factor - 1) < 1e-3) return false;
    // Small type keeps a size that can be read when its page gets smaller.
    grown ??= [lengthsOf(one, factor), scaleLayerStyle(one, factor)];
    if (!grown.some((lengths) => key in lengths && alike(lengths[key], other[key], looseness))) return false;
  }
  return true;
}

/** Equal content; numbers may differ by that share. */
function alike(one: unknown, other: unknown, share = 0): boolean {
  if (Object.is(one, other)) return true;
  if (typeof one === "number" && typeof other === "number")
    return Math.abs(one - other) <= share * Math.max(Math.abs(one), Math.abs(other)) + 1e-9;
  if (!one || !other || typeof one !== "object" || typeof other !== "object") return false;
  const [a, b] = [one as Record<string, unknown>, other as Record<string, unknown>];
  return [...new Set([...Object.keys(a), ...Object.keys(b)])].every((key) => alike(a[key], b[key], share));
}

export const inverse = ({ map: [a, b, c, d, e, f], turn, mirrored, factor }: Placing): Placing => {
  const area = a * d - b * c || 1e-12;
  const [p, q, r, s] = [d / area, -b / area, -c / area, a / area];
  const map: Affine = [p, q, r, s, -(p * e + r * f), -(q * e + s * f)];
  return { map, turn: mirrored ? turn : halfTurns(-turn), mirrored, factor: 1 / factor };
};

/** One placing, and then the other */
export function followedBy(first: Placing, then: Placing): Placing {
  const [a, b, c, d, e, f] = first.map;
  const across = apply(then.map, { x: a, y: b });
  const down = apply(then.map, { x: c, y: d });
  const origin = apply(then.map, { x: 0, y: 0 });
  const shift = apply(then.map, { x: e, y: f });
  return {
    map: [across.x - origin.x, across.y - origin.y, down.x - origin.x, down.y - origin.y, shift.x, shift.y],
    turn: halfTurns(then.mirrored ? then.turn - first.turn : then.turn + first.turn),
    mirrored: first.mirrored !== then.mirrored,
    factor: first.factor * then.factor,
  };
}

/** A placing that only fits one box into another */
export function fittingPlacing(
  from: { readonly x: number; readonly y: number; readonly w: number; readonly h: number },
  to: typeof from,
): Placing {
  const [a, d] = [to.w / Math.max(1e-6, from.w), to.h / Math.max(1e-6, from.h)];
  const map: Affine = [a, 0, 0, d, to.x - a * from.x, to.y - d * from.y];
  return { map, turn: 0, mirrored: false, factor: Math.sqrt(a * d) };
}

/** Where a layer of the first copy lies in the second */
export function placedLayer(layer: Layer, from: Board, to: Board, placing: Placing): LayerPatch {
  const { map, turn, mirrored } = placing;
  const frame = frameOf(from, layer);
  const w = stretch(map, frame.across) * frame.w;
  const h = stretch(map, frame.down) * frame.h;
  const before = facing(layer);
  const angle = mirrored ? turn - before.angle : turn + before.angle;
  const flipY = Boolean(layer.flipY);
  const flipX = (before.mirrored !== mirrored) !== flipY;
  const rotation = roundTo(halfTurns(angle - (flipY ? 180 : 0)), 3) || 0;
  const anchor = apply(map, frame.anchor);
  const [u, v] = anchorIn(layer);
  const [dx, dy] = [(flipX ? -u : u) * w, (flipY ? -v : v) * h];
  const [cos, sin] = [Math.cos(radians(rotation)), Math.sin(radians(rotation))];
  const centre = { x: anchor.x - dx * cos + dy * sin, y: anchor.y - dx * sin - dy * cos };
  return {
    ...rectToPercent(to, { x: centre.x - w / 2, y: centre.y - h / 2, w, h }),
    rotation,
    flipX: flipX || (layer.flipX === undefined ? undefined : false),
    flipY: layer.flipY,
  };
}

const placeFields = ["x", "y", "w", "h", "rotation", "flipX", "flipY"] as const;

/**
 * What an edit of a layer in one copy changes in another. `before`: the layer as both copies had it; without it the
 * layer is new there.
 */
export function carriedEdit(
  after: Layer,
  before: Layer | undefined,
  counterpart: Layer | undefined,
  boards: { readonly from: Board; readonly to: Board },
  placing: Placing,
): LayerPatch {
  const grown = Math.abs(placing.factor - 1) < 1e-6 ? null : lengthsOf(after, placing.factor);
  const patch: Record<string, unknown> = {};
  for (const key of new Set([...Object.keys(after), ...Object.keys(before ?? {})]) as Set<keyof Layer>) {
    if (ownFields.has(key) || (before && Object.is(after[key], before[key]))) continue;
    // Lengths that stayed as they were when the copy was resized stay so.
    const follows = !before || !counterpart || !alike(counterpart[key], before[key]);
    patch[key] = grown && key in grown && follows ? grown[key] : after[key];
  }
  const moved = !before || placeFields.some((key) => !Object.is(after[key], before[key]));
  if (moved && after.kind !== "group")
    Object.assign(patch, placedLayer(after, boards.from, boards.to, placing));
  if (before && after.z !== before.z) patch.z = after.z;
  return patch as LayerPatch;
}
