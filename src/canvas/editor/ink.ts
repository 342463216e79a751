import { contrastRatio, parseHexColour, rgbToHex } from "../../base/colour.ts";
import type { Artboard, Rect } from "../../design/records/index.ts";
import { toolOptionDefaults } from "./tool-options.ts";

/** Less contrast than this and words are lost on their ground */
const leastContrast = 2;
const inks = ["#2a222d", "#fffaf1"] as const;

/** The chosen colour for new words; while none was chosen, or it can't be seen on the ground, one that can be read. */
export function inkOn(ground: string, fill: string): string {
  const paper = parseHexColour(ground) ?? "#ffffff";
  const chosen = fill !== toolOptionDefaults.fill && parseHexColour(fill);
  if (chosen && contrastRatio(chosen, paper) >= leastContrast) return fill;
  const [dark, light] = inks;
  return contrastRatio(dark, paper) >= contrastRatio(light, paper) ? dark : light;
}

/** What the artboard shows in a piece of the board, on average; its paper where nothing is drawn yet */
export function groundUnder(artboard: Artboard, picture: HTMLCanvasElement | null, rect: Rect): string {
  const sample = document.createElement("canvas");
  sample.width = 1;
  sample.height = 1;
  const context = sample.getContext("2d");
  if (!picture?.width || !context) return artboard.background;
  const scale = picture.width / artboard.width;
  const left = Math.max(0, rect.x - artboard.x) * scale;
  const top = Math.max(0, rect.y - artboard.y) * scale;
  const width = Math.min(rect.w * scale, picture.width - left);
  const height = Math.min(rect.h * scale, picture.height - top);
  if (width < 1 || height < 1) return artboard.background;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, left, top, width, height, 0, 0, 1, 1);
  const [red, green, blue, alpha] = context.getImageData(0, 0, 1, 1).data;
  return alpha! < 128 ? artboard.background : rgbToHex(red!, green!, blue!);
}
