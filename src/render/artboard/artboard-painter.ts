import { commonBounds } from "../../design/geometry.ts";
import { layerBlend } from "../../design/layer-look.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, Rect } from "../../design/records/index.ts";
import type { Blending, BlendStack, MovedPicture } from "../blend/blend-stack.ts";
import { blendToComposite, context2D, releaseScratchCanvas } from "../canvas.ts";
import { closeSheet, deviceBounds, layDown, sheetOver, visiblePart } from "../sheet.ts";
import type { RenderState } from "../state.ts";
import { contentKey } from "./content-key.ts";
import { clipToArtboard, drawArtboard, drawBackground } from "./draw-artboard.ts";
import { drawUnits, finishUnit } from "./draw-layer.ts";
import type { Drawing, Help, Progress } from "./drawing.ts";
import { drawPlane, isMix, isPhoto, type Kept, keepRest } from "./kept-rest.ts";
import {
  changeBetween,
  developing,
  grownByAdjustments,
  onlyMoved,
  regionOf,
  type Shown,
  union,
  whatToShow,
} from "./page-changes.ts";
import { drawPageNumber } from "./page-number.ts";
import { markPassing, type PlacedUnit } from "./unit-look.ts";

/** Which part of an artboard a canvas shows. */
export interface ArtboardView {
  /** Device pixels per artboard pixel */
  readonly scale: number;
  /** The artboard pixel at the canvas's corner */
  readonly left: number;
  readonly top: number;
  /** What the screen shows of the canvas, in its pixels: while something moves, the rest can wait. */
  readonly seen?: Rect;
  /** While something moves, the canvas may show what takes long a frame later: see `isBehind`. */
  readonly mayLag?: boolean;
  /** Nobody waits: once this is true, the rest of a long drawing is left to the next calls. See `isUnderWay`. */
  readonly isOver?: () => boolean;
}

/** Fewer units, or photos, than that are painted sooner than their pictures are copied. */
const fewUnits = 12;
const fewPhotos = 3;
/** Pixels that change in every frame, from which on they are worth being blended beside the canvas */
const manyPixels = 300_000;
/**
 * Milliseconds that the first frame of a move gives to the pictures of the next ones, beside being painted the plain way.
 * Each further one gives twice as much, up to the second figure, since plain frames take longest of all.
 */
const preparingTime = [12, 200] as const;
/**
 * Milliseconds for which the canvas may stay as it is, with all frames left to those pictures: a plain one would hold up
 * the hand for as long, and show it no sooner.
 */
const patience = 150;

/** Units whose effects were left for later */
interface Late {
  readonly units: PlacedUnit[];
  /** All that there were */
  count: number;
  /** Those that have to wait for effects of what lies in them */
  readonly postponed: PlacedUnit[];
  /** How they were drawn */
  readonly drawing: Drawing;
}

/**
 * Keeps one canvas showing an artboard and paints only what changed since the last time. While the same layer goes
 * on changing, everything below it is kept as one picture, and so are runs of plain layers above it.
 */
export function createArtboardPainter(canvas: HTMLCanvasElement) {
  const context = context2D(canvas);
  let shown: Shown | null = null;
  let kept: Kept | null = null;
  /** Kept for the hand that will probably move something next */
  let ready: Kept | null = null;
  let preparing: number = preparingTime[0];
  /** Since when the canvas waits for them */
  let waitingSince: number | null = null;
  let lastChange = "";
  /** Changed while something was moving, when finished pictures may lie half a pixel off, or nobody saw it */
  let rough: Rect | null = null;
  let lastSeen = "";
  /** What the last change looks like, where it is at hand */
  let pixels: ImageData | null = null;
  /** What workers blend while the screen shows the frame before */
  let coming: { readonly region: Rect; readonly blending: Blending } | null = null;
  let late: Late | null = null;
  /** How many units are there of a drawing that goes on in the next calls */
  let begun: number | null = null;
  let lacks = false;
  /** Effects that workers add, each with its pixels */
  const underWay = new Map<string, number>();
  let help: Help | null = {
    has: (work) => underWay.has(work),
    follow(work, pixels, done) {
      underWay.set(work, pixels);
      done
        .catch((error) => {
          console.warn("Vemble works out effects without workers", error);
          help = null;
        })
        .finally(() => {
          underWay.delete(work);
          if (!underWay.size) late?.units.push(...late.postponed.splice(0));
        });
    },
  };
  const hasRoom = () => [...underWay.values()].reduce((sum, pixels) => sum + pixels, 0) < mostUnderWay;

  /** Ids of layers shown with a stand-in by the drawing under way, be it straight or in a picture that is kept */
  const unfinished = new Set<string>();

  /** Gives the region in which the canvas may have changed. */
  function paint(artboard: Artboard, state: RenderState, view: ArtboardView): Rect | null {
    if (begun === null) {
      unfinished.clear();
      lacks = false;
    }
    let changed: Rect | null;
    try {
      const arrived = showComing(!!state.moving);
      changed = paintChanges(artboard, state, view);
      if (arrived) {
        pixels = changed ? null : arrived.image;
        changed = union([arrived.region, changed]);
      }
    } catch (error) {
      giveUp();
      throw error;
    }
    // Kept pictures were made of the units of an earlier drawing; the next one looks at those of this one.
    if (unfinished.size && begun === null)
      for (const unit of shown!.units) if (unfinished.has(unit.layer.id)) markPassing(unit);
    return changed;
  }

  /** After a failure: the next drawing begins anew, on a clean context. */
  function giveUp(): void {
    forget();
    unwind(context);
  }

  /** The next drawing paints everything anew. */
  function forget(): void {
    shown = late = ready = coming = begun = null;
  }

  /** Paints what the last drawing left to the workers. */
  function showComing(isMoving: boolean): { readonly region: Rect; readonly image: ImageData } | null {
    const last = coming;
    coming = null;
    // After a gesture all that it changed is painted anew.
    if (!last || !isMoving) return null;
    const { region, blending } = last;
    const image = withMemory(blending.take);
    if (!image) {
      shown = null;
      return null;
    }
    context.putImageData(image, region.x, region.y, 0, 0, region.w, region.h);
    return { region, image };
  }

  function paintChanges(artboard: Artboard, state: RenderState, view: ArtboardView): Rect | null {
    pixels = null;
    const waited = waitingSince;
    waitingSince = null;
    const { scale, left, top } = view;
    // A whole page ends with its last row of pixels: half a row would let the ground shine through what covers it.
    const whole = !left && !top && Math.abs(canvas.height - artboard.height * scale) < 1;
    const down = whole ? canvas.height / artboard.height : scale;
    context.setTransform(scale, 0, 0, down, -left * scale, -top * down);
    context.imageSmoothingQuality = "high";
    const next = whatToShow(artboard, state, view, canvas);
    const before = shown;
    shown = next;
    const progress: Progress = { unfinished: false };
    const drawing: Drawing = {
      ...state,
      drawArtboard,
      progress,
      carried: carriedPhotos(before, next, state),
    };
    const hadTime = !late?.units.length;
    const everything = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const hasBegun = begun !== null;
    if (!before || before.ground !== next.ground || (hasBegun && before.units.length !== next.units.length)) {
      begun = null;
      unfinished.clear();
      late = { units: [], count: 0, postponed: [], drawing };
      paintAll(artboard, drawing, next.units, view.isOver);
      return everything;
    }
    if (begun !== null && view.isOver) {
      // What has arrived for those that are there already comes with the next drawing.
      next.units.splice(0, begun, ...before.units.slice(0, begun));
      paintAll(artboard, drawing, next.units, view.isOver);
      return everything;
    }
    // Now somebody waits: what was begun is brought to its end, and the change drawn into that.
    if (hasBegun) paintAll(artboard, { ...drawing, moving: false }, before.units);
    late = { units: [], count: 0, postponed: [], drawing };
    const change = changeBetween(context, before.units, next.units, state);
    const { below, above } = change;
    const moving = !!state.moving;
    const isSame = below === next.units.length && below === before.units.length;
    if (ready && !isSame && (ready.below > below || ready.above > above)) ready = null;
    const seen = moving && view.seen ? visiblePart(context, view.seen) : null;
    const sight = seen ? Object.values(seen).join() : "";
    const seenBefore = lastSeen;
    const mended = moving && sight === lastSeen ? null : rough;
    lastSeen = sight;
    const stale = union([change.region, mended]);
    if (moving) rough = union([rough, stale]);
    const touched = stale && seen ? commonBounds(stale, seen) : stale;
    if (!touched) return null;
    if (view.isOver && touched.w * touched.h > manyPixels && isLong(next.units)) {
      paintAll(artboard, drawing, next.units, view.isOver);
      return everything;
    }

    if (!moving) preparing = preparingTime[0];
    // A hand that moves something goes on with it; of other changes only the second one in the same place tells.
    const goesOn = moving && !kept?.moving && below + above > 0;
    const place = `${below}|${above}|${next.units.length}`;
    if (kept && (kept.below > below || kept.above > above || kept.moving !== moving)) kept = null;
    if (moving && !kept && hadTime) kept = ready;
    // What was kept for a wider change would leave most of the rest to be drawn.
    if (kept && place === lastChange && kept.below + kept.above < below + above) kept = null;
    if (!kept && hadTime && (goesOn || place === lastChange) && isLong(next.units)) {
      const mayStack = touched.w * touched.h > manyPixels && onlyMoved(before.units, next.units, change);
      kept = keep(artboard, drawing, next.units, { below, above, mayStack });
    }
    // The same layer is often moved once more.
    if (moving) ready = kept;
    lastChange = place;
    const fresh = kept ? next.units.slice(kept.below) : next.units;
    // What looks around itself changes beside the change, too, and needs its own surroundings there.
    const changed = grownByAdjustments(context, touched, fresh, state);
    const region = grownByAdjustments(context, changed, fresh, state);
    rough = moving ? union([rough, changed]) : null;
    const stack = kept && "blend" in kept.rest ? kept.rest : null;
    const moved = stack && finishMoved(fresh.slice(0, fresh.length - kept!.above), drawing);
    const isReady = stack && (!moved || isPrepared(stack, changed, moved, !!view.mayLag));
    const now = performance.now();
    if (stack && !isReady && view.mayLag && now - (waited ?? now) < patience) {
      waitingSince = waited ?? now;
      shown = before;
      lastSeen = seenBefore;
      return null;
    }
    if (isReady && kept) {
      const blending = moved && withMemory(() => stack.blend(changed, moved));
      if (blending?.isLong && view.mayLag) {
        coming = { region: changed, blending };
        return null;
      }
      pixels = blending && withMemory(blending.take);
      if (pixels) {
        context.putImageData(pixels, changed.x, changed.y, 0, 0, changed.w, changed.h);
        return changed;
      }
      kept = ready = keep(artboard, drawing, next.units, { ...kept, mayStack: false });
    }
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

  /**
   * Goes on with the pictures that a stack needs: a hand that begins to move something shall neither wait for all of
   * them nor for long do without.
   */
  function isPrepared(
    stack: BlendStack,
    region: Rect,
    moved: readonly MovedPicture[],
    mayLag: boolean,
  ): boolean {
    const end = performance.now() + (mayLag ? preparingTime[0] : preparing);
    preparing = Math.min(2 * preparing, preparingTime[1]);
    try {
      return stack.prepare(region, () => performance.now() > end, moved, false);
    } catch {
      // The blending itself tells what is wrong.
      return true;
    }
  }

  /**
   * Gets the pictures ready that are needed when a hand moves these layers, until `isOver`; answers whether there is
   * nothing left to do. `seen`: the part of the canvas that is in sight. While the pointer may only be passing, nothing
   * but memory is got ready.
   */
  function prepare(
    artboard: Artboard,
    layers: ReadonlySet<string>,
    seen: Rect,
    isOver: () => boolean,
    isPassing = false,
  ): boolean {
    if (!shown || !late || late.units.length || begun !== null || !isLong(shown.units)) return true;
    const { units } = shown;
    // A group that passes everything through is drawn as the layers in it.
    const inside = [...layers].flatMap((id) => descendantLayers(artboard.layers, id));
    const all = new Set([...layers, ...inside.map(({ id }) => id)]);
    const isMoved = ({ layer }: PlacedUnit) => all.has(layer.id);
    const below = units.findIndex(isMoved);
    const above = units.length - 1 - units.findLastIndex(isMoved);
    const moved = units.slice(below, units.length - above);
    const sight = visiblePart(context, seen);
    const region = below < 0 ? null : union(moved.map((unit) => regionOf(context, unit)));
    const part = sight && region && commonBounds(sight, region);
    if (!part || part.w * part.h <= manyPixels) return true;
    const drawing = { ...late.drawing, moving: true };
    unfinished.clear();
    try {
      if (isPassing && ready) return false;
      if (ready?.below !== below || ready.above !== above)
        ready = keep(artboard, drawing, units, { below, above, mayStack: true });
      if (!("blend" in ready.rest)) return true;
      if (isPassing) {
        ready.rest.expect(sight);
        return false;
      }
      const pictures = finishMoved(moved, drawing);
      const isDone = !pictures || ready.rest.prepare(sight, isOver, pictures, true);
      // A picture with stand-ins in it is of no use later.
      if (unfinished.size) ready = null;
      return isDone || !ready;
    } catch (error) {
      console.warn("Vemble draws without shared memory", error);
      ready = keep(artboard, drawing, units, { below, above, mayStack: false });
      return true;
    }
  }

  /** Null when one of the moved units has to be drawn anew in every frame. */
  function finishMoved(units: readonly PlacedUnit[], drawing: Drawing): MovedPicture[] | null {
    const moved: MovedPicture[] = [];
    for (const unit of units) {
      const { layer, dx, dy } = unit;
      context.save();
      context.translate(dx, dy);
      drawing.progress.unfinished = false;
      const finished = finishUnit(context, unit, drawing);
      context.restore();
      if (drawing.progress.unfinished) unfinished.add(layer.id);
      if (!finished) continue;
      if (!finished.kept) {
        releaseScratchCanvas(finished.canvas);
        return null;
      }
      moved.push({ ...finished, blend: blendToComposite(layerBlend(layer)), opacity: layer.opacity });
    }
    return moved;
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
    if (kept && "ground" in kept.rest) {
      drawPlane(target, kept.rest.ground, region, origin);
      drawPlaced(target, units.slice(kept.below, units.length - kept.above), drawing);
      for (const item of kept.rest.over) {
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

  /** All of it, or what there is time for: then `begun` tells where the next call goes on. */
  function paintAll(
    artboard: Artboard,
    drawing: Drawing,
    units: readonly PlacedUnit[],
    isOver?: () => boolean,
  ): void {
    kept = ready = null;
    lastChange = "";
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    rough = drawing.moving ? whole : null;
    context.save();
    if (begun === null) {
      context.save();
      context.resetTransform();
      context.clearRect(0, 0, whole.w, whole.h);
      context.restore();
    }
    clipToArtboard(context, artboard);
    if (begun === null) drawBackground(context, artboard, drawing);
    let place = begun ?? 0;
    while (place < units.length && (place === begun || !isOver?.()))
      drawPlaced(context, [units[place++]!], drawing);
    begun = place < units.length ? place : null;
    if (begun === null) drawPageNumber(context, artboard, drawing);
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
      drawing.progress.unfinished = drawing.progress.late = drawing.progress.lacking = false;
      drawUnits(target, [unit], drawing);
      if (drawing.progress.unfinished) unfinished.add(unit.layer.id);
      if (drawing.progress.late && late) {
        late.units.push(unit);
        late.count += 1;
      }
      if (drawing.progress.lacking) lacks = true;
      target.restore();
    }
  }

  /**
   * Works out effects that were left out, or has workers do it, for the next drawing to find them, until `isOver`; answers
   * whether all are done. The topmost come first.
   */
  function finish(isOver: () => boolean): boolean {
    if (!late) return true;
    const { late: _late, ...drawing } = late.drawing;
    drawing.progress.help = help;
    context.save();
    // Nothing of it shows yet.
    context.beginPath();
    context.clip();
    try {
      while (late.units.length && hasRoom() && !isOver()) {
        const unit = late.units.pop()!;
        drawing.progress.isPostponed = false;
        drawPlaced(context, [unit], drawing);
        if (drawing.progress.isPostponed) late.postponed.push(unit);
      }
    } catch (error) {
      giveUp();
      throw error;
    } finally {
      drawing.progress.help = null;
    }
    context.restore();
    return !late.units.length && !underWay.size;
  }

  function keep(
    artboard: Artboard,
    drawing: Drawing,
    units: readonly PlacedUnit[],
    manner: { readonly below: number; readonly above: number; readonly mayStack: boolean },
  ): Kept {
    // A blurring adjustment leaves pixels at the canvas's edge half transparent, which a mix would blacken.
    const isOpaque =
      !drawing.transparent &&
      !artboard.transparent &&
      !units.some((unit) => developing(unit, drawing).length > 0);
    return keepRest({ canvas, drawPlaced }, artboard, drawing, units, { ...manner, isOpaque });
  }

  return {
    paint,
    finish,
    prepare,
    /** Whether pictures lie ready, or are being made, for a hand that changes much of the view in every frame */
    get expectsHand(): boolean {
      return !!ready && "blend" in ready.rest;
    },
    /** Whether the last drawing left out effects that nothing stands in for */
    get lacks(): boolean {
      return lacks;
    },
    /** How many units the last drawing shows without their own effects, be they ready by now or not */
    get waiting(): number {
      return late?.count ?? 0;
    },
    /** Whether nothing in the last drawing stands in for what is still to come */
    get isFinished(): boolean {
      return !unfinished.size;
    },
    /** The pixels of the region that the last drawing gave, where they are at hand; valid until the next one */
    get pixels(): ImageData | null {
      return pixels;
    },
    /** Whether the canvas lacks something that the next drawing will show, though nothing else changes */
    get isBehind(): boolean {
      return !!coming || waitingSince !== null || begun !== null;
    },
    /** Whether the canvas holds half a drawing, which isn't to be seen */
    get isUnderWay(): boolean {
      return begun !== null;
    },
    forget,
  };
}

export type ArtboardPainter = ReturnType<typeof createArtboardPainter>;

/** Null where that fails, which a drawing without shared memory makes good. */
function withMemory<Result>(work: () => Result): Result | null {
  try {
    return work();
  } catch (error) {
    console.warn("Vemble draws without shared memory", error);
    return null;
  }
}

/** Whether it takes longer to paint them than to copy their pictures */
const isLong = (units: readonly PlacedUnit[]): boolean =>
  units.length > fewUnits || units.filter(isPhoto).length > fewPhotos;

/** Pixels that workers may have at a time, beside those of the last picture */
const mostUnderWay = 8_000_000;

/** Saved states that a drawing may leave behind when it fails halfway, and its clip and blending with them */
const mostLeft = 64;

/** More restoring than saving does nothing. */
function unwind(context: CanvasRenderingContext2D): void {
  for (let state = 0; state < mostLeft; state++) context.restore();
}
