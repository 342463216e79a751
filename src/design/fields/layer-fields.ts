import {
  always,
  colour,
  type Field,
  flag,
  list,
  needing,
  number,
  oneOf,
  orNull,
  record,
  text,
  tuple,
  whole,
} from "../../base/field.ts";
import { newID } from "../../base/id.ts";
import { normalizeBrushPreset } from "../brushes/normalize-brush.ts";
import { createLayer } from "../layer-factory.ts";
import {
  appearance,
  blend,
  blendIf,
  degrees,
  effects,
  gradient,
  length,
  mask,
  path,
  percent,
  point,
  share,
  strokeStyle,
} from "./drawing-fields.ts";
import { adjustments, filters, retouch } from "./photo-fields.ts";

/** What every new layer has; a layer from outside that lacks one of these gets it too. */
const usual = createLayer("group");

const distance = number(-100_000, 100_000);
const part = number(-1000, 1000);

const common = {
  id: (value: unknown) => (typeof value === "string" && value ? value : newID()),
  kind: text(),
  x: always(usual.x, number(-100_000, 100_000)),
  y: always(usual.y, number(-100_000, 100_000)),
  w: always(usual.w, number(0, 100_000)),
  h: always(usual.h, number(0, 100_000)),
  rotation: always(usual.rotation, degrees),
  opacity: always(usual.opacity, share),
  locked: always(usual.locked, flag()),
  z: always(0, number(-1e15, 1e15)),
  name: text(),
  hidden: flag(),
  parent: orNull(text()),
  blendMode: blend,
  flipX: flag(),
  flipY: flag(),
  label: text(),
  effects,
  mask,
  clip: flag(),
  maskOnly: flag(),
  fillOpacity: share,
  blendIf,
  appearance,
  filters,
  adjustments,
  retouch,
  licenceLocked: flag(),
  lockPosition: flag(),
  lockPixels: flag(),
  lockAlpha: flag(),
  libraryID: text(),
  styleID: text(),
  symbolID: text(),
  repeat: needing(
    ["type", "source"],
    record({
      type: oneOf(["radial", "grid", "mirror"]),
      source: text(),
      count: whole(0, 1000),
      ...{ radius: distance, gapX: distance, gapY: distance, gap: distance },
      ...{ cols: whole(0, 1000), rows: whole(0, 1000), alternate: flag() },
      axis: oneOf(["vertical", "horizontal"]),
      lie: needing(
        ["map", "turn"],
        record({ map: tuple(part, part, part, part), turn: number(-360, 360), mirrored: flag(false) }),
      ),
    }),
  ),
  repeatCopy: flag(),
  blendSpec: needing(
    ["a", "b"],
    record({ a: text(), b: text(), steps: always(12, whole(1, 300)), smooth: flag() }),
  ),
  blendStep: flag(),
  isolated: flag(),
  collapsed: flag(),
};

const weight = number(1, 1000);
const typeSize = number(0.1, 20_000);
const typeSpace = number(-20_000, 20_000);
const run = needing(
  ["text"],
  record({
    text: text(),
    fontFamily: text(),
    fontWeight: weight,
    fontStyle: text(),
    fontSize: typeSize,
    color: colour(),
    underline: flag(),
    strike: flag(),
    letterSpacing: typeSpace,
    shift: oneOf(["super", "sub"]),
    highlight: colour(),
    caps: oneOf(["small", "all-small"]),
  }),
);

const words = {
  text: text(),
  runs: list(run),
  fontFamily: text(),
  fontSize: typeSize,
  fontWeight: weight,
  fontStyle: text(),
  color: colour(),
  lineHeight: number(0.05, 50),
  letterSpacing: typeSpace,
  paragraphSpacing: typeSpace,
  firstIndent: typeSpace,
  columns: whole(1, 6),
  columnGap: length(),
  dropCap: record({
    lines: whole(1, 20, 3),
    fontFamily: text(),
    fontWeight: weight,
    color: colour(),
    gap: typeSpace,
  }),
  textAlign: oneOf(["left", "center", "right", "justify"]),
  textSizing: oneOf(["fixed", "auto"]),
  textFit: oneOf(["fill", "lockup"]),
  textTransform: oneOf(["uppercase", "lowercase", "none"]),
  textDecoration: text(),
  textStroke: needing(["width"], record({ color: colour("#000000"), width: length() })),
  textPath: needing(
    ["mode"],
    record({ mode: oneOf(["arc", "circle", "wave"]), amount: number(-100, 100, 0) }),
  ),
  typography: record({
    kerning: flag(),
    ligatures: flag(),
    smartQuotes: flag(),
    fractions: flag(),
    caps: oneOf(["small-caps", "all-small-caps", "titling-caps"]),
  }),
  bind: needing(["bookID", "field"], record({ bookID: text(), field: text(), date: text() })),
};

const corners: Field = (value) =>
  Array.isArray(value) && value.length === 4 && value.every((corner) => point(corner) !== undefined)
    ? list(point)(value)
    : undefined;

const picture = {
  assetID: text(),
  src: text(),
  processedSrc: text(),
  fit: oneOf(["cover", "contain", "fill"]),
  position: text(),
  crop: record({
    x: number(-10_000, 10_000, 50),
    y: number(-10_000, 10_000, 50),
    zoom: number(0.05, 100, 1),
  }),
  paint: flag(),
  smart: needing(["boardID"], record({ boardID: text(), part: oneOf(["front", "spine"]) })),
  quad: corners,
};

const shape = {
  shape: oneOf(["rect", "ellipse", "polygon", "star", "heart", "arrow", "bubble", "line"]),
  background: colour(),
  radius: number(0, 100),
  sides: whole(3, 200),
  innerRatio: number(0, 1000),
  borderColor: colour(),
  borderWidth: length(),
};

const brushPoint = needing(["x", "y"], record({ x: percent, y: percent, pressure: share }));
const drawing = {
  path,
  fill: colour(),
  fillGradient: orNull(gradient),
  ...strokeStyle,
  closed: flag(),
  gen: needing(["kind", "params"], record({ kind: text(), params: record({}) })),
  blob: flag(),
  shadeOf: text(),
  shadeMode: oneOf(["shade", "light"]),
  liveCorners: needing(
    ["base", "radii", "sig"],
    record({ base: path, radii: list(number(0, 100_000), Infinity), sig: text() }),
  ),
  points: list(brushPoint),
  brush: (value: unknown) => (isWholeBrush(value) ? value : (normalizeBrushPreset(value) ?? undefined)),
  brushKind: oneOf(["round", "ink", "highlighter", "marker", "pencil", "soft"]),
  seed: number(-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER),
};

/** Keeps the record, and what a later version added to it, when nothing in it has to change. */
function isWholeBrush(value: unknown): boolean {
  const whole = normalizeBrushPreset(value, (value as { id?: string } | null)?.id);
  const same = (given: unknown, sound: unknown): boolean =>
    typeof sound === "object" && sound !== null
      ? typeof given === "object" &&
        given !== null &&
        Object.entries(sound).every(([key, member]) => same((given as Record<string, unknown>)[key], member))
      : given === sound;
  return whole !== null && same(value, whole);
}

export const layer: Field = needing(
  ["kind"],
  record({ ...common, ...words, ...picture, ...shape, ...drawing }),
);
