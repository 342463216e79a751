import { rectsOverlap, unionBounds } from "../../design/geometry.ts";
import { joinedPages } from "../../design/joined-pages.ts";
import type { Artboard, Rect } from "../../design/records/index.ts";
import { canvasGradient } from "../gradient.ts";
import type { RenderState } from "../state.ts";
import { fontGeneration } from "../text/fonts/font-changes.ts";
import { drawUnits } from "./draw-layer.ts";
import type { Drawing } from "./drawing.ts";
import { type LayerUnit, layerUnits } from "./layer-units.ts";
import { drawPageNumber } from "./page-number.ts";

type Context = CanvasRenderingContext2D;

/** Paints one artboard. The context's transform must map artboard pixels to its canvas. */
export function drawArtboard(context: Context, artboard: Artboard, state: RenderState): void {
  for (const _ of drawInSteps(context, artboard, state));
}

/** The same, halting after each unit. */
export function* drawInSteps(context: Context, artboard: Artboard, state: RenderState): Generator<void> {
  const drawing: Drawing = {
    ...state,
    drawArtboard,
    apart: false,
    progress: state.progress ?? { unfinished: false },
  };
  context.save();
  if (!state.beyond) clipToArtboard(context, artboard);
  drawBackground(context, artboard, state);
  for (const placed of paintedUnits(artboard, state)) {
    context.save();
    context.translate(placed.dx, placed.dy);
    for (const unit of placed.units) {
      drawUnits(context, [unit], drawing);
      yield;
    }
    context.restore();
  }
  drawPageNumber(context, artboard, state);
  context.restore();
}

export function clipToArtboard(context: Context, { width, height }: Artboard): void {
  context.beginPath();
  context.rect(0, 0, width, height);
  context.clip();
}

export function drawBackground(context: Context, artboard: Artboard, state: RenderState): void {
  if (state.transparent || artboard.transparent || state.only) return;
  context.fillStyle = artboardFill(context, artboard);
  context.fillRect(0, 0, artboard.width, artboard.height);
}

export interface PlacedUnits {
  readonly board: Artboard;
  readonly units: readonly LayerUnit[];
  /** From the drawn artboard's corner to that of the one that the units belong to */
  readonly dx: number;
  readonly dy: number;
}

/**
 * Everything that shows on an artboard, lowest first: its own layers, and what hangs over from the pages that it is
 * joined to, below them from earlier ones and above them from later ones.
 */
export function paintedUnits(artboard: Artboard, state: RenderState): PlacedUnits[] {
  const spill = state.spill !== false && !state.only;
  const joined = joinedPages(state.doc.artboards);
  const placed: PlacedUnits[] = [];
  let found = false;
  for (const board of state.doc.artboards) {
    if (board.id === artboard.id) {
      found = true;
      placed.push({ board: artboard, units: layerUnits(artboard, null, state), dx: 0, dy: 0 });
      continue;
    }
    if (!spill || joined.get(board.id) !== joined.get(artboard.id)) continue;
    const dx = (board.x || 0) - (artboard.x || 0);
    const dy = (board.y || 0) - (artboard.y || 0);
    const seen: Rect = { x: -dx, y: -dy, w: artboard.width, h: artboard.height };
    if (!state.overrides?.size && !rectsOverlap(reachOf(board, state), seen)) continue;
    const units = layerUnits(board, null, state).filter(
      ({ layer, bounds }) => layer.kind !== "adjust" && rectsOverlap(bounds, seen),
    );
    if (units.length) placed.push({ board, units, dx, dy });
  }
  if (!found) placed.push({ board: artboard, units: layerUnits(artboard, null, state), dx: 0, dy: 0 });
  return placed;
}

const reaches = new WeakMap<Artboard["layers"], { readonly key: string; readonly reach: Rect }>();

/** Everything that an artboard's layers may paint: most pages hang over nowhere and need no closer look. */
function reachOf(board: Artboard, state: RenderState): Rect {
  const key = `${board.width}x${board.height}|${fontGeneration()}`;
  const known = reaches.get(board.layers);
  if (known?.key === key) return known.reach;
  const { skip: _skip, ...all } = state;
  const bounds = layerUnits(board, null, all).map((unit) => unit.bounds);
  const reach = unionBounds(bounds) ?? { x: 0, y: 0, w: 0, h: 0 };
  reaches.set(board.layers, { key, reach });
  return reach;
}

function artboardFill(context: Context, artboard: Artboard): string | CanvasGradient {
  const { width, height, background, backgroundAlt, gradient, gradientType, gradientAngle } = artboard;
  if (!gradient) return background;
  const stops = [
    { offset: 0, color: background },
    { offset: 1, color: backgroundAlt },
  ];
  const ramp = { type: gradientType ?? "linear", angle: gradientAngle ?? 145, stops };
  return canvasGradient(context, ramp, 0, 0, width, height);
}
