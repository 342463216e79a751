import { layerBlend } from "../../design/layer-look.ts";
import type { Artboard, BlendMode, Rect } from "../../design/records/index.ts";
import { type BlendStack, createBlendStack, fitsStack, type StackedPicture } from "../blend/blend-stack.ts";
import { blendToComposite, context2D } from "../canvas.ts";
import { closeSheet, sheetOver } from "../sheet.ts";
import { blendIfActive } from "./blending.ts";
import { clipToArtboard, drawBackground } from "./draw-artboard.ts";
import { needsSheet } from "./draw-layer.ts";
import type { Drawing } from "./drawing.ts";
import { fadesThrough } from "./layer-units.ts";
import { grownByAdjustments, regionOf } from "./page-changes.ts";
import { pageNumberLook } from "./page-number.ts";
import { createPlane, type Plane } from "./plane.ts";
import type { PlacedUnit } from "./unit-look.ts";

/** What stays while layers in the middle change: one picture of all below, pictures of runs above. */
export interface Kept {
  /** Units below and above the ones that change */
  readonly below: number;
  readonly above: number;
  /** Made while something moved, when less exact pictures do */
  readonly moving: boolean;
  readonly rest: { readonly ground: Plane; readonly over: readonly Above[] } | BlendStack;
}

export type Above = Plane | Mix | Lifted | PlacedUnit;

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

/** Pixels of all photos that are kept one by one */
const liftedPixels = 96_000_000;
const shortestRun = 3;
const mostRuns = 6;

/** What the painter lends */
interface Brush {
  readonly canvas: HTMLCanvasElement;
  drawPlaced(target: CanvasRenderingContext2D, units: readonly PlacedUnit[], drawing: Drawing): void;
}

interface Manner {
  readonly below: number;
  readonly above: number;
  readonly isOpaque: boolean;
  /** Whether enough changes in every frame for a stack */
  readonly mayStack: boolean;
}

/** Keeps what lies below and above the units that change, from the `below`th on and up to the last `above` ones. */
export function keepRest(
  { canvas, drawPlaced }: Brush,
  artboard: Artboard,
  { late: _late, ...drawing }: Drawing,
  units: readonly PlacedUnit[],
  { below, above, isOpaque, mayStack }: Manner,
): Kept {
  const context = context2D(canvas);
  const { a, b, c, d, e, f } = context.getTransform();
  /** Draws layers beside the canvas, on `ground`, and hands over where the region lies there. */
  const drawBeside = <Result>(
    region: Rect,
    layers: readonly PlacedUnit[],
    use: (drawn: CanvasRenderingContext2D, x: number, y: number) => Result,
    ground?: (on: CanvasRenderingContext2D) => void,
  ): Result => {
    const grown = grownByAdjustments(context, region, layers, drawing);
    context.save();
    context.setTransform(a, b, c, d, e, f);
    const sheet = sheetOver(context, grown);
    context.restore();
    ground?.(sheet.context);
    clipToArtboard(sheet.context, artboard);
    drawPlaced(sheet.context, layers, drawing);
    const result = use(sheet.context, region.x - grown.x, region.y - grown.y);
    closeSheet(sheet);
    return result;
  };
  const plane = (
    layers: readonly PlacedUnit[],
    ground?: (on: CanvasRenderingContext2D) => void,
    finish?: (on: CanvasRenderingContext2D, region: Rect) => void,
  ): Plane =>
    createPlane(canvas.width, canvas.height, (target, region) => {
      const { x, y, w, h } = region;
      const copy = ({ canvas }: CanvasRenderingContext2D, fromX: number, fromY: number) =>
        target.drawImage(canvas, fromX, fromY, w, h, x, y, w, h);
      drawBeside(region, layers, copy, ground);
      finish?.(target, region);
    });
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
  const mayMix = !!drawing.moving && isOpaque;
  const joins = (unit: PlacedUnit) => liesPlainly(unit) || (mayMix && mixes(unit));
  const runs = joinRuns(units.slice(units.length - above), joins);
  const paper = (on: CanvasRenderingContext2D) => {
    clipToArtboard(on, artboard);
    drawBackground(on, artboard, drawing);
  };
  const kept = { below, above, moving: !!drawing.moving };
  const lowest = units.slice(0, below);
  if (mayStack && mayMix && !pageNumberLook(artboard, drawing) && !units.slice(below).some(readsGround)) {
    const stack = pileUp();
    if (stack) return { ...kept, rest: stack };
  }

  /** All of it as pictures in memory; null when they are too many. */
  function pileUp(): BlendStack | null {
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const drawn =
      (layers: readonly PlacedUnit[], ground?: (on: CanvasRenderingContext2D) => void) =>
      <Result>(region: Rect, use: (drawn: HTMLCanvasElement, x: number, y: number) => Result): Result =>
        drawBeside(region, layers, ({ canvas }, x, y) => use(canvas, x, y), ground);
    const pictures = runs.flatMap((run): readonly StackedPicture[] => {
      const [first] = run;
      if (run.length === 1) {
        const bounds = regionOf(context, first);
        const blend = blendToComposite(layerBlend(first.layer));
        // On nothing, any mode shows the layer itself.
        return bounds ? [{ blend, bounds, draw: drawn(run) }] : [];
      }
      if (run.every(liesPlainly)) return [{ blend: "source-over", bounds: whole, draw: drawn(run) }];
      const on = (colour: string) => drawn(run, (canvas) => fillWhole(canvas, colour));
      const adds: StackedPicture = { blend: "lighter", bounds: whole, draw: on("#000000") };
      return [{ blend: "multiply", bounds: whole, draw: on("#ffffff"), less: adds }, adds];
    });
    if (!fitsStack([whole, ...pictures.map(({ bounds }) => bounds)])) return null;
    const solid = (on: CanvasRenderingContext2D) => {
      fillWhole(on, artboard.background);
      paper(on);
    };
    return createBlendStack({ blend: "source-over", bounds: whole, draw: drawn(lowest, solid) }, pictures);
  }

  let room = drawing.moving ? liftedPixels : 0;
  const alone = (unit: PlacedUnit): PlacedUnit | Lifted => {
    const { layer } = unit;
    if (!isPhoto(unit) || readsGround(unit) || room < canvas.width * canvas.height) return unit;
    room -= canvas.width * canvas.height;
    const plain = { ...unit, layer: { ...layer, opacity: 1, blendMode: "normal" as const } };
    return { picture: plane([plain]), blend: blendToComposite(layerBlend(layer)), opacity: layer.opacity };
  };
  const over = runs.map((run) => {
    if (run.length === 1) return alone(run[0]);
    return run.every(liesPlainly) ? plane(run) : mix(run);
  });
  return { ...kept, rest: { ground: plane(lowest, paper), over } };
}

/** Long runs of units that join, and all others one by one */
function joinRuns(units: readonly PlacedUnit[], joins: (unit: PlacedUnit) => boolean): PlacedUnit[][] {
  const runs: PlacedUnit[][] = [];
  let run: PlacedUnit[] = [];
  let long = 0;
  const end = () => {
    if (run.length >= shortestRun && long < mostRuns) {
      runs.push(run);
      long += 1;
    } else runs.push(...run.map((unit) => [unit]));
    run = [];
  };
  for (const unit of units) {
    if (joins(unit)) {
      run.push(unit);
      continue;
    }
    end();
    runs.push([unit]);
  }
  end();
  return runs;
}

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

export const isMix = (item: Plane | Mix): item is Mix => "takes" in item;

/** A picture that is scaled anew whenever it is drawn; others are kept as finished pictures. */
export const isPhoto = ({ layer, clips }: PlacedUnit): boolean =>
  layer.kind === "image" && !clips.length && !needsSheet(layer);

function fillWhole(context: CanvasRenderingContext2D, colour: string): void {
  context.save();
  context.resetTransform();
  context.fillStyle = colour;
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);
  context.restore();
}

export function drawPlane(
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
