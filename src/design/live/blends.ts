import { hexToRgbBytes, mixHexColours } from "../../base/colour.ts";
import { newID } from "../../base/id.ts";
import { clamp, lerp } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { clippingSetOf } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { fitOutline } from "../fit-outline.ts";
import { layerRectPx, pointsBounds, rectToPercent } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { layerPointMapping } from "../layer-space.ts";
import { ancestorGroups, fitGroupsToChildren, layerTreeIndex, replaceLayers } from "../layer-tree.ts";
import { findArtboard, wholesInPaintOrder } from "../operations/find.ts";
import { groupLayers } from "../operations/grouping.ts";
import { updateLayers } from "../operations/layers.ts";
import { pointDistance } from "../points.ts";
import type {
  Artboard,
  BlendSpec,
  Contour,
  Design,
  Gradient,
  Layer,
  PathNode,
  Point,
} from "../records/index.ts";
import { shapePath } from "../shapes.ts";
import { vectorPaint } from "../vector-paint.ts";
import { flattenContour, mixPoints } from "../vector-path.ts";

/** Points of each outline while it changes from one shape into the other */
const samples = 160;

interface Line {
  readonly points: readonly Point[];
  readonly closed: boolean;
}

/** The outlines of a path or shape on the board */
function linesOf(board: Artboard, layer: Layer): Line[] {
  const { w, h } = layerRectPx(board, layer);
  const path = layer.kind === "vector" ? layer.path : shapePath(layer, w, h);
  const { toWorld } = layerPointMapping(board, layer);
  return (path?.contours ?? [])
    .map((contour) => ({ closed: contour.closed, points: flattenContour(contour).map(toWorld) }))
    .filter(({ points }) => points.length > 1);
}

/** That many points at even distances; a closed line does not repeat its start. */
function resampled({ points, closed }: Line, asClosed: boolean): Point[] {
  const line = closed ? [...points, points[0]!] : points;
  const lengths = [0];
  for (let place = 1; place < line.length; place++)
    lengths.push(lengths[place - 1]! + pointDistance(line[place - 1]!, line[place]!));
  const total = lengths.at(-1)!;
  let segment = 1;
  return Array.from({ length: samples }, (_, place) => {
    const at = (total * place) / (asClosed ? samples : samples - 1);
    while (segment < line.length - 1 && lengths[segment]! < at) segment += 1;
    const side = lengths[segment]! - lengths[segment - 1]!;
    return mixPoints(line[segment - 1]!, line[segment]!, side ? (at - lengths[segment - 1]!) / side : 0);
  });
}

const signedArea = (ring: readonly Point[]): number =>
  ring.reduce((sum, { x, y }, place) => {
    const before = ring.at(place - 1)!;
    return sum + ((before.x + x) * (before.y - y)) / 2;
  }, 0);

/** The second ring turned so that its points lie nearest to those of the first */
function aligned(one: readonly Point[], other: readonly Point[]): readonly Point[] {
  const ring = signedArea(one) * signedArea(other) < 0 ? other.toReversed() : other;
  let [best, least] = [0, Infinity];
  for (let start = 0; start < samples; start += 2) {
    let cost = 0;
    for (let place = 0; place < samples; place += 4) {
      const [a, b] = [one[place]!, ring[(place + start) % samples]!];
      cost += (a.x - b.x) ** 2 + (a.y - b.y) ** 2;
    }
    if (cost < least) [best, least] = [start, cost];
  }
  return [...ring.slice(best), ...ring.slice(0, best)];
}

function pairOf(one: Line, other: Line): { from: readonly Point[]; to: readonly Point[]; closed: boolean } {
  const closed = one.closed && other.closed;
  const [from, to] = [resampled(one, closed), resampled(other, closed)];
  if (closed) return { from, to: aligned(from, to), closed };
  const crossed = pointDistance(from[0]!, to[0]!) > pointDistance(from[0]!, to.at(-1)!);
  return { from, to: crossed ? to.toReversed() : to, closed };
}

const isHex = (colour: string | undefined): colour is string => colour?.startsWith("#") ?? false;

const mixed = (one: string | undefined, other: string | undefined, share: number): string | undefined =>
  isHex(one) && isHex(other) ? mixHexColours(one, other, share) : share < 0.5 ? one : other;

/** The colour of a gradient at an offset */
function colourAt({ stops }: Gradient, offset: number): string {
  const after = stops.findIndex((stop) => stop.offset >= offset);
  if (after <= 0) return (after < 0 ? stops.at(-1)! : stops[0]!).color;
  const [a, b] = [stops[after - 1]!, stops[after]!];
  return mixed(a.color, b.color, (offset - a.offset) / (b.offset - a.offset || 1))!;
}

type Paint = ReturnType<typeof vectorPaint>;

/** A plain fill counts as a gradient of one colour. */
function mixedGradient(one: Paint, other: Paint, share: number): Gradient | undefined {
  const model = one.fillGradient ?? other.fillGradient;
  if (!model) return undefined;
  const whole = ({ fillGradient, fill = "none" }: Paint): Gradient =>
    fillGradient ?? {
      ...model,
      stops: [
        { offset: 0, color: fill },
        { offset: 1, color: fill },
      ],
    };
  const [a, b] = [whole(one), whole(other)];
  const offsets = new Set([...a.stops, ...b.stops].map(({ offset }) => offset));
  const turn = ((((b.angle - a.angle) % 360) + 540) % 360) - 180;
  return {
    ...(share < 0.5 ? a : b),
    angle: a.angle + turn * share,
    stops: [...offsets]
      .sort((x, y) => x - y)
      .map((offset) => ({ offset, color: mixed(colourAt(a, offset), colourAt(b, offset), share)! })),
  };
}

/** The steps that let one colour flow into the other */
export function smoothBlendSteps(a: Layer, b: Layer): number {
  const [one, other] = [vectorPaint(a).fill, vectorPaint(b).fill];
  if (!isHex(one) || !isHex(other)) return 12;
  const to = hexToRgbBytes(other);
  const widest = Math.max(...hexToRgbBytes(one).map((byte, place) => Math.abs(byte - to[place]!)));
  return clamp(Math.round(widest / 3), 6, 120);
}

/** The shapes between two others, the first nearest to `a` */
function blendSteps(board: Artboard, a: Layer, b: Layer, count: number): Layer[] {
  const [one, other] = [linesOf(board, a), linesOf(board, b)];
  if (!one.length || !other.length) return [];
  const pairs = Array.from({ length: Math.max(one.length, other.length) }, (_, place) =>
    pairOf(one[Math.min(place, one.length - 1)]!, other[Math.min(place, other.length - 1)]!),
  );
  const [paintA, paintB] = [vectorPaint(a), vectorPaint(b)];
  return Array.from({ length: count }, (_, index) => {
    const share = (index + 1) / (count + 1);
    const lines = pairs.map(({ from, to, closed }) => ({
      closed,
      points: from.map((point, place) => mixPoints(point, to[place]!, share)),
    }));
    const bounds = pointsBounds(lines.flatMap(({ points }) => points));
    const box = { ...bounds, w: Math.max(1e-6, bounds.w), h: Math.max(1e-6, bounds.h) };
    const tolerance = (box.w + box.h) / 1800;
    const inBox = ({ x, y }: Point): Point => ({
      x: ((x - box.x) / box.w) * 100,
      y: ((y - box.y) / box.h) * 100,
    });
    const contours = lines.map(
      ({ closed, points }): Contour => ({
        closed,
        nodes: fitOutline(points, { tolerance, closed }).map(
          (node): PathNode => ({
            ...inBox(node),
            ...(node.in && { in: inBox(node.in) }),
            ...(node.out && { out: inBox(node.out) }),
            ...(node.smooth && { smooth: true }),
          }),
        ),
      }),
    );
    const fillGradient = mixedGradient(paintA, paintB, share);
    return createLayer("vector", {
      ...rectToPercent(board, box),
      name: `Blend step ${index + 1}`,
      path: { contours, fillRule: (a.kind === "vector" && a.path?.fillRule) || "nonzero" },
      fill: mixed(paintA.fill, paintB.fill, share),
      fillGradient,
      stroke: mixed(paintA.stroke, paintB.stroke, share),
      strokeAlign: paintA.strokeAlign,
      strokeWidth: lerp(paintA.strokeWidth ?? 0, paintB.strokeWidth ?? 0, share),
      opacity: lerp(a.opacity, b.opacity, share),
      lineCap: a.lineCap ?? "round",
      lineJoin: a.lineJoin ?? "round",
      blendStep: true,
      locked: true,
    });
  });
}

/** The artboard's layers with the steps of that blend made anew. Steps that stay keep their ids. */
export function regenerateBlend(board: Artboard, group: Layer): readonly Layer[] {
  const isStep = ({ parent, blendStep }: Layer) => parent === group.id && blendStep;
  const old = board.layers.filter(isStep);
  const rest = board.layers.filter((layer) => !isStep(layer));
  const spec = group.blendSpec;
  const { byID } = layerTreeIndex(rest);
  const [a, b] = [byID.get(spec?.a ?? ""), byID.get(spec?.b ?? "")];
  const regroup = (blendSpec: BlendSpec | undefined) =>
    replaceLayers(rest, new Set([group.id]), (layer) => patchRecord(layer, { blendSpec }));
  if (!spec || !a || !b) return fitGroupsToChildren(regroup(undefined));
  const count = spec.smooth ? smoothBlendSteps(a, b) : clamp(Math.round(spec.steps), 1, 300);
  // What is clipped to the lower shape stays on it.
  const above = (end: Layer) => clippingSetOf(rest, end).at(-1)!.z;
  const [from, to] = a.z <= b.z ? [above(a), b.z] : [a.z, above(b)];
  const steps = blendSteps(board, a, b, count).map(
    (step, place): Layer => ({
      ...step,
      id: old[place]?.id ?? newID(),
      parent: group.id,
      z: lerp(from, to, (place + 1) / (count + 1)),
    }),
  );
  const layers = count === spec.steps ? rest : regroup({ ...spec, steps: count });
  return fitGroupsToChildren([...layers, ...steps]);
}

/** Lets two shapes flow into each other. */
export function makeBlend(
  design: Design,
  boardID: string,
  ids: readonly string[],
): { doc: Design; id: string | null; error?: string } {
  const layers = findArtboard(design, boardID)?.layers ?? [];
  const { byID } = layerTreeIndex(layers);
  const ends = wholesInPaintOrder(layers, ids).filter((id) => /^(vector|shape)$/.test(byID.get(id)!.kind));
  const [a, b] = ends;
  if (!a || !b || ends.length > 2)
    return { doc: design, id: null, error: "Select exactly two shapes or paths to blend between." };
  const { doc, id } = groupLayers(design, boardID, ends);
  if (!id) return { doc: design, id: null };
  const named = updateLayers(doc, boardID, [id], { name: "Blend" });
  return { doc: withBlend(named, boardID, id, { a, b, steps: 12, smooth: true }), id };
}

/** The blend with other settings, and its steps made by them */
export function withBlend(design: Design, boardID: string, groupID: string, blendSpec: BlendSpec): Design {
  const doc = updateLayers(design, boardID, [groupID], { blendSpec });
  const board = findArtboard(doc, boardID);
  const group = board && layerTreeIndex(board.layers).byID.get(groupID);
  return group ? updateArtboardLayers(doc, boardID, () => regenerateBlend(board, group)) : design;
}

/** Takes the steps away, or with `expand` leaves them as ordinary shapes. */
export function expandBlend(design: Design, boardID: string, groupID: string, expand: boolean): Design {
  return updateArtboardLayers(design, boardID, (layers) =>
    fitGroupsToChildren(
      layers.flatMap((layer) => {
        if (layer.id === groupID)
          return patchRecord(layer, { blendSpec: undefined, name: expand ? "Expanded blend" : "Group" });
        if (layer.parent !== groupID || !layer.blendStep) return layer;
        return expand ? patchRecord(layer, { blendStep: undefined, locked: false }) : [];
      }),
    ),
  );
}

/** The blend that a layer is or lies in */
export function blendAround(layers: readonly Layer[], layer: Layer | undefined): Layer | undefined {
  return layer && [layer, ...ancestorGroups(layers, layer)].find(({ blendSpec }) => blendSpec);
}
