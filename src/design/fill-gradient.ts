import { mixHexColours } from "../base/colour.ts";
import { degrees, radians } from "../base/maths.ts";
import { closedByFill } from "./fill-and-stroke.ts";
import { layerPointMapping } from "./layer-space.ts";
import { vecScale } from "./points.ts";
import type {
  Artboard,
  Gradient,
  GradientStop,
  Layer,
  LayerPatch,
  LayerRect,
  Point,
} from "./records/index.ts";

/** The colour at t, 0 to 1; the first and last stop colour everything beyond them. */
export function sampleGradient(stops: readonly GradientStop[], t: number): string {
  const sorted = [...stops].sort((a, b) => a.offset - b.offset);
  const place = sorted.findIndex((stop) => stop.offset >= t);
  if (place === 0) return sorted[0].color;
  const after = sorted[place];
  const before = sorted.at(place < 0 ? -1 : place - 1);
  if (!before) return "#000000";
  if (!after) return before.color;
  const span = Math.max(0.000001, after.offset - before.offset);
  return mixHexColours(before.color, after.color, (t - before.offset) / span);
}

export function acceptsFillGradient(layer: Layer): boolean {
  if (layer.licenceLocked) return false;
  return (
    layer.kind === "vector" || layer.kind === "text" || (layer.kind === "shape" && layer.shape !== "line")
  );
}

/** What a new gradient of the layer starts from. */
export function gradientBaseColour(layer: Layer): string {
  const colours = { shape: layer.background, vector: layer.fill, text: layer.color };
  const colour = colours[layer.kind as keyof typeof colours];
  return colour?.startsWith("#") ? colour : "#c94a70";
}

/** The plain colour stays beneath, or a layer without one would not be filled at all. */
export function gradientFillPatch(layer: Layer, gradient: Gradient): LayerPatch {
  const first = gradient.stops[0]?.color ?? gradientBaseColour(layer);
  if (layer.kind === "vector") {
    return {
      fillGradient: gradient,
      fill: layer.fill && layer.fill !== "none" ? layer.fill : first,
      ...closedByFill(layer),
    };
  }
  if (layer.kind === "shape") {
    return {
      fillGradient: gradient,
      background: layer.background === "transparent" ? first : layer.background,
    };
  }
  return { fillGradient: gradient };
}

/**
 * Where the gradient runs in a box of that size, as fractions of the box: the ends that it has, or those that
 * follow from its angle. A radial one runs from its centre to its rim.
 */
export function gradientEnds(
  { type, angle, from, to }: Gradient,
  width: number,
  height: number,
): { from: Point; to: Point } {
  if (from && to) return { from, to };
  if (type === "radial") {
    const radius = Math.hypot(width, height) / 2;
    return { from: { x: 0.5, y: 0.5 }, to: { x: 0.5 + radius / width, y: 0.5 } };
  }
  const turn = radians(angle ?? 180);
  const half = (Math.abs(width * Math.sin(turn)) + Math.abs(height * Math.cos(turn))) / 2;
  const [dx, dy] = [(Math.sin(turn) * half) / width, (-Math.cos(turn) * half) / height];
  return { from: { x: 0.5 - dx, y: 0.5 - dy }, to: { x: 0.5 + dx, y: 0.5 + dy } };
}

/**
 * Every gradient of a layer whose box has that size with the ends that it has or that follow from its angle, so that
 * another box can't change its colours
 */
export function withSteadyGradients(layer: Layer, { w, h }: Pick<LayerRect, "w" | "h">): Layer {
  const { fillGradient, appearance, effects } = layer;
  const steady = (gradient: Gradient): Gradient => ({ ...gradient, ...gradientEnds(gradient, w, h) });
  const overlay = effects?.gradientOverlay;
  return {
    ...layer,
    ...(fillGradient && { fillGradient: steady(fillGradient) }),
    ...(appearance?.some(({ gradient }) => gradient) && {
      appearance: appearance.map((item) =>
        item.gradient ? { ...item, gradient: steady(item.gradient) } : item,
      ),
    }),
    ...(overlay && {
      effects: { ...effects, gradientOverlay: { ...overlay, gradient: steady(overlay.gradient) } },
    }),
  };
}

/** The gradient with all its places told anew */
export function moveGradient(gradient: Gradient, move: (point: Point) => Point): Gradient {
  const { from, to, across, focus } = gradient;
  return {
    ...gradient,
    ...(from && { from: move(from) }),
    ...(to && { to: move(to) }),
    ...(across && { across: move(across) }),
    ...(focus && { focus: move(focus) }),
  };
}

type Board = Pick<Artboard, "x" | "y" | "width" | "height">;

/** Ends of gradients are fractions of the layer's own box, so that they move, turn and flip with it. */
export const pointToGradientSpace = (artboard: Board, layer: Layer, point: Point): Point =>
  vecScale(layerPointMapping(artboard, layer).toLocal(point), 0.01);

export const gradientSpaceToPoint = (artboard: Board, layer: Layer, point: Point): Point =>
  layerPointMapping(artboard, layer).toWorld(vecScale(point, 100));

/** Whole degrees from a to b, 0 up, clockwise */
export const headingAngle = (a: Point, b: Point): number =>
  Math.round((degrees(Math.atan2(b.x - a.x, a.y - b.y)) + 360) % 360);
