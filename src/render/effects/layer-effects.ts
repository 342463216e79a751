/*
 * Paints a layer's shadows, glows, stroke, overlays, halftone and bevel around and over its drawn
 * picture, on a canvas of its own. The incoming canvas is wrapped in a source whose pixels, shape
 * and inverted shape are worked out on demand and shared by the steps. Shapes that are grown,
 * stroked or lit become planes of 0..1, which turn into one-colour canvases for drawing. The order
 * of drawing is the order of stacking, from the drop shadow at the bottom to the bevel on top.
 * Large canvases take the same path in overlapping bands.
 */
import { clamp, radians } from "../../base/maths.ts";
import { once } from "../../base/once.ts";
import type {
  BevelEffect,
  BevelPaint,
  BlendMode,
  GlowEffect,
  HalftoneShading,
  Layer,
  LayerEffects,
  ShadowEffect,
  StrokeEffect,
} from "../../design/records/index.ts";
import {
  blendToComposite,
  colourWithAlpha,
  context2D,
  releaseScratchCanvas,
  takeScratchCanvas,
} from "../canvas.ts";
import { canvasGradient } from "../gradient.ts";
import { bevelMaps } from "./bevel-maps.ts";
import { effectsReach } from "./effects-margin.ts";
import { grownShape, invertedShape, type Plane, type Shape, shapeOf } from "./grown-shape.ts";
import { type DeviceBox, drawHalftoneShading } from "./halftone-shading.ts";
import { lentMemory, lentPlane, withLentMemory } from "./plane-memory.ts";

/** A drawn layer and what its effects are measured on. */
interface Source {
  readonly canvas: HTMLCanvasElement;
  readonly w: number;
  readonly h: number;
  /** Device pixels per artboard pixel */
  readonly scale: number;
  readonly box: DeviceBox;
  /**
   * Functions, not values: a layer with just an unspread drop shadow is drawn without reading a
   * single pixel back.
   */
  readonly pixels: () => Uint8ClampedArray;
  readonly shape: () => Shape;
  readonly outside: () => Shape;
  readonly preview: boolean;
}

/** Above so many pixels, shading that follows a slider is worked out at half the size. */
const previewFrom = { bevel: 1_200_000, halftone: 1_600_000 };

/**
 * The layer with its effects, on a new scratch canvas of the same size. Every step starts from the layer as it
 * came in. More pixels than `atOnce` are done in bands, or their planes would fill the memory.
 */
export function applyLayerEffects(
  canvas: HTMLCanvasElement,
  layer: Pick<Layer, "effects" | "fillOpacity">,
  scale: number,
  box: DeviceBox = wholeCanvas(canvas),
  preview = false,
  atOnce = 12_000_000,
): HTMLCanvasElement {
  const { width, height } = canvas;
  const apply = (part: HTMLCanvasElement, place: DeviceBox) =>
    withLentMemory(() => applyAtOnce(part, layer, scale, place, preview));
  if (width * height <= atOnce) return apply(canvas, box);
  const output = takeScratchCanvas(width, height);
  const reach = Math.ceil(effectsReach(layer.effects) * scale);
  // Each band carries `reach` extra rows on both sides, so that effects from neighbouring rows are
  // complete in the part that is kept. A canvas 6000 wide with a reach of 100 gets 2000 - 200 =
  // 1800 rows a band. The lower bounds keep the loop moving when the reach eats up the allowance.
  const rows = Math.max(reach, 64, Math.floor(atOnce / width) - 2 * reach);
  for (let top = 0; top < height; top += rows) {
    const from = Math.max(0, top - reach);
    const band = takeScratchCanvas(width, Math.min(height, top + rows + reach) - from);
    context2D(band).drawImage(canvas, 0, -from);
    // The box moves up with the band, or gradients and halftone screens would start afresh in each
    // one.
    const done = apply(band, { ...box, cy: box.cy - from });
    const count = Math.min(rows, height - top);
    // Skips the extra rows above: with 1800 rows and a reach of 100, the second band starts at row
    // 1700 and is copied from its row 100 to row 1800.
    context2D(output).drawImage(done, 0, top - from, width, count, 0, top, width, count);
    releaseScratchCanvas(band, done);
  }
  return output;
}

function applyAtOnce(
  canvas: HTMLCanvasElement,
  layer: Pick<Layer, "effects" | "fillOpacity">,
  scale: number,
  box: DeviceBox,
  preview: boolean,
): HTMLCanvasElement {
  const effects = activeEffects(layer.effects);
  // The farthest growth has to be known up front, because the shape's distance fields are made
  // once and then serve every growth.
  const source = createSource(canvas, scale, box, farthestGrowth(effects) * scale, preview);
  const output = takeScratchCanvas(canvas.width, canvas.height);
  const context = context2D(output);

  if (effects.dropShadow) drawDropShadow(context, source, effects.dropShadow);
  if (effects.outerGlow) drawOuterGlow(context, source, effects.outerGlow);
  // Worked out once and kept, since a bevel of style "stroke" needs the same ring at the end.
  const ring = effects.stroke && strokeRing(source, effects.stroke);
  // An outside stroke goes below the interior, which covers the part that runs under the layer's
  // edge. The other positions lie on the paint and are drawn after it.
  if (effects.stroke?.position === "outside") drawRing(context, source, effects.stroke, ring!);
  drawInterior(context, source, layer.fillOpacity ?? 1, effects);
  if (effects.stroke && effects.stroke.position !== "outside") {
    drawRing(context, source, effects.stroke, ring!);
  }
  if (effects.bevel) drawBevel(context, source, effects.bevel, effects.stroke, ring);
  return output;
}

function activeEffects(effects: LayerEffects | undefined): LayerEffects {
  // Drops effects that are switched off, so the later steps need only ask whether an effect is
  // there.
  return Object.fromEntries(Object.entries(effects ?? {}).filter(([, effect]) => effect?.enabled));
}

const wholeCanvas = ({ width, height }: HTMLCanvasElement): DeviceBox => ({
  cx: width / 2,
  cy: height / 2,
  w: width,
  h: height,
  rotation: 0,
});

function farthestGrowth({ dropShadow, outerGlow, stroke }: LayerEffects): number {
  // Spread is the share of the blur that goes into growth: blur 20 with spread 50 grows the shape
  // by 10. Inner shadow and inner glow don't grow anything and are left out.
  const shadow = ((dropShadow?.blur ?? 0) * (dropShadow?.spread ?? 0)) / 100;
  const glow = ((outerGlow?.size ?? 0) * (outerGlow?.spread ?? 0)) / 100;
  return Math.max(shadow, glow, stroke?.size ?? 0);
}

function createSource(
  canvas: HTMLCanvasElement,
  scale: number,
  box: DeviceBox,
  farthest: number,
  preview = false,
): Source {
  const { width: w, height: h } = canvas;
  const pixels = once(() => context2D(canvas).getImageData(0, 0, w, h).data);
  const shape = once(() => {
    const data = pixels();
    const alpha = lentPlane(w * h);
    for (let i = 0; i < alpha.length; i++) alpha[i] = data[4 * i + 3] / 255;
    return shapeOf(alpha, w, h, farthest, scale);
  });
  return { canvas, w, h, scale, box, pixels, shape, outside: once(() => invertedShape(shape())), preview };
}

/** Hands over the source, or while a slider is dragged one of half its size when it is larger than `limit`. */
function atWorkingSize(source: Source, limit: number, use: (source: Source) => void): void {
  const { canvas, w, h, scale, box, preview } = source;
  if (!preview || w * h <= limit) {
    use(source);
    return;
  }
  const half = takeScratchCanvas(w / 2, h / 2);
  context2D(half).drawImage(canvas, 0, 0, w / 2, h / 2);
  // Box and scale shrink together, so ramps, cells and bevel sizes keep their proportions to the
  // layer.
  const smaller = { cx: box.cx / 2, cy: box.cy / 2, w: box.w / 2, h: box.h / 2, rotation: box.rotation };
  // The farthest growth is 0 because halftone and bevel read the pixels and don't grow the shape.
  // The half canvas is released right after, so `use` must finish its drawing before it returns.
  use(createSource(half, scale / 2, smaller, 0));
  releaseScratchCanvas(half);
}

function drawDropShadow(context: CanvasRenderingContext2D, source: Source, shadow: ShadowEffect): void {
  const spread = clamp(shadow.spread, 0, 100) / 100;
  const blur = shadow.blur * source.scale;
  const { dx, dy } = shadowOffset(shadow, source.scale);
  withGrown(source, blur * spread, (shape) => {
    context.save();
    context.globalCompositeOperation = blendToComposite(shadow.blend ?? "multiply");
    // What the growth did not use is left as softness: blur 20 with spread 25 grows by 5 and blurs
    // by 15.
    castShadow(context, shape, colourWithAlpha(shadow.color, shadow.opacity), blur * (1 - spread), dx, dy);
    context.restore();
  });
}

function drawOuterGlow(context: CanvasRenderingContext2D, source: Source, glow: GlowEffect): void {
  const spread = clamp(glow.spread, 0, 100) / 100;
  const size = glow.size * source.scale;
  withGrown(source, size * spread, (shape) => {
    context.save();
    context.globalCompositeOperation = blendToComposite(glow.blend ?? "screen");
    castShadow(context, shape, colourWithAlpha(glow.color, glow.opacity), size * (1 - spread) * 1.2, 0, 0);
    context.restore();
  });
}

/** Hands over the layer grown by the distance, or the layer itself when that is too little to see. */
function withGrown(source: Source, distance: number, use: (shape: HTMLCanvasElement) => void): void {
  if (distance <= 0.5) {
    use(source.canvas);
    return;
  }
  const grown = planeCanvas(grownShape(source.shape(), distance), source.w, source.h, "#000000");
  use(grown);
  // Just the grown canvas is given back; the source's own canvas, handed over above, is still
  // needed by later steps.
  releaseScratchCanvas(grown);
}

/** Light from 120 degrees puts the shadow below and to the right. */
const shadowOffset = ({ angle, distance }: ShadowEffect, scale: number) => ({
  dx: -Math.cos(radians(angle)) * distance * scale,
  dy: Math.sin(radians(angle)) * distance * scale,
});

/** Draws only the shadow: the shape that casts it stays outside the canvas. */
function castShadow(
  context: CanvasRenderingContext2D,
  shape: HTMLCanvasElement,
  colour: string,
  blur: number,
  dx: number,
  dy: number,
  inset = 0,
): void {
  // Wider than the shape and the canvas together, so the shape lies wholly off to the left. The
  // shadow offset adds the same amount and brings the shadow alone back into view.
  const away = shape.width + shape.height + context.canvas.width + 200;
  context.save();
  context.shadowColor = colour;
  context.shadowBlur = blur;
  context.shadowOffsetX = dx + away;
  context.shadowOffsetY = dy;
  context.drawImage(shape, -away - inset, -inset);
  context.restore();
}

/**
 * The layer's own area: its paint, the overlays and what falls into it. All of it is put together without the
 * soft edge, which is cut once at the end, or every overlay would make it harder.
 */
function drawInterior(
  context: CanvasRenderingContext2D,
  source: Source,
  fillOpacity: number,
  effects: LayerEffects,
): void {
  const { colorOverlay, gradientOverlay, halftone, innerShadow, innerGlow } = effects;
  // Without anything laid on the paint its soft edge can stay, and a plain draw is enough. With an
  // overlay the long way is taken even at fill opacity 0, because fill opacity fades the paint and
  // not the effects.
  if (!colorOverlay && !gradientOverlay && !halftone && !innerShadow && !innerGlow) {
    if (fillOpacity <= 0) return;
    context.save();
    context.globalAlpha = fillOpacity;
    context.drawImage(source.canvas, 0, 0);
    context.restore();
    return;
  }
  const canvas = takeScratchCanvas(source.w, source.h);
  const inner = context2D(canvas);
  // Paper takes the place of the layer's own colours. It fills the whole canvas here and gets the
  // layer's outline from the cut at the end.
  if (halftone?.paper) {
    inner.globalAlpha = fillOpacity;
    fillAll(inner, halftone.paper);
  } else {
    putWithoutEdge(inner, source, fillOpacity);
  }
  if (colorOverlay) {
    setPaint(inner, colorOverlay.opacity, colorOverlay.blend);
    fillAll(inner, colorOverlay.color);
  }
  if (gradientOverlay) {
    setPaint(inner, gradientOverlay.opacity, gradientOverlay.blend);
    const { cx, cy, w, h, rotation } = source.box;
    inner.save();
    inner.translate(cx, cy);
    inner.rotate(radians(rotation));
    inner.fillStyle = canvasGradient(inner, gradientOverlay.gradient, -w / 2, -h / 2, w, h);
    // Of a layer seen from very near, the middle lies far beyond the canvas.
    const reach = Math.abs(cx) + Math.abs(cy) + source.w + source.h;
    inner.fillRect(-reach, -reach, 2 * reach, 2 * reach);
    inner.restore();
  }
  if (halftone) drawHalftone(inner, source, halftone);
  if (innerShadow) {
    const { dx, dy } = shadowOffset(innerShadow, source.scale);
    setPaint(inner, 1, innerShadow.blend ?? "multiply");
    castInwards(inner, source, innerShadow, innerShadow.blur * source.scale, dx, dy);
  }
  if (innerGlow) {
    setPaint(inner, 1, innerGlow.blend ?? "screen");
    castInwards(inner, source, innerGlow, innerGlow.size * source.scale, 0, 0);
  }
  setPaint(inner, 1, "normal");
  // Keeps the result just where the layer is, multiplied by the layer's alpha: an edge pixel of
  // alpha 128, made opaque before, comes out at 128 again. The paint must be back at opacity 1
  // first, or this cut would fade everything.
  inner.globalCompositeOperation = "destination-in";
  inner.drawImage(source.canvas, 0, 0);
  context.drawImage(canvas, 0, 0);
  releaseScratchCanvas(canvas);
}

function setPaint(context: CanvasRenderingContext2D, opacity: number, blend: BlendMode | undefined): void {
  context.globalAlpha = clamp(opacity, 0, 1);
  context.globalCompositeOperation = blendToComposite(blend);
}

function fillAll(context: CanvasRenderingContext2D, colour: string): void {
  context.fillStyle = colour;
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);
}

/** The layer's colours with every pixel that it touches at the same alpha. */
function putWithoutEdge(context: CanvasRenderingContext2D, source: Source, fillOpacity: number): void {
  // Works on a copy, because the shape and the halftone read the same pixels and need their true
  // alpha.
  const opaque = new ImageData(new Uint8ClampedArray(source.pixels()), source.w, source.h);
  const alpha = Math.round(clamp(fillOpacity, 0, 1) * 255);
  const { data } = opaque;
  // putImageData ignores globalAlpha, so the fill opacity is written into the pixels. Empty pixels
  // stay empty, as they have no colour to show.
  for (let i = 3; i < data.length; i += 4) if (data[i]) data[i] = alpha;
  context.putImageData(opaque, 0, 0);
}

function drawHalftone(context: CanvasRenderingContext2D, source: Source, shading: HalftoneShading): void {
  atWorkingSize(source, previewFrom.halftone, ({ pixels, w, h, scale, box }) => {
    const data = pixels();
    const ink = drawHalftoneShading(data, w, h, shading, scale, box);
    for (let i = 0; i < ink.length; i++) {
      const alpha = data[4 * i + 3];
      // The ink already holds the layer's alpha, and the cut at the end of the interior applies it
      // again. Dividing it out avoids doing that twice: full ink on alpha 51 goes from 0.2 back to
      // 1, and the cut makes it 0.2.
      if (alpha) ink[i] = (ink[i] * 255) / alpha;
    }
    setPaint(context, 1, shading.blend ?? "multiply");
    drawPlane(context, source, ink, w, h, colourWithAlpha(shading.color, shading.opacity));
  });
}

/** A shadow thrown into the layer by everything around it, also by what lies beyond the canvas. */
function castInwards(
  context: CanvasRenderingContext2D,
  source: Source,
  { color, opacity }: ShadowEffect | GlowEffect,
  blur: number,
  dx: number,
  dy: number,
): void {
  // The border must be wider than blur and offset can reach, or the end of the black sheet would
  // show as a lighter rim. Blur 10 with offsets 5 and 8.7 gives 26 pixels.
  const inset = Math.ceil(1.5 * blur + Math.max(Math.abs(dx), Math.abs(dy)) + 2);
  const around = takeScratchCanvas(source.w + 2 * inset, source.h + 2 * inset);
  const outside = context2D(around);
  fillAll(outside, "#000000");
  // Punches the layer out of the black sheet, so a half-transparent pixel leaves half of the black
  // standing.
  outside.globalCompositeOperation = "destination-out";
  outside.drawImage(source.canvas, inset, inset);
  castShadow(context, around, colourWithAlpha(color, opacity), blur, dx, dy, inset);
  releaseScratchCanvas(around);
}

/** How much of each pixel the stroke covers: what the shape gains as it grows, or its surroundings do. */
function strokeRing(source: Source, { size, position }: StrokeEffect): Plane {
  const shape = source.shape();
  const width = size * source.scale;
  if (position === "outside") {
    const ring = grownShape(shape, width);
    // For a solid shape the subtraction starts above two thirds coverage: at 0.9 it takes away
    // 0.7, at 0.5 nothing. A faint shape has its own ungrown self taken away instead, or its
    // stroke would show through from below.
    const own = shape.faint ? grownShape(shape, 0) : shape.alpha;
    for (let i = 0; i < ring.length; i++) {
      // The stroke lies below the layer and runs a little under its edge, or a light seam shows between them.
      ring[i] = Math.max(0, ring[i] - (shape.faint ? own[i] : Math.max(0, 3 * own[i] - 2)));
    }
    return ring;
  }
  const outside = source.outside();
  // An inside stroke is what the surroundings gain by growing inwards over the full width.
  const ring = grownShape(outside, position === "inside" ? width : width / 2);
  const rest = position === "inside" ? grownShape(outside, 0) : null;
  const grown = position === "inside" ? null : grownShape(shape, width / 2);
  // A centred stroke is where the grown surroundings and the grown shape overlap. On the outline
  // both are 1, giving 1 - 0 = 1; deep inside the surroundings are 0, and far outside the shape is
  // 0, and both give 0.
  for (let i = 0; i < ring.length; i++) ring[i] = Math.max(0, ring[i] - (rest ? rest[i] : 1 - grown![i]));
  return ring;
}

function drawRing(
  context: CanvasRenderingContext2D,
  source: Source,
  { color, opacity, blend }: StrokeEffect,
  ring: Plane,
): void {
  context.save();
  // The opacity goes into the context and not into `ring`, which the bevel may still read.
  setPaint(context, opacity, blend);
  drawPlane(context, source, ring, source.w, source.h, color);
  context.restore();
}

function drawBevel(
  context: CanvasRenderingContext2D,
  source: Source,
  bevel: BevelEffect,
  stroke: StrokeEffect | undefined,
  ring: Plane | undefined,
): void {
  // With no stroke to sit on, the bevel falls on the layer itself.
  if (bevel.style !== "stroke" || !stroke || !ring) {
    lightUp(context, source, bevel);
    return;
  }
  const canvas = planeCanvas(ring, source.w, source.h, "#000000");
  const onStroke = createSource(canvas, source.scale, source.box, 0, source.preview);
  // The ring now counts as a layer of its own, lit with an inner bevel. Half the stroke's width
  // lets the slopes from its two edges meet in the middle: a stroke of 8 gets size 4.
  lightUp(context, onStroke, { ...bevel, style: "inner", size: Math.max(1, stroke.size / 2) });
  releaseScratchCanvas(canvas);
}

function lightUp(context: CanvasRenderingContext2D, source: Source, bevel: BevelEffect): void {
  atWorkingSize(source, previewFrom.bevel, ({ pixels, w, h, scale, box }) => {
    const data = pixels();
    const alpha = new Uint8Array(lentMemory(w * h), 0, w * h);
    for (let i = 0; i < alpha.length; i++) alpha[i] = data[4 * i + 3];
    // In a band `cy` is already less by the rows above, so this names the same corner of the
    // unturned box in all bands.
    const origin = { x: Math.round(box.cx - box.w / 2), y: Math.round(box.cy - box.h / 2) };
    const { highlight, shadow } = bevelMaps(alpha, w, h, bevel, scale, 0, origin);
    const paint = (map: Plane, { color, opacity, blend }: BevelPaint, usual: BlendMode) => {
      for (let i = 0; i < map.length; i++) if (map[i]) map[i] *= opacity;
      context.save();
      setPaint(context, 1, blend ?? usual);
      // `source` is the full-size one from outside while `w` and `h` may be halved, so a preview
      // map is stretched back here.
      drawPlane(context, source, map, w, h, color);
      context.restore();
    };
    // Shadow first, so that the highlight lies on top where both touch a pixel.
    paint(shadow, bevel.shadow, "multiply");
    paint(highlight, bevel.highlight, "screen");
  });
}

/** Lays a plane in one colour over the whole source. */
function drawPlane(
  context: CanvasRenderingContext2D,
  source: Source,
  plane: Plane,
  w: number,
  h: number,
  colour: string,
): void {
  const canvas = planeCanvas(plane, w, h, colour);
  context.imageSmoothingQuality = "high";
  context.drawImage(canvas, 0, 0, w, h, 0, 0, source.w, source.h);
  releaseScratchCanvas(canvas);
}

/** A plane as a canvas in one colour. */
function planeCanvas(plane: Plane, w: number, h: number, colour: string): HTMLCanvasElement {
  const canvas = takeScratchCanvas(w, h);
  const context = context2D(canvas);
  // ImageData takes exactly 4 * w * h bytes, so the length of the view is spelled out.
  const data = new Uint8ClampedArray(lentMemory(4 * w * h), 0, 4 * w * h);
  // The clamped array rounds and limits the value, so a plane slightly above 1 still gives 255.
  // Colour bytes don't matter, as source-in below keeps just the alpha.
  for (let i = 0; i < plane.length; i++) data[4 * i + 3] = plane[i] * 255;
  context.putImageData(new ImageData(data, w, h), 0, 0);
  context.globalCompositeOperation = "source-in";
  fillAll(context, colour);
  context.globalCompositeOperation = "source-over";
  return canvas;
}
