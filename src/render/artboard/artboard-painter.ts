import { commonBounds } from "../../design/geometry.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, BlendMode, Layer, Rect } from "../../design/records/index.ts";
import { blendToComposite, context2D } from "../canvas.ts";
import { changedSince } from "../painted-picture.ts";
import { hasActiveFilters } from "../photo/filter-catalogue.ts";
import { needsGrade } from "../photo/graded-picture.ts";
import { closeSheet, deviceBounds, layDown, sheetOver, visiblePart } from "../sheet.ts";
import type { RenderState } from "../state.ts";
import { adjustReach } from "./adjust-layer.ts";
import { blendIfActive, layerBlend } from "./blending.ts";
import { contentKey } from "./content-key.ts";
import { clipToArtboard, drawArtboard, drawBackground, paintedUnits } from "./draw-artboard.ts";
import { drawUnits, needsSheet } from "./draw-layer.ts";
import type { Drawing } from "./drawing.ts";
import { enterLayerBox, layerBox } from "./layer-box.ts";
import { fadesThrough, withOverrides } from "./layer-units.ts";
import { paintedCanvasOf } from "./live-canvas.ts";
import { drawPageNumber, pageNumberLook } from "./page-number.ts";
import { changedPlaces } from "./photo-beneath.ts";
import { createPlane, type Plane } from "./plane.ts";
import { markPassing, type PlacedUnit, placeUnit, sameButPainted, sameLook } from "./unit-look.ts";

/** Which part of an artboard a canvas shows. */
export interface ArtboardView {
  /** Device pixels per artboard pixel */
  readonly scale: number;
  /** The artboard pixel at the canvas's corner */
  readonly left: number;
  readonly top: number;
  /** What the screen shows of the canvas, in its pixels: while something moves, the rest can wait. */
  readonly seen?: Rect;
}

interface Shown {
  readonly ground: string;
  readonly units: readonly PlacedUnit[];
}

/** What stays while layers in the middle change: one picture of all below, pictures of runs above. */
interface Kept {
  /** Units below and above the ones that change */
  readonly below: number;
  readonly above: number;
  /** Made while something moved, when less exact pictures do */
  readonly moving: boolean;
  readonly ground: Plane;
  readonly over: readonly Above[];
}

type Above = Plane | Mix | Lifted | PlacedUnit;

/**
 * What a run of blended layers does to an opaque ground: it takes so much of each colour away and adds so much. A
 * rounding away from the layers themselves, so it serves only while something moves.
 */
interface Mix {
  readonly takes: Plane;
  readonly adds: Plane;
}

/** One photo as large as the canvas shows it: to lay it down is much quicker than to scale it anew. */
interface Lifted {
  readonly picture: Plane;
  readonly blend: GlobalCompositeOperation;
  readonly opacity: number;
}

/** Canvas pixels around a changed place of a photo that change with it when the photo is drawn smaller */
const smoothingReach = 4;

/** Fewer units, or photos, than that are painted sooner than their pictures are copied. */
const fewUnits = 12;
const fewPhotos = 3;
/** Pixels of all photos that are kept one by one */
const liftedPixels = 96_000_000;
const shortestRun = 3;
const mostRuns = 6;

/**
 * Keeps one canvas showing an artboard and paints only what changed since the last time. While the same layer goes
 * on changing, everything below it is kept as one picture, and so are runs of plain layers above it.
 */
export function createArtboardPainter(canvas: HTMLCanvasElement) {
  const context = context2D(canvas);
  let shown: Shown | null = null;
  let kept: Kept | null = null;
  let lastChange = "";
  /** Changed while something was moving, when finished pictures may lie half a pixel off, or nobody saw it */
  let rough: Rect | null = null;
  let lastSeen = "";
  /** Units that were shown without their effects, and how they were drawn */
  let late: { units: PlacedUnit[]; drawing: Drawing } | null = null;

  /** Ids of layers shown with a stand-in by the drawing under way, be it straight or in a picture that is kept */
  const unfinished = new Set<string>();

  /** Gives the region in which the canvas may have changed. */
  function paint(artboard: Artboard, state: RenderState, view: ArtboardView): Rect | null {
    unfinished.clear();
    let changed: Rect | null;
    try {
      changed = paintChanges(artboard, state, view);
    } catch (error) {
      giveUp();
      throw error;
    }
    // Kept pictures were made of the units of an earlier drawing; the next one looks at those of this one.
    if (unfinished.size)
      for (const unit of shown!.units) if (unfinished.has(unit.layer.id)) markPassing(unit);
    return changed;
  }

  /** After a failure: the next drawing begins anew, on a clean context. */
  function giveUp(): void {
    shown = late = null;
    unwind(context);
  }

  function paintChanges(artboard: Artboard, state: RenderState, view: ArtboardView): Rect | null {
    const { scale, left, top } = view;
    // A whole page ends with its last row of pixels: half a row would let the ground shine through what covers it.
    const whole = !left && !top && Math.abs(canvas.height - artboard.height * scale) < 1;
    const down = whole ? canvas.height / artboard.height : scale;
    context.setTransform(scale, 0, 0, down, -left * scale, -top * down);
    context.imageSmoothingQuality = "high";
    const next = whatToShow(artboard, state, view, canvas);
    const before = shown;
    shown = next;
    const progress = { unfinished: false };
    const drawing: Drawing = {
      ...state,
      drawArtboard,
      progress,
      carried: carriedPhotos(before, next, state),
    };
    const hadTime = !late?.units.length;
    late = { units: [], drawing };
    if (!before || before.ground !== next.ground) {
      paintAll(artboard, drawing, next.units);
      return { x: 0, y: 0, w: canvas.width, h: canvas.height };
    }
    const below = commonStart(before.units, next.units);
    const above = commonEnd(before.units, next.units, below);
    const moving = !!state.moving;
    const seen = moving && view.seen ? visiblePart(context, view.seen) : null;
    const sight = seen ? Object.values(seen).join() : "";
    const mended = moving && sight === lastSeen ? null : rough;
    lastSeen = sight;
    const stale = union([changedRegion(before.units, next.units, below, above, state), mended]);
    if (moving) rough = union([rough, stale]);
    const touched = stale && seen ? commonBounds(stale, seen) : stale;
    if (!touched) return null;

    // A hand that moves something goes on with it; of other changes only the second one in the same place tells.
    const goesOn = moving && !kept?.moving && below + above > 0;
    const change = `${below}|${above}|${next.units.length}`;
    if (kept && (kept.below > below || kept.above > above || kept.moving !== moving)) kept = null;
    // What was kept for a wider change would leave most of the rest to be drawn.
    if (kept && change === lastChange && kept.below + kept.above < below + above) kept = null;
    const isLong = next.units.length > fewUnits || next.units.filter(isPhoto).length > fewPhotos;
    if (!kept && hadTime && (goesOn || change === lastChange) && isLong)
      kept = keepRest(artboard, drawing, next.units, below, above);
    lastChange = change;
    const fresh = kept ? next.units.slice(kept.below) : next.units;
    // What looks around itself changes beside the change, too, and needs its own surroundings there.
    const changed = grownByAdjustments(touched, fresh, state);
    const region = grownByAdjustments(changed, fresh, state);
    rough = moving ? union([rough, changed]) : null;
    context.save();
    context.resetTransform();
    context.beginPath();
    context.rect(changed.x, changed.y, changed.w, changed.h);
    context.clip();
    context.clearRect(changed.x, changed.y, changed.w, changed.h);
    if (fresh.some((unit) => developing(unit, state).length)) {
      // What an adjustment layer writes back keeps to no clip, so the region is put together beside the canvas.
      context.setTransform(scale, 0, 0, down, -left * scale, -top * down);
      const sheet = sheetOver(context, region);
      paintRegion(sheet.context, artboard, drawing, next.units, region, region);
      layDown(context, sheet);
      closeSheet(sheet);
    } else {
      context.setTransform(scale, 0, 0, down, -left * scale, -top * down);
      paintRegion(context, artboard, drawing, next.units, changed, { x: 0, y: 0 });
    }
    context.restore();
    return changed;
  }

  /** `origin`: the canvas's pixel that lies at the target's corner */
  function paintRegion(
    target: CanvasRenderingContext2D,
    artboard: Artboard,
    drawing: Drawing,
    units: readonly PlacedUnit[],
    region: Rect,
    origin: { readonly x: number; readonly y: number },
  ): void {
    clipToArtboard(target, artboard);
    if (kept) {
      drawPlane(target, kept.ground, region, origin);
      drawPlaced(target, units.slice(kept.below, units.length - kept.above), drawing);
      for (const item of kept.over) {
        if ("layer" in item) drawPlaced(target, [item], drawing);
        else if ("picture" in item) drawPlane(target, item.picture, region, origin, item.blend, item.opacity);
        else if (isMix(item)) {
          drawPlane(target, item.takes, region, origin, "multiply");
          drawPlane(target, item.adds, region, origin, "lighter");
        } else drawPlane(target, item, region, origin);
      }
    } else {
      drawBackground(target, artboard, drawing);
      drawPlaced(target, units, drawing);
    }
    drawPageNumber(target, artboard, drawing);
  }

  function paintAll(artboard: Artboard, drawing: Drawing, units: readonly PlacedUnit[]): void {
    kept = null;
    lastChange = "";
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    rough = drawing.moving ? whole : null;
    context.save();
    context.save();
    context.resetTransform();
    context.clearRect(0, 0, whole.w, whole.h);
    context.restore();
    paintRegion(context, artboard, drawing, units, whole, whole);
    context.restore();
  }

  /** Photos that a gesture moves as they are, unless one is much larger than the canvas */
  function carriedPhotos(before: Shown | null, next: Shown, state: RenderState): ReadonlySet<string> {
    const carried = new Set<string>();
    if (!state.moving || !before) return carried;
    const known = new Map(before.units.map(({ layer }) => [layer.id, layer]));
    for (const unit of next.units) {
      const { layer, bounds } = unit;
      const was = known.get(layer.id);
      if (!was || was === layer || !isPhoto(unit)) continue;
      const { w, h } = deviceBounds(context, bounds);
      const isLarge = w * h > 2 * canvas.width * canvas.height;
      if (!isLarge && was.w === layer.w && was.h === layer.h && contentKey(was) === contentKey(layer))
        carried.add(layer.id);
    }
    return carried;
  }

  /** In whole pixels of the canvas, everything that the changed units paint or painted. */
  function changedRegion(
    before: readonly PlacedUnit[],
    next: readonly PlacedUnit[],
    below: number,
    above: number,
    state: RenderState,
  ): Rect | null {
    const old = before.slice(below, before.length - above);
    const now = next.slice(below, next.length - above);
    const stayed = new Map(old.map((unit, place) => [unit.layer, { unit, place }]));
    const changed: PlacedUnit[] = [];
    const painted: (Rect | null)[] = [];
    let last = -1;
    for (const [index, unit] of now.entries()) {
      // A layer whose picture was changed is another record in the same place.
      const inPlace = old[index] && sameButPainted(old[index], unit) ? old[index].layer : unit.layer;
      const was = stayed.get(unit.layer) ?? stayed.get(inPlace);
      const isPainted = was && (was.unit.painted || was.unit.changes || unit.changes);
      if (isPainted && was.place > last && sameButPainted(was.unit, unit) && isBare(unit)) {
        painted.push(paintedRegion(unit, was.unit, state));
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
    return union([...painted, ...changed.map(regionOf)]);
  }

  /** Where strokes were painted since the last time, or places of a photo changed. */
  function paintedRegion(
    { layer, clips, board, dx, dy, changes }: PlacedUnit,
    before: PlacedUnit,
    state: RenderState,
  ): Rect | null {
    const regions = [layer, ...clips].map((each, place) => {
      const canvas = paintedCanvasOf(each, state);
      const box = layerBox(each, board);
      const part = canvas
        ? changedSince(canvas, before.painted)
        : changedPlaces(each, box, before.changes?.[place], changes?.[place]);
      if (!part) return null;
      context.save();
      context.translate(dx, dy);
      enterLayerBox(context, each, box);
      const region = deviceBounds(context, {
        x: part.x * box.w - 1,
        y: part.y * box.h - 1,
        w: part.w * box.w + 2,
        h: part.h * box.h + 2,
      });
      context.restore();
      const rim = canvas ? 0 : smoothingReach;
      const { x, y, w, h } = region;
      return visiblePart(context, { x: x - rim, y: y - rim, w: w + 2 * rim, h: h + 2 * rim });
    });
    return union(regions);
  }

  const regionOf = ({ bounds, dx, dy }: PlacedUnit): Rect | null =>
    visiblePart(context, deviceBounds(context, { ...bounds, x: bounds.x + dx, y: bounds.y + dy }));

  /** Adjustment layers look at their surroundings: those have to be there while the region is painted. */
  function grownByAdjustments(region: Rect, units: readonly PlacedUnit[], state: RenderState): Rect {
    const { a } = context.getTransform();
    let reach = 0;
    for (const unit of units) {
      for (const each of developing(unit, state)) {
        const { rows, columns } = adjustReach(each, unit.board, a);
        reach += Math.max(rows, columns);
      }
    }
    if (!reach) return region;
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const { x, y, w, h } = region;
    const wide = { x: x - reach, y: y - reach, w: w + 2 * reach, h: h + 2 * reach };
    return Number.isFinite(reach) ? (visiblePart(context, wide) ?? region) : whole;
  }

  /**
   * Draws units of the page. Those that come too late for their effects are shown without them, and `finish` works
   * these out.
   */
  function drawPlaced(
    target: CanvasRenderingContext2D,
    units: readonly PlacedUnit[],
    drawing: Drawing,
  ): void {
    for (const unit of units) {
      target.save();
      target.translate(unit.dx, unit.dy);
      drawing.progress.unfinished = drawing.progress.late = false;
      drawUnits(target, [unit], drawing);
      if (drawing.progress.unfinished) unfinished.add(unit.layer.id);
      if (drawing.progress.late) late?.units.push(unit);
      target.restore();
    }
  }

  /** Works out effects that were left out, for the next drawing to find them, until `isOver`; answers whether all are. */
  function finish(isOver: () => boolean): boolean {
    if (!late) return true;
    const { late: _late, ...drawing } = late.drawing;
    context.save();
    // Nothing of it shows yet.
    context.beginPath();
    context.clip();
    try {
      while (late.units.length && !isOver()) drawPlaced(context, [late.units.shift()!], drawing);
    } catch (error) {
      giveUp();
      throw error;
    }
    context.restore();
    return !late.units.length;
  }

  function keepRest(
    artboard: Artboard,
    { late: _late, ...drawing }: Drawing,
    units: readonly PlacedUnit[],
    below: number,
    above: number,
  ): Kept {
    /** `ground`: what the layers are drawn on */
    const plane = (
      layers: readonly PlacedUnit[],
      ground?: (on: CanvasRenderingContext2D) => void,
      finish?: (on: CanvasRenderingContext2D, region: Rect) => void,
    ): Plane => {
      const { a, b, c, d, e, f } = context.getTransform();
      return createPlane(canvas.width, canvas.height, (target, missing) => {
        const region = grownByAdjustments(missing, layers, drawing);
        const place = context2D(canvas);
        place.save();
        place.setTransform(a, b, c, d, e, f);
        const sheet = sheetOver(place, region);
        place.restore();
        ground?.(sheet.context);
        clipToArtboard(sheet.context, artboard);
        drawPlaced(sheet.context, layers, drawing);
        const at = [missing.x - region.x, missing.y - region.y] as const;
        target.drawImage(
          sheet.canvas,
          ...at,
          missing.w,
          missing.h,
          missing.x,
          missing.y,
          missing.w,
          missing.h,
        );
        closeSheet(sheet);
        finish?.(target, missing);
      });
    };
    /** Black shows what the layers add to any ground, white what they leave of it besides. */
    const mix = (layers: readonly PlacedUnit[]): Mix => {
      const adds = plane(layers, (on) => fillWhole(on, "#000000"));
      const takes = plane(
        layers,
        (on) => fillWhole(on, "#ffffff"),
        (on, region) => drawPlane(on, adds, region, { x: 0, y: 0 }, "difference"),
      );
      return { takes, adds };
    };
    // A blurring adjustment leaves pixels at the canvas's edge half transparent, which a mix would blacken.
    const isOpaque =
      !drawing.transparent &&
      !artboard.transparent &&
      !units.some((unit) => developing(unit, drawing).length > 0);
    const mayMix = !!drawing.moving && isOpaque;
    const joins = (unit: PlacedUnit) => liesPlainly(unit) || (mayMix && mixes(unit));
    const over: Above[] = [];
    let run: PlacedUnit[] = [];
    let runs = 0;
    let room = drawing.moving ? liftedPixels : 0;
    const alone = (unit: PlacedUnit): PlacedUnit | Lifted => {
      const { layer } = unit;
      if (!isPhoto(unit) || readsGround(unit) || room < canvas.width * canvas.height) return unit;
      room -= canvas.width * canvas.height;
      const plain = { ...unit, layer: { ...layer, opacity: 1, blendMode: "normal" as const } };
      return { picture: plane([plain]), blend: blendToComposite(layerBlend(layer)), opacity: layer.opacity };
    };
    const endRun = () => {
      if (run.length >= shortestRun && runs < mostRuns) {
        over.push(run.every(liesPlainly) ? plane(run) : mix(run));
        runs += 1;
      } else over.push(...run.map(alone));
      run = [];
    };
    for (const unit of units.slice(units.length - above)) {
      if (joins(unit)) {
        run.push(unit);
        continue;
      }
      endRun();
      over.push(alone(unit));
    }
    endRun();
    const paper = (on: CanvasRenderingContext2D) => {
      clipToArtboard(on, artboard);
      drawBackground(on, artboard, drawing);
    };
    return { below, above, moving: !!drawing.moving, ground: plane(units.slice(0, below), paper), over };
  }

  return {
    paint,
    finish,
    /** Units that are shown without their effects */
    get waiting(): number {
      return late?.units.length ?? 0;
    },
    /** The next drawing paints everything anew. */
    forget(): void {
      shown = late = null;
    },
  };
}

export type ArtboardPainter = ReturnType<typeof createArtboardPainter>;

/** Blending, blend-if and adjustments depend on what lies below, so only plain layers make one picture. */
const liesPlainly = (unit: PlacedUnit): boolean => !readsGround(unit) && layerBlend(unit.layer) === "normal";

/** Whether something in the unit looks at what lies below in a way that its own blend mode doesn't tell */
const readsGround = ({ layer }: PlacedUnit): boolean =>
  layer.kind === "adjust" ||
  fadesThrough(layer) ||
  blendIfActive(layer.blendIf) ||
  !!layer.appearance?.some(({ on, blend }) => on !== false && blend && blend !== "normal");

const mixingModes = new Set<BlendMode>(["normal", "multiply", "screen", "hard-light"]);

/** Whether each of its pixels takes a part of the colour below away and adds another, however light or dark that is */
const mixes = (unit: PlacedUnit): boolean => !readsGround(unit) && mixingModes.has(layerBlend(unit.layer));

/** Saved states that a drawing may leave behind when it fails halfway, and its clip and blending with them */
const mostLeft = 64;

/** More restoring than saving does nothing. */
function unwind(context: CanvasRenderingContext2D): void {
  for (let state = 0; state < mostLeft; state++) context.restore();
}

const isMix = (item: Plane | Mix): item is Mix => "takes" in item;

/** A picture that is scaled anew whenever it is drawn; others are kept as finished pictures. */
const isPhoto = ({ layer, clips }: PlacedUnit): boolean =>
  layer.kind === "image" && !clips.length && !needsSheet(layer);

function fillWhole(context: CanvasRenderingContext2D, colour: string): void {
  context.save();
  context.resetTransform();
  context.fillStyle = colour;
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);
  context.restore();
}

function whatToShow(
  artboard: Artboard,
  state: RenderState,
  view: ArtboardView,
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

function drawPlane(
  target: CanvasRenderingContext2D,
  plane: Plane,
  region: Rect,
  origin: { readonly x: number; readonly y: number },
  composite: GlobalCompositeOperation = "source-over",
  opacity = 1,
): void {
  target.save();
  target.resetTransform();
  target.globalAlpha = opacity;
  target.globalCompositeOperation = composite;
  plane.draw(target, region, region.x - origin.x, region.y - origin.y);
  target.restore();
}

/** Effects and filters spread what is painted beyond its own place. */
const isBare = ({ layer, clips }: PlacedUnit): boolean =>
  [layer, ...clips].every(
    (each) => !hasActiveEffects(each) && (develops(each) || !hasActiveFilters(each.filters)),
  );

/** Whether pixels that may have changed go through its adjustments and filters while the artboard is drawn. */
const develops = (layer: Layer): boolean => layer.kind === "adjust" || (!!layer.paint && needsGrade(layer));

/** What a faded group holds works on the ground, too, not only on the group. */
function developing({ layer, clips, board }: PlacedUnit, { overrides }: RenderState): readonly Layer[] {
  const inside = fadesThrough(layer)
    ? descendantLayers(board.layers, layer.id).map((inner) => withOverrides(inner, overrides))
    : [];
  return [layer, ...clips, ...inside].filter(develops);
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

function union(rects: readonly (Rect | null)[]): Rect | null {
  let result: Rect | null = null;
  for (const rect of rects) {
    if (!rect) continue;
    if (!result) result = rect;
    else {
      const x = Math.min(result.x, rect.x);
      const y = Math.min(result.y, rect.y);
      const right = Math.max(result.x + result.w, rect.x + rect.w);
      const bottom = Math.max(result.y + result.h, rect.y + rect.h);
      result = { x, y, w: right - x, h: bottom - y };
    }
  }
  return result;
}
