import { hexToHsl, parseHexColour } from "../../base/colour.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { renderBrushPreview, usualBrushColour } from "../../render/brush/stroke.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";

/** Pixels, two for each of the screen's */
export const stripSize = { width: 264, height: 72 } as const;

const papers = { light: "#f3efe8", dark: "#3a3734" };

/** A colour that shows on paper of the other kind */
export const inkOf = (colour: string): string => parseHexColour(colour) ?? usualBrushColour;
export const paperFor = (ink: string): string => (hexToHsl(ink)[2] > 0.62 ? papers.dark : papers.light);

/** The brush's wave in that ink, on paper on which it can be seen */
export async function drawBrushSample(
  preset: BrushPreset,
  ink: string,
  images: ImageCache,
  { width, height }: { readonly width: number; readonly height: number } = stripSize,
): Promise<HTMLCanvasElement> {
  await Promise.all([preset.tip.src, preset.grain.src].map((source) => images.load(source)));
  const context = context2D(createCanvas(width, height));
  context.fillStyle = paperFor(ink);
  context.fillRect(0, 0, width, height);
  context.drawImage(renderBrushPreview(preset, ink, width, height, images, 0.42 * height), 0, 0);
  return context.canvas;
}
