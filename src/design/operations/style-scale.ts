import { roundTo } from "../../base/maths.ts";
import type { BevelEffect, Filter, FilterKind, Layer, LayerEffects, LayerPatch } from "../records/index.ts";

/** The effects with every length multiplied; colours, opacities and angles stay. */
export function scaleEffects(effects: LayerEffects | undefined, factor: number): LayerEffects | undefined {
  if (!effects) return undefined;
  const { dropShadow, innerShadow, outerGlow, innerGlow, stroke, bevel, halftone } = effects;
  const { colorOverlay, gradientOverlay } = effects;
  const cast = <Shadow extends { readonly distance: number; readonly blur: number }>(
    shadow: Shadow,
  ): Shadow => ({
    ...shadow,
    distance: shadow.distance * factor,
    blur: shadow.blur * factor,
  });
  const sized = <Effect extends { readonly size: number }>(effect: Effect): Effect => ({
    ...effect,
    size: effect.size * factor,
  });
  return {
    ...(dropShadow && { dropShadow: cast(dropShadow) }),
    ...(innerShadow && { innerShadow: cast(innerShadow) }),
    ...(outerGlow && { outerGlow: sized(outerGlow) }),
    ...(innerGlow && { innerGlow: sized(innerGlow) }),
    ...(stroke && { stroke: sized(stroke) }),
    ...(colorOverlay && { colorOverlay }),
    ...(gradientOverlay && { gradientOverlay }),
    ...(bevel && { bevel: scaleBevel(bevel, factor) }),
    ...(halftone && { halftone: { ...sized(halftone), reach: (halftone.reach ?? 60) * factor } }),
  };
}

/** The surface grows along: leather would look like sand on a page made for print. */
function scaleBevel({ texture, ...bevel }: BevelEffect, factor: number): BevelEffect {
  return {
    ...bevel,
    size: bevel.size * factor,
    soften: bevel.soften * factor,
    ...(texture && { texture: { ...texture, scale: texture.scale * factor } }),
  };
}

/** A patch that lets everything measured in pixels follow a layer that became larger or smaller. */
export function scaleLayerStyle(layer: Layer, factor: number): LayerPatch {
  const { fontSize, letterSpacing } = layer;
  return {
    ...(layer.effects && { effects: scaleEffects(layer.effects, factor) }),
    ...(fontSize && { fontSize: Math.max(6, roundTo(fontSize * factor, 1)) }),
    ...(letterSpacing && { letterSpacing: letterSpacing * factor }),
    ...scaleStrokes(layer, factor),
    ...scaleTypeDetails(layer, factor),
    ...scaleGrading(layer, factor),
  };
}

/** Filters whose size is no length */
const sizedOtherwise: ReadonlySet<FilterKind> = new Set(["threshold", "posterize", "tiltShift", "dust"]);

/** How a photo of the library is developed is stored there, too: a page's size has no say in that. */
export const scaleGrading = (layer: Layer, factor: number): LayerPatch =>
  layer.libraryID ? {} : scaleLengths(layer, factor);

/** Blur and filters for a picture that is drawn so many times as large: on a small one they would be stronger. */
export function scaleLengths(
  { adjustments, filters }: Pick<Layer, "adjustments" | "filters">,
  factor: number,
  decimals = 2,
): Pick<Layer, "adjustments" | "filters"> {
  const isLength = ({ kind, size }: Filter) => size && !sizedOtherwise.has(kind);
  const scaled = (length: number) => roundTo(length * factor, decimals);
  return {
    ...(adjustments?.blur && { adjustments: { ...adjustments, blur: scaled(adjustments.blur) } }),
    ...(filters?.some(isLength) && {
      filters: filters.map((filter) =>
        isLength(filter) ? { ...filter, size: scaled(filter.size!) } : filter,
      ),
    }),
  };
}

/** Strokes, borders and extra paint in proportion to the layer */
export function scaleStrokes(layer: Layer, factor: number): LayerPatch {
  const { strokeWidth, borderWidth, textStroke, appearance } = layer;
  return {
    ...(strokeWidth && { strokeWidth: strokeWidth * factor }),
    ...(borderWidth && { borderWidth: borderWidth * factor }),
    ...(textStroke?.width && { textStroke: { ...textStroke, width: textStroke.width * factor } }),
    ...(appearance?.some(({ width, offset }) => width || offset) && {
      appearance: appearance.map((item) => ({
        ...item,
        ...(item.width && { width: item.width * factor }),
        ...(item.offset && { offset: { x: item.offset.x * factor, y: item.offset.y * factor } }),
      })),
    }),
  };
}

/** Type of the given factor, at least one pixel large. */
export function scaleType(layer: Layer, factor: number): LayerPatch {
  const { letterSpacing } = layer;
  const fontSize = layer.fontSize ?? (layer.kind === "text" ? 48 : undefined);
  return {
    ...(fontSize !== undefined && { fontSize: Math.max(1, fontSize * factor) }),
    ...(letterSpacing && { letterSpacing: letterSpacing * factor }),
    ...scaleTypeDetails(layer, factor),
  };
}

/** Sizes of single runs and the spaces between paragraphs and columns, or they would stay behind. */
function scaleTypeDetails(layer: Layer, factor: number): LayerPatch {
  const { paragraphSpacing, firstIndent, columnGap, dropCap, runs } = layer;
  return {
    ...(paragraphSpacing && { paragraphSpacing: paragraphSpacing * factor }),
    ...(firstIndent && { firstIndent: firstIndent * factor }),
    ...(columnGap && { columnGap: columnGap * factor }),
    ...(dropCap?.gap && { dropCap: { ...dropCap, gap: dropCap.gap * factor } }),
    ...(runs?.some((run) => run.fontSize || run.letterSpacing) && {
      runs: runs.map((run) => ({
        ...run,
        ...(run.fontSize && { fontSize: Math.max(1, run.fontSize * factor) }),
        ...(run.letterSpacing && { letterSpacing: run.letterSpacing * factor }),
      })),
    }),
  };
}
