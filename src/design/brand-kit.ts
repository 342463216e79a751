import { hexToRgb } from "../base/colour.ts";
import { newID } from "../base/id.ts";
import { patchRecord } from "../base/patch-record.ts";
import { fitGroupsToChildren, replaceLayers } from "./layer-tree.ts";
import { reflowUnderMask } from "./operations/text-reflow.ts";
import type { Artboard, BrandKit, Design, Layer, LayerPatch, TextRun } from "./records/index.ts";

export const newBrandKit = (name = "My pen name"): BrandKit => ({
  id: `brand_${newID()}`,
  name,
  colours: ["#2a1530", "#6f2d72", "#c94a70", "#f6d9e1", "#fffaf1"],
  fonts: { heading: "Playfair Display", body: "Lora", accent: "Caveat" },
  logos: [],
  styles: [],
});

export interface BrandKitParts {
  readonly colours?: boolean;
  readonly fonts?: boolean;
}

/**
 * Colours by rank of lightness, fonts by size against the usual size of the artboard's text. The design tells what bound
 * texts show.
 */
export function applyBrandKit(
  artboard: Artboard,
  kit: BrandKit,
  parts: BrandKitParts = { colours: true, fonts: true },
  design?: Design,
): Artboard {
  const recolour = parts.colours ? colourChange(artboard, kit) : null;
  const fontFor = parts.fonts ? fontChoice(artboard, kit) : null;
  const ids = new Set(artboard.layers.map(({ id }) => id));
  const dressed = replaceLayers(artboard.layers, ids, (layer) => {
    const colours = recolour && !layer.licenceLocked ? layerColours(layer, recolour) : {};
    const painted = patchRecord(layer, colours);
    if (!fontFor || layer.kind !== "text") return painted;
    const set = patchRecord(painted, { fontFamily: fontFor(layer) });
    // Letters of another font take another room.
    return set === painted ? painted : reflowUnderMask(set, artboard, design);
  });
  const layers = dressed === artboard.layers ? dressed : fitGroupsToChildren(dressed);
  if (!recolour) return patchRecord(artboard, { layers });
  const background = recolour(artboard.background);
  return patchRecord(artboard, { layers, background, backgroundAlt: recolour(artboard.backgroundAlt) });
}

/** After all artboards were dressed: each text style has become what its texts have. */
export function dressStyles(before: Design, dressed: Design): Design {
  const texts = new Map(dressed.artboards.flatMap(({ layers }) => layers.map((layer) => [layer.id, layer])));
  const old = before.artboards.flatMap(({ layers }) => layers);
  const textStyles = before.textStyles?.map((style) => {
    const text = old.find(
      ({ styleID, fontFamily, color }) =>
        styleID === style.id && fontFamily === style.fontFamily && color === style.color,
    );
    const { fontFamily = style.fontFamily, color = style.color } = texts.get(text?.id ?? "") ?? {};
    return patchRecord(style, { fontFamily, color });
  });
  const isSame = !textStyles?.some((style, place) => style !== before.textStyles![place]);
  return isSame ? dressed : { ...dressed, textStyles };
}

type Recolour = <Value extends string | undefined>(colour: Value) => Value | string;

const colourFields = ["color", "background", "borderColor", "stroke", "fill"] as const;

const isColour = (value: unknown): value is string =>
  typeof value === "string" && /^#[0-9a-f]{3,8}$/i.test(value);

/** The darkest colour of the artboard becomes the darkest of the kit, the lightest its lightest. */
function colourChange(artboard: Artboard, kit: BrandKit): Recolour | null {
  const ours = byLuminance(artboardColours(artboard));
  const theirs = byLuminance(kit.colours);
  if (theirs.length === 0) return null;
  const step = (theirs.length - 1) / (ours.length - 1);
  // Where all is about equally light, ranks would tear it apart: white words on a photo would turn dark.
  const lightness = ours.map(colourLuminance);
  const isEven = lightness.at(-1)! - lightness[0] < evenLightness;
  const counterpart = (colour: string, rank: number) =>
    isEven ? likest(colour, theirs) : theirs[Math.round(rank * step)];
  const change = new Map(ours.map((colour, rank) => [colour, counterpart(colour, rank)]));
  return (colour) => {
    const next = isColour(colour) && change.get(colour.toLowerCase());
    if (!next) return colour;
    // What was see-through stays so.
    return colour.length === 9 && next.length === 7 ? next + colour.slice(7) : next;
  };
}

/** 0..1 */
const evenLightness = 0.25;

function likest(colour: string, others: readonly string[]): string {
  const difference = (other: string) => Math.abs(colourLuminance(other) - colourLuminance(colour));
  return others.reduce((best, other) => (difference(other) < difference(best) ? other : best));
}

function artboardColours(artboard: Artboard): string[] {
  const found: unknown[] = [artboard.background, artboard.gradient ? artboard.backgroundAlt : null];
  for (const layer of artboard.layers) {
    if (layer.licenceLocked) continue;
    found.push(...colourFields.map((field) => layer[field]), layer.textStroke?.color, layer.dropCap?.color);
    found.push(...(layer.runs ?? []).map(({ color }) => color));
  }
  return [...new Set(found.filter(isColour).map((colour) => colour.toLowerCase()))];
}

function byLuminance(colours: readonly string[]): string[] {
  return [...colours].sort((a, b) => colourLuminance(a) - colourLuminance(b));
}

/** 0..1, on the values as they are stored */
function colourLuminance(colour: string): number {
  const { r, g, b } = hexToRgb(colour);
  return (0.2126 * r + 0.7152 * g + 0.0722 * b) / 255;
}

function layerColours(layer: Layer, recolour: Recolour): LayerPatch {
  const patch: { -readonly [Key in keyof LayerPatch]: LayerPatch[Key] } = {};
  for (const field of colourFields) {
    if (layer[field] !== undefined) patch[field] = recolour(layer[field]);
  }
  const { textStroke, fillGradient, runs, dropCap } = layer;
  // Words with a colour of their own would be lost on the new ground.
  if (runs?.some(({ color }) => color))
    patch.runs = runs.map(
      (run): TextRun => (run.color ? patchRecord(run, { color: recolour(run.color) }) : run),
    );
  if (dropCap?.color) patch.dropCap = patchRecord(dropCap, { color: recolour(dropCap.color) });
  if (textStroke) patch.textStroke = patchRecord(textStroke, { color: recolour(textStroke.color) });
  if (fillGradient) {
    const stops = fillGradient.stops.map((stop) => patchRecord(stop, { color: recolour(stop.color) }));
    const same = stops.every((stop, index) => stop === fillGradient.stops[index]);
    if (!same) patch.fillGradient = { ...fillGradient, stops };
  }
  return patch;
}

function fontChoice(artboard: Artboard, { fonts }: BrandKit): (layer: Layer) => string {
  const size = (layer: Layer) => layer.fontSize ?? 48;
  const sizes = artboard.layers.filter((layer) => layer.kind === "text").map(size);
  const usual = sizes.sort((a, b) => a - b)[Math.floor(sizes.length / 2)] ?? 48;
  return (layer) => {
    if (size(layer) > 1.25 * usual) return fonts.heading;
    return size(layer) < 0.8 * usual ? fonts.accent || fonts.body : fonts.body;
  };
}
