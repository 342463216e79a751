import { grownRect, unionBounds } from "../../design/geometry.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { needsGrade } from "../photo/graded-picture.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import type { RenderState } from "../state.ts";
import { adjustReach } from "./adjust-layer.ts";
import { contentKey } from "./content-key.ts";
import { paintedUnits } from "./draw-artboard.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";
import { fadesThrough, type LayerUnit, withOverrides } from "./layer-units.ts";
import { paintedSince } from "./live-canvas.ts";
import { pageNumberLook } from "./page-number.ts";
import { type PlacedUnit, placeUnit, sameButPainted, sameLook } from "./unit-look.ts";

type Context = CanvasRenderingContext2D;

/** All that a canvas shows of a page */
export interface Shown {
  readonly ground: string;
  /** Lowest first */
  readonly units: PlacedUnit[];
}

/** What is another in the next drawing. Records never change, so most units are known to look the same at a glance. */
export interface PageChange {
  /** Units below and above that look the same */
  readonly below: number;
  readonly above: number;
  /** In whole pixels of the canvas, everything that the others paint or painted */
  readonly region: Rect | null;
}

/** Canvas pixels around a changed place of a photo that change with it when the photo is drawn smaller */
const smoothingReach = 4;

export function whatToShow(
  artboard: Artboard,
  state: RenderState,
  view: { readonly scale: number; readonly left: number; readonly top: number },
  canvas: HTMLCanvasElement,
): Shown {
  const { width, height, background, backgroundAlt, gradient, gradientType, gradientAngle, transparent } =
    artboard;
  const ground = [
    ...[canvas.width, canvas.height, view.scale, view.left, view.top, width, height],
    ...[background, backgroundAlt, gradient, gradientType, gradientAngle, transparent, state.transparent],
    pageNumberLook(artboard, state),
  ].join("|");
  const units = paintedUnits(artboard, state).flatMap(({ units, dx, dy }) =>
    units.map((unit) => placeUnit(unit, dx, dy, state)),
  );
  return { ground, units };
}

/** `context`: that of the canvas, under the transform of the page */
export function changeBetween(
  context: Context,
  before: readonly PlacedUnit[],
  next: readonly PlacedUnit[],
  state: RenderState,
): PageChange {
  const below = commonStart(before, next);
  const above = commonEnd(before, next, below);
  const old = before.slice(below, before.length - above);
  const now = next.slice(below, next.length - above);
  return { below, above, region: changedRegion(context, old, now, state) };
}

function commonStart(a: readonly PlacedUnit[], b: readonly PlacedUnit[]): number {
  const most = Math.min(a.length, b.length);
  let count = 0;
  while (count < most && sameLook(a[count], b[count])) count += 1;
  return count;
}

function commonEnd(a: readonly PlacedUnit[], b: readonly PlacedUnit[], taken: number): number {
  const most = Math.min(a.length, b.length) - taken;
  let count = 0;
  while (count < most && sameLook(a[a.length - 1 - count], b[b.length - 1 - count])) count += 1;
  return count;
}

/** Whether the units that changed look the same in another place */
export function onlyMoved(
  before: readonly PlacedUnit[],
  next: readonly PlacedUnit[],
  { below, above }: PageChange,
): boolean {
  const old = new Map(before.slice(below, before.length - above).map(({ layer }) => [layer.id, layer]));
  return next.slice(below, next.length - above).every(({ layer }) => {
    const was = old.get(layer.id);
    return was?.w === layer.w && was.h === layer.h && contentKey(was) === contentKey(layer);
  });
}

function changedRegion(
  context: Context,
  old: readonly PlacedUnit[],
  now: readonly PlacedUnit[],
  state: RenderState,
): Rect | null {
  const stayed = new Map(old.map((unit, place) => [unit.layer, { unit, place }]));
  const changed: PlacedUnit[] = [];
  const painted: (Rect | null)[] = [];
  let last = -1;
  for (const [index, unit] of now.entries()) {
    // A layer whose picture was changed is another record in the same place.
    const inPlace = old[index] && sameButPainted(old[index], unit) ? old[index].layer : unit.layer;
    const was = stayed.get(unit.layer) ?? stayed.get(inPlace);
    const isPainted = was && (was.unit.painted || unit.squares);
    if (isPainted && was.place > last && sameButPainted(was.unit, unit) && isBare(unit)) {
      painted.push(paintedRegion(context, unit, was.unit, state));
      last = was.place;
      stayed.delete(was.unit.layer);
      continue;
    }
    // A layer that comes earlier than before has changed its order.
    if (was && was.place > last && sameLook(was.unit, unit)) {
      last = was.place;
      stayed.delete(was.unit.layer);
    } else changed.push(unit);
  }
  for (const { unit } of stayed.values()) changed.push(unit);
  return union([...painted, ...changed.map((unit) => regionOf(context, unit))]);
}

/** Where strokes were painted since the last time, or places of a photo changed. */
function paintedRegion(
  context: Context,
  { layer, clips, board, dx, dy, squares }: PlacedUnit,
  before: PlacedUnit,
  state: RenderState,
): Rect | null {
  const regions = [layer, ...clips].map((each, place) => {
    const box = layerBox(each, board);
    const lay = before.squares?.[place];
    const part = paintedSince(each, box, state, before.painted, lay);
    if (!part) return null;
    context.save();
    context.translate(dx, dy);
    enterLayerBox(context, each, box);
    const region = deviceBounds(context, grownRect(part, 1));
    context.restore();
    const rim = lay || squares?.[place] ? smoothingReach : 0;
    return visiblePart(context, grownRect(region, rim));
  });
  return union(regions);
}

/** Effects and filters spread what is painted beyond its own place. */
const isBare = ({ layer, clips }: PlacedUnit): boolean =>
  [layer, ...clips].every(
    (each) => !hasActiveEffects(each) && (develops(each) || !hasActiveFilters(each.filters)),
  );

/** All that a unit covers of the canvas */
export const regionOf = (context: Context, { bounds, dx, dy }: PlacedUnit): Rect | null =>
  visiblePart(context, deviceBounds(context, { ...bounds, x: bounds.x + dx, y: bounds.y + dy }));

/** Adjustment layers look at their surroundings: those have to be there while the region is painted. */
export function grownByAdjustments(
  context: Context,
  region: Rect,
  units: readonly PlacedUnit[],
  state: RenderState,
): Rect {
  const { a } = context.getTransform();
  let reach = 0;
  for (const unit of units) {
    for (const each of developing(unit, state)) {
      const { rows, columns } = adjustReach(each, layerBox(each, unit.board), a);
      reach += Math.max(rows, columns);
    }
  }
  if (!reach) return region;
  const whole = { x: 0, y: 0, w: context.canvas.width, h: context.canvas.height };
  return Number.isFinite(reach) ? (visiblePart(context, grownRect(region, reach)) ?? region) : whole;
}

/** Whether pixels that may have changed go through its adjustments and filters while the artboard is drawn. */
const develops = (layer: Layer): boolean => layer.kind === "adjust" || (!!layer.paint && needsGrade(layer));

/** What a faded group holds works on the ground, too, not only on the group. */
export function developing({ layer, clips, board }: LayerUnit, { overrides }: RenderState): readonly Layer[] {
  const inside = fadesThrough(layer)
    ? descendantLayers(board.layers, layer.id).map((inner) => withOverrides(inner, overrides))
    : [];
  return [layer, ...clips, ...inside].filter(develops);
}

export const union = (rects: readonly (Rect | null)[]): Rect | null =>
  unionBounds(rects.flatMap((rect) => rect ?? []));
